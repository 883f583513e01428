#pragma once

#include <optional>
#include <span>
#include <string>
#include <vector>

#include "core/reflection/value.h"
#include "core/text/format.h"
#include "core/util/hash_map.h"
#include "game/toolkit/player/player_utils.h"
#include "ui/core/text/attributed_string.h"

namespace tarvex {
class XmlDocument;
}
namespace tarvex::engine {
class ClipPlayer;
class Entity;
}  // namespace tarvex::engine
namespace tarvex::lua {
class LuaTable;
}

namespace tarvex::ui {

class UEToggleButton;

/// One run of chat text.
struct RichTextLabelData {
    static constexpr float kFontSize = 20;

    std::string text;
    TextAttribute attribute{0, kFontSize};
};

/// Small services for screens and scripts. Frame thread only.
class UIUtils : public PlayerUtils {
public:
    static void Describe();

    // Text

    /// Markup as rich text. Markup that does not parse is logged and gives an empty text.
    static Ref<AttributedString> FormatHtmlText(const std::string& xmlString);
    /// The same after filling the placeholders, which throws when they do not fit. The arguments are markup too.
    static Ref<AttributedString> FormatHtmlText(const std::string& xmlString, std::span<const FormatArg> formatData,
                                                bool linkTagAsUnderline = false);
    /// With underlined links. An error ends the text there.
    static Ref<AttributedString> CreateFromXML(const XmlDocument& xml);

    /// "#RRGGBB" or "RRGGBB" as an opaque RGBA word. Another length gives white; bad digits throw.
    static uint32_t ParseColorRGBAFromHtml(const std::string& htmlColor);
    /// "AARRGGBB" as an RGBA word; white when it is none.
    static uint32_t ParseColorARGBFromHtml(const std::string& htmlColor);
    /// "#RRGGBB" as the "FFRRGGBB" of markup.
    static std::string ParseColorHexARGBFromHtml(const std::string& htmlColor);

    // Scripts count bytes; these count UTF-16 units.
    static std::vector<std::string> StringLength(const std::string& str);
    static int LengthLua(const std::string& str);
    /// Throws for a range outside the text.
    static std::string SubStringLua(const std::string& str, int beginIndex, int len);

    /// Selects the tab with that key, and unselects all the others.
    static void ChangeTab(const HashMap<int, Ref<UEToggleButton>>& tabs, int currSelectedTabIndex);

    // Voice messages. The background music pauses for them.

    static void StartRecordMedia(const std::string& channelAndTargetId);
    static void StopRecordMedia(bool send);
    static void PlayChatMedia(const std::string& filename);
    static void stopPlayVoice();

    // Figures. An entity without a skeleton that is ready is left alone.

    static void PlayAnimation(engine::Entity& obj, const std::string& animName, bool loop);
    /// Plays the clip once. `callback` stays subscribed, and hears the end of later clips too.
    static void playAnimateByDeletagte(engine::Entity& obj, const std::string& animation,
                                       std::function<void(const std::string& clip)> callback);
    /// Plays clips in turn: "rise,false;idle,true". The flags say which loop.
    static void PlayAnimations(engine::Entity& obj, const std::string& animInfo);
    static void changeSortLayer(engine::Entity& obj, int val);
    static bool ActionExist(const engine::ClipPlayer& animation, const std::string& animationName);
    /// Fits the effect of gaining a hero, which lies below `obj`, to the interface.
    static void ResetGetHeroSetting(engine::Entity& obj);

    /// Lists the object's properties, and sets those that hold numbers or texts from the table's entries of the same
    /// names, in inner objects too. A property without an entry keeps its value.
    static std::string GetInfoPropertys(const Value& objInfo, const Ref<lua::LuaTable>& tbl);
};

}  // namespace tarvex::ui
