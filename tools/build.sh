# Functions for ./play, ./host, ./test and .ci/run, which source this file.

set -euo pipefail
# Settings of your shell that would change where "cd" leads, which compiler is used, or the output that build() reads.
unset CDPATH CC CXX CLICOLOR_FORCE
[ -d "${TMPDIR-}" ] || unset TMPDIR
# A command that handles Ctrl+C itself may exit with 0; the script has to end all the same.
trap 'exit 130' INT

root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

give_up() {
    printf '%s\n' "$@" >&2
    exit 1
}

# These characters have a special meaning for CMake or Ninja.
[[ $root != *[][\;\#\*\"\|\<\>\\]* ]] || give_up "The game cannot be built in a folder whose path contains one of these characters: [ ] ; # * \" | < > \\" \
    "Rename this folder: $root"

# missing_packages PART: prints the packages of packages.txt that are not installed, up to the end of that part.
missing_packages() {
    local -A installed
    local status name line part= names
    while read -r status name; do
        [ "$status" != installed ] || installed[$name]=yes
    done < <(dpkg-query -W -f '${db:Status-Status} ${Package}\n')
    while read -r line; do
        if [[ $line == "["* ]]; then
            [ "$part" != "[$1]" ] || break
            part=$line
            continue
        fi
        IFS=' |' read -ra names <<<"${line%%#*}"
        for name in "${names[@]}"; do
            [ -z "${installed[$name]-}" ] || continue 2
            if apt-cache pkgnames "$name" | grep -xF "$name"; then continue 2; fi
        done
        [[ ${#names[@]} = 0 || $line == *"|" ]] || echo "${names[0]}" # apt reports what is wrong
    done <"$root/packages.txt"
}

# install_packages PART: installs the missing packages of packages.txt up to the end of that part.
install_packages() {
    local missing apt
    missing=$(missing_packages "$1")
    [ -n "$missing" ] || return 0

    echo "Installing" $missing
    apt=(env DEBIAN_FRONTEND=noninteractive apt-get -o DPkg::Lock::Timeout=600)
    if [ "$(id -u)" != 0 ]; then
        if ! command -v sudo >/dev/null; then
            # Without package lists, the names for this system are not known yet.
            [ -n "$(apt-cache madison $missing 2>/dev/null)" ] ||
                give_up "Installing packages needs root, and sudo is not installed. Run this as root, and then start again:" \
                    "apt-get update"
            give_up "Installing packages needs root, and sudo is not installed. Run this as root:" \
                "apt-get install --no-install-recommends $(echo $missing)"
        fi
        apt=(sudo "${apt[@]}")
    fi
    "${apt[@]}" -qq update || echo "Some package lists are out of date. The installation continues with the others." >&2
    missing=$(missing_packages "$1") # new package lists may know other names
    if [ -t 1 ]; then # shows progress, since it takes minutes
        "${apt[@]}" install --yes --no-install-recommends $missing
    else
        "${apt[@]}" -qq install --no-install-recommends $missing >/dev/null
    fi
}

# Exits with an explanation if files of the checkout cannot be written.
demand_writable() {
    local locked
    locked=$(find "$root" -maxdepth 0 ! -writable)
    [ -z "$locked" ] || give_up "You cannot write to $locked. Copy it without .data to a folder that you own, and run the command there."
    locked=$(find "$root"/build-* "$root/.data" ! -writable -print -quit 2>/dev/null) || :
    [ -z "$locked" ] || give_up "You cannot write to $locked, which belongs to $(stat -c %U "$locked")." \
        "If an earlier sudo is the reason, this changes the owner back:" "sudo chown -R $(id -un) $(printf %q "$root")"
}

# Prints the number of parallel compilers: one per core, if each can have a gigabyte of memory.
compilers() {
    awk -v cores="$(nproc)" '/^MemAvailable:/ { fit = int($2 / 1e6); print fit < 1 ? 1 : fit < cores ? fit : cores }' \
        /proc/meminfo
}

# built_here FOLDER: fails if the checkout has been moved or copied since this folder was built.
built_here() {
    local made_for
    made_for=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$root/$1/CMakeCache.txt" 2>/dev/null) || :
    [ "${made_for:-$root}" -ef "$root" ]
}

# build FOLDER "TARGET…" [CMAKE OPTION…]: builds the targets. Without a terminal, prints errors only.
build() {
    local folder=$root/$1 targets=$2 quiet=--quiet cache output groups apart=
    [ ! -t 1 ] || quiet=
    demand_writable
    cache=$(ccache --get-config cache_dir 2>/dev/null) || :
    { mkdir -p "$cache" && [ -w "$cache" ]; } 2>/dev/null || export CCACHE_DISABLE=1 # for example without a home folder
    built_here "$1" || rm -rf "$folder"
    mkdir -p "$folder"
    output=$folder/said # not in a temporary folder, which may be full
    cmake -G Ninja -S "$root" -B "$folder" "${@:3}" >/dev/null
    # Without LC_ALL, which may name a missing locale: tools/compile would print a warning for each source.
    until env -u LC_ALL ninja -C "$folder" -j "$(compilers)" $quiet $targets | tee "$output"; do
        # Two sources of a group may define the same name: compile the sources of such a group separately.
        groups=$(sed -n 's|^FAILED: .*/\(groups/.*\)\.o *$|\1.apart|p' "$output")
        if [ -z "$groups" ] || grep '^FAILED: ' "$output" | grep -qv /groups/; then
            (cd "$folder" && rm -f $apart) # grouping is not the reason
            return 1
        fi
        echo "Compiling the sources of these groups separately"
        apart+=" $groups"
        (cd "$folder" && touch $groups)
        cmake "$folder" >/dev/null
    done
    rm -f "$output" # a parallel build may have deleted it
}
