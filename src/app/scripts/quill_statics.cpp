/*
 * Turns module names into resource paths and returns the deciphered scripts. Register installs
 * luaLoader, which builds the path, adds the extension and hands over to decodeForLua. The key,
 * the mode and the extension live in one process-wide settings object, so they must be set before
 * the first module is loaded.
 */
#include "app/scripts/quill_statics.h"

#include "core/io/resource.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/text/strings.h"
#include "core/util/singleton.h"
#include "platform/lua/lua_state.h"
#include "platform/lua/script_cipher.h"

namespace tarvex::app {
namespace {

constexpr std::string_view kSourceExtension = ".lua";
constexpr const char* kShippedExtension = ".lue";

struct ScriptSettings {
    std::string key;
    bool developerMode = false;
    /// Chosen with the first module.
    std::string luaExt;
};

ScriptSettings& Settings() {
    return Singleton<ScriptSettings>::Get();
}

std::string PathWithoutExtension(std::string_view moduleName) {
    // Must come before the dots are replaced, or "a.b.lua" would become "/a/b/lua" instead of
    // "/a/b".
    if (moduleName.ends_with(kSourceExtension)) moduleName.remove_suffix(kSourceExtension.size());
    return "/" + ReplaceAll(moduleName, ".", "/");
}

std::string ChooseExtension(const lua::LuaState* luaState, const std::string& firstPath) {
    if (!Settings().developerMode) {
        std::string extension = QuillStatics::getLuaExt(luaState);
        if (Resource::ExistData(firstPath + extension)) return extension;
    }
    return std::string(kSourceExtension);
}

}  // namespace

void QuillStatics::SetKey(std::string key) {
    Settings().key = std::move(key);
}

void QuillStatics::SetDeveloperMode(bool on) {
    // Has no effect on the extension once a module has been loaded.
    Settings().developerMode = on;
}

void QuillStatics::Register(const Ref<lua::LuaState>& luaState) {
    // The loader holds the state weakly, so it does not keep it alive. Once the state is gone
    // luaLoader gets null, which getLuaExt accepts.
    lua::LuaState::SetLoader([state = Weak<lua::LuaState>(luaState)](const std::string& name) {
        return luaLoader(state.Lock().get(), name);
    });
}

std::optional<Bytes> QuillStatics::luaLoader(const lua::LuaState* luaState, std::string_view name) {
    const std::string path = PathWithoutExtension(name);
    // Empty means not chosen yet. The first module decides for all later ones, even if that module
    // turns out to be missing.
    if (Settings().luaExt.empty()) Settings().luaExt = ChooseExtension(luaState, path);
    return decodeForLua(path + Settings().luaExt);
}

std::string QuillStatics::getLuaExt(const lua::LuaState* luaState) {
    if (luaState && luaState->GetTable("jit")) {
        const std::string version = luaState->Get("jit.version").ToString();
        // An unknown version is only logged; the extension is the same either way.
        if (!Contains(version, "2.0.4") && !Contains(version, "2.1.")) EngineLog::Error("Unknown version: " + version);
    }
    Debuger::Log(std::string("Use luaExt:") + kShippedExtension);
    return kShippedExtension;
}

std::optional<Bytes> QuillStatics::decodeForLua(const std::string& path) {
    const std::optional<Bytes> file = Resource::LoadData(path);
    if (!file) return std::nullopt;
    try {
        return lua::ScriptCipher(Settings().key).Decipher(*file);
    } catch (const Exception& error) {
        throw IOException("Cannot read the script " + path + ": " + error.what());
    }
}

}  // namespace tarvex::app
