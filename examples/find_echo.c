/* Finds the delay of a weak echo in noise by cross-correlation. */
#include <math.h>

#include "check.h"

enum { rate = 48000, length = 8192, longestDelay = 4800 };

/* The extra longestDelay samples let sent fit whole at the last lag: 4799 + 8192 = 12991 of 12992. */
static float sent[length], heard[length + longestDelay], correlation[longestDelay];

int main(void)
{
    uint32_t seed = 2;
    CHECK(yrksRandGauss_Direct_32f(sent, length, 0, 1, &seed));
    CHECK(yrksRandGauss_Direct_32f(heard, length + longestDelay, 0, 1, &seed));
    /* The echo ends at 1777 + 8192 = 9969, inside heard. The program should find 1777 samples,
       37.0 ms, and about -14 dB, since 20 * log10(0.2) is -13.98. */
    CHECK(yrksAddProductC_32f(sent, 0.2f, heard + 1777, length));

    float peak, energy;
    int delay;
    CHECK(yrksCrossCorr_32f(sent, length, heard, length + longestDelay, correlation, longestDelay, 0));
    CHECK(yrksMaxIndx_32f(correlation, longestDelay, &peak, &delay));
    CHECK(yrksDotProd_32f(sent, sent, length, &energy));
    printf("Echo:      after %d samples (%.1f ms), at %.1f dB\n", delay, 1000.0 * delay / rate,
           20 * log10(peak / energy));
    return 0;
}
