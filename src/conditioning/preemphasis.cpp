// y[n] = x[n] - val x[n - 1], in place.
#include "yrks/conditioning.h"

#include "common/checks.h"
#include "common/vector.h"

using namespace yrk;

namespace {

// From the end to the front, so that the sample before is still the input.
template <class T>
YrkStatus preemphasize(T* x, int len, f32 val)
{
    if (const YrkStatus status = checkVectors(len, x)) return status;
    constexpr int block = registerLanes<f32>;
    const auto single = [=](std::ptrdiff_t n, f32 before) { write(x + n, roundedTo<T>(read(x + n) - val * before)); };
    const auto from = [=](std::ptrdiff_t n) { return loadAs<f32, block>(x + n); };
    std::ptrdiff_t end = len;
    for (; end > block && end % block != 0; --end) single(end - 1, read(x + end - 2));
#pragma GCC unroll 2
    for (; end > block; end -= block)
        store(x + end - block, roundedTo<T>(from(end - block) - val * from(end - block - 1)));
    for (; end > 1; --end) single(end - 1, read(x + end - 2));
    single(0, 0);
    return yrkStsOk;
}

} // namespace

YrkStatus yrksPreemphasize_32f(f32* srcDst, int len, f32 val) { return preemphasize(srcDst, len, val); }
YrkStatus yrksPreemphasize_16s(s16* srcDst, int len, f32 val) { return preemphasize(srcDst, len, val); }
