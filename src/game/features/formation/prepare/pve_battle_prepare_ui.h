#pragma once

#include <vector>

#include "game/toolkit/forms/form.h"
#include "game/toolkit/lists/master_skill_lists.h"

namespace tarvex::data {
class Formation;
class HeroData;
}  // namespace tarvex::data

namespace tarvex::game {

/// The screen before a battle. The player looks over the three armies, gives one its lord skills and confirms it; the
/// `BattlePrepareDelegate` takes it from there.
class PvEBattlePrepareUI final : public ui::Form {
public:
    static constexpr int FROM_TYPE_BATTLE = 0;
    /// Only to choose an army, over another screen.
    static constexpr int FROM_TYPE_DEF = 1;

    explicit PvEBattlePrepareUI(int fromType);

    /// The army shown; empty until the formations have come.
    const Ref<data::Formation>& CurrSelectedFormation() const { return army_; }
    /// By the army's index.
    void ShowTab(int tabIndex);
    void OpenMasterSkillSelectUI(int slot);
    void CloseMasterSkillSelectUI() { picker_.Close(); }

private:
    using Hero = const Ref<data::HeroData>&;

    void OnInit() override;
    void OnShow() override;
    void OnEscape() override { Press("btn_fanhui"); }

    void BindButtons();
    void Confirm();
    void EditArmy();
    void ReqFormations();
    void OpenTab();

    void ResetUI();
    void UpdateZhenfa();
    void UpdateHeroHeads();
    void ShowHead(Hero hero, const std::string& place, const std::string& nameLabel);
    /// Hides the placeholder until the next `ResetUI`.
    void PutInPlaceOf(const std::string& placeholder, const Ref<UICompment>& icon);
    void ShowHeroBriefUI(Hero hero);

    // The lord skills; see pve_battle_prepare_skills.cpp.
    void BindSkillSlots();
    void UpdateMasterSkill();
    void UpdateMasterSkillSelectState(int slot);
    void ShowMasterSkillSelect(int pos);
    void ReqSetMasterSkill(const data::MasterSkillConfig& skill, int newPos);

    int fromType_;
    Ref<data::Formation> army_;
    ui::TabBar tabs_;
    /// Those that stand in place of the layout's pictures.
    std::vector<Ref<DisplayNode>> icons_;
    std::vector<ui::MasterSkillItem> slots_;
    ui::ChildWindow brief_, picker_;
};

}  // namespace tarvex::game
