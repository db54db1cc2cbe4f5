# Outside headers that nearly every source file includes are compiled once, in a few sets. Files still name what they need.

set(standard_headers
  <algorithm> <array> <atomic> <cmath> <cstdint> <functional> <map> <memory> <mutex> <optional> <set> <string>
  <string_view> <unordered_map> <utility> <variant> <vector>)
set(message_headers
  <google/protobuf/extension_set.h> <google/protobuf/generated_message_util.h> <google/protobuf/map_field_lite.h>
  <google/protobuf/message_lite.h> <google/protobuf/repeated_field.h>)

# The sanitizers are for the game. Checked, generated code would compile for three times as long, and a test for twice.
set(flags_of_standard)
set(flags_of_game)
set(flags_of_schemas -w -fno-sanitize=all)
set(flags_of_tests -fno-sanitize=undefined)

function(header_set name)
  set(source ${PROJECT_BINARY_DIR}/headers/${name}.cpp)
  file(CONFIGURE OUTPUT ${source} CONTENT "")
  add_library(headers_${name} OBJECT EXCLUDE_FROM_ALL ${source})
  target_compile_options(headers_${name} PRIVATE ${flags_of_${name}})
  target_precompile_headers(headers_${name} PRIVATE ${ARGN})
  # The compiler's output differs from run to run, so the compiler cache goes by this list in its place.
  file(CONFIGURE OUTPUT ${PROJECT_BINARY_DIR}/CMakeFiles/headers_${name}.dir/cmake_pch.hxx.gch.sum
    CONTENT "${CMAKE_CXX_COMPILER_VERSION} ${Protobuf_VERSION} ${ARGN}")
endfunction()

header_set(standard ${standard_headers})
header_set(game ${standard_headers} ${message_headers})
header_set(schemas ${standard_headers} ${message_headers})
header_set(tests ${standard_headers} ${message_headers} <filesystem> <gmock/gmock.h> <gtest/gtest.h>)

# use_headers(TARGET standard|game|schemas|tests)
function(use_headers target name)
  target_compile_options(${target} PRIVATE ${flags_of_${name}})
  target_precompile_headers(${target} REUSE_FROM headers_${name})
endfunction()
