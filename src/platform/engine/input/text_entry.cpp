/*
 * Edits one text from the bytes typed in each frame. Open leaves only a weak reference in Latest,
 * so the caller's Ref keeps the entry alive, and dropping it ends the typing. TakeInput feeds Type
 * byte by byte, then looks at escape.
 */
#include "platform/engine/input/text_entry.h"

#include <string_view>

#include "core/text/unicode.h"
#include "core/util/singleton.h"
#include "platform/engine/input/input.h"

namespace tarvex::engine {
namespace {

Weak<TextEntry>& Latest() {
    return Singleton<Weak<TextEntry>>::Get();
}

}  // namespace

Ref<TextEntry> TextEntry::Open(std::string text, Kind kind, bool multiLine) {
    CloseOpen();
    const auto entry = MakeRef<TextEntry>();
    entry->firstText_ = entry->text_ = std::move(text);
    entry->kind_ = kind;
    entry->multiLine_ = multiLine;
    Latest() = entry;
    return entry;
}

bool TextEntry::IsAnyOpen() {
    const Ref<TextEntry> entry = Latest().Lock();
    return entry && entry->open_;
}

void TextEntry::CloseOpen() {
    if (const Ref<TextEntry> entry = Latest().Lock()) entry->Close();
}

void TextEntry::TakeInput() {
    const Ref<TextEntry> entry = Latest().Lock();
    if (!entry) return;
    for (const char byte : Input::TypedText()) {
        // Return can close the entry halfway through: "12\n3" in a single-line entry adds "12" and
        // drops the 3.
        if (entry->open_) entry->Type(byte);
    }
    if (entry->open_ && Input::KeyWentDown(Key::Escape)) {
        // Coming after the typed bytes, this also undoes what was typed in the same frame.
        entry->text_ = entry->firstText_;
        entry->canceled_ = true;
        entry->Close();
    }
}

void TextEntry::Type(char byte) {
    if (byte == '\b') {
        DropLastCharacter(text_);
    } else if (byte == '\n' && !multiLine_) {
        Close();
    } else if (HasKeyFor(byte)) {
        text_ += byte;
    }
}

bool TextEntry::HasKeyFor(char byte) const {
    // Lets through the single bytes of a multi-byte UTF-8 character too.
    if (kind_ == Kind::Any) return true;
    const std::string_view keys = kind_ == Kind::Number ? "0123456789" : "0123456789+*#";
    return keys.find(byte) != keys.npos;
}

}  // namespace tarvex::engine
