/* Adds two tones and draws the sum. */
#include <math.h>
#include <stdio.h>
#include <yrks.h>

enum { length = 64, height = 8 };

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
    return 0;
}
