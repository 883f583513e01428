#pragma once

#include "game/features/formation/buffs/buff_list.h"
#include "game/features/formation/buffs/feeding.h"
#include "game/toolkit/forms/form_panel.h"

namespace tarvex::game {

class ZhenfaUI;

/// Raises a formation buff by feeding it spare ones, for gold. It previews what the selection would bring, and changes
/// the buff only with the server's reply. The buff tab owns it, and gives it a new target for each visit.
class ZhenfaLevelUpUI final : public ui::FormPanel {
public:
    using Buff = Ref<data::FormationBuffItem>;

    explicit ZhenfaLevelUpUI(ZhenfaUI& window);

    /// Starts afresh with this buff of the store. Throws when the tables have no steps for its quality.
    void UpdateUI(const Buff& currZhenfa);
    /// As the window's content.
    void Show();
    /// Back to the buff tab. It can be shown again.
    void Close() override;
    /// Only leaves the window.
    void Withdraw();

    /// Adds the plainest buffs to the selection until it brings one more level.
    void AutoPut2();
    /// Replaces the selection by green and orange buffs, of any level, that bring the next level.
    void AutoPut();
    void OnLevelUp();

private:
    using Buffs = std::vector<Buff>;

    bool OnKey(Key key) override;
    void OnEscape() override;

    void InitZhenfaList();
    /// Lists what can be fed now, with only `chosen` selected, as far as it is still there.
    void ReloadFood(Buffs chosen = {});
    BuffProgress Owned() const;
    int SelectedExp() const;
    bool isBuffSelected(const Buff& buff) const;
    /// The unselected buffs of the list that may be fed without asking, in its order.
    Buffs PlainFood(int highestLevel) const;
    bool hasNeedAutoPutBuff() const { return !PlainFood(1).empty(); }
    /// Says why in a toast.
    bool RefusesAutoPut() const;
    /// Selects of `food` until that much experience is reached, and gives what it has added.
    int SelectUpTo(const Buffs& food, int missing);
    void UpdateFormationBuffLevel(const Buff& currItem, bool select);

    /// Works out the preview and its cost, and shows them. Without `showNextLevel` it shows one level more.
    void UpdateLevelupUI(bool showNextLevel = true);
    void ShowNextLevel(bool showNextLevel);
    void OnRaised(int oldLevel, int64_t cost);

    /// Replaces a count that is running. No row can be selected meanwhile.
    void StartCount(GaugeCount::Kind kind, BuffProgress from, int amount);
    Routine CountGauge(GaugeCount::Kind kind, BuffProgress from, int amount);
    void StopCount();

    ZhenfaUI& window_;
    Ref<BuffList> list_ = MakeRef<BuffList>();
    RowCursor cursor_;
    Buff target_;
    Ref<BuffSteps> steps_;
    /// What the selection would make of the target.
    BuffProgress preview_;
    int64_t totalGold_ = 0, goldNeed_ = 0;
    RoutineHandle count_;
    /// Since the last new target or request.
    bool alreadyAutoPut_ = false;
    /// The gauge still counts an automatic selection.
    bool putting_ = false;
    /// Where the notice of a new level starts to rise.
    float noticeY_;
};

/// A violet buff of the highest level goes on as a linked formation.
bool CanOnlyBeLinked(const data::FormationBuffItem& buff);
/// A hint of the lesson in raising buffs, if that is due and the player has a buff to spare.
void ShowLevelUpStep(const ZhenfaUI& window, const std::string& function);

}  // namespace tarvex::game
