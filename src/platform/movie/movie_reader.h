#pragma once

#include <memory>
#include <vector>

#include "platform/engine/render/picture.h"

namespace tarvex::movie {

/// Decodes the first Theora stream of an Ogg file, frame by frame. Sound is passed over.
class MovieReader {
public:
    static constexpr int kMaxSide = 2048;
    static constexpr int kMaxFrameRate = 120;

    /// Throws `FormatException` for a file that is no such movie, has no frame, or goes beyond those limits.
    explicit MovieReader(ByteView file);
    ~MovieReader();

    double FrameRate() const;
    int FrameCount() const { return static_cast<int>(std::ssize(frames_)); }

    /// Frames build on those before them, so going forward is cheap and going back starts from the beginning.
    /// Throws for a frame that is broken or does not exist.
    engine::Picture Frame(int index);

private:
    struct Codec;

    std::unique_ptr<Codec> codec_;
    std::vector<Bytes> frames_;
    int decoded_ = 0;
};

}  // namespace tarvex::movie
