# The libraries of the project, and which of them may know which.

# Who owns which folders and headers, and whom it uses, for tests/directions.
set(room_notes ${PROJECT_BINARY_DIR}/Rooms.cmake)
file(WRITE ${room_notes} "")
function(note_room name places uses private)
  file(APPEND ${room_notes} "list(APPEND rooms ${name})\nlist(APPEND places_${name} ${places})\n"
    "list(APPEND uses_${name} ${uses})\nlist(APPEND private_${name} ${private})\n")
endfunction()

# room(NAME [USES library...] [PRIVATE library...]): all sources in and below this folder make one library. A folder below
# that has a CMakeLists.txt is a room of its own.
# It sees only what is named here, so a dependency that points the wrong way doesn't link. Who uses the room sees what it
# USES, too.
function(room name)
  cmake_parse_arguments(ROOM "" "" "USES;PRIVATE" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
  file(GLOB_RECURSE others ${CMAKE_CURRENT_SOURCE_DIR}/*/CMakeLists.txt)
  foreach(other IN LISTS others)
    get_filename_component(folder ${other} DIRECTORY)
    list(FILTER sources EXCLUDE REGEX "^${folder}/")
  endforeach()
  add_library(${name} STATIC ${sources})
  target_link_libraries(${name} PUBLIC ${ROOM_USES} PRIVATE ${ROOM_PRIVATE})
  file(RELATIVE_PATH place ${PROJECT_SOURCE_DIR} ${CMAKE_CURRENT_SOURCE_DIR})
  note_room(${name} ${place} "${ROOM_USES}" "${ROOM_PRIVATE}")
  if(place MATCHES "^(engine|kits)")
    use_headers(${name} standard)
  else()
    use_headers(${name} game)
  endif()
endfunction()

# shared_header(NAME FILE): a header of this folder that others may use without the folder's library.
function(shared_header name header)
  add_library(${name} INTERFACE)
  file(RELATIVE_PATH place ${PROJECT_SOURCE_DIR} ${CMAKE_CURRENT_SOURCE_DIR}/${header})
  note_room(${name} ${place} "" "")
endfunction()

# add_folders(): each folder in this one that has a CMakeLists.txt takes part in the build.
function(add_folders)
  file(GLOB lists CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*/CMakeLists.txt)
  foreach(list IN LISTS lists)
    get_filename_component(folder ${list} DIRECTORY)
    add_subdirectory(${folder})
  endforeach()
endfunction()

# suite(NAME [SECONDS n] [USES library...]): all tests in this folder make one program. Each test may take two minutes,
# or as long as said.
function(suite name)
  cmake_parse_arguments(SUITE "" "SECONDS" "USES" ${ARGN})
  if(NOT SUITE_SECONDS)
    set(SUITE_SECONDS 120)
  endif()
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
  set(program ${name}_tests)
  add_executable(${program} ${sources})
  set_target_properties(${program} PROPERTIES RUNTIME_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR}/tests)
  target_link_libraries(${program} PRIVATE ${SUITE_USES} GTest::gmock GTest::gtest_main)
  use_headers(${program} tests)
  target_compile_definitions(${program} PRIVATE TEST_DATA="${CMAKE_CURRENT_SOURCE_DIR}/data")
  gtest_discover_tests(${program} TEST_PREFIX ${name}. DISCOVERY_MODE PRE_TEST PROPERTIES TIMEOUT ${SUITE_SECONDS})
endfunction()

# What a tool that only reads the code needs to have been built.
add_custom_target(generated_headers)

# schema(NAME file.proto...): the protocol buffers of the current folder make one library. Code includes them as
# "FOLDER/File.pb.h"; their imports, too, are written from the top of the project.
function(schema name)
  set(generated ${PROJECT_BINARY_DIR}/generated)
  file(RELATIVE_PATH folder ${PROJECT_SOURCE_DIR} ${CMAKE_CURRENT_SOURCE_DIR})
  set(sources)
  set(headers)
  foreach(proto IN LISTS ARGN)
    string(REGEX REPLACE "\\.proto$" ".pb" stem ${folder}/${proto})
    add_custom_command(
      OUTPUT ${generated}/${stem}.cc ${generated}/${stem}.h
      COMMAND ${CMAKE_COMMAND} -E make_directory ${generated}
      COMMAND protobuf::protoc --proto_path=${PROJECT_SOURCE_DIR} --cpp_out=${generated} ${folder}/${proto}
      DEPENDS ${ARGN} protobuf::protoc
      WORKING_DIRECTORY ${PROJECT_SOURCE_DIR}
      COMMENT "Generating ${stem}.h"
      VERBATIM)
    note_room(${name} ${stem}.h "" "")
    list(APPEND sources ${generated}/${stem}.cc ${generated}/${stem}.h)
    list(APPEND headers ${generated}/${stem}.h)
  endforeach()
  add_custom_target(${name}_headers DEPENDS ${headers})
  add_dependencies(generated_headers ${name}_headers)
  add_library(${name} STATIC ${sources})
  add_dependencies(${name} ${name}_headers)
  use_headers(${name} schemas)
  target_include_directories(${name} SYSTEM PUBLIC ${generated})
  target_link_libraries(${name} PUBLIC protobuf::libprotobuf-lite)
endfunction()
