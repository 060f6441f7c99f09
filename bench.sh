#!/bin/sh
# Builds the benchmark and runs the groups whose names contain one of the arguments, or all.
set -e
cd "$(dirname "$0")"
. tools/need.sh
need g++ cmake make libfftw3-dev 'libvolk*-dev' libliquid-dev libsleef-dev libhwy-dev

build build/bench -DYRKS_BENCH=ON
build/bench/bench/yrks_bench "$@"
