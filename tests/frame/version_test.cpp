// The version record and memory.
#include <gtest/gtest.h>

#include <cstring>

#include "support/core.h"
#include "yrks.h"

namespace {

TEST(Version, IsOneConstantRecord)
{
    const YrkVersionRecord* version = yrksGetLibVersion();
    // Comparing the pointers shows that both calls give the same record, not equal copies.
    EXPECT_EQ(version, yrksGetLibVersion());
    // memcmp includes the zero bytes, which a string comparison would stop at.
    EXPECT_EQ(std::memcmp(version->targetCode, "q7\0\0", 4), 0);
    EXPECT_EQ(std::to_string(version->versionMajor), std::string(version->versionText).substr(0, 1));
}

TEST(Memory, ComesFromTheCoreLibraryInBytes)
{
    const int before = core::blocks;
    core::askedFor = 0;
    EXPECT_EQ(yrksMalloc_32f(0), nullptr);
    EXPECT_EQ(yrksMalloc_32f(-5), nullptr);
    // Lengths of 0 and below must return null without asking the core for memory.
    EXPECT_EQ(core::askedFor, 0u);

    Yrk64fc* one = yrksMalloc_64fc(1);
    EXPECT_EQ(core::askedFor, 16u);
    EXPECT_EQ(core::blocks, before + 1);
    yrksFree(one);
    yrksFree(nullptr);
    EXPECT_EQ(core::blocks, before);

    const auto expectBytes = [](std::size_t size, auto... allocate) {
        // The braced list runs in order, so askedFor is read right after each allocation. A call
        // that doesn't return null counts as 0 and fails.
        for (std::size_t bytes : {(allocate(INT32_MAX) ? 0 : core::askedFor)...}) EXPECT_EQ(bytes, size * INT32_MAX);
    };
    // Allocations now fail but still record their size, so up to 16 * INT32_MAX bytes can be asked
    // for. The switch is shared and has to be reset at the end.
    core::outOfMemory = true;
    expectBytes(1, yrksMalloc_8u, yrksMalloc_8s);
    expectBytes(2, yrksMalloc_8sc, yrksMalloc_16s, yrksMalloc_16u);
    expectBytes(4, yrksMalloc_16sc, yrksMalloc_32f, yrksMalloc_32s, yrksMalloc_32u);
    expectBytes(8, yrksMalloc_32fc, yrksMalloc_32sc, yrksMalloc_64f, yrksMalloc_64s);
    expectBytes(16, yrksMalloc_64fc, yrksMalloc_64sc);
    core::outOfMemory = false;
}

} // namespace
