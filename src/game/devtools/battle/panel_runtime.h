#pragma once

#include <vector>

#include "core/util/bytes.h"
#include "ui/widgets/control.h"
#include "ui/widgets/input.h"
#include "ui/widgets/manager.h"

namespace tarvex::data {
class TarvexUnitDimic;
}

namespace tarvex::game {

/// Sets up a test battle from typed unit templates, or plays a recording from the storage folder. It gives way to the
/// battle, and the `BattleMgr` brings it back afterwards. Frame thread only.
///
/// The text of a position is the id of a unit template, which a formation speed may follow: "205,1.5".
class PanelRuntime final : public ui::WgtExtraPanel<PanelRuntime> {
public:
    using Input = engine::Handle<ui::WgtExtraInput>;
    using Inputs = std::vector<Input>;
    using Button = engine::Handle<ui::WgtExtraControl>;
    using Unit = Ref<data::TarvexUnitDimic>;
    using Units = std::vector<Unit>;
    using Sender = ui::WgtExtraControl*;

    // From the template. Input i stands for the position i, or for a reinforcement 9 + i.
    Inputs ourFormate, ourRescue, enemyFormate, enemyRescue;
    engine::Handle<widgets::Label> labError;
    Button btnPlayNormal, btnPlayRecord, btnReplayRuntime, btnReplayValidate, btnReplayPVP, btnReplayFill;
    Button btnClearData, btnExchange;
    /// The file for `btnReplayFill`.
    Input inputFill;

    /// What `IsValidate` has made of the inputs.
    Units ourFormateUnitDimicList, ourRescueUnitDimicList, enemyFormateUnitDimicList, enemyRescueUnitDimicList;

    static void Describe();
    /// The panel that is showing, or else a new one. Null when the template is missing.
    static PanelRuntime* Show() { return CreateShow(true, "PanelRuntime"); }
    /// Where the recording begins in a framed report, which starts with the length of what follows and a section to be
    /// skipped, with its own length. A malformed one is logged, and gives 0.
    static size_t FindRecording(ByteView report);

    void starting() override;

    void OnBtnPlayNormalClick(Sender) { Play(/*isRecorded=*/false); }
    void OnBtnPlayRecordClick(Sender) { Play(/*isRecorded=*/true); }
    // The last test battle that was recorded, as it was shown and as the server would check it.
    void ClickBtnReplayRuntime(Sender);
    void ClickBtnReplayValidate(Sender);
    /// A recording from elsewhere, which is not compressed.
    void OnBtnReplayPVPClick(Sender);
    /// A framed report. The panel stays.
    void OnBtnReplayFillClick(Sender);
    void OnBtnClearDataClick(Sender) { AutoFillClearData(/*isClear=*/true); }
    /// Swaps the formations, but not the reinforcements.
    void OnBtnExchangeClick(Sender);

    /// Empties all inputs, or else fills them with what was saved.
    void AutoFillClearData(bool isClear);
    /// Saves what the positions say.
    void SetPrefs() const;
    /// Reads the positions. The panel says why when no battle can come of them.
    bool IsValidate();
    /// Empty for an empty input. Throws when that does not name a unit.
    static Unit GetUnitDimic(const ui::WgtExtraInput& input);

private:
    struct Group;
    static const std::vector<Group>& Groups();
    /// Calls `visit` with the group, the index in it, and the input.
    template <class Visit>
    void EachPosition(Visit visit) const;

    void Play(bool isRecorded);
    /// A recording that test battles have left.
    void ReplayLast(const std::string& name, bool isValidate);
};

}  // namespace tarvex::game
