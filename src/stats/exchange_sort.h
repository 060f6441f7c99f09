// The quicksort for keys that can be told apart although they compare equal: by their indices, or as +0 and -0. Callers
// see where equal keys end up, so every exchange is fixed: a median of three, two scans that meet, and selection for up
// to nine keys. The exchanges are found with masks, and not by a branch on each key.
#pragma once

#include "keys.h"

namespace yrk {

template <SortDirection direction, class Elements>
class ExchangeSort {
public:
    ExchangeSort(Elements x, std::ptrdiff_t len) : x(x), len(len) {}

    // The keys from lo to hi, both included, which have come out of so many partitions.
    void sort(std::ptrdiff_t lo, std::ptrdiff_t hi, int depth = 0) const
    {
        while (lo < hi) {
            const std::ptrdiff_t n = hi - lo + 1;
            if (n <= ranked && placeIfDistinct(lo, n)) return;
            if (n <= 9) return select(lo, hi);
            if (depth++ == 128) return heapsort<direction>(x, lo, n);

            const T pivot = medianOfThree(lo, lo + n / 2, hi);
            const std::ptrdiff_t rightStart = std::min(partition(lo + 1, hi + 1, pivot), hi);
            std::ptrdiff_t leftEnd = rightStart - 1;
            while (leftEnd > lo && x[leftEnd] == pivot) --leftEnd;
            // Only the shorter part takes stack.
            if (leftEnd - lo < hi - rightStart) sort(lo, leftEnd, depth), lo = rightStart;
            else sort(rightStart, hi, depth), hi = leftEnd;
        }
    }

private:
    using T = typename Elements::Key;
    static constexpr int ranked = 32;

    T medianOfThree(std::ptrdiff_t lo, std::ptrdiff_t mid, std::ptrdiff_t hi) const
    {
        const auto exchangeIf = [&](bool wanted, std::ptrdiff_t i, std::ptrdiff_t j) {
            x.exchange(i, i + wanted * (j - i));
        };
        const auto order = [&](std::ptrdiff_t i, std::ptrdiff_t j) { exchangeIf(before<direction>(x[j], x[i]), i, j); };
        if constexpr (std::is_floating_point_v<T>) {
            order(lo, hi), order(mid, hi), order(lo, mid);
        } else {
            if (direction == ascending) exchangeIf(x[lo + 1] > x[lo], lo, lo + 1);
            else exchangeIf(x[hi - 1] > x[hi], hi - 1, hi);
            order(lo, mid), order(lo, hi), order(mid, hi);
        }
        return x[mid];
    }

    // Bit i says whether key first + i belongs behind the pivot, for 1 to 64 keys. Others of the vector may be read.
    u64 behind(T pivot, std::ptrdiff_t first, int n) const
    {
        constexpr int lanes = registerLanes<T>;
        const auto at = [&](int i) {
            return u64(signBits(before<direction>(pivot, load<Vec<T>>(x.keys + first + i)))) << i;
        };
        u64 bits = 0;
        if (first + 64 <= len) {
            unrolled<0, 64 / lanes - 1>([&](int k) { bits |= at(k * lanes); });
        } else {
            int i = 0;
            for (; i + lanes <= n; i += lanes) bits |= at(i);
            for (; i < n; ++i) bits |= u64(before<direction>(pivot, x[first + i])) << i;
        }
        return bits & lowBits(n);
    }
    static u64 lowBits(int n) { return ~u64(0) >> (64 - n); }

    // Two scans that run toward each other exchange the k-th key from the left that belongs behind the pivot with the
    // k-th from the right that doesn't. They meet at the border that this returns, which counting tells beforehand.
    [[gnu::flatten]] std::ptrdiff_t partition(std::ptrdiff_t first, std::ptrdiff_t end, T pivot) const
    {
        const auto exchangeOuter = [&](u64& left, std::ptrdiff_t leftAt, u64& right, std::ptrdiff_t rightAt) {
            for (int pairs = std::min(std::popcount(left), std::popcount(right)); pairs > 0; --pairs) {
                const int highest = 63 - std::countl_zero(right);
                x.exchange(leftAt + __builtin_ctzll(left), rightAt + highest);
                left &= left - 1;
                right ^= u64(1) << highest;
            }
        };
        const auto upTo64 = [](std::ptrdiff_t n) { return int(std::min<std::ptrdiff_t>(n, 64)); };
        if (end - first < 64) {
            const u64 bits = behind(pivot, first, end - first);
            const int stay = end - first - std::popcount(bits);
            u64 left = bits & ((u64(1) << stay) - 1), right = (~bits & lowBits(end - first)) >> stay;
            exchangeOuter(left, first, right, first + stay);
            return first + stay;
        }

        std::ptrdiff_t border = end;
        for (std::ptrdiff_t i = first; i < end; i += 64) border -= std::popcount(behind(pivot, i, upTo64(end - i)));
        u64 left = 0, right = 0;
        for (std::ptrdiff_t leftAt = first - 64, rightAt = end;; exchangeOuter(left, leftAt, right, rightAt)) {
            if (!left) {
                if ((leftAt += 64) >= border) return border;
                left = behind(pivot, leftAt, upTo64(border - leftAt));
            }
            if (!right) {
                const int n = upTo64(rightAt - border);
                if (n == 0) return border;
                right = behind(pivot, rightAt -= n, n) ^ lowBits(n);
            }
        }
    }

    // Distinct keys have only one order, whatever the exchanges: each goes where as many keys are before it.
    [[gnu::flatten]] bool placeIfDistinct(std::ptrdiff_t first, int n) const
    {
        T keys[ranked];
        int indices[ranked];
        const auto copy = [&](int count) {
            std::memcpy(keys, x.keys + first, count * sizeof(T));
            if constexpr (Elements::indexed) std::memcpy(indices, x.indices + first, count * sizeof(int));
        };
        if (first + ranked <= len) copy(ranked);
        else std::fill_n(keys, ranked, T(0)), copy(n);

        constexpr int lanes = 16 / sizeof(T);
        using V = Lanes<T, lanes>;
        Bits<V> ranks[ranked / lanes] = {};
        for (int j = 0; j < n; ++j)
            unrolled<0, ranked / lanes - 1>(
                [&](int k) { ranks[k] -= before<direction>(keys[j], load<V>(keys + k * lanes)); });
        Element<Bits<V>> rank[ranked];
        std::memcpy(rank, ranks, sizeof rank);

        u64 taken = 0;
        for (int j = 0; j < n; ++j) taken |= u64(1) << rank[j];
        if (taken != lowBits(n)) return false;
        for (int j = 0; j < n; ++j) {
            write(x.keys + first + rank[j], keys[j]);
            if constexpr (Elements::indexed) write(x.indices + first + rank[j], indices[j]);
        }
        return true;
    }

    // Of equal extremes the last one goes to the end where there are indices, and otherwise the first.
    void select(std::ptrdiff_t lo, std::ptrdiff_t hi) const
    {
        for (; hi > lo; --hi) {
            std::ptrdiff_t where = lo;
            T extreme = x[lo];
            for (std::ptrdiff_t i = lo + 1; i <= hi; ++i) {
                const bool better =
                    Elements::indexed ? !before<direction>(x[i], extreme) : before<direction>(extreme, x[i]);
                where += better * (i - where);
                extreme = direction == ascending ? maximum(extreme, x[i]) : minimum(extreme, x[i]);
            }
            x.exchange(where, hi);
        }
    }

    Elements x;
    std::ptrdiff_t len;
};

} // namespace yrk
