#pragma once

#include <vector>

#include "game/battle/results/result_loot.h"
#include "game/toolkit/forms/form.h"

namespace tarvex::data {
class Formation;
class HeroData;
class TarvexUnitDimic;
}  // namespace tarvex::data

namespace tarvex::ui {
class HeroInfoContent;
}  // namespace tarvex::ui

namespace tarvex::battle {

/// What the results of the campaign and of the guild's dungeon share: the drops with their tips, the row of heroes,
/// the statistics, and the button and the key that end it all.
class ResultForm : public ui::Form {
public:
    using Units = std::vector<Ref<data::TarvexUnitDimic>>;
    using Heroes = std::vector<Ref<data::HeroData>>;

    /// Values of the forms' `state`.
    static constexpr uint8_t kVictory = 0, kDefeat = 1;

    /// Leaves the battle's screen.
    virtual void jiesuan() = 0;
    /// Has the scripts announce each drop.
    void ShowItemBubbleEffects() const;

protected:
    using HeroRows = std::vector<Ref<ui::HeroInfoContent>>;

    static constexpr const char* kEndButton = "btn_jieshu2";
    static constexpr const char* kStatisticsButton = "btn_tongji";
    static constexpr const char* kBackButton = "btn_fanhui2";
    static constexpr int kStarSlots = 5;

    ResultForm(bool isVictory, ResultLoot loot, Ref<data::Formation> formation, Units ours, Units theirs);

    /// Shows the drops, and binds the buttons that end and show the statistics.
    void OnInit() override;
    void OnEscape() override { jiesuan(); }

    const ResultLoot& Loot() const { return loot_; }
    const Ref<data::Formation>& Army() const { return formation_; }
    /// Those that the player owns, in the order in which they were placed.
    Heroes HeroesOfArmy(bool withReinforcements) const;

    // For the layout of a victory.
    void HideStars() const;
    Ref<ui::UICompment> Star(int index) const;
    Ref<ui::UIImageBox> StarEffect(int index) const;
    /// One row for each of the army's heroes, as it was before the fight.
    HeroRows ShowHeroes(std::function<Ref<ui::HeroInfoContent>()> makeRow);
    /// Lets the left key lead from the end button over the drops, each of which then shows its tip.
    void AddDropsToFocus();

private:
    void SortDropsForTutorial();
    void ShowDrops();
    void ShowTip(int drop);
    void HideTip();
    void ShowStatistics();

    ResultLoot loot_;
    Ref<data::Formation> formation_;
    Units ourStatisticDic_, enemyStatisticDic_;
    std::vector<Ref<ui::DisplayNode>> dropIcons_;
    Ref<ui::DisplayNode> tip_;
};

}  // namespace tarvex::battle
