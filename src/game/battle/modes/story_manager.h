#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/reflection/value.h"

namespace tarvex::lua {
class LuaTable;
}

namespace tarvex::battle {

/// One story of the campaign: a Lua table whose hooks are called by name. A hook that it lacks is skipped, and a hook's
/// error is thrown. The table finds this object under "obj". Frame thread only.
class StoryScript final : public Object {
public:
    const int storyId;
    std::function<void()> finishCallback;

    StoryScript(int id, Ref<lua::LuaTable> luaStory) : storyId(id), luaStory_(std::move(luaStory)) {}

    /// Null when there is no such hook.
    Value CallFunc(const std::string& name, const std::vector<Value>& args = {});

    /// Without that hook, the callback runs at once.
    void PreloadStoryRes(std::function<void()> callback);
    void OnStageStart() { CallFunc("OnStageStart"); }
    void OnEnterScene(int sceneIndex) { CallFunc("OnEnterScene", {sceneIndex}); }
    void On1V1Over(bool isWin) { CallFunc("On1V1Over", {isWin}); }
    void OnBattleEnd(bool isWin) { CallFunc("OnBattleEnd", {isWin}); }
    void OnStageEnd() { CallFunc("OnStageEnd"); }
    void StopStory() { CallFunc("StopStory"); }
    void OnEnterStoryScene(const std::string& tips) { CallFunc("OnEnterStoryScene", {tips}); }
    bool isStoryShow() { return CallFunc("isStoryShow") == Value(true); }

    /// For the script to call. The finish callback runs at most once.
    void OnStoryFinish();

private:
    Ref<lua::LuaTable> luaStory_;
};

/// Keeps the one story that is running. Frame thread only.
class StoryManager final : public Object {
public:
    /// The finish callback of each story that is loaded from now on.
    std::function<void()> OnStoryStop;
    Ref<StoryScript> currentStory;

    static void Describe();
    static StoryManager& Instance();

    /// The running story if it has that id; any other is stopped first. Empty when the scripts have no such story.
    Ref<StoryScript> LoadStory(int storyId);
    /// Stops the running story and forgets it. An error of its script is only logged.
    void Dispose();
};

}  // namespace tarvex::battle
