#!/bin/bash
# A folder that was copied or moved after its first build builds its own program, not that of the old place.
set -euo pipefail
root=$(readlink -f "$(dirname "$0")/..")
cd "$(mktemp -d)"
trap 'rm -r "$PWD"' EXIT

mkdir -p first/tools
cp "$root/tools/build.sh" first/tools/
touch first/packages.txt
cat >first/CMakeLists.txt <<'END'
cmake_minimum_required(VERSION 3.25)
project(Small LANGUAGES NONE)
file(WRITE ${PROJECT_BINARY_DIR}/place ${PROJECT_SOURCE_DIR})
END
first/tools/build.sh
cp -r first copied
mv first moved
for folder in copied moved; do
    $folder/tools/build.sh
    [[ $(<$folder/build/place) -ef $folder ]]
done
