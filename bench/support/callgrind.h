#pragma once

#include <string>
#include <string_view>

// For counting the instructions of a program that says by itself, in callgrind's requests, what is to be counted.
namespace tarvex::bench {

/// What to put before the program's command. The counts go into that file.
std::string CallgrindCommand(const std::string& file);

/// What a file of counts holds in all, less what the calls of `program` to the GL driver cost.
double InstructionsOf(std::string_view program, const std::string& counts);

}  // namespace tarvex::bench
