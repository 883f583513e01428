#pragma once

#include <map>
#include <string>

namespace tarvex::test {

/// How many there are of each thing that could pile up in a running client.
using Census = std::map<std::string, int>;

Census TakeCensus();

}  // namespace tarvex::test
