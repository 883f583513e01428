/*
 * Makes the tween functions callable from scripts. Scripts pass a table where C++ takes Options,
 * so small wrappers convert the table with ReadOptions and forward the rest. ReadOptions sets
 * fields by the names that RegisterTweenTypes gives them, so the registration has to run before a
 * script starts a tween. Functions that take just an entity are registered without a wrapper.
 */
#include "core/reflection/describe.h"
#include "platform/engine/scene/entity.h"
#include "platform/tween/tween.h"

namespace tarvex::tween {
namespace {

// Holds nothing; it is the type that the static methods of "Engine.Tween" belong to.
struct Tween {};

/// Scripts give options as a table: `{time = 0.5, ease = "easeOutQuad", onComplete = function() end}`.
Options ReadOptions(const ForeignTable& table) {
    // Keys that the table lacks keep the defaults of Options. The names are the registered ones,
    // so "isLocal" and not "local".
    Options options;
    const Value target = ToValue(&options);
    for (const auto& [key, value] : table.Entries()) target.Set(key.Text(), value);
    return options;
}

// The tween function is a template argument, so each one gets a plain function of its own whose
// address can be registered.
template <auto Start>
void StartToward(Entity& entity, Vec3 goal, const ForeignTable& options) {
    Start(entity, goal, ReadOptions(options));
}

template <class T, auto Start>
void StartBetween(Entity& entity, T from, T to, const ForeignTable& options, std::function<void(T)> onUpdate) {
    Start(entity, from, to, ReadOptions(options), std::move(onUpdate));
}

void StartTimer(Entity& entity, const ForeignTable& options, std::function<void(float)> onUpdate) {
    Timer(entity, ReadOptions(options), std::move(onUpdate));
}

}  // namespace

void RegisterTweenTypes() {
    // The setter of "ease" takes a name and looks it up with EaseNamed, so an unknown one throws
    // while the table is read, before any job exists.
    Class<Options>("Engine.Tween+Options")
        .Field("time", &Options::time)
        .Field("speed", &Options::speed)
        .Field("delay", &Options::delay)
        .WriteOnly("ease", [](Options& self, const std::string& name) { self.ease = EaseNamed(name); })
        .Field("isLocal", &Options::local)
        .Field("onStart", &Options::onStart)
        .Field("onComplete", &Options::onComplete)
        .Field("startMessage", &Options::startMessage)
        .Field("updateMessage", &Options::updateMessage)
        .Field("completeMessage", &Options::completeMessage)
        .Field("receiver", &Options::receiver);
    Class<Tween>("Engine.Tween")
        .StaticMethod("MoveTo", &StartToward<&MoveTo>)
        .StaticMethod("ScaleTo", &StartToward<&ScaleTo>)
        .StaticMethod("ScaleFrom", &StartToward<&ScaleFrom>)
        .StaticMethod("RotateTo", &StartToward<&RotateTo>)
        .StaticMethod("Shake", &StartToward<&Shake>)
        .StaticMethod("ValueTo", &StartBetween<float, &ValueTo>)
        .Defaults(nullptr)
        .StaticMethod("ColorTo", &StartBetween<Color, &ColorTo>)
        .Defaults(nullptr)
        .StaticMethod("Timer", &StartTimer)
        .Defaults(nullptr)
        .StaticMethod("Stop", &Stop)
        .StaticMethod("PauseTree", &PauseTree)
        .StaticMethod("ResumeTree", &ResumeTree)
        .StaticMethod("Pause", &Pause)
        .StaticMethod("Resume", &Resume);
}

}  // namespace tarvex::tween
