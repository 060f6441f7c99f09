#!/bin/sh
# Builds the library and shows it at work.
set -e
cd "$(dirname "$0")"
. tools/need.sh
need g++ cmake make

cmake -B build/demo -DYRKS_EXAMPLES=ON
cmake --build build/demo --parallel "$(nproc)"
build/demo/examples/two_tones
