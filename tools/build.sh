# What `play` and `check` share: packages, build, content. Each step is cheap when there is nothing to do.
set -euo pipefail
cd -P "$(dirname "${BASH_SOURCE[0]}")/.."
build=build/dev

say() { printf '\n== %s\n' "$*"; }
fail() { printf '\n%s: %s\n' "$(basename "$0")" "$*" >&2; exit 1; }

# install_packages [more...]
install_packages() {
    local wanted missing root=()
    if ! command -v apt-get >/dev/null; then
        command -v clang++-19 >/dev/null && command -v cmake >/dev/null && command -v ninja >/dev/null ||
            fail "this machine has no apt-get. Install what tools/packages.txt names (Debian's names), then run this again."
        return
    fi
    wanted=$(cat tools/packages.txt; printf '%s\n' "$@")
    missing=$(comm -23 <(printf '%s\n' $wanted | sort) \
        <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' $wanted 2>/dev/null |
            sed -n 's/^installed //p' | sort -u))
    [ -n "$missing" ] || return 0

    say "Installing missing packages:" $missing
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null || fail "installing needs root, and there is no sudo. As root, run: apt-get install" $missing
        echo "This needs sudo, which may ask for your password."
        root=(sudo)
    fi
    "${root[@]}" apt-get update -q || echo "The package lists could not be renewed; trying with those that are here."
    "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -qy --no-install-recommends $missing ||
        fail "the packages could not be installed. The reason stands above; is the network there?"
}

# build [targets...]: everything when none is named, with the preset that $build ends in.
build() {
    # In a folder that was moved or copied, the build still knows the sources of the old one.
    local home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' $build/CMakeCache.txt 2>/dev/null)
    if [ ! -f $build/build.ninja ] || [ CMakePresets.json -nt $build/build.ninja ] || [ "$home" != "$PWD" ]; then
        say "Preparing the build"
        rm -f $build/build.ninja # or one that breaks off would leave it as if it were done
        cmake --fresh --preset "${build#build/}" || fail "the build could not be prepared. The reason stands above, after 'CMake Error'."
    fi
    say "Building"
    NINJA_STATUS='[%f/%t, %es] ' ninja -C $build "$@" ||
        fail "the build failed. The reason stands above, after the first 'FAILED:'."
}

build_content() {
    say "Building the content"
    $build/content-builder || fail "the content has faults. Each one stands above with its place."
}
