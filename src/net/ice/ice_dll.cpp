#include "net/ice/ice_dll.h"

#include <filesystem>

#include <dlfcn.h>
#include <fmt/format.h>

#include "core/util/error.h"

namespace tarvex::IceDll {

namespace {

/// Our own copy lies in lib/, beside the program's folder; failing that, the system's search applies.
void* OpenLibrary() {
    const std::string file = fmt::format("lib{}.so", TvxDllName);
    std::error_code error;
    const auto own = std::filesystem::read_symlink("/proc/self/exe", error).parent_path().parent_path() / "lib" / file;
    return dlopen(!error && std::filesystem::exists(own, error) ? own.c_str() : file.c_str(), RTLD_NOW);
}

}  // namespace

void* FindEntryPoint(const char* name) {
    static void* library = nullptr;
    if (!library) library = OpenLibrary();
    if (void* address = library ? dlsym(library, name) : nullptr) return address;
    const char* reason = dlerror();
    throw NotSupportedException(fmt::format("{} does not offer {}: {}", TvxDllName, name, reason ? reason : ""));
}

}  // namespace tarvex::IceDll
