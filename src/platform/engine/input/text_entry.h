#pragma once

#include <string>

#include "core/util/ref.h"

namespace tarvex::engine {

/// What a desktop has for an on-screen keyboard: while an entry is open, typing edits its text. Return finishes it,
/// and escape cancels it and puts the first text back. One is open at a time. Frame thread only.
class TextEntry {
public:
    /// Which characters the keyboard has.
    enum class Kind { Any, Number, Phone };

    /// Closes the entry that was open. In a multi-line entry, return starts a line.
    static Ref<TextEntry> Open(std::string text, Kind kind = Kind::Any, bool multiLine = false);
    static bool IsAnyOpen();
    /// Does nothing if none is.
    static void CloseOpen();

    const std::string& Text() const { return text_; }
    void SetText(std::string text) { text_ = std::move(text); }

    bool IsOpen() const { return open_; }
    bool WasCanceled() const { return canceled_; }
    void Close() { open_ = false; }

private:
    friend class Engine;

    static void TakeInput();
    void Type(char byte);
    bool HasKeyFor(char byte) const;

    std::string firstText_;
    std::string text_;
    Kind kind_ = Kind::Any;
    bool multiLine_ = false;
    bool open_ = true;
    bool canceled_ = false;
};

}  // namespace tarvex::engine
