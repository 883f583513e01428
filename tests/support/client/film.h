#pragma once

#include <string>

#include "platform/engine/render/picture.h"

namespace tarvex::test {

/// Small copies of one frame after another, side by side on sheets that are read like a page.
class Film {
public:
    /// The sheets are `path` with "-1.png", "-2.png" and so on behind it.
    explicit Film(std::string path);
    /// Saves what the last sheet holds.
    ~Film();
    Film(const Film&) = delete;

    const std::string& Path() const { return path_; }
    void Add(const engine::Picture& frame);

private:
    void SaveSheet();

    const std::string path_;
    engine::Picture sheet_;
    int frames_ = 0;
    int sheets_ = 0;
};

}  // namespace tarvex::test
