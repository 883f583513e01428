#include "game/battle/modes/story_manager.h"

#include "app/lua/lua_event.h"
#include "app/lua/tarvex_lua_engine.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/text/number_text.h"
#include "core/util/singleton.h"
#include "platform/lua/lua_state.h"

namespace tarvex::battle {

Value StoryScript::CallFunc(const std::string& name, const std::vector<Value>& args) {
    const Ref<lua::LuaFunction> hook = luaStory_->GetFunction(name);
    return hook ? hook->Invoke(args) : Value();
}

void StoryScript::PreloadStoryRes(std::function<void()> callback) {
    const Ref<lua::LuaFunction> hook = luaStory_->GetFunction("PreloadStoryRes");
    if (!hook) return callback();
    hook->Call({app::MakeCallback([callback](Arguments) {
        callback();
        return Value();
    })});
}

void StoryScript::OnStoryFinish() {
    if (const auto callback = std::exchange(finishCallback, nullptr)) callback();
}

void StoryManager::Describe() {
    Class<StoryScript>("StoryScript")
        .Property("storyId", [](const StoryScript& self) { return self.storyId; })
        .Field("finishCallback", &StoryScript::finishCallback)
        .Method("OnStoryFinish", &StoryScript::OnStoryFinish);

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
    Dispose();
    const Ref<lua::LuaTable> table =
        lua::AsTable(app::TarvexLuaEngine::Lua()->DoString("return Story.LoadStory(" + NumberText(storyId) + ")"));
    if (!table) return {};

    const auto story = MakeRef<StoryScript>(storyId, table);
    table->Set("obj", story);
    story->finishCallback = OnStoryStop;
    currentStory = story;
    return story;
}

void StoryManager::Dispose() {
    // A broken story must not keep the player from the login screen or the city.
    if (const auto story = std::exchange(currentStory, nullptr))
        CatchAndLog("Stopping a story", [&] { story->StopStory(); });
}

}  // namespace tarvex::battle
