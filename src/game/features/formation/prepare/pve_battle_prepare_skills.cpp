// The four slots for lord skills on the screen before a battle.

#include "app/assets/loader_utils.h"
#include "core/log/engine_log.h"
#include "game/data/formation/formation.h"
#include "game/features/formation/prepare/lord_skill_picker.h"
#include "game/features/formation/prepare/prepare_guide.h"
#include "game/features/formation/prepare/pve_battle_prepare_ui.h"
#include "game/session/services/formation_session.h"
#include "game/toolkit/controls/skinning.h"

namespace tarvex::game {

using app::LoaderUtils;
using ui::MasterSkillItem;

// `OnInit` calls this once, before `ResetUI` and `UpdateMasterSkill` go over `slots_`. A second
// call would append four more slots for the same controls.
void PvEBattlePrepareUI::BindSkillSlots() {
    for (int pos = data::Formation::MASTER_SKILL_POS_1; pos <= data::Formation::MASTER_SKILL_POS_4; ++pos) {
        // The layout counts from 1 and the positions from 0, so position 0 is bound to
        // "cav_zgjkuang01".
        const std::string number = ToText(pos + 1);
        MasterSkillItem& slot = slots_.emplace_back();
        slot.Pos = pos;
        slot.CavSkill = Get<ui::UECanvas>("cav_zgjkuang0" + number);
        slot.ImgSkill = Get<ui::UEImageBox>("img_biankuang0" + number);
        slot.ImgSkillPos = Get<ui::UEImageBox>("img_jineng0" + number);
        slot.LblMasterSkillName = Get<ui::UELabel>("lbl_jinengname0" + number);
        slot.BtnSkill = Get<ui::UEToggleButton>("tbn_jineng0" + number);
        // The toggle merely displays the selection; taps are bound to the canvas below.
        slot.BtnSkill->SetEnable(false);
        Get("cav_shangzhenxuanze0" + number)->SetTouchPassHere(true);
        // Captures the position and not `slot`, since that reference may dangle once `slots_`
        // grows.
        OnTap(slot.CavSkill, [this, pos] { OpenMasterSkillSelectUI(pos); });
    }
}

void PvEBattlePrepareUI::UpdateMasterSkill() {
    for (MasterSkillItem& slot : slots_) {
        // Without an army each slot is drawn as empty, with the picture for adding and the default
        // name.
        const auto& skill = slot.MasterSkill = army_ ? army_->GetMasterSkillByPos(slot.Pos) : nullptr;
        ui::PutImage(slot.ImgSkillPos, skill ? LoaderUtils::LoadImage("/icons/skill/zhugong/", skill->Icon)
                                             : LoaderUtils::LoadImage("/common/", "ui_common_tianjia001"));
        slot.LblMasterSkillName->SetText(skill ? skill->Name : Msg(FORMATION, "f_default_0"));
        slot.ImgSkill->SetVisible(skill != nullptr);
        // A filled slot keeps its selection, so a refresh after a choice does not lose the
        // highlight.
        if (!skill) slot.BtnSkill->SetIsSelect(false);
    }
    PrepareGuide(root, army_).OnSkillsShown();
}

void PvEBattlePrepareUI::OpenMasterSkillSelectUI(int slot) {
    // `ShowMasterSkillSelect` dereferences the army, so this check has to come first.
    if (!army_) return;
    UpdateMasterSkillSelectState(slot);
    ShowMasterSkillSelect(slot);
}

void PvEBattlePrepareUI::UpdateMasterSkillSelectState(int slot) {
    // A slot out of range leaves the earlier selection as it was.
    if (slot < 0 || slot >= Count(slots_)) return;
    for (const MasterSkillItem& each : slots_) each.BtnSkill->SetIsSelect(each.Pos == slot);
}

void PvEBattlePrepareUI::ShowMasterSkillSelect(int pos) {
    // Closing the earlier picker first also takes away its dimming, so layers do not pile up when
    // the player goes from slot to slot.
    CloseMasterSkillSelectUI();
    const auto picker = Put("cav_zhugongjixuanze", MakeRef<LordSkillPicker>());
    const auto dimming = Put("cav_zhezhao", AddOpacityCanvas());
    dimming->SetEnable(true);
    // The dimming is not a child of the picker, so it has to be removed when the picker goes. It
    // is held weakly, and if the screen itself is closing, it is left to go with the screen.
    Follow(picker->OnDisposed, [dimming = Weak<DisplayNode>(dimming), this] {
        if (const auto layer = dimming.Lock(); layer && IsOpen()) layer->RemoveFromParent(true);
    });
    // The picker fills the slot it was opened for; another slot needs a new picker.
    Follow(picker->OnChosen, [this, pos](const LordSkillPicker::Skill& skill) { ReqSetMasterSkill(*skill, pos); });
    picker_ = Adopt(picker);
    PrepareGuide(root, army_).OnPickerOpened(picker->getBlankPos(*army_));
}

void PvEBattlePrepareUI::ReqSetMasterSkill(const data::MasterSkillConfig& skill, int newPos) {
    CatchAndLog("Choosing a lord skill", [&] {
        // The guide is told before the request is sent, so a tutorial step does not wait for the
        // server's reply.
        PrepareGuide(root, army_).OnSkillChosen(newPos);
        // The slots change with the push that follows.
        rpc::FormationSession::SetMasterSkill(army_->id, newPos, skill.ID, [] {});
    });
}

}  // namespace tarvex::game
