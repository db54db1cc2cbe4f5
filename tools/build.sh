# For ./play, ./check and ./bench: build PRESET [TARGET...] brings that kind of build up to date.

root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

build() {
  local preset=$1 folder=$root/build/$1
  shift
  # An existing build renews itself when the project's CMake files change, but not when the presets do, nor after the
  # project has moved.
  local source
  source=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt" 2>/dev/null || true)
  if [[ ! $folder/build.ninja -nt $root/CMakePresets.json || ! $source -ef $root ]]; then
    rm -f "$folder/build.ninja"   # so that the next build begins anew if this one is cut short
    (cd "$root" && cmake --fresh --preset "$preset")
  fi
  cmake --build "$folder" ${1:+--target "$@"}
}
