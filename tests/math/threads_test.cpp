// The operations that take two threads for long vectors.
#include <omp.h>

#include <atomic>
#include <thread>

#include "functions.h"
#include "support/core.h"

namespace {

constexpr int len = 1000003;

// Two threads give the bits of one under the caller's rounding, and warn of a special element in either half.
template <class D, class S>
void expectLikeOneThread(const Operation<D, S>& operation, const std::vector<S>& column, S special = {},
                         YrkStatus warning = yrkStsOk)
{
    std::vector<S> src = taken(column, 0, len);
    std::vector<D> alone(len), shared(len);
    for (int at : {0, len - 1}) {
        std::swap(src[at], special);
        const Under under(towardZero);
        const WithThreads one(1);
        EXPECT_EQ(operation(src.data(), alone.data(), len), warning);
        const WithThreads two(2);
        EXPECT_EQ(operation(src.data(), shared.data(), len), warning);
        EXPECT_EQ(std::memcmp(alone.data(), shared.data(), len * sizeof(D)), 0);
        std::swap(src[at], special);
    }
}

template <class T>
std::vector<T> positives()
{
    return between<T>(1, 250, 997);
}
template <class C>
std::vector<C> points()
{
    return complexWithin<C>(30000, 997);
}

TEST(Threads, TakeRootsLikeOne)
{
    expectLikeOneThread<float>(yrksSqrt_32f, positives<float>(), -1.0f, yrkWrnSqrtOfNegative);
    expectLikeOneThread<double>(yrksSqrt_64f, positives<double>(), -1.0, yrkWrnSqrtOfNegative);
    expectLikeOneThread<Yrk32fc>(yrksSqrt_32fc, points<Yrk32fc>());
    expectLikeOneThread<uint8_t>(with(yrksSqrt_8u_Sfs, -2), positives<uint8_t>());
    expectLikeOneThread<Yrk16sc>(with(yrksSqrt_16sc_Sfs, -2), points<Yrk16sc>());
    expectLikeOneThread<int64_t>(with(yrksSqrt_64s_Sfs, -40), positives<int64_t>(), int64_t(-1), yrkWrnSqrtOfNegative);
    const auto overItsSource = [](const int32_t* src, int32_t* dst, int n) {
        std::copy_n(src, n, dst);
        return yrksSqrt_32s16s_Sfs(dst, (int16_t*)dst, n, -4);
    };
    expectLikeOneThread<int32_t>(overItsSource, positives<int32_t>(), -1, yrkWrnSqrtOfNegative);
}

TEST(Threads, TakeMagnitudesAndInversesLikeOne)
{
    expectLikeOneThread<float>(onParts<Yrk32fc>(yrksMagnitude_32f), points<Yrk32fc>());
    expectLikeOneThread<int16_t>(with(yrksMagnitude_16sc_Sfs, 1), points<Yrk16sc>());
    expectLikeOneThread<int32_t>(with(yrksMagnitude_32sc_Sfs, -3), points<Yrk32sc>());
    expectLikeOneThread<float>(with(yrksThreshold_LTInv_32f, 0.0f), positives<float>(), 0.0f, yrkWrnInverseOfZero);
    expectLikeOneThread<Yrk64fc>(with(yrksThreshold_LTInv_64fc, 0.0), points<Yrk64fc>(), {}, yrkWrnInverseOfZero);
}

// OpenMP's threads keep the control word of the one that starts them. A thread of the program's own has none at first:
// these are born in the call.
TEST(Threads, AreBornUnderTheCallersRounding)
{
    std::thread([] {
        omp_set_num_threads(2);
        const Under under(towardZero);
        const std::vector<Yrk32sc> src(len);
        std::vector<int32_t> dst(len);
        EXPECT_EQ(yrksMagnitude_32sc_Sfs(src.data(), dst.data(), len, 0), yrkStsOk);
        std::atomic<int> likeTheCaller = 0;
#pragma omp parallel num_threads(2)
        likeTheCaller += (_mm_getcsr() & towardZero) == towardZero;
        EXPECT_EQ(likeTheCaller, 2);
    }).join();
}

} // namespace
