#pragma once

#include "bench.h"

namespace bench {

// A kind of Fourier transform: makes its record and its work buffer.
template <class State>
struct Kind {
    YrkStatus (*initAlloc)(State**, int, int, YrkAccuracyHint);
    YrkStatus (*getBufSize)(const State*, int*);
    YrkStatus (*free)(State*);

    // An FFT takes its order for n, a DFT its length.
    void withRecord(int n, auto use) const
    {
        State* record = nullptr;
        int size = 0;
        initAlloc(&record, n, yrkScaleNone, yrkHintDefault);
        getBufSize(record, &size);
        Samples<uint8_t> buffer(size);
        use(record, (uint8_t*)buffer);
        free(record);
    }
};
template <class State, class... Rest>
Kind(YrkStatus (*)(State**, int, int, YrkAccuracyHint), Rest...) -> Kind<State>;

} // namespace bench
