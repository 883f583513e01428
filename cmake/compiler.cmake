# Flags and build tools that every target shares.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_FIND_PACKAGE_TARGETS_GLOBAL ON)

set(CMAKE_CXX_FLAGS_DEBUG "-O0 -g1")
set(CMAKE_CXX_FLAGS_RELEASE "-O2 -DNDEBUG")

# A battle must come out the same in every build: no fused multiply-add, and signed overflow wraps.
add_compile_options(-ffp-contract=off -fwrapv)
# A char has no sign on a phone's processor. So it has none anywhere, and what that breaks shows on each machine.
add_compile_options(-funsigned-char)
# Several dependencies ask for it, and a precompiled header must be built with the same flags as its users.
add_compile_options(-pthread)
add_compile_options(-Wall -Wextra -Werror -Wno-missing-field-initializers)
if(CMAKE_CXX_COMPILER_ID STREQUAL "GNU")
    # g++ raises these falsely inside the standard library's strings and containers when it optimises.
    add_compile_options(-Wno-restrict -Wno-maybe-uninitialized -Wno-stringop-overflow -Wno-stringop-overread
                        -Wno-array-bounds)
    if(CMAKE_CXX_COMPILER_VERSION VERSION_GREATER_EQUAL 13)
        # Nor is there anything wrong with functions that take a temporary and return a reference to something else, or with
        # a form's hooks that share the names of a node's.
        add_compile_options(-Wno-dangling-reference -Wno-overloaded-virtual)
    endif()
    add_compile_options(-fpch-preprocess)
else()
    # clang builds the tests and the fuzz targets with sanitizers, since g++ has AddressSanitizer guard UBSan's own tables,
    # which makes programs twice as large.
    # What it need not warn of: a form's hooks that share the names of a node's, `typeid(*ref)`, and captures of a generic
    # lambda, whose use it overlooks.
    add_compile_options(-Wno-overloaded-virtual -Wno-potentially-evaluated-expression -Wno-unused-lambda-capture)
    add_compile_options("SHELL:-Xclang -fno-pch-timestamp")
    # CMake would name precompiled headers in a way that ccache does not understand.
    set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -include <PCH_HEADER>)
    if(TARVEX_SANITIZE MATCHES "address")
        add_compile_definitions(__SANITIZE_ADDRESS__)  # As g++ does by itself.
    endif()
endif()

if(BUILD_SHARED_LIBS)
    add_compile_options(-fPIC)  # All targets share precompiled headers, and so their flags.
endif()
if(TARVEX_SANITIZE)
    add_compile_options(-fsanitize=${TARVEX_SANITIZE} -fno-sanitize-recover=all -fno-omit-frame-pointer)
    add_compile_definitions(_GLIBCXX_ASSERTIONS)
    add_link_options(-fsanitize=${TARVEX_SANITIZE})
    # Each test is a process of its own, and relocating the sanitizers' tables would double its start-up time.
    string(APPEND CMAKE_EXE_LINKER_FLAGS " -no-pie")
endif()
if(TARVEX_FUZZ)
    add_compile_options(-O1 -fsanitize=fuzzer-no-link)  # Debug builds are too slow to get far.
endif()

# Our libraries never leave the build folder, so they only name their objects instead of copying them.
set(CMAKE_CXX_ARCHIVE_CREATE "<CMAKE_AR> qcsT <TARGET> <OBJECTS>")
set(CMAKE_CXX_ARCHIVE_APPEND "<CMAKE_AR> qsT <TARGET> <OBJECTS>")
set(CMAKE_CXX_ARCHIVE_FINISH "")

find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
    if(TARVEX_TESTS)
        # Each test program holds all that it stands on, so its debug information takes most of the disk.
        add_link_options(-Wl,--compress-debug-sections=zlib)
    endif()
endif()

# ccache sees paths relative to the checkout, so every checkout and work tree shares one cache.
find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER
        env CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1 CCACHE_PCH_EXTSUM=1
        CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
endif()
