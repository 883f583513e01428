/*
 * Holds the tweens of one entity and moves them on in each update. A job counts up from its
 * negative delay, begins once that has passed, shows its progress in each update and is marked
 * over after the last. OnUpdate works through a copy of the list, because callbacks may start or
 * stop tweens meanwhile, and Advance looks at the over flag again after running them.
 */
#include "platform/tween/runner.h"

#include <algorithm>

#include "platform/engine/scene/entity.h"
#include "platform/engine/scene/guarded.h"
#include "platform/engine/time.h"

namespace tarvex::tween {

using engine::Time;

void Runner::Start(Job job) {
    if (!job.options.receiver) job.options.receiver = GetEntity();
    job.elapsed = -std::max(0.0f, job.options.delay);
    // Keeps the highest elapsed time first: a tween with 1 second to wait goes ahead of one with 2
    // left. Equal ones stay in the order of their start.
    const auto later = std::ranges::find_if(jobs_, [&](const Ref<Job>& each) { return each->elapsed < job.elapsed; });
    jobs_.insert(later, MakeRef<Job>(std::move(job)));
}

void Runner::StopAll() {
    for (const Ref<Job>& job : jobs_) Abandon(*job);
    jobs_.clear();
}

void Runner::SetPaused(bool paused) {
    for (const Ref<Job>& job : jobs_) job->paused = paused;
}

int Runner::Count() const {
    return static_cast<int>(std::ranges::count_if(jobs_, [](const Ref<Job>& job) { return !job->over; }));
}

void Runner::OnUpdate() {
    advancing_ = jobs_;
    for (const Ref<Job>& job : advancing_) {
        if (IsRunning() && !job->over && !job->paused) engine::Guarded(*this, [&] { Advance(*job); });
    }
    advancing_.clear();
    std::erase_if(jobs_, [](const Ref<Job>& job) { return job->over; });
}

void Runner::OnDestroy() {
    StopAll();
}

void Runner::Advance(Job& job) {
    // Any callback may stop the job or destroy the entity, which both leave the job over.
    job.elapsed += Time::Delta();
    if (job.elapsed + Time::kSlack < 0) return;
    if (!job.show) Begin(job);
    if (job.over) return;

    // The time is read only after Begin, which may have set it from a speed. A time of 0 makes
    // this the last update, so the division is skipped.
    const bool isLast = !(job.elapsed + Time::kSlack < job.options.time);
    const float progress = isLast ? 1 : Eased(job.options.ease, job.elapsed / job.options.time);
    // The state changes while the argument is worked out, so show runs even when there is no
    // update message.
    engine::Guarded(*this, [&] { Send(job, job.options.updateMessage, job.show(progress)); });
    if (!isLast || job.over) return;

    // Set before the callback, so that a Stop from inside it does not abandon a finished tween and
    // Count no longer includes it.
    job.over = true;
    if (job.options.onComplete) job.options.onComplete();
    Send(job, job.options.completeMessage);
}

void Runner::Begin(Job& job) {
    for (const Ref<Job>& other : jobs_) {
        // Only jobs that have begun have a show function. Those still in their delay are left
        // alone, and so is this job, which gets its own below.
        if (job.channel != Channel::None && other->channel == job.channel && other->show) Abandon(*other);
    }
    job.show = job.begin(job);
    if (job.options.onStart) job.options.onStart();
    Send(job, job.options.startMessage);
}

void Runner::Abandon(Job& job) {
    if (!job.over && job.show && job.abandon) job.abandon();
    job.over = true;
}

void Runner::Send(const Job& job, const std::string& message, const Value& argument) {
    // A callback that ran just before may have destroyed the entity, hence the check for being
    // gone.
    if (!message.empty() && !IsGone() && job.options.receiver) job.options.receiver->Send(message, argument);
}

}  // namespace tarvex::tween
