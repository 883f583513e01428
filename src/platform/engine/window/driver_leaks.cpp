#include "platform/engine/window/driver_leaks.h"

#ifdef __SANITIZE_ADDRESS__

#include <string>
#include <vector>

#include <dlfcn.h>
#include <link.h>

extern "C" const char* __lsan_default_suppressions() {
    return "leak:_dri.so\nleak:libEGL_mesa.so\nleak:libGLX_mesa.so\nleak:libSDL2-2.0.so\nleak:libdbus-1.so\n";
}

// The driver is normally unloaded with its last context. What its globals point to would then count as leaked, by a
// module that no suppression can name any more.
void tarvex::engine::ExcuseDriverLeaks() {
    std::vector<std::string> libraries;
    dl_iterate_phdr(
        [](dl_phdr_info* library, size_t, void* found) {
            static_cast<std::vector<std::string>*>(found)->emplace_back(library->dlpi_name);
            return 0;
        },
        &libraries);
    for (const std::string& library : libraries) dlopen(library.c_str(), RTLD_LAZY | RTLD_NOLOAD | RTLD_NODELETE);
}

#else

#ifdef __SANITIZE_THREAD__
// The software driver's own threads look like a race whenever it closes.
extern "C" const char* __tsan_default_suppressions() {
    return "race:_dri.so\n";
}
#endif

void tarvex::engine::ExcuseDriverLeaks() {}

#endif
