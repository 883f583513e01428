/*
 * Builds and edits styled text as two parallel arrays, the UTF-16 units and one attribute
 * reference for each. Whatever adds or removes units changes both arrays alike, so that an index
 * means the same in both. Appending and `SetAttribute` store the caller's own attribute object,
 * while `AddAttribute` writes into the objects already there. `Clone` gives a string whose styles
 * can be changed without touching this one.
 */
#include "ui/core/text/attributed_string.h"

#include <algorithm>
#include <unordered_set>

#include "core/text/unicode.h"
#include "ui/core/graphics/color.h"

namespace tarvex::ui {
namespace {

constexpr float kUnstyledFontSize = 12;

}  // namespace

AttributedString& AttributedString::Append(std::string_view text, const Ref<TextAttribute>& ta) {
    if (text.empty()) return *this;
    if (!ta) ThrowNullReference();
    text_ += ToUtf16(text);
    // Fills only the new tail: with 3 units in place and 2 appended, entries 3 and 4 get `ta`.
    attributes_.resize(text_.size(), ta);
    return *this;
}

AttributedString& AttributedString::Append(std::string_view text) {
    return Append(text,
                  text_.empty() ? MakeRef<TextAttribute>(Color::COLOR_WHITE, kUnstyledFontSize) : attributes_.back());
}

AttributedString& AttributedString::Append(const Ref<AttributedString>& other) {
    if (!other) return *this;
    // By index, because a string may be appended to itself.
    for (int i = 0, count = other->Length(); i < count; ++i) attributes_.push_back(other->attributes_[i]);
    text_ += other->text_;
    return *this;
}

bool AttributedString::SetAttribute(int index, int len, const Ref<TextAttribute>& ta) {
    // Added in 64 bits, so that a huge `len` cannot wrap round and pass. With 5 units, index 4 and
    // length 2 give 6 and are refused; a negative index gets through here and throws in
    // `CheckRange`.
    if (int64_t{index} + len > Length()) return false;
    if (len <= 0) return true;
    CheckRange(index, len);
    if (!ta) ThrowNullReference();
    std::fill_n(attributes_.begin() + index, len, ta);
    return true;
}

AttributedString& AttributedString::AddAttribute(const TextAttribute& attribute, int beginIndex, int count,
                                                 bool isCover) {
    if (count <= 0) return *this;
    // Checked before the first change, so a bad range leaves the attributes as they were.
    CheckRange(beginIndex, count);
    // Once for each attribute, or a link would be appended as often as characters share it.
    std::unordered_set<const TextAttribute*> combined;
    for (int i = beginIndex; i < beginIndex + count; ++i) {
        if (combined.insert(attributes_[i].get()).second) attributes_[i]->Combine(attribute, isCover);
    }
    return *this;
}

AttributedString& AttributedString::AddAttribute(const TextAttribute& attribute, bool isCover) {
    return AddAttribute(attribute, 0, Length(), isCover);
}

void AttributedString::DeleteString(int beginIndex, int count) {
    CheckRange(beginIndex, count);
    text_.erase(beginIndex, count);
    attributes_.erase(attributes_.begin() + beginIndex, attributes_.begin() + beginIndex + count);
}

Ref<TextAttribute> AttributedString::GetAttribute(int index) const {
    return index < Length() ? At(attributes_, index) : Ref<TextAttribute>();
}

bool AttributedString::Equals(const AttributedString& other) const {
    // Styles are compared by content, so strings with separate attribute objects can be equal.
    return text_ == other.text_ && std::ranges::equal(attributes_, other.attributes_,
                                                      [](const auto& a, const auto& b) { return a->Equals(*b); });
}

Ref<AttributedString> AttributedString::Clone() const {
    const auto copy = MakeRef<AttributedString>(*this);
    // Copying the string copied only the references; until each is replaced here, both strings
    // share their styles.
    for (Ref<TextAttribute>& attribute : copy->attributes_) attribute = attribute->Clone();
    return copy;
}

std::string AttributedString::ToString() const {
    return ToUtf8(text_);
}

void AttributedString::CheckRange(int beginIndex, int count) const {
    // Subtracts because `beginIndex + count` could overflow. With 5 units, start 3 allows a count
    // of 2 but not 3, and an empty range at the very end passes.
    if (beginIndex < 0 || count < 0 || count > Length() - beginIndex) {
        throw OutOfRangeException("The range lies outside the attributed string");
    }
}

}  // namespace tarvex::ui
