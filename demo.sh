#!/bin/sh
# Builds the library and shows it at work.
set -e
cd "$(dirname "$0")"
. tools/need.sh
need g++ cmake make

build build/demo -DYRKS_EXAMPLES=ON
for example in two_tones remove_hum resample find_echo; do build/demo/examples/$example; done
