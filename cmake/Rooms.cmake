# A room is a folder of src/ with a library of its own. Its sources are found by themselves; what it may
# use is said once, here in CMake, and nowhere else.
#
#   room(shared USES base)                 src/shared/**.cpp -> library `shared`
#   room(base LIBRARIES OpenSSL::Crypto)   outside libraries; they stay out of the room's headers
#   room(ui USES app HEADERS a.h TESTS b.h)  read once for all sources, or all tests, which include them anyway
#   room(sdk TESTED_WITH local_services)     what only its tests and benchmarks use
#
# Tests of a room lie in tests/<room>, benchmarks in benchmarks/<room>_*.cpp, fuzz targets in fuzz/<room>_*.cpp.
function(room name)
  cmake_parse_arguments(ROOM "" "" "USES;LIBRARIES;HEADERS;TESTS;TESTED_WITH" ${ARGN})
  list(TRANSFORM ROOM_HEADERS REPLACE "(.+)" "<\\1>")
  list(TRANSFORM ROOM_TESTS REPLACE "(.+)" "<\\1>")

  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/src/${name}/*.cpp)
  if(NOT sources) # headers alone
    add_library(${name} INTERFACE)
    target_link_libraries(${name} INTERFACE program_options ${ROOM_USES})
    return()
  endif()
  add_library(${name} STATIC ${sources})
  target_include_directories(${name} PUBLIC ${PROJECT_SOURCE_DIR}/src)
  target_link_libraries(${name} PUBLIC program_options ${ROOM_USES} PRIVATE ${ROOM_LIBRARIES})
  target_precompile_headers(${name} PRIVATE <base/Precompiled.h> ${ROOM_HEADERS})

  if(BUILD_TESTING)
    file(GLOB_RECURSE tests CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/tests/${name}/*.cpp)
    if(tests)
      add_executable(${name}_tests ${tests} ${PROJECT_SOURCE_DIR}/tests/TestMain.cpp)
      target_include_directories(${name}_tests PRIVATE ${PROJECT_SOURCE_DIR}/tests)
      target_link_libraries(${name}_tests PRIVATE ${name} ${ROOM_LIBRARIES} ${ROOM_TESTED_WITH} GTest::gmock)
      target_precompile_headers(${name}_tests PRIVATE
        <base/Precompiled.h> <gmock/gmock.h> <ExpectError.h> ${ROOM_HEADERS} ${ROOM_TESTS})
    endif()
  endif()

  if(BUILD_FUZZERS)
    file(GLOB targets CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/fuzz/${name}_*.cpp)
    foreach(target ${targets})
      get_filename_component(fuzzer ${target} NAME_WE)
      add_executable(fuzz_${fuzzer} ${target})
      target_link_options(fuzz_${fuzzer} PRIVATE -fsanitize=fuzzer)
      target_link_libraries(fuzz_${fuzzer} PRIVATE ${name})
      target_precompile_headers(fuzz_${fuzzer} PRIVATE <base/Precompiled.h>)
    endforeach()
  endif()

  if(BUILD_BENCHMARKS)
    file(GLOB benchmarks CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/benchmarks/${name}_*.cpp)
    if(benchmarks)
      add_executable(${name}_bench ${benchmarks})
      target_include_directories(${name}_bench PRIVATE ${PROJECT_SOURCE_DIR}/tests)
      target_link_libraries(${name}_bench PRIVATE
        ${name} ${ROOM_LIBRARIES} ${ROOM_TESTED_WITH} benchmark::benchmark_main)
      target_precompile_headers(${name}_bench PRIVATE <base/Precompiled.h>)
    endif()
  endif()
endfunction()
