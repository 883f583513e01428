#pragma once

#include <string>
#include <unordered_set>

#include "app/scripts/lua_factory.h"

namespace tarvex::battle {

/// Owns the battle's Lua state, which is apart from the game's, and runs each script in it once. Making it installs
/// the `LuaFactory` through which the rules reach it. Frame thread only.
class TVXLuaManager final : public app::IBattleLuaManager {
public:
    static TVXLuaManager& GetInstance();

    /// Starts afresh, with no script loaded. `math.random` is seeded from the clock, like the rules' own rolls.
    void InitLua() override;
    void Dispose();

    /// The folder or package path of the scripts, with its closing slash.
    void SetTestPath(std::string path) { testPath_ = std::move(path); }
    /// The first call with a folder settles the extension for good.
    std::string GetLoadPath(const std::string& filename);
    /// Empty when the file cannot be read, which is logged once, or before `InitLua`. A script that fails is run again
    /// at its next load.
    Ref<lua::LuaState> Load(const std::string& fileName) override;

    // These call the scripts' functions of the same purpose, where there are any.
    void StopLuaGC() { CallIfDefined("stopGC"); }
    void StartLuaGC() { CallIfDefined("startGC"); }
    void DoLuaGC() { CallIfDefined("doGC"); }
    int GetLuaUseMemory();

private:
    std::string ChooseExtension(const std::string& filename) const;
    Value CallIfDefined(const char* function);

    Ref<lua::LuaState> lua_;
    std::string testPath_ = "../GameEditors/UIEdit/res/script/Battle/";
    std::string luaExt_;
    std::unordered_set<std::string> loaded_, missing_;
    app::TarvexLuaFactory factory_{*this};
};

}  // namespace tarvex::battle
