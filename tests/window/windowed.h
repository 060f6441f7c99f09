// Runs a window in its three ways: out of place, with the same vector twice, and in place.
#pragma once

#include "generate/generated.h"

template <class T>
struct Window {
    std::function<YrkStatus(const T*, T*, int)> outOfPlace;
    std::function<YrkStatus(T*, int)> inPlace;

    // The arguments in last are bound behind the length, so both members are called without them.
    template <class Out, class In, class... Last>
    Window(Out out, In in, Last... last) : outOfPlace(with(out, last...)), inPlace(with(in, last...))
    {
    }

    Parts<T> apart(const Parts<T>& x) const
    {
        const int len = int(x.size()) / partsOf<T>;
        Guarded<PartOf<T>> src(x, nextPlace());
        const auto y = generated<T>(len, [&](T* dst) { return outOfPlace((T*)src.data(), dst, len); });
        EXPECT_TRUE(identical(src.values(), x));
        return y;
    }
    Parts<T> over(const Parts<T>& x) const
    {
        const int len = int(x.size()) / partsOf<T>;
        // In place and the same vector twice must agree bit for bit, so one result can stand for
        // both.
        Guarded<PartOf<T>> once(x, nextPlace()), twice(x, nextPlace());
        EXPECT_EQ(inPlace((T*)once.data(), len), yrkStsOk);
        EXPECT_EQ(outOfPlace((T*)twice.data(), (T*)twice.data(), len), yrkStsOk);
        EXPECT_TRUE(once.intact() && twice.intact());
        EXPECT_TRUE(identical(twice.values(), once.values()));
        return once.values();
    }

    void expectChecks(int shortest, YrkStatus ofShortAndNull = yrkStsNullPointer) const
    {
        // Four elements are enough for the calls at the end, whose length of 4 suits each window
        // tested, so that only the null pointer can be refused. ofShortAndNull tells which error
        // wins when both apply.
        T x[4] = {};
        for (int len : {shortest - 1, INT32_MIN}) {
            EXPECT_EQ(outOfPlace(x, x, len), yrkStsBadLength);
            EXPECT_EQ(inPlace(x, len), yrkStsBadLength);
            EXPECT_EQ(inPlace(nullptr, len), ofShortAndNull);
        }
        EXPECT_EQ(outOfPlace(nullptr, x, 4), yrkStsNullPointer);
        EXPECT_EQ(outOfPlace(x, nullptr, 4), yrkStsNullPointer);
    }
};
// The constructor's parameters say nothing of T, so it is read from the pointer types. Parameter
// and Last are separate packs, so an argument need not have the exact type of the parameter.
template <class T, class... Parameter, class... Last>
Window(YrkStatus (*)(const T*, T*, int, Parameter...), YrkStatus (*)(T*, int, Parameter...), Last...) -> Window<T>;
