/*
 * Deciphers the input as a script under a fixed key, and aborts if the result is longer than the
 * input.
 */
#include <cstdlib>

#include "core/util/error.h"
#include "platform/lua/script_cipher.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace tarvex;
    const lua::ScriptCipher cipher("0123456789ab");
    try {
        if (cipher.Decipher({data, size}).size() > size) std::abort();
    } catch (const Exception&) {
    }
    return 0;
}
