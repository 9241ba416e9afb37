# Shared by ./run and ./test: installs what is missing, configures and builds.
# BUILD=name builds below build/name, so that several people can work beside each other.

packages=(
    g++ cmake ninja-build ccache mold pkg-config
    libcairo2-dev libpango1.0-dev librsvg2-dev libpng-dev libjpeg-dev libwebp-dev fonts-noto-cjk
    libcurl4-openssl-dev zlib1g-dev libjsoncpp-dev libtinyxml-dev libfmt-dev libboost-dev libsdl2-dev
    libgtest-dev libgmock-dev libbenchmark-dev libcpp-httplib-dev libzbar-dev libqrencode-dev
)

# Of several that begin at the same moment, one goes on.
take_turn() {
    flock -w 1 9 || { echo "Waiting for another ./run or ./test" >&2 && flock 9; }
}

install_missing() {
    local missing=() package
    take_turn
    for package in "${packages[@]}"; do
        dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q '^install ok installed' || missing+=("$package")
    done
    [ ${#missing[@]} -eq 0 ] && return
    echo "Installing ${missing[*]}" >&2
    local as_root=()
    if [ "$(id -u)" -ne 0 ]; then
        command -v sudo >/dev/null || { echo "Please install as root: ${missing[*]}" >&2; exit 1; }
        as_root=(sudo)
    fi
    "${as_root[@]}" apt-get update -qq >&2 &&
        "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >&2 ||
        { echo "Could not install ${missing[*]}" >&2; exit 1; }
} 9</var/lib/dpkg

# build PRESET TARGET...: sets build_dir. A folder that was moved or copied, or is older than the presets, is configured anew.
build() {
    local preset=$1 target targets=() configured_in
    shift
    for target in "$@"; do targets+=(--target "$target"); done
    install_missing
    build_dir=build/${BUILD:+$BUILD/}$preset
    mkdir -p "$build_dir"
    {
        take_turn
        configured_in=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$build_dir/CMakeCache.txt" 2>/dev/null) || true
        [ "$build_dir/build.ninja" -nt CMakePresets.json ] && [ "$configured_in" -ef . ] ||
            cmake --fresh --preset "$preset" -B "$build_dir" >&2 || exit 1
        ln -sf "${build_dir#build/}/compile_commands.json" build/  # where editors look for it
        cmake --build "$build_dir" "${targets[@]}" >&2 || exit 1
    } 9<"$build_dir"
}
