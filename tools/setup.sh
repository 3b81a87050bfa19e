# Shared by ./play and ./check: packages and build. Sourced with the project's folder as the current one.

# The packages below the given headings of the list that are not installed yet.
missing_packages() {
    local wanted
    for heading in "$@"; do
        wanted+=" $(sed -n "/^\[$heading\]/,/^\[/{/^[a-z]/p}" packages)"
    done
    comm -23 <(tr -s ' ' '\n' <<<"$wanted" | sed '/^$/d' | sort -u) \
             <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort -u)
}

install_packages() {
    local stamp="build/packages-${*: -1}"
    [ "$stamp" -nt packages ] && return

    local missing root=()
    missing=$(missing_packages "$@")
    if [ -n "$missing" ]; then
        [ "$(id -u)" = 0 ] || root=(sudo)
        echo "Installing:" $missing
        "${root[@]}" apt-get update -qq
        # shellcheck disable=SC2086
        "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >/dev/null
    fi
    mkdir -p build && touch "${@/#/build/packages-}"
}

# build PRESET TARGET...: configures once, and again when new packages came, since CMake remembers what it didn't find.
# Ninja notices all other reasons by itself.
build() {
    local preset=$1 plan=build/$1/build.ninja; shift
    [ "$plan" -nt build/packages-play ] && [ "$plan" -nt build/packages-test ] || cmake --preset "$preset" >/dev/null
    cmake --build "build/$preset" --target "$@"
}
