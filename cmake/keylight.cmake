# Compiler settings and the three kinds of target that the project is made of.
find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CCACHE})
endif()
find_program(MOLD mold)
if(MOLD)
  # Now and then mold 1 begins the part that becomes read-only in a page that isn't there; the program can't start then.
  add_link_options(-fuse-ld=mold -Wl,-z,norelro)
endif()

add_compile_options(-Wall -Wextra -Wno-unused-parameter -Wno-missing-field-initializers)
if(KEYLIGHT_SANITIZE)
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  add_link_options(-fsanitize=address,undefined)
endif()
include_directories(${CMAKE_SOURCE_DIR}/src)

# room(FOLDER [ONLY FOLDER...] [LINK LIB...]): the folder's own sources as a library, above all rooms before it.
# With ONLY it can use just those of them that lie in the folders named.
function(room folder)
  cmake_parse_arguments(ARG "" "" "ONLY;LINK" ${ARGN})
  get_property(below GLOBAL PROPERTY KEYLIGHT_ROOMS)
  set_property(GLOBAL APPEND PROPERTY KEYLIGHT_ROOMS ${folder})
  if(ARG_ONLY)
    list(JOIN ARG_ONLY "|" only)
    list(FILTER below INCLUDE REGEX "^(${only})(/|$)")
  endif()
  set_property(GLOBAL PROPERTY KEYLIGHT_BELOW_${folder} ${below})
  list(REVERSE below)
  string(REPLACE "/" "_" libraries "${below}")
  string(REPLACE "/" "_" name ${folder})

  file(GLOB sources CONFIGURE_DEPENDS ${folder}/*.cpp)
  list(FILTER sources EXCLUDE REGEX "/main.cpp$")
  if(sources)
    add_library(${name} STATIC ${sources})
    target_link_libraries(${name} PUBLIC ${libraries} ${ARG_LINK})
  else()
    add_library(${name} INTERFACE)
    target_link_libraries(${name} INTERFACE ${libraries} ${ARG_LINK})
  endif()
endfunction()

# write_rooms(FILE): a line for each room: its folder, then those that it can use.
function(write_rooms file)
  get_property(rooms GLOBAL PROPERTY KEYLIGHT_ROOMS)
  foreach(folder IN LISTS rooms)
    get_property(below GLOBAL PROPERTY KEYLIGHT_BELOW_${folder})
    list(JOIN below " " below)
    string(APPEND text "${folder} ${below}\n")
  endforeach()
  file(CONFIGURE OUTPUT ${file} CONTENT "${text}")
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
