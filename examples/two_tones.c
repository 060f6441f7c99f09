/* Finds two tones in noise by a windowed spectrum. */
#include <math.h>

#include "check.h"

enum { rate = 48000, order = 13, length = 1 << order, bins = length / 2 + 1, lobe = 3 };

/* A spectrum of 8192 real samples has 4097 bins, 48000 / 8192 = 5.86 Hz apart. */
static float signal[length], tone[length], magnitudes[bins];
static Yrk32fc spectrum[bins];

static void addTone(float hertz, float amplitude)
{
    float phase = 0;
    CHECK(yrksTone_Direct_32f(tone, length, amplitude, hertz / rate, &phase, yrkHintAccurate));
    CHECK(yrksAdd_32f_I(tone, signal, length));
}

int main(void)
{
    uint32_t seed = 1;
    CHECK(yrksRandGauss_Direct_32f(signal, length, 0, 0.2f, &seed));
    addTone(1230, 0.5f);
    addTone(7600, 0.05f);

    YrksFFTState_R_32f* fft;
    CHECK(yrksFFTInitAlloc_R_32f(&fft, order, yrkScaleFwdByN, yrkHintDefault));
    /* The window goes on after both tones are in, and just before the transform, as it changes
       signal in place. */
    CHECK(yrksWinHann_32f_I(signal, length));
    CHECK(yrksFFTFwd_RToCCS_32f(signal, &spectrum[0].re, fft, NULL));
    CHECK(yrksFFTFree_R_32f(fft));
    CHECK(yrksMagnitude_32fc(spectrum, magnitudes, bins));

    /* A bin holds half of a real tone, and the window passes half of that. */
    printf("Spectrum:  tones at");
    for (int found = 0; found < 2; ++found) {
        float peak;
        int bin;
        /* The search leaves out lobe bins at either end, so the index counts from magnitudes +
           lobe: 1230 Hz lies nearest to bin 210, which comes back as 207. */
        CHECK(yrksMaxIndx_32f(magnitudes + lobe, bins - 2 * lobe, &peak, &bin));
        printf(" %.0f Hz (%.1f dB),", (double)(bin + lobe) * rate / length, 20 * log10(4 * peak));
        /* This clears the true bin and 3 on either side, so that the next round finds the other
           tone. */
        CHECK(yrksZero_32f(magnitudes + bin, 2 * lobe + 1));
    }
    float noise;
    /* After the loop, so that the tones don't raise the mean. */
    CHECK(yrksMean_32f(magnitudes, bins, &noise, yrkHintDefault));
    printf(" over noise at %.1f dB\n", 20 * log10(4 * noise));
    return 0;
}
