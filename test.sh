#!/bin/sh
# Builds and runs all tests: plainly, then under the address and undefined-behaviour sanitizers.
set -e
cd "$(dirname "$0")"
. tools/need.sh
need g++ cmake make pkg-config libgtest-dev

cmake -B build/plain -DYRKS_TESTS=ON
cmake --build build/plain --parallel "$(nproc)"
ctest --test-dir build/plain --output-on-failure

cmake -B build/sanitized -DYRKS_TESTS=ON -DYRKS_SANITIZE=ON -DCMAKE_CXX_FLAGS_RELEASE=-O1
cmake --build build/sanitized --parallel "$(nproc)"
ctest --test-dir build/sanitized --output-on-failure
