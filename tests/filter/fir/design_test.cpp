// Design by the window method.
#include <numbers>

#include "single_rate_kinds.h"

using namespace fir;
using std::numbers::pi;

namespace {

// The order matters: the values index the ideal responses in expected, and from bandpass on a
// design has two edges.
enum Band { lowpass, highpass, bandpass, bandstop };

YrkStatus design(Band band, double low, double high, double* taps, int len, int window, int normalize)
{
    if (band == lowpass) return yrksFIRGenLowpass_64f(low, taps, len, window, normalize);
    if (band == highpass) return yrksFIRGenHighpass_64f(low, taps, len, window, normalize);
    return (band == bandpass ? yrksFIRGenBandpass_64f : yrksFIRGenBandstop_64f)(low, high, taps, len, window,
                                                                                normalize);
}

// A design reads no samples, so watched gets a dummy source of one element.
Signal designed(Band band, double low, double high, int len, int window, int normalize)
{
    return watched<double>(
        {0}, len, false, [=](double*, double* taps) { return design(band, low, high, taps, len, window, normalize); });
}

// Needs more than one tap, as it divides by len - 1. The distance m from the middle is whole for
// odd lengths and half-way for even ones: 2 to -2 for 5 taps, 2.5 to -2.5 for 6.
Signal expected(Band band, double low, double high, int len, int window)
{
    Signal taps;
    for (int n = 0; n < len; ++n) {
        // This alpha makes the second window vanish at its second and last but one taps as well as
        // at its ends. For 5 taps alpha is -0.5, and at n = 1 the window is (0.5 - 0 - 0.5) / 2 =
        // 0.
        const double m = (len - 1) / 2.0 - n, turn = 2 * pi * n / (len - 1),
                     alpha = -std::pow(0.5 / std::cos(pi / (len - 1)), 2);
        const auto below = [=](double f) { return m == 0 ? 2 * f : std::sin(2 * pi * f * m) / (pi * m); };
        // An even number of symmetric taps has no gain at frequency 0.5, so an even highpass uses
        // a cosine form whose taps change sign about the middle. There m is never 0, so the
        // division holds.
        const double ideal[] = {below(low), len % 2 ? below(0.5) - below(low) : std::cos(2 * pi * low * m) / (pi * m),
                                below(high) - below(low), below(0.5) - below(high) + below(low)};
        const double windows[] = {1 - 2 * std::abs(m) / (len - 1),
                                  (1 + alpha - std::cos(turn) - alpha * std::cos(2 * turn)) / 2,
                                  0.54 - 0.46 * std::cos(turn), 0.5 - 0.5 * std::cos(turn)};
        taps.push_back(ideal[band] * (window >= 0 && window < 4 ? windows[window] : 1));
    }
    return taps;
}

TEST(FIRDesign, TapsAreTheWindowedIdealResponse)
{
    // The last edges make the tones' start phases round to a whole turn.
    const double edges[][2] = {
        {0.05, 0.2}, {0.25, 0.4}, {0.25 - 0x1p-54, 0.5 - 0x1p-53}, {0.5 - 0x1p-53, 0.5 - 0x1p-54}};
    // Windows -1 and 4 lie just outside the table and must leave the taps unweighted.
    for (Band band : {lowpass, highpass, bandpass, bandstop})
        for (const auto& [low, high] : edges)
            for (int len : {5, 6, 7, 8, 64, 301})
                for (int window = -1; window <= 4; ++window)
                    ASSERT_TRUE(
                        agree(designed(band, low, high, len, window, 0), expected(band, low, high, len, window), 1e-13))
                        << "band " << band << " from " << low << ", " << len << " taps, window " << window;
}

TEST(FIRDesign, NormalisedTapsHaveGainOne)
{
    // Each band is measured where it should pass: at 0, at 0.5, or at 0.2, the middle of 0.1 to
    // 0.3.
    for (auto [band, f] : {std::pair{lowpass, 0.0}, {highpass, 0.5}, {bandpass, 0.2}, {bandstop, 0.0}}) {
        for (int len : {5, 6, 7, 8, 41}) {
            Signal taps = expected(band, 0.1, 0.3, len, yrkWinHamming);
            Value gain = 0;
            for (int n = 0; n < len; ++n) gain += taps[n] * std::polar(1.0, 2 * pi * f * n);
            // Dividing by the magnitude drops the phase of the delay and keeps the signs of the
            // taps.
            for (Value& tap : taps) tap /= std::abs(gain);
            EXPECT_TRUE(agree(designed(band, 0.1, 0.3, len, yrkWinHamming, -1), taps, 1e-13)) << band << ", " << len;
        }
    }
    // Bands so narrow that some have no gain at all.
    for (double f : {0.4, 0.46, 0.47, 0.49})
        for (Value tap : designed(bandpass, f, std::nextafter(f, 1), 6, yrkWinHann, 1))
            EXPECT_TRUE(std::isfinite(tap.real()));
}

TEST(FIRDesign, RefusesWithoutWriting)
{
    std::vector<double> taps(5, 7);
    for (Band band : {lowpass, highpass, bandpass, bandstop}) {
        EXPECT_EQ(design(band, 0, 0.2, nullptr, 4, 0, 0), yrkStsNullPointer);
        EXPECT_EQ(design(band, 0.1, 0.2, taps.data(), 4, 0, 0), yrkStsBadLength);
        for (double bad : {0.0, 0.5, double(NAN)}) {
            EXPECT_EQ(design(band, bad, 0.2, taps.data(), 5, 0, 0), yrkStsBadLength);
            // The other two kinds take one edge and never see high.
            if (band >= bandpass) {
                EXPECT_EQ(design(band, 0.1, bad, taps.data(), 5, 0, 0), yrkStsBadLength);
            }
        }
        // Two-edge designs may hold one block and the others none, so a call that got its first
        // block must give it back. The failure is reported as a null pointer although taps is not
        // null.
        core::mostBlocks = band >= bandpass;
        EXPECT_EQ(design(band, 0.1, 0.2, taps.data(), 5, 0, 0), yrkStsNullPointer);
        core::mostBlocks = INT32_MAX;
    }
    EXPECT_EQ(design(bandpass, 0.2, 0.2, taps.data(), 5, 0, 0), yrkStsBadLength);
    EXPECT_EQ(taps, std::vector<double>(5, 7));
    EXPECT_EQ(core::blocks, 0);
}

} // namespace
