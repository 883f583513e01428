// The description of UIUtils, and its operations on text.
#include "game/toolkit/helpers/ui_utils.h"

#include "app/util/html_text.h"
#include "core/log/mistake.h"
#include "core/reflection/describe.h"
#include "core/text/strings.h"
#include "core/text/unicode.h"
#include "core/util/numbers.h"
#include "platform/engine/animation/clip_player.h"
#include "platform/engine/scene/entity.h"
#include "platform/lua/lua_values.h"
#include "ui/core/editor/elements.h"
#include "ui/core/text/attributed_string_decoder.h"
#include "ui/core/text/ui_factory.h"

namespace tarvex::ui {
namespace {

Ref<AttributedString> Decode(const std::string& markup, bool underlineLinks) {
    // Blank text is no XML document and would be logged as a mistake, so it becomes an empty
    // string first.
    if (Trim(markup).empty()) return MakeRef<AttributedString>();
    try {
        // White space is kept because it is part of the text to be shown.
        const XmlDocument document = XmlDocument::Parse(markup, XmlDocument::WhiteSpace::Keep);
        return underlineLinks ? UIUtils::CreateFromXML(document)
                              : UIFactory::Instance().DecodeAttributedString(document);
    } catch (const Exception& error) {
        // Faulty markup costs only its own text: the caller still gets an empty string object, and
        // the log shows the markup with the error.
        LogMistake(std::string(error.what()) + " in " + markup);
        return MakeRef<AttributedString>();
    }
}

/// Without a list, braces stay as they are.
Ref<AttributedString> FormatForScript(const std::string& markup, const std::optional<std::vector<Value>>& values,
                                      bool underlineLinks) {
    // Only a missing list skips the formatting; an empty one still goes through it.
    if (!values) return Decode(markup, underlineLinks);
    return UIUtils::FormatHtmlText(markup, std::vector<FormatArg>(values->begin(), values->end()), underlineLinks);
}

}  // namespace

void UIUtils::Describe() {
    using T = UIUtils;
    Class<T, PlayerUtils>("UIUtils")
        .StaticMethod("FormatHtmlText", &FormatForScript)
        .Defaults(Value(), false)
        .StaticMethod("ParseColorRGBAFromHtml", &T::ParseColorRGBAFromHtml)
        .StaticMethod("ParseColorARGBFromHtml", &T::ParseColorARGBFromHtml)
        .StaticMethod("ParseColorHexARGBFromHtml", &T::ParseColorHexARGBFromHtml)
        .StaticMethod("CreateTA", [] { return MakeRef<TextAttribute>(); })
        .StaticMethod("StringLength",
                      [](const std::optional<std::string>& text) {
                          // A null text gives null, not an empty array, so scripts can tell the
                          // two apart.
                          return text ? ToValue(Array<std::string>(StringLength(*text))) : Value();
                      })
        .StaticMethod("LengthLua", &T::LengthLua)
        .StaticMethod("SubStringLua", &T::SubStringLua)
        .StaticMethod("ChangeTab", &T::ChangeTab)
        .StaticMethod("StartRecordMedia", &T::StartRecordMedia)
        .StaticMethod("StopRecordMedia", &T::StopRecordMedia)
        .StaticMethod("PlayChatMedia", &T::PlayChatMedia)
        .StaticMethod("stopPlayVoice", &T::stopPlayVoice)
        .StaticMethod("PlayAnimation", &T::PlayAnimation)
        .Method("playAnimateByDeletagte",
                [](T&, engine::Entity& obj, const std::string& clip, std::function<void(const std::string&)> callback) {
                    // Described as an instance method, unlike its neighbours, so scripts call it
                    // on an object, which is ignored.
                    playAnimateByDeletagte(obj, clip, std::move(callback));
                })
        .StaticMethod("PlayAnimations", &T::PlayAnimations)
        .StaticMethod("changeSortLayer", &T::changeSortLayer)
        .StaticMethod("ActionExist", &T::ActionExist)
        .StaticMethod("ResetGetHeroSetting", &T::ResetGetHeroSetting)
        .StaticMethod("GetInfoPropertys", &T::GetInfoPropertys)
        // Scripts call these two, which have nothing to do.
        .StaticMethod("InitMediaVoice", [](const Value&) {})
        .StaticMethod("MakeArray", [](const Value&) {});
}

Ref<AttributedString> UIUtils::FormatHtmlText(const std::string& xmlString) {
    return Decode(xmlString, false);
}

Ref<AttributedString> UIUtils::FormatHtmlText(const std::string& xmlString, std::span<const FormatArg> formatData,
                                              bool linkTagAsUnderline) {
    // The values go in before the parsing, so markup inside them is parsed as well. The formatting
    // also runs outside the `try` in `Decode`, so an exception from it reaches the caller.
    return Decode(FormatTextWith(xmlString, formatData), linkTagAsUnderline);
}

Ref<AttributedString> UIUtils::CreateFromXML(const XmlDocument& xml) {
    // Builds its own decoder with the underlined style, where `Decode` otherwise uses the shared
    // one of `UIFactory`.
    return AttributedStringDecoder(FontStyle::STYLE_UNDERLINED).CreateFromXML(xml);
}

uint32_t UIUtils::ParseColorRGBAFromHtml(const std::string& htmlColor) {
    return app::HtmlText::ParseColorRGBAFromHtml(htmlColor);
}

uint32_t UIUtils::ParseColorARGBFromHtml(const std::string& htmlColor) {
    // Text that is no hex number counts as white. That fallback goes through `toRGBA` like a
    // parsed value, so both come out in the same channel order.
    return Color::toRGBA(TryParseHex(Trim(htmlColor)).value_or(Color::COLOR_WHITE));
}

std::string UIUtils::ParseColorHexARGBFromHtml(const std::string& htmlColor) {
    return app::HtmlText::ParseColorHexARGBFromHtml(htmlColor);
}

// Despite its name it gives the pieces, not their number: "ab" becomes "a" and "b". A piece is one
// UTF-16 unit, so a character outside the basic plane takes two entries.
std::vector<std::string> UIUtils::StringLength(const std::string& str) {
    std::vector<std::string> units;
    for (const char16_t unit : ToUtf16(str)) units.push_back(ToUtf8(std::u16string_view(&unit, 1)));
    return units;
}

int UIUtils::LengthLua(const std::string& str) {
    // Counts UTF-16 units, not the bytes of the UTF-8 string: a Chinese character of three bytes
    // counts as 1. `SubStringLua` measures its range in the same units.
    return static_cast<int>(Utf16Length(str));
}

std::string UIUtils::SubStringLua(const std::string& str, int beginIndex, int len) {
    // Subtracting avoids the overflow that `beginIndex + len` could have. For a text of 5 units, a
    // start of 5 with length 0 passes and gives an empty text, while a start of 6 leaves -1 and
    // throws even for length 0. The start counts from 0, not from 1 as in Lua's own string
    // functions.
    if (beginIndex < 0 || len < 0 || len > LengthLua(str) - beginIndex)
        throw OutOfRangeException("The range lies outside the text");
    return Utf16Substring(str, beginIndex, len);
}

void UIUtils::ChangeTab(const HashMap<int, Ref<UEToggleButton>>& tabs, int currSelectedTabIndex) {
    // The index is compared with the map's keys, not with a position. Each tab is set, so an index
    // that matches no key leaves them all unselected.
    for (const auto& [key, tab] : tabs) tab->SetIsSelect(key == currSelectedTabIndex);
}

}  // namespace tarvex::ui
