#pragma once

#include <memory>
#include <string>

#include "core/util/multicast.h"
#include "platform/engine/scene/component.h"

namespace tarvex::engine {
class Texture;
}

namespace tarvex::movie {

class MovieReader;

/// Plays a movie of the built-in resources into a texture, which becomes the main texture of the renderer beside it,
/// if there is one. It counts unscaled time, and skips the frames for which there is none. Frame thread only.
class MoviePlayer final : public engine::Component {
public:
    static constexpr int kForever = -1;

    static void Describe();

    MoviePlayer();
    ~MoviePlayer() override;

    std::string Path;
    /// Whether it plays as it starts.
    bool AutoPlay = true;
    /// How often the movie is shown. It may be changed meanwhile.
    int LoopCount = 1;
    /// Each showing ends after that many seconds. With 0 it goes to the movie's end.
    double StopTime = 0;
    /// Raised after the last showing, and for a movie that cannot be read. Never by `Stop`, nor from inside `Play`.
    Multicast<MoviePlayer*> OnEnd;

    /// From the beginning.
    void Play();
    /// The last frame stays in the texture.
    void Stop();
    bool IsPlaying() const { return playing_; }

private:
    void OnStart() override;
    void OnUpdate() override;

    /// Drops the reader if `step` fails, and logs why.
    void Attempt(const std::function<void()>& step);
    /// Drops the reader after the last showing.
    void Advance();
    void ShowFrame(int index);

    /// Empty while it plays, if only the end is left to tell.
    std::unique_ptr<MovieReader> reader_;
    Ref<engine::Texture> output_;
    bool playing_ = false;
    double seconds_ = 0;
    int showings_ = 0;
    int shownFrame_ = -1;
};

}  // namespace tarvex::movie
