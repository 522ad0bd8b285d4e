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
    local folder=$root/$1 targets=$2 quiet=--quiet failed
    [ ! -t 1 ] || quiet=
    cmake -G Ninja -S "$root" -B "$folder" "${@:3}" >/dev/null
    until ninja -C "$folder" $quiet $targets; do
        # What two neighbours call by one name fails only in their group: then that compiles apart.
        failed=$(ninja -C "$folder" --quiet $targets | sed -n 's/^FAILED: //p' || true)
        if [ -z "$failed" ] || grep -qv '/groups/' <<<"$failed"; then return 1; fi
        echo "Compiling the sources of these groups one by one"
        sed 's|.*/\(groups/.*\)\.o *$|\1.apart|' <<<"$failed" | (cd "$folder" && xargs touch)
        cmake "$folder" >/dev/null
    done
}
