/*
 * Builds the entries that show the lord's skills and fills them from skill rows. A list asks an
 * adapter for an entry, passes it a row whenever the entry is to show another skill, and listens
 * for touches on the node that the adapter names. The adapters keep no entries, so all that an
 * entry shows must be set anew by `ParseData`.
 */
#include "game/toolkit/lists/master_skill_lists.h"

#include "app/assets/loader_utils.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/helpers/vx_ui_ext.h"
#include "game/toolkit/icons/list_entries.h"

namespace tarvex::ui {
namespace {

constexpr float kLongTouchSeconds = 0.15f;

}  // namespace

// `root_` is declared first and so is built first; the other two members are looked up in it.
MasterSkillIconItem::MasterSkillIconItem()
    : root_(LoadRoot("/ui_edit/xml/tarvex/zhandou/ui_zhandou_xuanzechuzhanbudui003.gui.xml")),
      btnState_(RequireUI<UEToggleButton>(*root_, "tbn_huandi")),
      clickableNode_(RequireUI<UECanvas>(*root_, "cav_jineng1")) {
    // The icon and the toggle let touches through to what lies beneath. The toggle is also
    // disabled, and changes its look through `SetSelectState`.
    RequireUI(*root_, "cav_jinengtubiao1")->SetTouchPassHere(true);
    btnState_->SetEnable(false);
    btnState_->SetTouchPassHere(true);
    clickableNode_->SetLongTouchTime(kLongTouchSeconds);
    AddChild(root_);
    SetBounds(MakeRef<Rectangle2D>(0.0f, 0.0f, root_->Width(), root_->Height()));
}

void MasterSkillIconItem::SetMasterSkill(const MasterSkillRow& skill) {
    skill_ = skill;
    PutImage(root_->GetUI("img_jineng1"), app::LoaderUtils::LoadImage("/icons/skill/zhugong/", skill->Icon));
    PutText(FindUI<UILabel>(*root_, "lbl_jinengname2"), skill->Name);
    PutText(FindUI<UILabel>(*root_, "lbl_dianshu"), std::to_string(skill->ReqEng));
}

// The copy loads a layout of its own and takes over the skill alone, not the selected or grey
// look.
Ref<DisplayNode> MasterSkillIconItem::Clone() {
    const auto copy = MakeRef<MasterSkillIconItem>();
    if (skill_) copy->SetMasterSkill(skill_);
    return copy;
}

MasterSkillAdapter::MasterSkillAdapter() : starNum_(data::CurrentCampaign().GetTotalStar()) {}

void MasterSkillAdapter::ParseData(Node item, const MasterSkillRow& data, int /*dataIndex*/) {
    Cast<MasterSkillIconItem>(item)->SetMasterSkill(data);
    // Set on each fill, so a reused entry loses an earlier grey look. With 12 stars, a skill that
    // needs 12 stays enabled and one that needs 13 is disabled.
    item->SetDisable(starNum_ < data->Star);
}

Ref<DisplayNode> MainHeroSKillAdapter::CreateItem() {
    return MakeRef<VxUIMainHeroSkillItem>();
}

Ref<DisplayNode> MainHeroSKillAdapter::GetClickableNode(Node item) {
    return Cast<VxUIMainHeroSkillItem>(item)->GetUI("cav_zhugongji01");
}

void MainHeroSKillAdapter::ParseData(Node item, const MasterSkillRow& data, int /*dataIndex*/) {
    Cast<VxUIMainHeroSkillItem>(item)->SetSkill(data);
}

}  // namespace tarvex::ui
