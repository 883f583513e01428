#pragma once

#include "game/toolkit/forms/form_panel.h"

namespace tarvex::data {
class HeroData;
class SkillConfig;
class SkillLevelUpConfigItem;
}  // namespace tarvex::data

namespace tarvex::game {

class TabUISkillPro;

/// One skill of a hero. A tap on its button buys a level. Holding it counts levels up locally, and buys them all in
/// one request. The page owns its rows, and closes them before it goes.
class VxUISkillItem final : public ui::FormPanel {
public:
    static constexpr const char* kLevelUpButton = "btn_jiajineng";
    static constexpr const char* kSelectButton = "btn_select";

    /// `index` is the skill's place among the hero's, which chooses its costs.
    VxUISkillItem(TabUISkillPro& tabUISkill, Ref<data::HeroData> hero, int index, bool isAtlas);

    /// Shows or hides what the skill does.
    void ShowTip(bool show);
    /// Ends a hold, if there is one, and asks for the levels that it has reached.
    void FinishHold();
    /// Shows the level that the hero has now.
    void Refresh();

private:
    using Cost = Ref<data::SkillLevelUpConfigItem>;

    // ---- Looks
    void ShowSkill();
    /// The level, what the next one costs, and whether it can be had.
    void ShowLevel(int level);
    void LevelDisabledWithTip(const std::string& reason);
    /// Levels that follow quickly share one round of texts.
    void PlayEffect();
    void ShowFlyTxt();

    // ---- Raising
    void BindLevelUp();
    int OwnedLevel() const;
    /// Empty at the highest level.
    Cost CostAbove(int level) const;
    bool IsHeroReadyFor(const Cost& cost) const;
    /// Tells the player what stands in the way, if anything does. `onNoPoint` is how to tell of an empty pool.
    bool CheckNextLevel(const Action& onNoPoint);
    void LevelUp();
    void LevelUpAutoStart();
    Routine LevelUpAuto();
    /// One step of a hold. `goldNeed` is what its steps have cost so far.
    bool LevelUpWhenLongTouch(int64_t& goldNeed);
    void Confirm(int level);

    TabUISkillPro& tabUISkill_;
    Ref<data::HeroData> hero_;
    Ref<data::SkillConfig> skill_;
    int index_;
    bool isAtlas_;
    /// What a new level has still to say. The first of them is flying.
    std::vector<std::string> flyTexts_;

    /// As the server has confirmed it.
    int level_ = 0;
    /// The levels that a hold has added, and not yet asked for.
    int heldLevels_ = 0;
    RoutineHandle hold_;
    bool longTouching_ = false;
    /// False from the start of a hold until the click that ends it.
    bool isClick_ = true;
};

}  // namespace tarvex::game
