#!/bin/bash
# Makes assets/sounds/ anew from the tunes in tools/makesounds/. Needs opusenc, from the package opus-tools.
set -euo pipefail
root=$(dirname "$(readlink -f "$0")")/..

bash "$root/tools/build.sh" makesounds
work=$(mktemp -d)
trap 'rm -r "$work"' EXIT
cd "$work"
"$root/build/makesounds"
for sound in */*.wav; do
    target=$root/assets/sounds/${sound%.wav}.opus
    mkdir -p "$(dirname "$target")"
    # Music lasts longer, and its tones are held.
    [[ $sound == music/* ]] && rate=20 || rate=24
    # The same tunes give the same files: no time, no random number.
    opusenc --quiet --music --bitrate $rate --framesize 60 --padding 0 --serial 1 "$sound" "$target"
done
