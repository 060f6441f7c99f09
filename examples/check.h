/* Ends the program where a call fails. Positive statuses are warnings: the work was done. */
#include <stdio.h>
#include <stdlib.h>
#include <yrks.h>

#define CHECK(call) check(call, #call)

static void check(YrkStatus status, const char* call)
{
    if (status >= yrkStsOk) return;
    fprintf(stderr, "status %d from %s\n", status, call);
    exit(1);
}
