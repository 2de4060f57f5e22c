#!/bin/bash
# Installs what is missing from packages.txt, then builds the named targets, or everything, in build/.
set -euo pipefail
cd -P "$(dirname "$0")/.."

stop() {
    echo "$1" >&2
    exit 1
}

bad='"#$&*;<>?[\]|'
[[ $PWD != *["$bad"]* ]] || stop "Please give this folder a name without $bad, which the compilers stumble over: $PWD"

# A second build in this folder waits for the first.
exec 9<.
flock --nonblock 9 || { echo "Waiting for another ./play or ./test to finish building here ..." && flock 9; }

mkdir -p build
# On a disk of its own, lost+found is always root's.
owner=$(find build -maxdepth 1 ! -writable ! -name lost+found -printf %u -quit)
[[ ! $owner ]] || stop "build/ belongs to $owner. Please delete it as $owner, and start again: rm -r ${PWD@Q}/build"

# Some disks of Windows or of another machine don't let people make programs, and others don't let them start any.
install /bin/true build/.can-start && [[ -x build/.can-start ]] ||
    stop "No program can be made and started in $PWD/build. Please copy this folder to your home and start there."

# Builds go by files' dates. If sources, or what was last compiled, are from the future, as after a wrong clock, they
# get today's, and the build begins anew. On a network disk with a clock of its own, no file is newer than a new one.
[[ ! $(find . build/.ninja_deps \( -name .git -o -path './build*' \) -prune -o \
    -type f -writable -newer build/.can-start -newermt '1 minute' -print -exec touch {} + 2>/dev/null) ]] ||
    rm -f build/made-for
rm build/.can-start

installed=$(dpkg-query --show --showformat='${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p')
missing=$(grep --invert-match --line-regexp --fixed-strings "$installed" packages.txt || true)
if [[ $missing ]]; then
    echo "Installing" $missing
    if ((EUID == 0)); then
        as_root=(bash)
    # Debian's installer leaves people out of this group if root has got a password.
    elif [[ " $(id --groups --name) " == *" sudo "* ]] || sudo --non-interactive true 2>/dev/null; then
        as_root=(sudo bash)
    else
        echo "This takes root's password. If you can install them in another way, do so, and start again."
        as_root=(su --pty --shell=/bin/bash root)
        exec </dev/tty # su reads the password there. Without a terminal, this ends here.
    fi
    # Root may be kept out of this folder, as on network disks, so it gets the text instead of the file.
    "${as_root[@]}" -c "$(<tools/install.sh)" install.sh $missing 9<&-
fi

# Dozens of variables lead to another compiler, CMake or Qt on this machine. So the build sees none but these.
for name in $(compgen -e); do
    [[ $name =~ ^(HOME|TERM|TMPDIR|LANG.*|LC_.*|XDG_.*|CCACHE_.*|CMAKE_BUILD_PARALLEL_LEVEL)$ ]] || export -n "$name"
done
export PATH=/usr/bin:/bin

# Where ccache can't write, as in what a container has left to root, each compiler would fail with it.
cache=$(ccache --get-config cache_dir)
{ mkdir -p "$cache" && [[ ! $(find "$cache" -maxdepth 2 -type d ! -writable) ]]; } 2>/dev/null ||
    export CCACHE_DISABLE=1

# Compilers take 1.2 GB each, and the largest alone 1.5. With more memory than all cores can use, Ninja knows best.
available=$(awk '/^MemAvailable/ { print $2 }' /proc/meminfo)
((jobs = available / 1200000)) || jobs=1
((jobs > $(nproc))) || export CMAKE_BUILD_PARALLEL_LEVEL=${CMAKE_BUILD_PARALLEL_LEVEL:-$jobs}

# A build knows its folder by the whole path, and keeps what this system's Qt has made. So it begins anew where it was
# moved or copied, and on another system, which CMake's version tells.
made_for="$PWD, $(cmake --version)"
if [[ $(cat build/made-for 2>/dev/null) != "$made_for" ]]; then
    # A disk of its own can't go, but is as good when it's empty.
    error=$(rm -rf build 2>&1) || [[ ! $(ls -A build) ]] || stop "$error"
    # The largest neighbours that are compiled together take 1.5 GB, and the largest file on its own 0.9.
    swap=$(awk '/^SwapFree/ { print $2 }' /proc/meminfo)
    apart=
    ((available + swap > 1600000)) || apart=-DULVAR_TOGETHER=OFF
    cmake -S . -B build -G Ninja $apart >/dev/null
    echo "$made_for" >build/made-for
fi

# The build itself notices what has changed here, and the game starts at once when nothing has.
cmake --build build ${1:+--target "$@"} 9<&-
