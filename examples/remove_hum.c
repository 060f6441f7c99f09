/* Takes mains hum out of a stream, block by block, with a designed IIR highpass. */
#include <math.h>

#include "check.h"

enum { rate = 8000, order = 4, block = 160, blocks = 100 };

static const float hum = 50.f / rate, voice = 800.f / rate;

static double decibels(const float* samples, float frequency)
{
    Yrk32fc bin;
    CHECK(yrksGoertz_32f(samples, block, &bin, frequency));
    return 20 * log10(2 * hypot(bin.re, bin.im) / block);
}

int main(void)
{
    /* Poles this close to the unit circle need taps in double precision; the samples stay floats. */
    double taps[2 * order + 2];
    YrksIIRState64f_32f* filter;
    CHECK(yrksIIRGenHighpass_64f(200.0 / rate, 0, order, taps, yrksDesignButterworth));
    CHECK(yrksIIRInitAlloc64f_32f(&filter, taps, order, NULL));

    float in[block], out[block], tone[block], humPhase = 0, voicePhase = 0;
    for (int i = 0; i < blocks; ++i) {
        CHECK(yrksTone_Direct_32f(in, block, 0.5f, hum, &humPhase, yrkHintAccurate));
        CHECK(yrksTone_Direct_32f(tone, block, 0.1f, voice, &voicePhase, yrkHintAccurate));
        CHECK(yrksAdd_32f_I(tone, in, block));
        CHECK(yrksIIR64f_32f(in, out, block, filter));
    }
    CHECK(yrksIIRFree64f_32f(filter));

    printf("Highpass:  50 Hz from %.1f dB to %.1f dB, 800 Hz from %.1f dB to %.1f dB\n", decibels(in, hum),
           decibels(out, hum), decibels(in, voice), decibels(out, voice));
    return 0;
}
