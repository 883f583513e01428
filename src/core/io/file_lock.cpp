#include "core/io/file_lock.h"

#include <cerrno>
#include <filesystem>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include "core/io/file.h"
#include "core/util/error.h"

namespace tarvex {

FileLock::FileLock(const std::string& path, const std::string& refusal) {
    std::error_code ignored;
    if (!std::filesystem::exists(path, ignored)) File::WriteAllText(path, {});  // Says why, if it cannot.
    // Reading is enough, and possible also after a start as another user.
    file_ = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (flock(file_, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
    close(file_);
    throw IOException(refusal);
}

FileLock::~FileLock() {
    close(file_);
}

}  // namespace tarvex
