/*
 * Drives a MovieReader from the component's updates and shows its pictures. Play opens the file
 * and shows frame 0; OnUpdate then moves the clock and picks the frame for it. A missing reader
 * while `playing_` is set means the end, be it the last showing or a failure, and OnUpdate turns
 * that into OnEnd.
 */
#include "platform/movie/movie_player.h"

#include <algorithm>
#include <cmath>

#include <fmt/format.h>

#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "platform/engine/assets/resources.h"
#include "platform/engine/render/material.h"
#include "platform/engine/render/renderer.h"
#include "platform/engine/render/texture.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/time.h"
#include "platform/movie/movie_reader.h"

namespace tarvex::movie {

void MoviePlayer::Describe() {
    using T = MoviePlayer;
    Class<T, Component>("Engine.MoviePlayer")
        .Field("Path", &T::Path)
        .Field("AutoPlay", &T::AutoPlay)
        .Field("LoopCount", &T::LoopCount)
        .Field("StopTime", &T::StopTime)
        .Property("IsPlaying", &T::IsPlaying)
        .Method("Play", &T::Play)
        .Method("Stop", &T::Stop);
}

// Defined here because the header only declares MovieReader, and its owner needs the full type to
// delete it.
MoviePlayer::MoviePlayer() = default;
MoviePlayer::~MoviePlayer() = default;

void MoviePlayer::OnStart() {
    if (AutoPlay && !Path.empty()) Play();
}

void MoviePlayer::Play() {
    playing_ = true;
    seconds_ = 0;
    showings_ = 0;
    // Matches no frame, so ShowFrame(0) is not skipped after a replay.
    shownFrame_ = -1;
    Attempt([this] {
        const auto file = engine::Resources::Instance().Load<engine::DataAsset>(Path);
        if (!file) throw IOException("There is no such file");
        reader_ = std::make_unique<MovieReader>(file->Data());
        ShowFrame(0);
    });
}

void MoviePlayer::Stop() {
    playing_ = false;
    reader_.reset();
}

void MoviePlayer::OnUpdate() {
    if (!playing_) return;
    if (reader_) Attempt([this] { Advance(); });
    if (reader_) return;
    // Cleared before the event, so that a handler may call Play again.
    playing_ = false;
    OnEnd(this);
}

void MoviePlayer::Attempt(const std::function<void()>& step) {
    try {
        step();
    } catch (const Exception& error) {
        EngineLog::Error(fmt::format("The movie {} cannot be played: {}", Path, error.what()));
        reader_.reset();
    }
}

void MoviePlayer::Advance() {
    const double whole = reader_->FrameCount() / reader_->FrameRate();
    const double length = StopTime > 0 ? std::min(StopTime, whole) : whole;
    seconds_ += engine::Time::UnscaledDelta();
    if (seconds_ >= length) {
        if (LoopCount != kForever && ++showings_ >= LoopCount) return reader_.reset();
        // Keeps the overshoot: with a length of 10, 10.5 becomes 0.5. A step longer than several
        // showings still counts as one.
        seconds_ = std::fmod(seconds_, length);
    }
    // At 25 frames a second, 1.5 seconds give frame 37. The limit keeps rounding from asking for a
    // frame past the last.
    ShowFrame(std::min(static_cast<int>(seconds_ * reader_->FrameRate()), reader_->FrameCount() - 1));
}

void MoviePlayer::ShowFrame(int index) {
    if (std::exchange(shownFrame_, index) == index) return;
    engine::Picture frame = reader_->Frame(index);
    // While the size stays the same the texture is reused, so the material needs no new one.
    if (output_ && output_->Width() == frame.Width() && output_->Height() == frame.Height())
        return output_->Paste(frame, {0, 0, frame.Width(), frame.Height()}, 0, 0);
    output_ = MakeRef<engine::Texture>(std::move(frame));
    if (auto* screen = GetEntity().Get<engine::Renderer>()) screen->OwnMaterial()->SetMainTexture(output_);
}

}  // namespace tarvex::movie
