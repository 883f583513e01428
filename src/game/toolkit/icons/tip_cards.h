#pragma once

#include "game/toolkit/forms/form_panel.h"

namespace tarvex::data {
class DropItemInfo;
class HeroMonsterConfig;
}  // namespace tarvex::data

// The cards that show over an icon while a finger rests on it. They take no touches.
namespace tarvex::ui {

class VxUIIcon88;

/// The colour of a name of that quality.
uint32_t QualityTextColor(int quality);

/// A name, a level, an icon and a description.
class TipCard : public FormPanel {
protected:
    /// A level below 1 is not shown.
    TipCard(const std::string& name, int quality, const std::string& description, int level);

    Ref<VxUIIcon88> icon_;
};

class PvEHeroTip final : public TipCard {
public:
    explicit PvEHeroTip(const data::HeroMonsterConfig& hero);
};

class PvEDropItemTip final : public TipCard {
public:
    static void Describe();

    explicit PvEDropItemTip(const Ref<data::DropItemInfo>& item, int lv = 0);
    /// Its icon stays empty: `img` is not drawn.
    PvEDropItemTip(const std::string& name, int color, const Ref<Image>& img, const std::string& desc, int lv);

    /// Shows the item on the icon, as the constructor has already done.
    void Init();

private:
    Ref<data::DropItemInfo> itemInfo_;
};

}  // namespace tarvex::ui
