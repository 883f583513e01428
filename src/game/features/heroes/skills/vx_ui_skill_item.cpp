/*
 * Draws one skill's row: its picture, name, level, price and whether the button can be used.
 * `ShowSkill` first restores the ordinary look and then lets `LevelDisabledWithTip` replace it for
 * a skill that is still locked, so the order of the two matters. `ShowLevel` redraws just the part
 * that changes with a level, and takes the level as an argument because a hold shows levels that
 * `level_` does not contain yet. Tips are passed to the page, which has the one canvas for them.
 */
#include "game/features/heroes/skills/vx_ui_skill_item.h"

#include "core/util/numbers.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/skill_tables.h"
#include "game/features/heroes/skills/tab_ui_skill_pro.h"
#include "game/toolkit/forms/toasts.h"

namespace tarvex::game {
namespace {

constexpr uint32_t kGoldColor = 0x5F3A31FF;
constexpr int kAwakened = 2;
constexpr float kTipDelay = 0.15f;

}  // namespace

// `OwnedLevel` reads `hero_` and `skill_` while the members are being initialised, so `level_` has
// to stay declared after both.
VxUISkillItem::VxUISkillItem(TabUISkillPro& tabUISkill, Ref<data::HeroData> hero, int index, bool isAtlas)
    : FormPanelOn("wujiang/ui_wujiang_jinengdandu"),
      tabUISkill_(tabUISkill),
      hero_(std::move(hero)),
      skill_(At(hero_->heroConfig->SkillParsed, index)),
      index_(index),
      isAtlas_(isAtlas),
      level_(OwnedLevel()) {
    Get("cav_jinengtubiao")->SetEnable(false);
    for (const char* name : {"cav_jinengkuang1", kSelectButton}) {
        const Ref<ui::UICompment> area = Get(name);
        area->SetLongTouchTime(kTipDelay);
        Follow(area->OnLongTouch, [this] { ShowTip(true); });
        Follow(area->OnTouchEnd, [this] { ShowTip(false); });
        Follow(area->OnTouchOut, [this] { ShowTip(false); });
    }
    BindLevelUp();
    ShowSkill();
}

void VxUISkillItem::Refresh() {
    // The hold ends first, because the level it asks for is counted from the old `level_`.
    FinishHold();
    level_ = OwnedLevel();
    ShowSkill();
}

void VxUISkillItem::ShowSkill() {
    constexpr const char* kIcons = "/icons/skill/icon/";
    if (!SetPicture("img_jineng", kIcons, skill_->Icon)) SetPicture("img_jineng", kIcons, "1");
    SetText("lbl_jinengming", skill_->Name);
    // Brings back what `LevelDisabledWithTip` may have hidden, since a row is refreshed in place.
    SetShown({"lbl_jinbishu", kLevelUpButton, "img_jinbi", "img_goldback"}, true);
    ShowLevel(level_);

    const Cost next = CostAbove(level_);
    // The awakening skill is locked by the hero's state alone. Any other is locked only at level
    // 0; from level 1 on, a hero who is too low just gets the covered row from `ShowLevel`.
    if (skill_->ID == hero_->heroConfig->SkillAwaken()) {
        if (hero_->heroView->awakenState < kAwakened) LevelDisabledWithTip(Msg(HERO, "hero_skill_14"));
    } else if (level_ < 1 && next && !IsHeroReadyFor(next)) {
        LevelDisabledWithTip(Msg(HERO, "hero_skill_10", next->HeroLv));
    }
}

void VxUISkillItem::ShowLevel(int level) {
    constexpr const char* kLevel = "<font size='20' color='ffb36834'>Lv.<font color='ff5f3a31'>{0}</font></font>";
    // Empty at the highest level, which then shows a price of 0 and a covered row with an unusable
    // button.
    const Cost next = CostAbove(level);
    const bool canRise = IsHeroReadyFor(next);
    SetMarkup("tbh_jinenglv", FormatText(kLevel, level));
    SetPrice("lbl_jinbishu", next ? next->Spend : 0, ui::Currency::Gold, kGoldColor);
    SetUsable(kLevelUpButton, canRise && !isAtlas_);
    SetShown("cav_zhegai", !canRise);
}

void VxUISkillItem::LevelDisabledWithTip(const std::string& reason) {
    SetMarkup("tbh_jinenglv", reason);
    SetUsable(kLevelUpButton, false);
    SetShown({"lbl_jinbishu", kLevelUpButton, "img_jinbi", "img_goldback", "cav_zhegai"}, false);
}

void VxUISkillItem::ShowTip(bool show) {
    if (!show) return tabUISkill_.HideSkillTip();
    const auto& skills = data::SkillConfigManager::Instance();
    const std::string effect = level_ < 1 ? "" : skills.ParseSkillEffect(skill_, level_, skill_->Lvl);
    tabUISkill_.ShowSkillTip(*this, Msg(HERO, "hero_format_1", skill_->Desc + "\n", effect));
}

void VxUISkillItem::PlayEffect() {
    const auto sparkle = Get<ui::UEImageBox>("img_jinengtx");
    sparkle->SetVisible(true);
    sparkle->PlayAnimate(0, 1, [](const Ref<ui::UIImageBox>& ended) { ended->SetVisible(false); });
    if (!flyTexts_.empty()) return;  // They would cover each other.
    flyTexts_ = skill_->UpTxtParsed();
    std::erase(flyTexts_, "");
    ShowFlyTxt();
}

void VxUISkillItem::ShowFlyTxt() {
    constexpr float kRise = 40, kSeconds = 0.6f, kNudge = 5;
    constexpr uint32_t kYellow = 0xFFFF00FF;
    if (flyTexts_.empty()) return;

    const Ref<ui::UICompment> icon = Get("cav_jinengtubiao");
    // Measured to centre the text on the icon. With an icon at 20 that is 80 wide, a text of 160
    // would start at -20; it is held at 0 and nudged to 5.
    const float width = ui::VxUIExt::StringWidth(flyTexts_.front(), ui::VxUIFlyText::kFontSize)[0];
    const auto text = MakeRef<ui::VxUIFlyText>(flyTexts_.front(), kRise, kSeconds);
    text->SetTextColor(kYellow);
    // The list would cut off what reaches past the row's left edge.
    text->SetX(std::max(0.0f, icon->X() + (icon->Width() - width) / 2) + kNudge);
    text->SetY(icon->Y() + icon->Height() - kRise);
    const auto showNext = [this] {
        // A text is removed only after its flight, so the list is not empty while one is in the
        // air. `PlayEffect` relies on that.
        flyTexts_.erase(flyTexts_.begin());
        ShowFlyTxt();
    };
    text->Show(Get("cav_jinengkuang1"), WhileOpen(showNext));
}

}  // namespace tarvex::game
