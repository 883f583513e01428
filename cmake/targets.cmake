# The kinds of target. Each takes every .cpp file below the folders it names, so a new file needs no entry.
#
# Shared keywords:
#   FOLDERS  source folders, relative to the calling CMakeLists.txt
#   EXCLUDE  sub-folders of those that belong to another target
#   USES     libraries to link
#   JOINED   the presets that build from nothing compile these files ten at a time, which takes half as long. So the names
#            in their unnamed namespaces must be unique within the target.

# One precompiled header of standard includes for the code, and one that adds GoogleTest.
function(_tarvex_precompile name)
    set(source ${PROJECT_BINARY_DIR}/${name}.cpp)
    file(CONFIGURE OUTPUT ${source} CONTENT "")
    add_library(${name} OBJECT ${source})
    target_precompile_headers(${name} PRIVATE
        <algorithm> <array> <atomic> <chrono> <cmath> <coroutine> <cstdint> <cstring> <deque> <filesystem> <functional>
        <map> <memory> <mutex> <optional> <span> <string> <string_view> <unordered_map> <utility> <variant> <vector>
        <fmt/format.h> ${ARGN})
    target_link_libraries(${name} PRIVATE fmt::fmt)
endfunction()

# No compiler writes the same precompiled header in every checkout, so ccache is told to hash what went into it instead.
function(_tarvex_precompiled name)
    _tarvex_precompile(${name} ${ARGN})
    get_target_property(headers ${name} PRECOMPILE_HEADERS)
    file(CONFIGURE OUTPUT ${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${name}.dir/cmake_pch.hxx${CMAKE_PCH_EXTENSION}.sum
         CONTENT "${headers} ${fmt_VERSION} ${GTest_VERSION}")
endfunction()

find_package(fmt REQUIRED)
_tarvex_precompiled(precompiled)

# A precompiled header of the standard includes and of a header of ours, OF. WITH names further headers of others.
# Set TARVEX_PRECOMPILED to its name, or TARVEX_PRECOMPILED_TESTS, and the targets declared after that use it.
function(tarvex_precompiled name)
    cmake_parse_arguments(arg "" "OF" "WITH;USES" ${ARGN})
    cmake_path(ABSOLUTE_PATH arg_OF)
    cmake_path(RELATIVE_PATH arg_OF BASE_DIRECTORY ${PROJECT_SOURCE_DIR}/src OUTPUT_VARIABLE included)
    _tarvex_precompile(${name} ${arg_WITH} <${included}>)
    target_include_directories(${name} PRIVATE ${PROJECT_SOURCE_DIR}/src)
    target_link_libraries(${name} PRIVATE ${arg_USES})

    # Our headers change, so what ccache hashes is their text, as the preprocessor gives it.
    set(sum ${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${name}.dir/cmake_pch.hxx${CMAKE_PCH_EXTENSION}.sum)
    add_custom_command(OUTPUT ${sum}
        COMMAND ${CMAKE_CXX_COMPILER} -std=c++20 -x c++ -E -P -I${PROJECT_SOURCE_DIR}/src
                -fmacro-prefix-map=${PROJECT_SOURCE_DIR}= -MD -MF ${sum}.d -MT ${sum} ${arg_OF} | sha256sum > ${sum}
        DEPFILE ${sum}.d VERBATIM)
    target_sources(${name} PRIVATE ${sum})
endfunction()

set(TARVEX_PRECOMPILED precompiled)
set(TARVEX_PRECOMPILED_TESTS precompiled_tests)

# Has every ten of the target's sources compiled as one file. Those of descriptions stay apart, as each has a T of its own.
# CMake's own unity builds name files by their absolute paths, so that no other checkout would find them in ccache.
function(_tarvex_join target)
    set(sources ${ARGN})
    list(FILTER sources EXCLUDE REGEX "_(types|describe)\\.cpp$")
    set_source_files_properties(${sources} PROPERTIES HEADER_FILE_ONLY ON)
    set(count 0)
    foreach(source IN LISTS sources)
        cmake_path(ABSOLUTE_PATH source)
        cmake_path(RELATIVE_PATH source BASE_DIRECTORY ${CMAKE_CURRENT_BINARY_DIR})
        math(EXPR last "${count} / 10")
        math(EXPR count "${count} + 1")
        string(APPEND includes_${last} "#include \"${source}\"\n")
    endforeach()
    foreach(number RANGE ${last})
        set(joined ${CMAKE_CURRENT_BINARY_DIR}/${target}_${number}.cpp)
        file(CONFIGURE OUTPUT ${joined} CONTENT "${includes_${number}}")
        target_sources(${target} PRIVATE ${joined})
    endforeach()
    if(CMAKE_CXX_COMPILER_ID STREQUAL "GNU")
        target_compile_options(${target} PRIVATE -Wno-subobject-linkage)
    endif()
endfunction()

function(_tarvex_sources target precompiled)
    cmake_parse_arguments(arg "JOINED" "" "FOLDERS;EXCLUDE;USES;HIDES" ${ARGN})
    foreach(folder IN LISTS arg_FOLDERS)
        file(GLOB_RECURSE sources CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} ${folder}/*.cpp)
        foreach(excluded IN LISTS arg_EXCLUDE)
            list(FILTER sources EXCLUDE REGEX "^${excluded}/")
        endforeach()
        target_sources(${target} PRIVATE ${sources})
        list(APPEND joined ${sources})
    endforeach()
    if(arg_JOINED AND TARVEX_JOIN)
        _tarvex_join(${target} ${joined})
    endif()
    target_link_libraries(${target} PUBLIC ${arg_USES} fmt::fmt PRIVATE ${arg_HIDES})
    target_precompile_headers(${target} REUSE_FROM ${precompiled})
endfunction()

# A library. HIDES names the dependencies that none of its headers include.
function(tarvex_library name)
    add_library(${name})
    target_include_directories(${name} PUBLIC ${PROJECT_SOURCE_DIR}/src)
    _tarvex_sources(${name} ${TARVEX_PRECOMPILED} ${ARGN})
endfunction()

# Puts a program in build/<preset>/bin/, and installs it.
function(tarvex_install name)
    set_target_properties(${name} PROPERTIES RUNTIME_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR}/bin)
    install(TARGETS ${name} DESTINATION bin)
endfunction()

function(tarvex_program name)
    add_executable(${name})
    tarvex_install(${name})
    _tarvex_sources(${name} precompiled ${ARGN})
endfunction()

# The test program <name>_tests. Its sources include shared helpers as "support/...".
function(tarvex_tests name)
    add_executable(${name}_tests)
    _tarvex_sources(${name}_tests ${TARVEX_PRECOMPILED_TESTS} ${ARGN})
    target_link_libraries(${name}_tests PRIVATE test_support)
    tarvex_run_tests(${name}_tests ${name} TIMEOUT 600)
endfunction()

# Has ctest run each test of that program, or those that FILTER chooses, as <prefix>.<test>. The rest are properties of
# the tests.
function(tarvex_run_tests program prefix)
    cmake_parse_arguments(arg "" "FILTER" "" ${ARGN})
    gtest_discover_tests(${program} TEST_PREFIX ${prefix}. TEST_FILTER "${arg_FILTER}" DISCOVERY_MODE PRE_TEST
                         DISCOVERY_TIMEOUT 60 NO_PRETTY_VALUES PROPERTIES ${arg_UNPARSED_ARGUMENTS})
endfunction()

# A library of helpers that several test programs share.
function(tarvex_test_library name)
    add_library(${name} STATIC)
    target_include_directories(${name} PUBLIC ${PROJECT_SOURCE_DIR}/tests)
    target_link_libraries(${name} PUBLIC GTest::gmock)
    _tarvex_sources(${name} precompiled_tests ${ARGN})
endfunction()

# The program <name>_bench, whose rows scripts/bench prints.
function(tarvex_bench name)
    add_executable(${name}_bench EXCLUDE_FROM_ALL)
    _tarvex_sources(${name}_bench precompiled ${ARGN})
    target_link_libraries(${name}_bench PRIVATE bench_support)
    add_dependencies(benches ${name}_bench)
endfunction()

# The fuzz target <name>_fuzz, from <name>.cpp, with its seeds in seeds/<name>/. Without libFuzzer it is only compiled.
function(tarvex_fuzz name)
    if(TARVEX_FUZZ)
        add_executable(${name}_fuzz ${name}.cpp)
        target_link_options(${name}_fuzz PRIVATE -fsanitize=fuzzer)
    else()
        add_library(${name}_fuzz OBJECT ${name}.cpp)
    endif()
    target_include_directories(${name}_fuzz PRIVATE ${PROJECT_SOURCE_DIR}/tests)
    _tarvex_sources(${name}_fuzz precompiled ${ARGN})
    add_dependencies(fuzzers ${name}_fuzz)
endfunction()
