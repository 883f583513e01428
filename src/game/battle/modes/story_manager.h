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
/// error is logged. The table finds this object under "obj". Frame thread only.
class StoryScript final : public Object {
public:
    const int storyId;
    std::function<void()> finishCallback;

    StoryScript(int id, Ref<lua::LuaTable> luaStory) : storyId(id), luaStory_(std::move(luaStory)) {}

    /// Null when there is no such hook. An error is thrown.
    Value CallFunc(const std::string& name, const std::vector<Value>& args = {});

    /// Without that hook, or if it fails, the callback runs at once. It never runs twice.
    void PreloadStoryRes(std::function<void()> callback);
    // These say whether the hook has run. If not, nobody will go on with what waits for the story.
    bool OnStageStart() { return Talk("OnStageStart"); }
    bool OnEnterScene(int sceneIndex) { return RunHook("OnEnterScene", {sceneIndex}); }
    bool On1V1Over(bool isWin) { return RunHook("On1V1Over", {isWin}); }
    bool OnBattleEnd(bool isWin) { return RunHook("OnBattleEnd", {isWin}); }
    bool OnStageEnd() { return Talk("OnStageEnd"); }
    bool StopStory() { return RunHook("StopStory"); }
    bool OnEnterStoryScene(const std::string& tips) { return RunHook("OnEnterStoryScene", {tips}); }
    bool isStoryShow() { return CallFunc("isStoryShow") == Value(true); }
    /// Whether the story takes the key, which none does.
    bool OnKeyUp(int /*keyNum*/) const { return false; }

    /// On the campaign's map, until it reports its finish.
    bool IsTalking() const { return isTalking_; }
    /// For the script to call. The finish callback runs at most once.
    void OnStoryFinish();

private:
    bool Talk(const std::string& name);
    bool RunHook(const std::string& name, const std::vector<Value>& args = {});

    Ref<lua::LuaTable> luaStory_;
    bool isTalking_ = false;
};

/// Keeps the one story that is running. Frame thread only.
class StoryManager final : public Object {
public:
    /// The finish callback of each story that is loaded from now on.
    std::function<void()> OnStoryStop;
    Ref<StoryScript> currentStory;

    static void Describe();
    static StoryManager& Instance();

    /// The running story if it has that id; any other is stopped first. Empty when the scripts have no such story,
    /// or fail to give it.
    Ref<StoryScript> LoadStory(int storyId);
    /// Stops the running story and forgets it.
    void Dispose();
    /// Whether a story is being told on the campaign's map.
    bool IsTalking() const { return currentStory && currentStory->IsTalking(); }
};

}  // namespace tarvex::battle
