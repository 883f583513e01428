#include "net/ice/ice_dll.h"

#include <dlfcn.h>
#include <fmt/format.h>

#include "core/util/error.h"
#include "core/util/install_folder.h"

namespace tarvex::IceDll {

namespace {

/// Our own copy, or failing that, the one that the system's search finds.
void* OpenLibrary() {
    const std::string file = fmt::format("lib{}.so", TvxDllName);
    const std::filesystem::path own = InstallFolder() / "lib" / file;
    return dlopen(std::filesystem::exists(own) ? own.c_str() : file.c_str(), RTLD_NOW);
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
