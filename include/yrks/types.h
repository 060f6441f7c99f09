/* What the operations take and return: statuses, sample and complex types, enumerations. */
#ifndef YRKS_TYPES_H
#define YRKS_TYPES_H

#include <stdint.h>

/* Zero is success. A negative status is an error: nothing was written, unless the function says otherwise. A positive
   one is a warning: all the work was done, and the status tells of a special case met on the way. */
typedef int YrkStatus;
enum {
    yrkStsOk = 0,

    yrkWrnSqrtOfNegative = 3,       /* a square root met a negative element */
    yrkWrnInverseOfZero = 4,        /* the inverse threshold divided by a zero element */
    yrkWrnMaskReduced = 5,          /* an even median mask size was reduced by one */
    yrkWrnZeroDivisor = 6,          /* at least one divisor was zero */
    yrkWrnLogOfZero = 7,            /* a logarithm met a zero element before any negative one */
    yrkWrnLogOfNegative = 8,        /* a logarithm met a negative element before any zero one */
    yrkWrnSpecialValuesSkipped = 9, /* infinite or NaN elements were ignored */
    yrkWrnCodeLengthClamped = 27,   /* a code length lay outside 0 to 32 */

    yrkStsOutOfRange = -5,       /* an enumerated or index argument lies outside its set */
    yrkStsBadLength = -6,        /* a length or count that can't be served; in FIR design also a bad frequency */
    yrkStsBadCrossingType = -7,  /* a zero-crossing type other than 0, 1, 2 */
    yrkStsNullPointer = -8,      /* a required pointer is null */
    yrkStsNoMemory = -9,         /* the core library has no memory */
    yrkStsZeroDivisor = -10,     /* a zero constant or leading coefficient as divisor; an IIR section's b0 of zero */
    yrkStsBadCauchyParam = -11,  /* the Cauchy parameter is not positive */
    yrkStsBadTapScale = -13,     /* a negative scale exponent in place of a leading coefficient */
    yrkStsBadOrder = -15,        /* a transform order or length that is not supported */
    yrkStsBadScaling = -16,      /* not a value of YrkTransformScaling */
    yrkStsWrongState = -17,      /* a state record of another kind, or memory that holds none */
    yrkStsBadLevels = -18,       /* the lower threshold level lies above the upper one */
    yrkStsNegativeLevel = -19,   /* a negative level where a magnitude is compared */
    yrkStsBadDelayIndex = -24,   /* a delay-line index out of range */
    yrkStsBadFilterOrder = -25,  /* an IIR filter's order or count of biquads or sparse taps below 1, or too large */
    yrkStsBadTapsLength = -26,   /* an FIR taps length below 1, or too large */
    yrkStsBadRelFreq = -27,      /* a relative frequency outside [0, 1) */
    yrkStsBadMRPhase = -28,      /* a multi-rate phase outside [0, factor) */
    yrkStsBadMRFactor = -29,     /* a multi-rate factor below 1 */
    yrkStsBadSamplePhase = -30,  /* a sampling phase outside [0, factor) */
    yrkStsBadSampleFactor = -31, /* a sampling factor below 1 */
    yrkStsNegativeShift = -32,
    yrkStsBadWindowLength = -33,  /* a summing window length below 1 */
    yrkStsBadWaveletOffset = -35, /* a wavelet filter offset below -1 */
    yrkStsNegativeMagnitude = -38,
    yrkStsKaiserOverflow = -39, /* the Kaiser parameter is too large for the window length */
    yrkStsBadTriangleAsym = -40,
    yrkStsBadTrianglePhase = -41,
    yrkStsBadTriangleFreq = -42,
    yrkStsBadTriangleMagn = -43,
    yrkStsBadTonePhase = -44,
    yrkStsBadToneFreq = -45,
    yrkStsBadToneMagn = -46,
    yrkStsBadChannelCount = -53,
    yrkStsBadStride = -182,          /* a matrix stride that is not a positive multiple of 8 bytes */
    yrkStsBadSparsePositions = -194, /* tap positions not strictly increasing, or out of range */
    yrkStsSingularMatrix = -195,
    yrkStsBadDesignOrder = -206, /* an IIR design order outside 1 to 12 */
    yrkStsBadCutoffFreq = -208,  /* a cut-off frequency not strictly between 0 and 0.5 */
    yrkStsBadRipple = -209,      /* a ripple outside (0, 29] decibels */
    yrkStsBadRoundMode = -213    /* a rounding mode that the operation does not offer */
};

/* How a result becomes a whole number. */
typedef int YrkRoundMode;
enum {
    yrkRoundTowardZero = 0,
    yrkRoundNearestEven = 1, /* to nearest, ties to even */
    yrkRoundHalfAway = 2     /* to nearest, ties away from zero */
};

/* How a transform treats its factor N: an unscaled forward and inverse one in a row multiply the data by it. */
typedef int YrkTransformScaling;
enum {
    yrkScaleFwdByN = 1,  /* the forward transform divides by N */
    yrkScaleInvByN = 2,  /* the inverse transform divides by N */
    yrkScaleBySqrtN = 4, /* both divide by the square root of N */
    yrkScaleNone = 8
};

/* Speed against accuracy, for the operations that offer the choice. */
typedef int YrkAccuracyHint;
enum { yrkHintDefault = 0, yrkHintFast = 1, yrkHintAccurate = 2 };

/* Complex numbers: an array of them interleaves real and imaginary parts. */
typedef struct {
    int8_t re, im;
} Yrk8sc;
typedef struct {
    int16_t re, im;
} Yrk16sc;
typedef struct {
    int32_t re, im;
} Yrk32sc;
typedef struct {
    int64_t re, im;
} Yrk64sc;
typedef struct {
    float re, im;
} Yrk32fc;
typedef struct {
    double re, im;
} Yrk64fc;

/* An IEEE half-precision number, by its bits. */
typedef uint16_t Yrk16f;

typedef struct {
    int32_t versionMajor, versionMinor;
    int32_t buildMajor, buildNumber;
    char targetCode[4]; /* the processors that the library is built for */
    const char* fileName;
    const char* versionText;
    const char* buildDate;
} YrkVersionRecord;

#endif
