#!/bin/bash
# ./play builds and starts its own folder's program, also when that was copied, moved or built on another system, came
# from an archive without executable files, or the shell is set up for another compiler and other libraries.
set -euo pipefail
root=$(readlink -f "$(dirname "$0")/..")
cd "$(mktemp -d)"
trap 'rm -r "$PWD"' EXIT

mkdir -p first/tools
cp "$root/play" first/
cp "$root/tools/build.sh" first/tools/
chmod a-x first/play first/tools/build.sh
touch first/packages.txt
cat >first/CMakeLists.txt <<'END'
cmake_minimum_required(VERSION 3.25)
project(Small LANGUAGES NONE)
file(WRITE ${PROJECT_BINARY_DIR}/ulvar "#!/bin/sh\necho ${PROJECT_SOURCE_DIR}$ENV{CXX}$LD_LIBRARY_PATH\n")
file(CHMOD ${PROJECT_BINARY_DIR}/ulvar PERMISSIONS OWNER_READ OWNER_WRITE OWNER_EXECUTE)
add_custom_target(ulvar ccache g++ -x c++ -c /dev/null -o empty.o)
END
mkdir other
ln -s /bin/false other/cmake

plays() {
    [[ $(PATH=$PWD/other:$PATH CXX=/other LD_LIBRARY_PATH=/other sh "$1/play" | tail --lines=1) -ef $1 ]]
}
plays first
cp -r first copied
mv first moved
plays copied
plays moved
sed --in-place 's/version /&9/' moved/build/made-for
touch moved/build/old
plays moved
[[ ! -e moved/build/old ]]
# What lies where build/ leads isn't the build's.
mkdir disk
touch disk/photo
rm -r moved/build
ln -s ../disk moved/build
plays moved
[[ -e disk/photo ]]
# It builds as well where nothing can be written at home.
HOME=/dev/null plays moved
# The clock may have been wrong when something was written or compiled.
touch --date=tomorrow moved/CMakeLists.txt
plays moved
touch moved/build/old
touch --date=tomorrow moved/build/.ninja_deps
plays moved
[[ ! -e moved/build/old ]]
# Only some systems let tests mount disks.
if unshare --map-root-user --mount true 2>/dev/null; then
    export -f plays
    unshare --map-root-user --mount bash -ec '
        mount -t tmpfs none moved/build
        plays moved
        mount -t tmpfs -o noexec none moved/build
        [[ $(sh moved/play 2>&1) == *"copy this folder"* ]]'
fi
