#pragma once

#include <functional>
#include <vector>

#include "platform/engine/scene/component.h"
#include "platform/tween/tween.h"

namespace tarvex::tween {

/// What a tween changes. Only one at a time may change each, `None` aside.
enum class Channel { None, Position, Scale, Rotation, Shake };

/// One tween: what its kind does, and how far it has come.
struct Job {
    /// Shows the state after that share of the way, and gives the argument of the update message.
    using Show = std::function<Value(float progress)>;

    Channel channel = Channel::None;
    Options options;
    /// Runs when the delay is over. It notes where things stand, and may change `options.time`.
    std::function<Show(Job& job)> begin;
    /// Runs when the tween is stopped or replaced after it has begun.
    std::function<void()> abandon;

    Show show;
    /// Negative during the delay.
    float elapsed = 0;
    bool paused = false;
    bool over = false;
};

/// The component that holds and advances the tweens of one entity.
class Runner final : public engine::Component {
public:
    void Start(Job job);
    void StopAll();
    void SetPaused(bool paused);
    int Count() const;

private:
    void OnUpdate() override;
    void OnDestroy() override;

    void Advance(Job& job);
    void Begin(Job& job);
    void Abandon(Job& job);
    void Send(const Job& job, const std::string& message, const Value& argument = {});

    /// In the order in which they begin.
    std::vector<Ref<Job>> jobs_;
    /// The jobs of the present update, since callbacks may start more.
    std::vector<Ref<Job>> advancing_;
};

}  // namespace tarvex::tween
