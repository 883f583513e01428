#pragma once

#include <string>

namespace tarvex {

/// Lets one process at a time use what a lock file stands for, as long as this lives. The empty file itself stays. A
/// folder can stand for itself.
class FileLock {
public:
    /// Makes the file, and its folder, if nothing is there. Throws `refusal` when another process has the lock.
    FileLock(const std::string& path, const std::string& refusal);
    ~FileLock();
    FileLock(const FileLock&) = delete;
    FileLock& operator=(const FileLock&) = delete;

private:
    int file_ = -1;
};

}  // namespace tarvex
