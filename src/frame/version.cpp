// The version record, and memory from the core library.
#include "version.h"

#include "common/vector.h"
#include "yrkcore.h"
#include "yrks/frame.h"

using namespace yrk;

namespace {

constexpr YrkVersionRecord version = {YRKS_VERSION_MAJOR, YRKS_VERSION_MINOR, YRKS_VERSION_PATCH, 0,
                                      {'q', '7', 0, 0},   "libyrks.so",       YRKS_VERSION_TEXT,  YRKS_BUILD_DATE};

// Gives null for a len below 1 without asking the core library. The test comes before the
// conversion, since a negative len would turn into a huge unsigned size.
template <class T>
T* allocate(int len)
{
    // The size is formed in 64 bits: 2^28 elements of 16 bytes make 2^32 bytes.
    return len < 1 ? nullptr : (T*)yrkMalloc(u64(len) * sizeof(T));
}

} // namespace

// The record is static, so the caller must not free it.
const YrkVersionRecord* yrksGetLibVersion() { return &version; }

// clang-format off
u8* yrksMalloc_8u(int len)     { return allocate<u8>(len); }
s8* yrksMalloc_8s(int len)     { return allocate<s8>(len); }
// A complex element counts once in len, with both its parts.
Yrk8sc* yrksMalloc_8sc(int len) { return allocate<Yrk8sc>(len); }
s16* yrksMalloc_16s(int len)   { return allocate<s16>(len); }
u16* yrksMalloc_16u(int len)   { return allocate<u16>(len); }
s16c* yrksMalloc_16sc(int len) { return allocate<s16c>(len); }
f32* yrksMalloc_32f(int len)   { return allocate<f32>(len); }
s32* yrksMalloc_32s(int len)   { return allocate<s32>(len); }
u32* yrksMalloc_32u(int len)   { return allocate<u32>(len); }
f32c* yrksMalloc_32fc(int len) { return allocate<f32c>(len); }
s32c* yrksMalloc_32sc(int len) { return allocate<s32c>(len); }
f64* yrksMalloc_64f(int len)   { return allocate<f64>(len); }
s64* yrksMalloc_64s(int len)   { return allocate<s64>(len); }
f64c* yrksMalloc_64fc(int len) { return allocate<f64c>(len); }
Yrk64sc* yrksMalloc_64sc(int len) { return allocate<Yrk64sc>(len); }
// Counterpart of the functions above: their memory comes from yrkMalloc and has to go back through
// yrkFree.
void yrksFree(void* ptr)       { yrkFree(ptr); }
