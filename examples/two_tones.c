/* Adds two tones, draws the sum, and finds both tones in its spectrum. */
#include <math.h>
#include <stdio.h>
#include <yrks.h>

enum { order = 6, length = 1 << order, height = 8 };

int main(void)
{
    float low[length], high[length], both[length];
    for (int i = 0; i < length; ++i) {
        low[i] = 5 * sinf(6.2831853f * 2 * i / length);
        high[i] = 2 * sinf(6.2831853f * 9 * i / length);
    }
    yrksAdd_32f(low, high, both, length);
    for (int row = height; row >= -height; --row) {
        for (int i = 0; i < length; ++i) putchar(lroundf(both[i]) == row ? '*' : row == 0 ? '-' : ' ');
        putchar('\n');
    }

    YrksFFTState_R_32f *fft;
    Yrk32fc spectrum[length / 2 + 1];
    if (yrksFFTInitAlloc_R_32f(&fft, order, yrkScaleFwdByN, yrkHintDefault) != yrkStsOk) return 1;
    yrksFFTFwd_RToCCS_32f(both, &spectrum[0].re, fft, NULL);
    yrksFFTFree_R_32f(fft);
    for (int row = 5; row > 0; --row) {
        for (int i = 0; i < length / 2; ++i) {
            const float amplitude = 2 * hypotf(spectrum[i].re, spectrum[i].im);
            fputs(lroundf(amplitude) >= row ? "# " : "  ", stdout);
        }
        putchar('\n');
    }
    for (int i = 0; i < length / 2; ++i) printf("%-2d", i % 10);
    puts("cycles");
    return 0;
}
