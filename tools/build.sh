# What ./test, ./play and .ci/run have in common. They source it.

set -euo pipefail

root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

# Installs those of packages.txt that this machine lacks.
install_packages() {
    local missing
    missing=$(grep -v '^#' "$root/packages.txt" |
        grep -vxFf <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p')) || return 0

    echo "Installing" $missing
    local apt=(env DEBIAN_FRONTEND=noninteractive apt-get -qq -o DPkg::Lock::Timeout=600)
    [ "$(id -u)" = 0 ] || apt=(sudo "${apt[@]}")
    "${apt[@]}" update
    "${apt[@]}" install --no-install-recommends $missing >/dev/null
}

# build FOLDER "TARGET…" [CMAKE OPTION…]: quiet but for what is wrong, unless someone is watching.
build() {
    local folder=$root/$1 targets=$2 quiet=--quiet output groups apart=
    [ ! -t 1 ] || quiet=
    output=$(mktemp)
    cmake -G Ninja -S "$root" -B "$folder" "${@:3}" >/dev/null
    until ninja -C "$folder" $quiet $targets | tee "$output"; do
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
    rm "$output"
}
