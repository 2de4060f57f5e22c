#!/bin/sh
# Lists the terms for which English has a text and another language has none:
#
#     tools/missing-texts.sh [LANGUAGE...]
set -e
cd "$(dirname "$0")/../assets/texts"

terms() { (cd "$1" && grep ' = ' -- *.txt | grep -v ':#' | sed 's/\.txt:/\//; s/ = .*//' | sort); }

known=$(mktemp)
trap 'rm -f "$known"' EXIT
for language in ${*:-$(ls)}; do
    terms "$language" > "$known"
    terms English | comm -23 - "$known" | sed "s/^/$language lacks /"
done
