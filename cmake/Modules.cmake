# The compiler settings of all targets, and the functions that declare modules, tests and programs.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_CXX_FLAGS_DEBUG "-O0 -g1")
set(CMAKE_CXX_FLAGS_RELEASE "-O2 -g1")

# Ninja would compile files again in each build if a path that they include contains & or an apostrophe. So ccache makes
# all paths below CCACHE_BASEDIR relative to the build folder.
find_program(CCACHE ccache REQUIRED)
# ccache expands variables in CCACHE_BASEDIR, so a path that contains a $ must itself come from a variable.
set(CMAKE_CXX_COMPILER_LAUNCHER env "BASE=${CMAKE_SOURCE_DIR}" "CCACHE_BASEDIR=\$BASE" "${CCACHE}")

# A replay must have the same result on every computer, so the compiler may not merge or reorder floating-point steps.
add_compile_options(-Wall -Wextra -Wshadow -Wnon-virtual-dtor -Woverloaded-virtual -Werror
  -Wno-missing-field-initializers -Wno-deprecated-declarations -ffp-contract=off -fno-fast-math)
add_link_options(-fuse-ld=lld)
if(PELMORA_SANITIZE)
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  add_link_options(-fsanitize=address,undefined)
  add_compile_definitions(_GLIBCXX_ASSERTIONS)  # finds an empty optional that is read, or an index beyond a vector's end
endif()

# Lets TARGET include "NAME/..." and no other folder of src: the include path leads to a single link to src/NAME.
function(pelmora_include_root target name)
  set(root "${CMAKE_BINARY_DIR}/include/${name}")
  file(MAKE_DIRECTORY "${root}")
  file(CREATE_LINK "${CMAKE_SOURCE_DIR}/src/${name}" "${root}/${name}" SYMBOLIC)
  target_include_directories(${target} PUBLIC "${root}")
endfunction()

# pelmora_test(NAME command...): adds a test that finds the resources and needs no display.
function(pelmora_test name)
  add_test(NAME ${name} COMMAND ${ARGN})
  set_tests_properties(${name} PROPERTIES ENVIRONMENT
    "PELMORA_RESOURCES=${CMAKE_SOURCE_DIR}/build/resources;SDL_VIDEODRIVER=offscreen;SDL_AUDIODRIVER=dummy")
endfunction()

add_custom_target(benchmarks)  # builds all benchmarks

# pelmora_module(NAME [PROGRAM program] [DEPENDS module...] [LIBRARIES library...] [TEST_DEPENDS module...])
# Declares the library of src/NAME and, if tests/NAME or benchmarks/NAME exist, the programs NAME.Tests and NAME.Bench.
# PROGRAM is the name of the program that the module's main.cpp becomes.
function(pelmora_module name)
  cmake_parse_arguments(PARSE_ARGV 1 arg "" "PROGRAM" "DEPENDS;LIBRARIES;TEST_DEPENDS")
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS "${CMAKE_SOURCE_DIR}/src/${name}/*.cpp")
  list(REMOVE_ITEM sources "${CMAKE_SOURCE_DIR}/src/${name}/main.cpp")
  add_library(${name} STATIC ${sources})
  pelmora_include_root(${name} ${name})
  target_link_libraries(${name} PUBLIC ${arg_DEPENDS} ${arg_LIBRARIES})
  if(arg_PROGRAM)
    add_executable(${arg_PROGRAM} "${CMAKE_SOURCE_DIR}/src/${name}/main.cpp")
    target_link_libraries(${arg_PROGRAM} PRIVATE ${name})
  endif()

  file(GLOB_RECURSE tests CONFIGURE_DEPENDS "${CMAKE_SOURCE_DIR}/tests/${name}/*.cpp")
  if(tests)
    add_executable(${name}.Tests ${tests})
    target_include_directories(${name}.Tests PRIVATE "${CMAKE_SOURCE_DIR}/tests")
    target_link_libraries(${name}.Tests PRIVATE ${name} ${arg_TEST_DEPENDS} GTest::gtest_main)
    pelmora_test(${name} ${name}.Tests)
  endif()

  file(GLOB_RECURSE benches CONFIGURE_DEPENDS "${CMAKE_SOURCE_DIR}/benchmarks/${name}/*.cpp")
  if(benches)
    add_executable(${name}.Bench ${benches} "${CMAKE_SOURCE_DIR}/benchmarks/Bench.cpp")
    target_include_directories(${name}.Bench PRIVATE "${CMAKE_SOURCE_DIR}/benchmarks" "${CMAKE_SOURCE_DIR}/tests")
    target_link_libraries(${name}.Bench PRIVATE ${name} ${arg_TEST_DEPENDS} GTest::gtest)
    add_dependencies(benchmarks ${name}.Bench)
  endif()
endfunction()

# pelmora_program(NAME FOLDER module...): declares the program of all .cpp files in FOLDER.
function(pelmora_program name folder)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS "${CMAKE_SOURCE_DIR}/${folder}/*.cpp")
  add_executable(${name} ${sources})
  target_link_libraries(${name} PRIVATE ${ARGN})
endfunction()
