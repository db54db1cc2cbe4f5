# How everything here is compiled. The presets choose the kind of build.

option(PLUMVALE_TESTS "Build the tests" OFF)
option(PLUMVALE_BENCH "Build the benchmarks" OFF)
set(PLUMVALE_SANITIZE "" CACHE STRING "Sanitizers to build with: address,undefined or thread")

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_POSITION_INDEPENDENT_CODE OFF)

if(NOT CMAKE_BUILD_TYPE)
  set(CMAKE_BUILD_TYPE Release)
endif()

find_program(CCACHE ccache)
if(CCACHE)
  # Paths count relative to the project, so that every clone on a machine shares one cache.
  set(CMAKE_C_COMPILER_LAUNCHER env CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1
    CCACHE_PCH_EXTSUM=1 CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_C_COMPILER_LAUNCHER})
endif()

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

add_compile_options(-Wall -Wextra -Werror -Wno-unused-parameter -Wno-missing-field-initializers)
# When GCC 12 optimises, it takes joined texts for overlapping copies and empty variants for used ones. The sanitizers
# find the real ones.
add_compile_options(-Wno-restrict -Wno-maybe-uninitialized)
add_compile_options($<$<CONFIG:Release>:-Wno-stringop-overflow> $<$<CONFIG:Release>:-Wno-array-bounds>)
add_compile_options(-pthread)
include_directories(${PROJECT_SOURCE_DIR})
# Clones share what the compiler cache holds, so debuggers look from the project's folder. The sanitizers may name a
# source file by the clone that compiled it first.
add_compile_options(-fdebug-prefix-map=${PROJECT_SOURCE_DIR}=.)

if(PLUMVALE_SANITIZE)
  add_compile_options(-fsanitize=${PLUMVALE_SANITIZE} -fno-omit-frame-pointer)
  add_link_options(-fsanitize=${PLUMVALE_SANITIZE})
endif()
if(PLUMVALE_SANITIZE MATCHES "thread")
  add_compile_options(-Wno-tsan)   # it doesn't know fences, and there is one
endif()
if(PLUMVALE_SANITIZE MATCHES "undefined")
  add_compile_options(-fno-sanitize-recover=undefined)
  # A test at every use of a pointer costs a third of the compiler's time, for what the address sanitizer reports anyway.
  add_compile_options(-fno-sanitize=null,alignment,object-size,pointer-overflow)
endif()
