# For ./play, ./check and ./bench: build PRESET [TARGET...] brings that kind of build up to date.

root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

build() {
  local preset=$1 folder=$root/build/$1
  shift
  # An existing build renews itself when the project's CMake files change, but doesn't look at the presets.
  if [[ ! $folder/build.ninja -nt $root/CMakePresets.json ]]; then
    (cd "$root" && cmake --preset "$preset")
  fi
  cmake --build "$folder" ${1:+--target "$@"}
}
