#if defined __FAST_MATH__ || __FINITE_MATH_ONLY__ || defined __FMA__ || defined __FMA4__ || defined __AVX2__
#error "The library would be built with these flags, and its results would differ."
#endif
#ifdef _GLIBCXX_ASSERTIONS
#error "The library would need a C++ runtime."
#endif
