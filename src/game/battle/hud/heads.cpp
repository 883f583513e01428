/*
 * Dresses a head button with a picture and its quality frames, and turns a quality number into the
 * colour for a name.
 */
#include "game/battle/hud/heads.h"

#include "game/data/tables/quality_map.h"
#include "game/toolkit/scene/widget_pictures.h"
#include "ui/widgets/buttons.h"

namespace tarvex::battle {

void ShowHead(ui::WgtExtraIconButton2& head, const HeadLook& look) {
    if (look.picture) ui::WidgetPictures::SetWgtTexture(head.texIcon.Get(), look.picture);
    head.showTexture(look.picture != nullptr);
    head.showQuality(look.quality, !look.quality.empty());
    head.showQualityAdvance(look.advance, true);
}

engine::Color NameColor(int qualityColor) {
    constexpr float kFull = 255;
    // The table keeps its colours as bytes and the engine wants fractions, so a channel of 51
    // becomes 0.2.
    const data::ByteColor color =
        data::QualityMapConfigManager::Instance().GetQualityColor(static_cast<protocol::QualityColor>(qualityColor));
    return {color.r / kFull, color.g / kFull, color.b / kFull, color.a / kFull};
}

}  // namespace tarvex::battle
