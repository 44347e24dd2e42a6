#!/usr/bin/env bash
# Builds the game and starts it; with the word "tests", builds everything and runs the tests.
# What the build needs is installed when it is missing.
set -euo pipefail
cd "$(dirname "$0")"

needs=(g++ ccache mold cmake ninja-build libgtest-dev libbenchmark-dev)
have=$(dpkg-query -W -f '${db:Status-Status}\n' "${needs[@]}" 2>/dev/null | grep -cx installed || true)
if [ "$have" != "${#needs[@]}" ]; then
  as_root=; [ "$(id -u)" = 0 ] || as_root=sudo
  $as_root apt-get update
  $as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends "${needs[@]}"
fi

cmake -S . -B build -G Ninja >/dev/null
if [ "${1:-}" = tests ]; then
  ninja -C build
  exec ctest --test-dir build --output-on-failure -j "$(nproc)"
fi
[[ $(ninja -C build -n game) == *"no work to do"* ]] || ninja -C build game
exec build/game "$@"
