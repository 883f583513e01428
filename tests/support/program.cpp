/*
 * Starts a program from the install folder's `bin`, waits for it and returns its exit status with
 * what it wrote. Both output streams go to files in a temporary folder, which are read once the
 * program has ended, so a large output cannot fill a pipe and block the child.
 */
#include "support/program.h"

#include <filesystem>

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "core/util/install_folder.h"
#include "support/temp_folder.h"

namespace tarvex::test {

ProgramResult RunProgram(const std::string& name, std::vector<std::string> arguments) {
    // Test programs lie in tests/, beside bin/.
    std::string path = InstallFolder() / "bin" / name;
    // The array points into `path` and `arguments`, so neither may change before the spawn. By
    // convention the first entry is the program itself.
    std::vector<char*> argv = {path.data()};
    for (std::string& argument : arguments) argv.push_back(argument.data());
    argv.push_back(nullptr);

    const TempFolder folder;
    posix_spawn_file_actions_t redirects;
    posix_spawn_file_actions_init(&redirects);
    posix_spawn_file_actions_addopen(&redirects, STDOUT_FILENO, folder.Path("out").c_str(), O_WRONLY | O_CREAT, 0600);
    posix_spawn_file_actions_addopen(&redirects, STDERR_FILENO, folder.Path("err").c_str(), O_WRONLY | O_CREAT, 0600);
    pid_t child = 0;
    const int error = posix_spawn(&child, path.c_str(), &redirects, nullptr, argv.data(), environ);
    posix_spawn_file_actions_destroy(&redirects);

    int status = 0;
    // `posix_spawn` returns its error instead of setting errno. After a failure there is no child,
    // and the short circuit skips the wait.
    if (error != 0 || waitpid(child, &status, 0) != child) throw IOException("Cannot run " + path);
    return {WIFEXITED(status) ? WEXITSTATUS(status) : -1, folder.Read("out"), folder.Read("err")};
}

}  // namespace tarvex::test
