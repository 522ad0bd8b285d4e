# What ./play, ./host, ./test and .ci/run have in common. They source it.

set -euo pipefail
# Settings of your shell that would change where "cd" leads, which compiler is used, or the output that build() reads.
unset CDPATH CC CXX CLICOLOR_FORCE
[ -d "${TMPDIR-}" ] || unset TMPDIR
# What runs at the time may take an interruption for its own, and end as if nothing had happened.
trap 'exit 130' INT

root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

give_up() {
    printf '%s\n' "$@" >&2
    exit 1
}

# CMake and Ninja take these for signs of their own.
[[ $root != *[][\;\#\*\"\|\<\>\\]* ]] || give_up "The game cannot be built in a folder with one of these in its name: [ ] ; # * \" | < > \\" \
    "Rename it, and start there: $root"

# missing_packages PART: what this machine lacks of packages.txt, from the beginning to the end of that part.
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
        [[ ${#names[@]} = 0 || $line == *"|" ]] || echo "${names[0]}" # apt will say what is wrong with it
    done <"$root/packages.txt"
}

# install_packages PART
install_packages() {
    local missing apt
    missing=$(missing_packages "$1")
    [ -n "$missing" ] || return 0

    echo "Installing" $missing
    apt=(env DEBIAN_FRONTEND=noninteractive apt-get -o DPkg::Lock::Timeout=600)
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null || give_up "Only root can install them, and there is no sudo. As root, run:" \
            "apt-get update && apt-get install --no-install-recommends $(echo $missing)"
        apt=(sudo "${apt[@]}")
    fi
    "${apt[@]}" -qq update || echo "Some package lists are out of date. The installation continues with the others." >&2
    missing=$(missing_packages "$1") # the system may know more of them now
    if [ -t 1 ]; then # it takes minutes: whoever waits sees how far it is
        "${apt[@]}" install --yes --no-install-recommends $missing
    else
        "${apt[@]}" -qq install --no-install-recommends $missing >/dev/null
    fi
}

# Says so when something of the checkout cannot be written, before a tool does in its own words.
demand_writable() {
    local locked
    locked=$(find "$root" -maxdepth 0 ! -writable)
    [ -z "$locked" ] || give_up "$locked cannot be written. Copy it to a folder of your own, without .data, and start there."
    locked=$(find "$root"/build-* "$root/.data" ! -writable -print -quit 2>/dev/null) || :
    [ -z "$locked" ] || give_up "$locked belongs to $(stat -c %U "$locked"), and cannot be written." \
        "If that comes from sudo, this takes it back:" "sudo chown -R $(id -un) '$root'"
}

# As many compilers as there are cores, and a gigabyte of memory for each.
compilers() {
    awk -v cores="$(nproc)" '/^MemAvailable:/ { fit = int($2 / 1e6); print fit < 1 ? 1 : fit < cores ? fit : cores }' \
        /proc/meminfo
}

# built_here FOLDER: fails for one that was built before the checkout has been moved or copied
built_here() {
    local made_for
    made_for=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$root/$1/CMakeCache.txt" 2>/dev/null) || :
    [ "${made_for:-$root}" -ef "$root" ]
}

# build FOLDER "TARGET…" [CMAKE OPTION…]: quiet but for what is wrong, unless someone is watching.
build() {
    local folder=$root/$1 targets=$2 quiet=--quiet cache output groups apart=
    [ ! -t 1 ] || quiet=
    demand_writable
    cache=$(ccache --get-config cache_dir 2>/dev/null) || :
    { mkdir -p "$cache" && [ -w "$cache" ]; } 2>/dev/null || export CCACHE_DISABLE=1 # such as without a home
    built_here "$1" || rm -rf "$folder"
    mkdir -p "$folder"
    output=$folder/said # there is no need for room elsewhere
    cmake -G Ninja -S "$root" -B "$folder" "${@:3}" >/dev/null
    until ninja -C "$folder" -j "$(compilers)" $quiet $targets | tee "$output"; do
        # What two neighbours call by one name fails only in their group: then that compiles apart.
        groups=$(sed -n 's|^FAILED: .*/\(groups/.*\)\.o *$|\1.apart|p' "$output")
        if [ -z "$groups" ] || grep '^FAILED: ' "$output" | grep -qv /groups/; then
            (cd "$folder" && rm -f $apart) # the fault is another
            return 1
        fi
        echo "Compiling the sources of these groups one by one"
        apart+=" $groups"
        (cd "$folder" && touch $groups)
        cmake "$folder" >/dev/null
    done
    rm -f "$output" # another start may have taken it away
}
