#!/bin/sh
# Builds the library and shows it at work.
set -e
cd "$(dirname "$0")"
. tools/need.sh
need g++ cmake make

build build/demo -DYRKS_EXAMPLES=ON
build/demo/examples/two_tones
