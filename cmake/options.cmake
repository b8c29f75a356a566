set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)

option(SANITIZE "Build with the address and undefined-behaviour sanitizers" OFF)

# Warnings are errors in the tests only: a newer compiler with more warnings must not keep anybody from
# playing.
add_compile_options(-Wall -Wextra -Wpedantic -Wshadow=local -Wnon-virtual-dtor $<$<BOOL:${SANITIZE}>:-Werror>)
# Members have default values, so missing initializers are fine. The others are false alarms of GCC 12 to 14
# about strings, variants, vectors and references.
add_compile_options(-Wno-missing-field-initializers -Wno-restrict -Wno-maybe-uninitialized
                    -Wno-stringop-overflow -Wno-array-bounds -Wno-dangling-reference)

# Clang doesn't know all of these options. It also wants `class` and `struct` repeated exactly, which no compiler
# on Linux needs, and reports a function that GCC 12's own library calls.
if(CMAKE_CXX_COMPILER_ID STREQUAL Clang)
  add_compile_options(-Wno-unknown-warning-option -Wno-mismatched-tags -Wno-deprecated-declarations)
endif()

# In a unity build, GCC warns of coroutines that store types from unnamed namespaces. That is harmless here.
if(CMAKE_UNITY_BUILD)
  add_compile_options(-Wno-subobject-linkage)
endif()

# Two machines must agree on a match to the last bit: no fused multiply-add, no fast maths.
add_compile_options(-ffp-contract=off)

if(SANITIZE)
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=all -fno-omit-frame-pointer)
  # The address sanitizer finds these two as well, and they cost a sixth of the compiler's time.
  add_compile_options(-fno-sanitize=null,alignment)
  # Without -no-pie, one program in four crashes at its start on kernels that randomize addresses by 32 bits.
  add_link_options(-fsanitize=address,undefined -no-pie)
endif()

# Without a home folder that it can write, as in some containers, ccache fails.
find_program(CCACHE ccache)
execute_process(COMMAND ${CCACHE} ${CMAKE_CXX_COMPILER} -c ${CMAKE_SOURCE_DIR}/cmake/empty.cpp -o empty.o
                WORKING_DIRECTORY ${CMAKE_BINARY_DIR} RESULT_VARIABLE ccache_fails OUTPUT_QUIET ERROR_QUIET)
if(CCACHE AND NOT ccache_fails)
  set(CMAKE_CXX_COMPILER_LAUNCHER
      ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${CCACHE})
endif()

# A compiler takes up to 1.3 GB of memory. Many small machines have more cores than memory for as many compilers;
# the system would then end some of them.
cmake_host_system_information(RESULT megabytes QUERY TOTAL_PHYSICAL_MEMORY)
math(EXPR jobs "1 + (${megabytes} - 1100) / 1100")  # at least 1, as 0 would mean no limit
set_property(GLOBAL PROPERTY JOB_POOLS by_memory=${jobs})
set(CMAKE_JOB_POOL_COMPILE by_memory)
set(CMAKE_JOB_POOL_LINK by_memory)
