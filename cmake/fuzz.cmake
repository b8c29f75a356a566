# arena_fuzz(<Name> USES <libraries>): builds the fuzzing target tests/fuzz/<Name>.cpp, a function that must
# accept any bytes. The ordinary tests run it over the files in tests/fuzz/corpus/<Name>; scripts/fuzz runs it
# with clang's fuzzer.
option(FUZZ "Build the fuzzing targets with clang's fuzzer" OFF)
if(FUZZ)
  add_compile_options(-fsanitize=fuzzer-no-link -w)  # the ordinary build shows warnings
endif()

function(arena_fuzz name)
  cmake_parse_arguments(ARENA "" "" "USES" ${ARGN})
  add_executable(fuzz_${name} tests/fuzz/${name}.cpp)
  target_link_libraries(fuzz_${name} PRIVATE ${ARENA_USES})
  if(FUZZ)
    target_link_options(fuzz_${name} PRIVATE -fsanitize=fuzzer)
  else()
    target_sources(fuzz_${name} PRIVATE tests/fuzz/ReplayCorpus.cpp)
    add_test(NAME fuzz/${name} COMMAND fuzz_${name} ${CMAKE_SOURCE_DIR}/tests/fuzz/corpus/${name})
  endif()
endfunction()
