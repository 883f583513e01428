/*
 * Starts a program by fork and exec with its standard output tied to a pipe, and reads that pipe
 * one line at a time until the destructor kills and reaps the process.
 */
#include "server/process/child_process.h"

#include <csignal>

#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include "core/util/error.h"

namespace tarvex::server {

ChildProcess::ChildProcess(std::vector<std::string> command) {
    std::vector<char*> arguments;
    for (std::string& word : command) arguments.push_back(word.data());
    arguments.push_back(nullptr);

    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0) throw IOException("Cannot make a pipe");
    const pid_t parent = getpid();
    pid_ = fork();
    if (pid_ == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        // A parent that died before prctl took effect would trigger no signal, so its id is
        // compared again. The copy dup2 makes is not close-on-exec and so survives execvp.
        if (getppid() == parent && dup2(ends[1], STDOUT_FILENO) >= 0) execvp(arguments[0], arguments.data());
        _exit(EXIT_FAILURE);
    }
    // While this copy stayed open, ReadLine would block at the end of the output.
    close(ends[1]);
    output_ = ends[0];
    if (pid_ < 0) {
        close(output_);
        throw IOException("Cannot run " + command.front());
    }
}

ChildProcess::~ChildProcess() {
    kill(pid_, SIGKILL);
    waitpid(pid_, nullptr, 0);
    close(output_);
}

std::optional<std::string> ChildProcess::ReadLine() {
    std::string line;
    for (char next = 0; TEMP_FAILURE_RETRY(read(output_, &next, 1)) == 1; line += next) {
        if (next == '\n') return line;
    }
    return std::nullopt;
}

}  // namespace tarvex::server
