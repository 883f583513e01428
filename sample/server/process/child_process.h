#pragma once

#include <optional>
#include <string>
#include <vector>

#include <sys/types.h>

namespace tarvex::server {

/// A program that is killed with this object, or else with the thread that made it, so that none is ever left behind.
class ChildProcess {
public:
    /// The program is looked for on the path, and no shell is involved. One that is missing simply writes nothing.
    explicit ChildProcess(std::vector<std::string> command);
    ChildProcess(const ChildProcess&) = delete;
    ChildProcess& operator=(const ChildProcess&) = delete;
    ~ChildProcess();

    pid_t Pid() const { return pid_; }
    /// Waits for the next line of its standard output; none once it has ended.
    std::optional<std::string> ReadLine();

private:
    pid_t pid_ = 0;
    int output_ = -1;
};

}  // namespace tarvex::server
