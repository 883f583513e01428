// How a skill's row buys levels: by a tap, and by a hold.

#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/skill_tables.h"
#include "game/features/heroes/skills/tab_ui_skill_pro.h"
#include "game/features/heroes/skills/vx_ui_skill_item.h"
#include "game/navigation/tutorial_steps.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "platform/engine/waits.h"

namespace tarvex::game {
namespace {

// In seconds. A hold starts after the first, and its steps come ever faster.
constexpr float kHoldDelay = 0.5f;
constexpr float kSlowestStep = 0.3f, kFastestStep = 0.1f, kStepSpeedUp = 0.01f;

int64_t Gold() {
    return data::CurrentRole().roleView->jinbi;
}

Ref<ui::ComfirmPop> OfferGold() {
    const auto onAnswer = [](bool ok) {
        if (ok) ui::Script::Module("script.State.StateMain.GoldExchangeUI").CallOnNew("Show");
    };
    // The dialog's left button is the one that agrees.
    return ui::ComfirmPop::Popup(Msg(HERO, "hero_txt_1"), Msg(HERO, "hero_txt_2"), onAnswer, false, false,
                                 Msg(HERO, "hero_txt_4"), Msg(HERO, "hero_txt_3"));
}

}  // namespace

void VxUISkillItem::BindLevelUp() {
    const Ref<ui::UICompment> button = Get(kLevelUpButton);
    button->SetLongTouchTime(kHoldDelay);
    OnTap(button, [this] {
        // The click that ends a hold finds `isClick_` false and buys nothing, but sets it again
        // for the next tap.
        if (std::exchange(isClick_, true) && !hold_.IsRunning()) LevelUp();
    });
    Follow(button->OnLongTouch, [this] {
        if (!hold_.IsRunning()) LevelUpAutoStart();
    });
    Follow(button->OnTouchEnd, [this] { longTouching_ = false; });
    // A hold that ends without a click must not swallow the next one.
    Follow(button->OnTouchBegin, [this] { isClick_ = true; });
    Follow(button->OnTouchOut, [this] {
        longTouching_ = false;
        isClick_ = true;
    });
}

int VxUISkillItem::OwnedLevel() const {
    return hero_->heroSkillLevels.Get(skill_->ID);
}

VxUISkillItem::Cost VxUISkillItem::CostAbove(int level) const {
    // Costs are filed under the level they lead to: going from 3 to 4 looks up level 4.
    return data::SkillConfigManager::Instance().GetSkillLevelUpConfig(level + 1, index_);
}

bool VxUISkillItem::IsHeroReadyFor(const Cost& cost) const {
    return cost && hero_->heroView->level >= cost->HeroLv;
}

// The obstacles are tested in the order hero level, points, gold, and only the first is reported.
// At the highest level it refuses without a message.
bool VxUISkillItem::CheckNextLevel(const Action& onNoPoint) {
    CompleteStepIfDue("GUIDE_INDEX_HERO_SKILL");
    level_ = OwnedLevel();
    const Cost cost = CostAbove(level_);
    if (!cost) return false;

    if (!IsHeroReadyFor(cost)) {
        // Redraws the row from the hero's present level, which covers it and makes the button
        // unusable.
        ShowLevel(level_);
        ui::Toast(HERO, "hero_skill_13");
    } else if (tabUISkill_.SkillPoint() < 1) {
        onNoPoint();
    } else if (Gold() < cost->Spend) {
        tabUISkill_.Adopt(OfferGold());
    } else {
        return true;
    }
    return false;
}

void VxUISkillItem::Confirm(int level) {
    level_ = level;
    ShowLevel(level);
}

void VxUISkillItem::LevelUp() {
    if (!CheckNextLevel([this] { tabUISkill_.ShowBuyDialog(); })) return;
    // The target is fixed when the request goes out, so a refresh before the reply cannot shift
    // it.
    const auto onRaised = [this, level = level_ + 1] {
        Confirm(level);
        PlayEffect();
    };
    tabUISkill_.RaiseSkill(*hero_, skill_->ID, 1, WhileOpen(onRaised));
}

void VxUISkillItem::LevelUpAutoStart() {
    // Set before the check, because a refused hold also ends in a click, which would otherwise be
    // taken for a tap.
    isClick_ = false;
    if (!CheckNextLevel([] { ui::Toast(HERO, "hero_skill_11"); })) return;
    // Must be set before the routine starts, which tests it right after its first step.
    longTouching_ = true;
    hold_ = Run(LevelUpAuto());
}

Routine VxUISkillItem::LevelUpAuto() {
    int64_t goldNeed = 0;
    float pause = kSlowestStep;
    while (LevelUpWhenLongTouch(goldNeed) && longTouching_) {
        // Shortened before the wait, so the first pause is about 0.29 seconds, and after some 20
        // steps it stays at 0.1.
        pause = std::max(pause - kStepSpeedUp, kFastestStep);
        co_await engine::WaitSeconds(pause);
    }
    // Let go of first, since `FinishHold` stops whatever `hold_` refers to, and that would be this
    // very routine.
    hold_ = {};
    FinishHold();
}

bool VxUISkillItem::LevelUpWhenLongTouch(int64_t& goldNeed) {
    // With a confirmed level of 5 and 2 levels held, this is the cost of level 8.
    const Cost cost = CostAbove(level_ + heldLevels_);
    if (!IsHeroReadyFor(cost) || tabUISkill_.SkillPoint() < 1) return false;
    // Gold is not taken off locally, so the sum is compared instead. With 1000 gold and steps of
    // 300, 320, 340 and 360, the third passes at 960 and the fourth stops the hold at 1320.
    goldNeed += cost->Spend;
    if (Gold() < goldNeed) return false;

    // The point leaves the page's count at once, before the server knows. `FinishHold` gives it
    // back if the request is refused.
    tabUISkill_.UpdateSkillPoint(tabUISkill_.SkillPoint() - 1);
    ShowLevel(level_ + ++heldLevels_);
    PlayEffect();
    return true;
}

void VxUISkillItem::FinishHold() {
    std::exchange(hold_, {}).Stop();
    longTouching_ = false;
    // Emptied before the request, so a second call, as when a refresh is followed by a close, asks
    // for nothing more.
    const int count = std::exchange(heldLevels_, 0);
    if (count == 0) return;

    const auto restoreRow = WhileOpen([this] { ShowLevel(level_); });
    // Takes the page by reference and not the row, because points are shared: after a refusal 3
    // held levels turn 7 points back into 10 even if this row has closed. Only the redrawing needs
    // the row to be open.
    const auto restore = [&page = tabUISkill_, restoreRow, count] {
        page.UpdateSkillPoint(page.SkillPoint() + count);
        restoreRow();
    };
    const auto onRaised = [this, level = level_ + count] { Confirm(level); };
    tabUISkill_.RaiseSkill(*hero_, skill_->ID, count, WhileOpen(onRaised), tabUISkill_.WhileOpen(restore));
}

}  // namespace tarvex::game
