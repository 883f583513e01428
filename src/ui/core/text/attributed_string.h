#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "ui/core/text/text_attribute.h"

namespace tarvex::ui {

/// A text with an attribute for each UTF-16 unit, which is also what indexes and lengths count. Attributes are shared,
/// not copied: a change to one shows in every character, of any string, that was given it.
class AttributedString : public Object {
public:
    AttributedString() = default;
    AttributedString(std::string_view text, const Ref<TextAttribute>& ta) { Append(text, ta); }

    AttributedString& Append(std::string_view text, const Ref<TextAttribute>& ta);
    /// In the style of the last character, or small and white when there is none.
    AttributedString& Append(std::string_view text);
    /// `other` may be empty.
    AttributedString& Append(const Ref<AttributedString>& other);

    /// False, and no change, when the range reaches past the end.
    bool SetAttribute(int index, int len, const Ref<TextAttribute>& ta);
    /// Combines `attribute` into the attributes found in the range, and so into all characters that share them.
    AttributedString& AddAttribute(const TextAttribute& attribute, int beginIndex, int count, bool isCover);
    AttributedString& AddAttribute(const TextAttribute& attribute, bool isCover);
    void DeleteString(int beginIndex, int count);
    void ClearString() { DeleteString(0, Length()); }

    int Length() const { return static_cast<int>(text_.size()); }
    std::u16string_view Chars() const { return text_; }
    /// 0 and empty past the end.
    char16_t GetChar(int index) const { return index < Length() ? At(text_, index) : u'\0'; }
    Ref<TextAttribute> GetAttribute(int index) const;

    bool Equals(const AttributedString& other) const;
    /// Every character of the copy has an attribute of its own.
    Ref<AttributedString> Clone() const;
    std::string ToString() const override;

private:
    void CheckRange(int beginIndex, int count) const;

    std::u16string text_;
    std::vector<Ref<TextAttribute>> attributes_;  ///< As long as the text; no entry is empty.
};

}  // namespace tarvex::ui
