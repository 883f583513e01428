/*
 * Connects the battle with stories written in Lua. The manager runs a chunk that returns a story's
 * table, wraps that table in a script object and keeps it as the current story; battles then call
 * the script's hooks by name. The Lua side reports back through the same object, which ends the
 * talking state and fires the finish callback. Loading another story stops the current one first.
 */
#include "game/battle/modes/story_manager.h"

#include "app/lua/lua_event.h"
#include "app/lua/tarvex_lua_engine.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe_members.h"
#include "core/text/number_text.h"
#include "core/util/singleton.h"
#include "game/data/login_scope.h"
#include "platform/lua/lua_state.h"

namespace tarvex::battle {
namespace {

constexpr const char* kScriptKey = "obj";

// Remembers the last wrapped table, so that its link to its script can be cut when the next one is
// made.
struct NewestStory {
    Ref<lua::LuaTable> table;
};

/// A table and its script hold each other, and neither side could free such a pair. So only the newest table knows its
/// script. It keeps it after the story has been stopped or dropped, since it may still report its finish.
Ref<StoryScript> MakeScript(int storyId, const Ref<lua::LuaTable>& table) {
    const auto script = MakeRef<StoryScript>(storyId, table);
    const Ref<lua::LuaTable> previous = std::exchange(data::PerLogin<NewestStory>().table, table);
    // The old link is cleared before the new one is set. If the same table is wrapped twice, it
    // therefore ends up with the new script and not with an empty entry.
    if (previous && !previous->IsGone()) previous->Set(kScriptKey, Value());
    table->Set(kScriptKey, script);
    return script;
}

}  // namespace

Value StoryScript::CallFunc(const std::string& name, const std::vector<Value>& args) {
    const Ref<lua::LuaFunction> hook = luaStory_->GetFunction(name);
    return hook ? hook->Invoke(args) : Value();
}

// True only if the hook exists and ran without an error; a missing hook and a failed one look the
// same to the caller.
bool StoryScript::RunHook(const std::string& name, const std::vector<Value>& args) {
    const Ref<lua::LuaFunction> hook = luaStory_->GetFunction(name);
    return hook && CatchAndLog("The story's " + name, [&] { hook->Invoke(args); });
}

bool StoryScript::Talk(const std::string& name) {
    // Set before the hook runs, because the script may report its finish from inside it.
    // OnStoryFinish then clears the flag, and the line after the hook keeps it cleared. A missing
    // or failed hook clears it too.
    isTalking_ = true;
    const bool hasRun = RunHook(name);
    isTalking_ = isTalking_ && hasRun;
    return hasRun;
}

void StoryScript::PreloadStoryRes(std::function<void()> callback) {
    // The hook and the fallback share this one callable, which empties itself on first use. If a
    // hook calls it and then fails, the fallback finds nothing left to run.
    const Ref<Callable> once = app::MakeCallback([callback = std::move(callback)](Arguments) mutable {
        if (callback) std::exchange(callback, nullptr)();
        return Value();
    });
    if (!RunHook("PreloadStoryRes", {once})) once->Invoke({});
}

void StoryScript::OnStoryFinish() {
    isTalking_ = false;
    // The callback is taken out before it is called, so it may install a new one or cause another
    // finish report without running twice.
    if (const auto callback = std::exchange(finishCallback, nullptr)) callback();
}

void StoryManager::Describe() {
    Class<StoryScript>("StoryScript")
        TARVEX_METHODS(StoryScript, CallFunc, PreloadStoryRes, OnStageStart, OnEnterScene, On1V1Over, OnBattleEnd,
                       OnStageEnd, StopStory, OnEnterStoryScene, isStoryShow, OnKeyUp, OnStoryFinish)
            .Property("storyId", [](const StoryScript& self) { return self.storyId; })
            .Field("finishCallback", &StoryScript::finishCallback)
            .Factory(&MakeScript);

    using T = StoryManager;
    Class<T>("StoryManager")
        .StaticProperty("Instance", &T::Instance)
        .Field("OnStoryStop", &T::OnStoryStop)
        .Field("currentStory", &T::currentStory)
        .Method("LoadStory", &T::LoadStory)
        .Method("Dispose", &T::Dispose);
}

StoryManager& StoryManager::Instance() {
    return Singleton<StoryManager>::Get();
}

Ref<StoryScript> StoryManager::LoadStory(int storyId) {
    if (currentStory && currentStory->storyId == storyId) return currentStory;
    // The old story's stop hook runs before the new story's chunk. If loading then fails, no story
    // is current.
    Dispose();
    Ref<lua::LuaTable> table;
    CatchAndLog("Loading a story", [&] {
        // For id 0 the chunk reads "return Story.LoadStory(0)".
        const std::string chunk = "return Story.LoadStory(" + NumberText(storyId) + ")";
        table = lua::AsTable(app::TarvexLuaEngine::Lua()->DoString(chunk));
    });
    if (!table) return {};

    currentStory = MakeScript(storyId, table);
    // This is a copy: a later change to OnStoryStop does not reach a story that is already loaded.
    currentStory->finishCallback = OnStoryStop;
    return currentStory;
}

void StoryManager::Dispose() {
    // The member is emptied first, so a stop hook that gets back here finds no story to stop
    // again.
    if (const auto story = std::exchange(currentStory, nullptr)) story->StopStory();
}

}  // namespace tarvex::battle
