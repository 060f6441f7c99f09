#!/bin/sh
# Builds and runs all tests, plainly and under the address and undefined-behaviour sanitizers.
set -e
cd "$(dirname "$0")"
. tools/need.sh
need g++ cmake make pkg-config libgtest-dev

build build/test -DYRKS_TESTS=ON -DYRKS_SANITIZE=ON
ctest --test-dir build/test --parallel "$(nproc)" --output-on-failure
