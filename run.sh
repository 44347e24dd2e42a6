#!/usr/bin/env bash
# Builds the game and starts it; with the word "tests", builds everything and runs the tests.
# What the build needs is installed when it is missing.
set -euo pipefail
cd "$(dirname "$0")"

tools/needs g++ ccache mold cmake ninja-build libedit-dev libgtest-dev libbenchmark-dev
cmake --preset release ${CXX:+-DCMAKE_CXX_COMPILER="$CXX"} >/dev/null || {
  rm -f build/CMakeCache.txt  # else the next run takes the same compiler, or another one without optimization
  exit 1
}
if [ "${1:-}" = tests ]; then
  ninja -C build
  exec ctest --preset release
fi
[[ $(ninja -C build -n game) == *"no work to do"* ]] || ninja -C build game
exec build/game "$@"
