#pragma once

#include "game/data/constants.h"
#include "game/data/db/rows.h"
#include "game/toolkit/forms/form.h"

namespace tarvex::data {
class HeroData;
class PvEStageConfig;
}  // namespace tarvex::data

namespace tarvex::game {

/// The popup that tells where an item can be had, and leads there: the stages that drop it and, for a soul stone, the
/// features that the scripts name. What its opener notes down for the way back is in `HeroSoulAcquireContext`.
class HeroSoulAcquire final : public ui::Form {
public:
    using Stages = std::optional<data::Rows<data::PvEStageConfig>>;
    using Text = const std::string&;

    /// What the popup is about.
    static constexpr int kAdvanceMaterial = 0, kSoulStone = 1, kAnyItem = 2;

    static void Describe();
    static std::string getDiffStr(data::Constants::PvEDifficultyType difficulty);
    /// Leads to a feature's screen, by way of the city. A name that it does not know is taken as that of a screen.
    static void Goto(Text feature);
    /// Not yet shown. A `need` of 0 says that the hero has all stars.
    static Ref<HeroSoulAcquire> ForSoulsOf(const Ref<data::HeroData>& hero, int need, const Ref<VxUIFormBase>& parent);

    /// Lists the ways to `item`, under the picture of `shownItem`. Empty tips keep those of the layout. `parent`, if
    /// there is one, is closed too when the player takes one of the ways.
    HeroSoulAcquire(const Ref<VxUIFormBase>& parent, Text item, Text shownItem, int have, int need, Text tip1 = {},
                    Text tip2 = {});
    /// For a hero's material or soul stones. It notes the hero down for the way back.
    HeroSoulAcquire(const Ref<VxUIFormBase>& parent, const Ref<ui::UERoot>& unused, int subject,
                    Ref<data::HeroData> hero, int have, int need, Stages stages, Text item);

    Stages pvEStageConfigs;

private:
    struct RowData;
    struct OpenStage {
        Ref<data::PvEStageConfig> stage;
        ui::Controls row;
    };

    void OnInit() override;
    void OnClose() override;
    void OnDispose() override;
    bool OnKey(Key key) override;

    void ShowHeader() const;
    void ShowCount() const;
    std::vector<RowData> StageRows() const;
    void AddStageRow(const RowData& way);
    /// Asks for the tries of the listed stages: what is known of them may be yesterday's.
    void RenewTries();
    void AddFeatureRows();
    void AddFeatureRow(const ui::Script& feature);
    void ShowRows();
    void updateSelectImg(bool show) const;
    void Leave();
    void GoToStage(int stageID);

    Weak<VxUIFormBase> parentUI_;
    int enterance_;
    Ref<data::HeroData> hero_;
    int numHave_, numNeed_;
    std::string itemID_, showItemID_, tip1_, tip2_;

    std::vector<ui::Controls> rows_;
    std::vector<OpenStage> openStages_;
    /// The frame of the row that was touched last.
    Ref<DisplayNode> lastSelectItem_;
    /// The frame of the row that the keys have chosen.
    Ref<ui::UEImageBox> highlight_;
    int currentSelect_ = 0;
};

}  // namespace tarvex::game
