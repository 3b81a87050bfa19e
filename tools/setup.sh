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
    local missing root=()
    missing=$(missing_packages "$@" | xargs)
    if [ -n "$missing" ]; then
        [ "$(id -u)" = 0 ] || root=(sudo)
        echo "Installing: $missing"
        # shellcheck disable=SC2086
        "${root[@]}" apt-get update -qq &&
            "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends \
                -o DPkg::Lock::Timeout=600 $missing >/dev/null || {
            echo "This didn't work. Somebody who may install packages on this computer needs to run:" >&2
            echo "    apt-get install --no-install-recommends $missing" >&2
            exit 1
        }
        mkdir -p build && touch build/packages
    fi
}

# A folder that was moved or copied would go on building what lies in its old place.
forget_old_place() {
    local cache home
    for cache in build/*/CMakeCache.txt; do
        [ -e "$cache" ] || continue
        home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$cache")
        [ "$home" -ef . ] || [ "$home" -ef assets ] || rm -rf "${cache%/*}"
    done
}

# build PRESET TARGET...: configures once, and again when new packages came, since CMake remembers what it didn't find.
# Ninja notices all other reasons by itself.
build() {
    local preset=$1 plan=build/$1/build.ninja; shift
    case $PWD in
        *[]\[\;]*)
            echo "This can't be built in a folder with \"[\", \"]\" or \";\" in its path: $PWD" >&2
            exit 1 ;;
    esac
    forget_old_place
    [ "$plan" -nt build/packages ] || cmake --preset "$preset" >/dev/null
    cmake --build "build/$preset" --target "$@"
}
