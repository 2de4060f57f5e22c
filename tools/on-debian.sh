#!/bin/bash
# Runs every test of the latest commit on a bare system of another version of Debian, which is gone afterwards. Tests
# draw by software, so a robot then goes through the menu and a lesson by OpenGL, as with a graphics card:
#
#     tools/on-debian.sh 13
#
# Needs mmdebstrap, from the package of that name.
set -euo pipefail
root=$(readlink -f "$(dirname "$0")/..")
names=([12]=bookworm [13]=trixie [14]=forky)
name=${names[$1]}
source /etc/os-release

# From where this machine has its own packages, and as it reaches them. Nothing has to survive a power cut.
sources=$(cat /etc/apt/sources.list /etc/apt/sources.list.d/debian.sources 2>/dev/null || true)
there='chroot "$1" env -i HOME=/root PATH=/usr/sbin:/usr/bin:/sbin:/bin'
# Now and then xvfb-run leaves its display behind, so that has processes of its own, which end together. The number of
# the display stays taken.
opengl="unshare -pf $there QSG_RHI_BACKEND=opengl timeout 900 xvfb-run --auto-servernum"
mmdebstrap --variant=apt --aptopt="$(apt-config dump Acquire)" --dpkgopt=force-unsafe-io \
    --customize-hook="git clone --quiet '$root' \"\$1/ulvar\"" \
    --customize-hook="$there /ulvar/test" \
    --customize-hook="$there DEBIAN_FRONTEND=noninteractive apt-get install -qq xvfb xauth >/dev/null" \
    --customize-hook="$opengl /ulvar/build/robot --menu --games 0" \
    --customize-hook="$opengl /ulvar/build/robot --chapter 2 --straight" \
    "$name" /dev/null - <<<"${sources//$VERSION_CODENAME/$name}"
