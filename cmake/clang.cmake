# Toolchain file of the presets that build with clang: takes the one that scripts/setup has installed.
find_program(CMAKE_CXX_COMPILER NAMES clang++-16 clang++-19 REQUIRED)
