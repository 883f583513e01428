#pragma once

#include <exception>
#include <string>

namespace tarvex::icemanager {

/// What an exception handle stands for. It is also what a stream throws.
struct Failure {
    static Failure From(std::exception_ptr exception);

    /// Such as "Ice::ConnectionLostException".
    std::string name;
    std::string what;
    std::string file;
    int line = 0;
    std::string stackTrace;
    bool isUser = false;
};

}  // namespace tarvex::icemanager
