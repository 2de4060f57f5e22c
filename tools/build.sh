#!/bin/bash
# Installs what is missing from packages.txt, then builds the named targets, or everything, in build/.
set -euo pipefail
cd "$(dirname "$0")/.."

installed=$(dpkg-query --show --showformat='${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p')
missing=$(grep --invert-match --line-regexp --fixed-strings "$installed" packages.txt || true)
if [[ $missing ]]; then
    echo "Installing" $missing
    root=()
    ((EUID == 0)) || root=(sudo)
    "${root[@]}" apt-get update -qq
    "${root[@]}" env DEBIAN_FRONTEND=noninteractive \
        apt-get install -qq --no-install-recommends $missing </dev/null >/dev/null
fi

# A build knows its folder by the whole path, so it begins anew where that has been moved or copied.
[[ $(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' build/CMakeCache.txt 2>/dev/null) -ef . ]] || rm -rf build
# Later the build itself notices what has changed here, and the game starts at once when nothing has.
[[ -e build/build.ninja ]] || cmake -S . -B build -G Ninja >/dev/null
cmake --build build ${1:+--target "$@"}
