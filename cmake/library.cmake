include(GoogleTest)
enable_testing()

# arena_library(<name> USES <libraries>): defines the library src/<name>, its tests in tests/<name> (built as
# <name>_tests) and its benchmarks in bench/<name> (built as <name>_bench). Tests and benchmarks of this
# library, and of those that use it, can use the sources in tests/<name>/fixtures. Sources are found
# automatically; a library may consist of headers only.
function(arena_library name)
  cmake_parse_arguments(ARENA "" "" "USES" ${ARGN})
  arena_sources(sources src/${name})
  if(sources)
    add_library(${name} STATIC ${sources})
    set(use PUBLIC)
  else()
    add_library(${name} INTERFACE)
    set(use INTERFACE)
  endif()
  target_include_directories(${name} ${use} ${CMAKE_SOURCE_DIR}/src)
  target_link_libraries(${name} ${use} ${ARENA_USES})

  arena_sources(fixtures tests/${name}/fixtures)
  add_library(${name}_fixtures STATIC ${fixtures} ${CMAKE_SOURCE_DIR}/cmake/empty.cpp)
  target_include_directories(${name}_fixtures PUBLIC ${CMAKE_SOURCE_DIR}/tests)
  target_link_libraries(${name}_fixtures PUBLIC ${name})
  foreach(used ${ARENA_USES})
    if(TARGET ${used}_fixtures)
      target_link_libraries(${name}_fixtures PUBLIC ${used}_fixtures)
    endif()
  endforeach()
  arena_tests(${name} USES ${name}_fixtures)

  set(CMAKE_UNITY_BUILD OFF)  # benchmarks are small and share many names
  arena_sources(benches bench/${name})
  if(benches AND NOT SANITIZE)
    add_executable(${name}_bench ${benches})
    target_link_libraries(${name}_bench PRIVATE ${name}_fixtures benchmark::benchmark_main)
  endif()
endfunction()

# arena_tests(<name> USES <libraries>): builds the tests in tests/<name>, without its fixtures, as <name>_tests.
function(arena_tests name)
  cmake_parse_arguments(ARENA "" "" "USES" ${ARGN})
  arena_sources(tests tests/${name})
  list(FILTER tests EXCLUDE REGEX /tests/${name}/fixtures/)
  if(tests)
    add_executable(${name}_tests ${tests})
    target_link_libraries(${name}_tests PRIVATE ${ARENA_USES} test_support)
    gtest_discover_tests(${name}_tests TEST_PREFIX ${name}/ DISCOVERY_MODE PRE_TEST NO_PRETTY_VALUES
                         WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
  endif()
endfunction()

function(arena_sources result folder)
  file(GLOB_RECURSE found CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/*.cpp)
  set(${result} ${found} PARENT_SCOPE)
endfunction()
