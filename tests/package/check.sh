#!/bin/sh
# Installs the library into a folder of its own and uses it from there, as a stranger would.
# check.sh BUILD_DIRECTORY
set -e
here=$(cd "$(dirname "$0")" && pwd)
build=$1
place=$(mktemp -d)
trap 'rm -rf "$place"' EXIT

cmake --install "$build" --prefix "$place" >/dev/null
libraries=$(dirname "$(find "$place" -name libyrks.so)")

echo "The library exports what the headers declare, and nothing else."
grep -ohE '\byrks[A-Z0-9]\w*\(' "$place"/include/yrks/*.h | tr -d '(' | sort -u >"$place/declared"
nm -D --defined-only "$libraries/libyrks.so" | awk '{ print $3 }' | sort -u >"$place/exported"
diff "$place/declared" "$place/exported"

echo "It needs no C++ runtime."
readelf -d "$libraries/libyrks.so" "$libraries/libyrkcore.so" >"$place/needed"
if grep -E 'NEEDED.*(stdc\+\+|libc\+\+)' "$place/needed"; then exit 1; fi

echo "pkg-config finds it, and its header is strict C99 and C++17."
export PKG_CONFIG_PATH="$libraries/pkgconfig" LD_LIBRARY_PATH="$libraries"
strict='-Wall -Wextra -pedantic -Werror'
cc -std=c99 $strict "$here/user.c" $(pkg-config --cflags --libs yrks) -o "$place/user_c"
c++ -std=c++17 $strict -x c++ "$here/user.c" $(pkg-config --cflags --libs yrks) -o "$place/user_cxx"
"$place/user_c"
"$place/user_cxx"

echo "So does CMake."
cmake -S "$here" -B "$place/cmake" -DCMAKE_PREFIX_PATH="$place" >/dev/null
cmake --build "$place/cmake" >/dev/null
"$place/cmake/user"

echo "A host may fork, and unload it."
cc "$here/guest.c" -o "$place/guest" -ldl
"$place/guest" "$libraries/libyrks.so"
