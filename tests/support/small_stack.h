// A thread with no more stack than the library asks for.
#pragma once

#include <pthread.h>

#include "guarded.h"

// Behind the stack lies more than the usual one page that nobody may touch: a large array would reach across that.
void onSmallStack(auto f)
{
    if (__asan_poison_memory_region) GTEST_SKIP() << "the sanitizer takes stack of its own";
    pthread_attr_t attributes;
    pthread_attr_init(&attributes);
    pthread_attr_setstacksize(&attributes, 64 << 10);
    pthread_attr_setguardsize(&attributes, 1 << 20);
    const auto run = [](void* function) -> void* { return (*(decltype(f)*)function)(), nullptr; };
    pthread_t thread;
    ASSERT_EQ(pthread_create(&thread, &attributes, run, &f), 0);
    pthread_join(thread, nullptr);
}
