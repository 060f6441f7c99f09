/*
 * Adds two short vectors, prints the library's version and a verdict, and exits 0 only if 32767 +
 * 30 saturates.
 */
#include <stdio.h>
#include <yrks.h>

int main(void)
{
    const int16_t a[] = {1, 2, 32767}, b[] = {10, 20, 30};
    int16_t sum[3];
    const YrkStatus status = yrksAdd_16s_Sfs(a, b, sum, 3, 0);
    const int right = status == yrkStsOk && sum[0] == 11 && sum[1] == 22 && sum[2] == 32767;
    printf("%s: %s\n", yrksGetLibVersion()->versionText, right ? "right" : "wrong");
    return !right;
}
