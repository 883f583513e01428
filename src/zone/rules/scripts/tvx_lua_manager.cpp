/*
 * Keeps a single Lua state for battle scripts and runs scripts in it by name. `InitLua` has to
 * come first, since `Load` gives null while there is no state. `Load` turns the name into a path,
 * reads the bytes and runs them; names that ran go into `loaded_`, names that could not be read
 * into `missing_`. Both sets describe the current state only, so `Dispose` empties them along with
 * it.
 */
#include "zone/rules/scripts/tvx_lua_manager.h"

#include "app/scripts/quill_statics.h"
#include "core/io/resource.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/util/numbers.h"
#include "core/util/random.h"
#include "core/util/singleton.h"
#include "platform/lua/lua_state.h"
#include "zone/rules/register.h"
#include "zone/rules/tvx_logger.h"

namespace tarvex::battle {
namespace {

constexpr std::string_view kPackageScheme = "mpq://";
constexpr const char* kSourceExtension = ".lua";

/// A damaged file counts as a missing one, so that the battle goes on.
std::optional<Bytes> ReadScript(const std::string& path) {
    std::optional<Bytes> text;
    CatchAndLog("Battle script", [&] { text = app::QuillStatics::decodeLua(path); });
    return text;
}

}  // namespace

TVXLuaManager& TVXLuaManager::GetInstance() {
    return Singleton<TVXLuaManager>::Get();
}

void TVXLuaManager::InitLua() {
    Dispose();
    // `InitLua` may run many times and the constructor of `TarvexZoneFactory` makes the same call,
    // so registration has to bear being repeated.
    RegisterBattleRules();
    lua_ = MakeRef<lua::LuaState>();
    lua_->BindClasses();
    lua_->GetFunction("math.randomseed")->Call({Random().Next()});
}

void TVXLuaManager::Dispose() {
    // `lua_` is already null while `Close` runs, so a `Load` made during the closing gets null and
    // not a half-closed state.
    if (const Ref<lua::LuaState> state = std::exchange(lua_, nullptr)) state->Close();
    loaded_.clear();
    missing_.clear();
}

std::string TVXLuaManager::GetLoadPath(const std::string& filename) {
    if (testPath_.empty()) return "/" + filename + luaExt_;
    if (luaExt_.empty()) luaExt_ = ChooseExtension(filename);
    return testPath_ + filename + luaExt_;
}

std::string TVXLuaManager::ChooseExtension(const std::string& filename) const {
    if (!testPath_.starts_with(kPackageScheme)) return kSourceExtension;
    const std::string shipped = app::QuillStatics::getLuaExt(lua_.get());
    Debuger::Log("GetLoadPath:" + testPath_ + " luaext:" + shipped);
    return Resource::ExistData(testPath_ + filename + shipped) ? shipped : kSourceExtension;
}

Ref<lua::LuaState> TVXLuaManager::Load(const std::string& fileName) {
    // This reference keeps the state alive until the script returns, even if `lua_` is replaced
    // meanwhile.
    const Ref<lua::LuaState> state = lua_;
    if (!state || loaded_.contains(fileName)) return state;

    const std::string path = GetLoadPath(fileName);
    const std::optional<Bytes> text = ReadScript(path);
    if (!text) {
        // Many skills do without a script, and each of their hits asks again.
        if (missing_.insert(fileName).second) TVXLogger::GetInstance().LogWarning("Load lua Faile : " + path);
        return nullptr;
    }
    TVXLogger::GetInstance().Log("Load lua success : " + path);
    Debuger::Log("The scale is " + path + " filename:" + fileName);
    // The name is recorded only after a run that did not throw, yet the state is returned either
    // way: a result that is not null does not prove that the script ran.
    if (CatchAndLog(path, [&] { state->DoString(AsText(*text), fileName); })) loaded_.insert(fileName);
    return state;
}

int TVXLuaManager::GetLuaUseMemory() {
    return ToInt(static_cast<float>(CallIfDefined("getLuaUseMemory").Real()));
}

Value TVXLuaManager::CallIfDefined(const char* function) {
    const Ref<lua::LuaFunction> target = lua_ ? lua_->GetFunction(function) : nullptr;
    return target ? target->CallOrLog() : Value();
}

}  // namespace tarvex::battle
