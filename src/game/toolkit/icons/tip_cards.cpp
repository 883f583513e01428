/*
 * Fills the cards shown for a hero monster and for a dropped item. The base constructor loads the
 * form, makes the icon and sets the name, level and description, so a derived constructor can use
 * `icon_` at once and has just the picture and frame to add. An item card can also be built from
 * loose values; it then holds no item and its icon is left as the base made it.
 */
#include "game/toolkit/icons/tip_cards.h"

#include "core/reflection/describe.h"
#include "game/data/constants.h"
#include "game/data/tables/monster_tables.h"
#include "game/data/tables/props_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/icons/item_icons.h"
#include "ui/core/graphics/image.h"

namespace tarvex::ui {
namespace {

constexpr float kIconScale = 0.5f;

std::string NameWithRank(const data::HeroMonsterConfig& hero) {
    // A hero named Ann with `QLevel` 2 becomes "Ann+2"; at 0 or below the name stands alone.
    return hero.QLevel > 0 ? FormatText("{0}+{1}", hero.Name, hero.QLevel) : hero.Name;
}

}  // namespace

uint32_t QualityTextColor(int quality) {
    return data::QualityMapConfigManager::Instance().GetQualityColorRGBA(static_cast<protocol::QualityColor>(quality));
}

TipCard::TipCard(const std::string& name, int quality, const std::string& description, int level)
    : FormPanelOn("common/ui_common_tishixinxi"), icon_(Put("cav_tubiao", MakeRef<VxUIIcon88>())) {
    ScaleEvenly(*icon_, kIconScale);
    SetText("lbl_mingzi", name, QualityTextColor(quality));
    SetText("lbl_dengji02", level);
    // Both level labels go together, so that no caption is left without its number.
    SetShown({"lbl_dengji01", "lbl_dengji02"}, level > 0);
    SetText("tbx_jianjie", description);
    SetEnable(false);
}

PvEHeroTip::PvEHeroTip(const data::HeroMonsterConfig& hero)
    : TipCard(NameWithRank(hero), hero.Color, hero.Depict(), hero.LV) {
    icon_->SetQuality(hero.Color);
    icon_->SetHeadQualityImg(hero.Color, hero.QLevel, 0);
    icon_->SetImage(data::Constants::PATH_ICON_ITEM, hero.icon());
}

PvEDropItemTip::PvEDropItemTip(const Ref<data::DropItemInfo>& item, int lv)
    : TipCard(item->name, item->quality, item->desc, lv), itemInfo_(item) {
    Init();
}

PvEDropItemTip::PvEDropItemTip(const std::string& name, int color, const Ref<Image>& /*img*/, const std::string& desc,
                               int lv)
    : TipCard(name, color, desc, lv) {}

void PvEDropItemTip::Init() {
    // The constructor that takes loose values leaves `itemInfo_` empty, and `Init` can still be
    // called on such a card through reflection.
    if (!itemInfo_) return;
    icon_->SetHeadQualityImg(itemInfo_->quality, 0, 0);
    icon_->SetItem(itemInfo_);
}

void PvEDropItemTip::Describe() {
    Class<PvEDropItemTip, DisplayNode>("PvEDropItemTip")
        .Constructor<const Ref<data::DropItemInfo>&>()
        .Constructor<const std::string&, int, const Ref<Image>&, const std::string&, int>()
        .Method("Init", &PvEDropItemTip::Init);
}

}  // namespace tarvex::ui
