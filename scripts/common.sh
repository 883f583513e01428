# Sourced by the other scripts: moves to the checkout's root and installs whatever is missing.
set -euo pipefail
# A script's first comment is its help.
if [[ ${1:-} == --help || ${1:-} == -h ]]; then
    sed -n '2,/^[^#]/s/^# //p' "$0"
    exit
fi
cd "$(dirname "${BASH_SOURCE[0]}")/.."
scripts/setup
# How many jobs run at once: all cores' worth, unless the caller asks for fewer.
export CMAKE_BUILD_PARALLEL_LEVEL=${CMAKE_BUILD_PARALLEL_LEVEL:-$(nproc)}

# build PRESET [TARGET...]: progress goes to stderr, so that a script's own output stays clean.
build() {
    local preset=$1
    shift
    [[ -f build/$preset/build.ninja ]] || cmake --preset "$preset" --log-level=WARNING >&2
    cmake --build --preset "$preset" ${1:+--target "$@"} >&2
}
