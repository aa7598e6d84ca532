# Compiler settings and the three kinds of target that the project is made of.
find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CCACHE})
endif()
find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

add_compile_options(-Wall -Wextra -Wno-unused-parameter -Wno-missing-field-initializers)
if(KEYLIGHT_SANITIZE)
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  add_link_options(-fsanitize=address,undefined)
endif()
include_directories(${CMAKE_SOURCE_DIR}/src)

# keylight_library(NAME FOLDER [EXCEPT SUBFOLDER...] [LINK LIB...]): the folder's sources as one library.
function(keylight_library name folder)
  cmake_parse_arguments(ARG "" "" "EXCEPT;LINK" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
  foreach(sub IN LISTS ARG_EXCEPT)
    list(FILTER sources EXCLUDE REGEX "/${folder}/${sub}/")
  endforeach()
  if(sources)
    add_library(${name} STATIC ${sources})
    target_link_libraries(${name} PUBLIC ${ARG_LINK})
  else()
    add_library(${name} INTERFACE)
    target_link_libraries(${name} INTERFACE ${ARG_LINK})
  endif()
endfunction()

# keylight_test(FOLDER [LINK LIB...]): one test program for tests/FOLDER, each of its cases a CTest test.
function(keylight_test folder)
  cmake_parse_arguments(ARG "" "" "LINK" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
  if(NOT sources)
    return()
  endif()
  string(REPLACE "/" "_" name test_${folder})
  add_executable(${name} ${sources})
  target_compile_options(${name} PRIVATE -O0 -g0)  # tests compile more than they run
  target_link_libraries(${name} PRIVATE ${ARG_LINK} GTest::gtest GTest::gmock GTest::gtest_main)
  target_compile_definitions(${name} PRIVATE
    KEYLIGHT_TEST_DATA="${CMAKE_CURRENT_SOURCE_DIR}/${folder}"
    KEYLIGHT_CONTENT="${CMAKE_BINARY_DIR}/content")
  # Disabled ones are run by other tests, as a process of their own.
  gtest_discover_tests(${name} DISCOVERY_MODE PRE_TEST NO_PRETTY_VALUES TEST_FILTER "-*DISABLED_*" PROPERTIES TIMEOUT 300)
endfunction()
