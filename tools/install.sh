#!/bin/bash
# Installs the named packages as root, and tells what goes on to people, but not to a log.
set -euo pipefail
export DEBIAN_FRONTEND=noninteractive PATH=/usr/sbin:/usr/bin:/sbin:/bin
trap 'exit 130' INT
[[ -t 1 ]] || exec >/dev/null
exec </dev/null

# A new machine upgrades itself at first, and apt waits for only one of its own locks.
wait_for_others() {
    local told=
    while [[ $(lslocks --noheadings --output PATH) =~ /var/(lib/apt/lists|lib/dpkg|cache/apt/archives)/lock ]]; do
        [[ $told ]] || echo "Waiting for another program to install its packages, such as the automatic upgrades ..." >&2
        told=yes
        sleep 1
    done
}

wait_for_others
apt-get update || echo "Not all lists of packages can be updated. Going on with what is there." >&2
wait_for_others
install=(apt-get install --yes --no-install-recommends -o DPkg::Lock::Timeout=-1)
"${install[@]}" --download-only "$@"

# Whoever stops now is let go at once. Half unpacked packages would break the system's next upgrade, so apt goes on alone.
log=$(mktemp)
trap 'rm "$log"' EXIT
trap 'echo "Stopped. The packages are still being installed."; exit 130' INT
setsid "${install[@]}" -qq "$@" >"$log" &
tail --follow --lines=+1 --pid=$! "$log"
wait $!
