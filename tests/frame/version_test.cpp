// The version record and memory.
#include <gtest/gtest.h>

#include <cstring>

#include "support/core.h"
#include "yrks.h"

namespace {

TEST(Version, IsOneConstantRecord)
{
    const YrkVersionRecord* version = yrksGetLibVersion();
    EXPECT_EQ(version, yrksGetLibVersion());
    EXPECT_EQ(std::memcmp(version->targetCode, "q7\0\0", 4), 0);
    EXPECT_EQ(std::to_string(version->versionMajor), std::string(version->versionText).substr(0, 1));
}

TEST(Memory, ComesFromTheCoreLibraryInBytes)
{
    const int before = core::blocks;
    core::askedFor = 0;
    EXPECT_EQ(yrksMalloc_32f(0), nullptr);
    EXPECT_EQ(yrksMalloc_32f(-5), nullptr);
    EXPECT_EQ(core::askedFor, 0u);

    Yrk64fc* one = yrksMalloc_64fc(1);
    EXPECT_EQ(core::askedFor, 16u);
    EXPECT_EQ(core::blocks, before + 1);
    yrksFree(one);
    yrksFree(nullptr);
    EXPECT_EQ(core::blocks, before);

    core::outOfMemory = true;
    EXPECT_EQ(yrksMalloc_64sc(INT32_MAX), nullptr);
    core::outOfMemory = false;
    EXPECT_EQ(core::askedFor, std::size_t(16) * INT32_MAX);
}

} // namespace
