/* Brings 48 kHz to 44.1 kHz with a designed multi-rate FIR filter. */
#include <math.h>

#include "check.h"

/* An iteration takes 160 samples and gives 147; the filter itself runs at 147 times 48 kHz. */
enum { inRate = 48000, up = 147, down = 160, tapsLen = 96 * up, iterations = 60 };

static double designed[tapsLen];
static float taps[tapsLen], in[iterations * down], out[iterations * up];

static double rms(const float* samples, int len)
{
    float norm;
    CHECK(yrksNorm_L2_32f(samples, len, &norm));
    return norm / sqrt(len);
}

/* The gain for a tone, from the second block on: the first holds the change from what came before. */
static double decibelsAt(float hertz, YrksFIRMRState_32f* filter)
{
    float phase = 0;
    for (int block = 0; block < 2; ++block) {
        CHECK(yrksTone_Direct_32f(in, iterations * down, 1, hertz / inRate, &phase, yrkHintAccurate));
        CHECK(yrksFIR_32f(in, out, iterations, filter));
    }
    return 20 * log10(rms(out, iterations * up) / rms(in, iterations * down));
}

int main(void)
{
    /* The zeros between the samples take away a factor that the taps give back. */
    CHECK(yrksFIRGenLowpass_64f(21000.0 / inRate / up, designed, tapsLen, yrkWinBlackman, 1));
    CHECK(yrksMulC_64f_I(up, designed, tapsLen));
    CHECK(yrksConvert_64f32f(designed, taps, tapsLen));

    YrksFIRMRState_32f* filter;
    CHECK(yrksFIRMRInitAlloc_32f(&filter, taps, tapsLen, up, 0, down, 0, NULL));
    printf("Resampler: %d samples become %d;", iterations * down, iterations * up);
    printf(" gain %.2f dB at 1 kHz,", decibelsAt(1000, filter));
    printf(" %.0f dB at 23 kHz, which would alias\n", decibelsAt(23000, filter));
    CHECK(yrksFIRFree_32f(filter));
    return 0;
}
