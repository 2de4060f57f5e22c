#!/bin/bash
# Takes the README's picture of the game anew. Needs cwebp, from the package webp.
set -euo pipefail
root=$(dirname "$(readlink -f "$0")")/..

bash "$root/tools/build.sh" ulvar_client_tests
QT_QPA_PLATFORM=offscreen QT_QUICK_BACKEND=software \
    "$root/build/ulvar_client_tests" --gtest_filter=GamePicturesTest.AMineIsPlanned
mkdir -p "$root/docs"
cwebp -quiet -preset drawing -q 88 "$root/build/pictures/game-desktop.png" -o "$root/docs/game.webp"
