// The processor's control word: how it rounds, and what it takes denormal numbers for.
#pragma once

#include <gtest/gtest.h>
#include <immintrin.h>

enum Control : unsigned { toNearest = 0, down = 0x2000, up = 0x4000, towardZero = 0x6000, noDenormals = 0x8040 };

// Sets it for a while. What runs meanwhile has to leave it as it is, but for the flags.
class Under {
public:
    explicit Under(unsigned control) : callers(_mm_getcsr()), own(masks | control) { _mm_setcsr(own); }
    Under(const Under&) = delete;
    ~Under()
    {
        const unsigned after = _mm_getcsr();
        _mm_setcsr(callers);
        EXPECT_EQ(after & ~flags, own);
    }

private:
    static constexpr unsigned masks = 0x1F80, flags = 0x3F;
    unsigned callers, own;
};
