# The outside libraries, all from Debian's packages; ./setup names the packages.

find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(Protobuf REQUIRED)

function(use_package target)
  pkg_check_modules(${target} REQUIRED IMPORTED_TARGET ${ARGN})
endfunction()

use_package(SDL sdl2)
use_package(GLES egl glesv2)
use_package(FONTS freetype2 harfbuzz)
use_package(PICTURES libpng libjpeg libwebp)
use_package(NET libcurl libzip)
use_package(CODEC zlib libcrypto)
use_package(SOUND vorbisfile libmpg123)
use_package(XML expat)
use_package(JSON RapidJSON)
use_package(SQLITE sqlite3)
use_package(TREES xgboost)
use_package(POLYGONS polyclipping)
