# have PACKAGE: whether what we use of this Debian package is there, wherever it came from.
have()
{
    case $1 in
    g++) command -v "${CXX:-c++}" >/dev/null ;;
    libgtest-dev) have_header gtest/gtest.h ;;
    libfftw3-dev) have_header fftw3.h ;;
    'libvolk*-dev') have_header volk/volk.h ;;
    libliquid-dev) have_header liquid/liquid.h ;;
    libsleef-dev) have_header sleef.h ;;
    libhwy-dev) have_header hwy/contrib/sort/vqsort.h ;;
    *) command -v "$1" >/dev/null ;;
    esac
}

have_header()
{
    echo "#include <$1>" | "${CXX:-c++}" -E -x c++ - >/dev/null 2>&1
}

lacking()
{
    for package in "$@"; do have "$package" || printf ' %s' "$package"; done
}

# need PACKAGE...: installs those that are missing, where that can be done; else names them and goes on.
need()
{
    missing=$(lacking "$@")
    if [ -n "$missing" ] && command -v apt-get >/dev/null; then
        as_root=
        [ "$(id -u)" = 0 ] || as_root=sudo
        $as_root apt-get -qq update || true
        $as_root apt-get -qq install -y --no-install-recommends $missing || true
        missing=$(lacking "$@")
    fi
    [ -z "$missing" ] || echo "Missing, and can't be installed here (by their names in Debian):$missing" >&2
}

# Shows on a terminal how far a build is. The line "built" says that it succeeded, since a pipe drops its status.
show_progress()
{
    while read -r line; do
        case $line in
        '['*) [ ! -t 1 ] || printf '%.6s\r' "$line" ;;
        built) return 0 ;;
        esac
    done
    return 1
}

# build FOLDER OPTION...: configures and builds, and speaks only of what goes wrong.
build()
{
    folder=$1
    shift
    echo "Building in $folder ..."
    cmake -B "$folder" "$@" >/dev/null
    { cmake --build "$folder" --parallel "$(nproc)" && echo built; } | show_progress
}
