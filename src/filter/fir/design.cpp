// FIR filters by the window method. Their taps mirror each other, so only the lower half and the centre are worked on.
#include <cmath>
#include <numbers>

#include "common/record.h"
#include "yrks/fir_design.h"
#include "yrks/generate.h"
#include "yrks/window.h"

using namespace yrk;

namespace {

using std::numbers::pi;

enum class Band { low, high, pass, stop };
enum class Wave { sine, minusSine, cosine };

// Of the cosine that is this wave at the first distance, within [0, 2 pi).
f64 firstPhase(Wave wave, f64 f, int tapsLen)
{
    const f64 halfTurns = wave == Wave::sine ? 1.5 : wave == Wave::minusSine ? 0.5 : 0;
    const f64 turns = wave == Wave::minusSine ? 0.25 : f < 0.25 ? 0.75 : -0.25;
    const f64 phase = tapsLen % 2 == 0 ? pi * (f + halfTurns) : 2 * pi * (f + turns);
    return phase < 2 * pi ? phase : 0; // it may round up to that
}

// A wave of 2 pi f m for the taps' distances m from the centre, which begin at 1 for an odd length and else at 1/2.
class Tone {
public:
    Tone(Wave wave, f64 f, int tapsLen) : values(u64(tapsLen / 2 + 1) * sizeof(f64))
    {
        f64 phase = firstPhase(wave, f, tapsLen);
        if (values) yrksTone_Direct_64f(values.as<f64>(), tapsLen / 2 + 1, 1, f, &phase, yrkHintAccurate);
    }
    explicit operator bool() const { return bool(values); }
    f64 operator[](int j) const { return values.as<f64>()[j]; }

private:
    Scratch values;
};

// The lower half is numerator(j) / (pi m), from the centre outward; the upper one waits as zeros.
void fillIdeal(f64* taps, int tapsLen, f64 centre, auto numerator)
{
    const int half = tapsLen / 2;
    std::memset(taps + half, 0, (tapsLen - half) * sizeof(f64));
    if (tapsLen % 2) write(taps + half, centre);
    f64 denominator = tapsLen % 2 ? pi : pi / 2;
    for (int j = 0; j < half; ++j, denominator += pi) write(taps + half - 1 - j, numerator(j) / denominator);
}

// False without memory. A band of one edge has it as both.
bool idealResponse(Band band, f64 low, f64 high, f64* taps, int tapsLen)
{
    const bool odd = tapsLen % 2;
    if (band == Band::low || band == Band::high) {
        const Tone tone(band == Band::low ? Wave::sine : odd ? Wave::minusSine : Wave::cosine, low, tapsLen);
        if (tone) fillIdeal(taps, tapsLen, band == Band::low ? 2 * low : 1 - 2 * low, [&](int j) { return tone[j]; });
        return bool(tone);
    }
    const bool swapped = band == Band::stop && odd;
    const Tone a(swapped ? Wave::sine : Wave::minusSine, low, tapsLen),
        b(swapped ? Wave::minusSine : Wave::sine, high, tapsLen);
    if (!a || !b) return false;
    fillIdeal(taps, tapsLen, band == Band::pass ? 2 * (high - low) : 1 - 2 * (high - low),
              [&](int j) { return band == Band::pass || odd ? a[j] + b[j] : (j % 2 ? -1 : 1) - a[j] - b[j]; });
    return true;
}

void applyWindow(YrkFIRWinType window, f64* taps, int tapsLen)
{
    switch (window) {
    case yrkWinBartlett:
        yrksWinBartlett_64f_I(taps, tapsLen);
        break;
    case yrkWinBlackman:
        yrksWinBlackmanOpt_64f_I(taps, tapsLen);
        break;
    case yrkWinHamming:
        yrksWinHamming_64f_I(taps, tapsLen);
        break;
    case yrkWinHann:
        yrksWinHann_64f_I(taps, tapsLen);
        break;
    }
}

// The magnitude of the response at 0, at half the sampling rate, or in the middle of the pass band.
f64 gainOf(Band band, f64 middle, const f64* taps, int tapsLen)
{
    const auto weighted = [=](int n) {
        if (band == Band::pass) return read(taps + n) * std::cos(2 * pi * middle * ((tapsLen - 1) / 2.0 - n));
        return band == Band::high && n % 2 == 0 ? -read(taps + n) : read(taps + n);
    };
    f64 lower = 0;
    for (int n = 0; n < tapsLen / 2; ++n) lower += weighted(n);
    return std::abs(2 * lower + (tapsLen % 2 ? weighted(tapsLen / 2) : 0));
}

YrkStatus design(Band band, f64 low, f64 high, f64* taps, int tapsLen, YrkFIRWinType window, int normalize)
{
    if (!taps) return yrkStsNullPointer;
    const bool ordered = band == Band::low || band == Band::high || low < high;
    if (tapsLen < 5 || !(low > 0 && high < 0.5 && ordered)) return yrkStsBadLength;
    // Not yrkStsNoMemory: callers know lack of memory by this status here, and the header says so.
    if (!idealResponse(band, low, high, taps, tapsLen)) return yrkStsNullPointer;
    applyWindow(window, taps, tapsLen);

    f64 scale = normalize ? 1 / gainOf(band, (low + high) / 2, taps, tapsLen) : 1;
    if (!std::isfinite(scale)) scale = 1;
    const bool antisymmetric = band == Band::high && tapsLen % 2 == 0;
    for (int n = 0; n < tapsLen - tapsLen / 2; ++n) {
        const f64 tap = read(taps + n) * scale;
        write(taps + n, tap);
        write(taps + tapsLen - 1 - n, antisymmetric ? -tap : tap);
    }
    return yrkStsOk;
}

} // namespace

// clang-format off
YrkStatus yrksFIRGenLowpass_64f(f64 f, f64* taps, int len, YrkFIRWinType window, int normalize)              { return design(Band::low, f, f, taps, len, window, normalize); }
YrkStatus yrksFIRGenHighpass_64f(f64 f, f64* taps, int len, YrkFIRWinType window, int normalize)             { return design(Band::high, f, f, taps, len, window, normalize); }
YrkStatus yrksFIRGenBandpass_64f(f64 low, f64 high, f64* taps, int len, YrkFIRWinType window, int normalize) { return design(Band::pass, low, high, taps, len, window, normalize); }
YrkStatus yrksFIRGenBandstop_64f(f64 low, f64 high, f64* taps, int len, YrkFIRWinType window, int normalize) { return design(Band::stop, low, high, taps, len, window, normalize); }
