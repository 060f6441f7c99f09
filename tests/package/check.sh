#!/bin/sh
# Installs the library into folders of its own and uses it from there, as a stranger would.
# check.sh BUILD_DIRECTORY
set -e
here=$(cd "$(dirname "$0")" && pwd)
build=$1
place=$(mktemp -d)
trap 'rm -rf "$place"' EXIT

# use PREFIX: as pkg-config and CMake find it there.
use()
{
    libraries=$(dirname "$(find "$1" -name libyrks.so)")
    export PKG_CONFIG_PATH="$libraries/pkgconfig" LD_LIBRARY_PATH="$libraries"
    strict='-Wall -Wextra -pedantic -Werror'
    cc -std=c99 $strict "$here/user.c" $(pkg-config --cflags --libs yrks) -o "$1/user_c"
    c++ -std=c++17 $strict -x c++ "$here/user.c" $(pkg-config --cflags --libs yrks) -o "$1/user_cxx"
    cmake -S "$here" -B "$1/cmake" -DCMAKE_PREFIX_PATH="$1" >/dev/null
    cmake --build "$1/cmake" >/dev/null
    "$1/user_c"
    "$1/user_cxx"
    "$1/cmake/user"
}

echo "pkg-config and CMake find it, and its header is strict C99 and C++17."
cmake --install "$build" --prefix "$place/plain" >/dev/null
use "$place/plain"

echo "The library exports what the headers declare, and nothing else."
grep -ohE '\byrks[A-Z0-9]\w*\(' "$place"/plain/include/yrks/*.h | tr -d '(' | sort -u >"$place/declared"
nm -D --defined-only "$libraries/libyrks.so" | awk '{ print $3 }' | sort -u >"$place/exported"
diff "$place/declared" "$place/exported"

echo "It needs no C++ runtime, and nothing from the current folder."
readelf -d "$build/libyrks.so" "$build/libyrkcore.so" >"$place/needed"
if grep -E 'NEEDED.*(stdc\+\+|libc\+\+)|PATH.*(\[:|::|:\])' "$place/needed"; then exit 1; fi

echo "A host may fork, and unload it."
cc "$here/guest.c" -o "$place/guest" -ldl
"$place/guest" "$libraries/libyrks.so"

echo "A larger project's flags don't change its results, and its folders may be any."
flags='-Ofast -ffast-math -mfma -mavx512f -Wp,-D_GLIBCXX_ASSERTIONS'
cmake -S "$here/parent" -B "$place/parent" -DCMAKE_C_FLAGS="$flags" -DCMAKE_CXX_FLAGS="$flags" \
    -DCMAKE_SHARED_LINKER_FLAGS="$flags" -DCMAKE_INSTALL_PREFIX="$place/chosen" \
    -DCMAKE_INSTALL_LIBDIR="$place/chosen/lib" -DCMAKE_INSTALL_INCLUDEDIR=include/yrks-1 >/dev/null
cmake --build "$place/parent" -t yrkcore flags >/dev/null
cp -P "$build"/libyrks.so* "$place/parent/yrks" # to build it again would take minutes
cmake --install "$place/parent" >/dev/null
use "$place/chosen"
"$place/guest" "$libraries/libyrks.so"
