#!/bin/bash
# Each folder includes only from itself and from those in the lines above its own. Folders in one line don't know each
# other.
set -euo pipefail
cd "$(dirname "$0")/.."
lines='rules/base
rules/model
rules/protocol
rules/economy
rules/board
rules/content
rules/actions
rules/engine
ai
client/core
client/ports client/stage
client/foundation
client/elements publisher
client/commands
client/board
client/game client/menu client/tutorial client/online client/identity
client/program server'

grep --recursive --include='*.h' --include='*.cpp' '^#include "' rules ai server client publisher |
    awk -F '[:"]' -v lines="$lines" '
        function folder(path, parts) {
            split(path, parts, "/")
            return parts[1] ~ /rules|client/ ? parts[1] "/" parts[2] : parts[1]
        }
        BEGIN {
            for (i = split(lines, row, "\n"); i; i--) for (j = split(row[i], names, " "); j; j--) line[names[j]] = i
        }
        { user = folder($1); used = folder($3) }
        user != used && (!line[used] || line[used] >= line[user]) { print $1 " may not use " $3; wrong = 1 }
        END { exit wrong || !NR }'
