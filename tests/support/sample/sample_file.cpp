/*
 * Puts the content folder, a string literal from the build, before a relative path.
 */
#include "support/sample/sample_file.h"

namespace tarvex::test {

std::string SampleFile(std::string_view path) {
    return std::string(SAMPLE_CONTENT "/").append(path);
}

}  // namespace tarvex::test
