/*
 * Lists the master skills in a horizontal list with two paging buttons and reports the chosen one
 * through `OnChosen`. The constructor fills the list and follows its taps; a tap places the tip by
 * the entry and raises the event if the campaign's stars reach the skill's `Star`. Setting the
 * skill is left to whoever follows the event.
 */
#include "game/features/formation/prepare/lord_skill_picker.h"

#include "game/data/campaign/pve_data.h"
#include "game/data/tables/formation_tables.h"
#include "game/features/formation/army.h"
#include "game/toolkit/lists/master_skill_lists.h"

namespace tarvex::game {
namespace {

// With 9 entries in view and 5 to a turn, 4 stay in sight across a full turn.
constexpr int kVisibleEntries = 9, kEntriesPerTurn = 5;
/// The entry to point at when the army holds every skill.
constexpr int kEntryPastTheSlots = 4;
/// From this place on a tip reaches to the left of its entry.
constexpr int kFirstLeftwardTip = 2;

std::string SecondsText(int milliseconds) {
    constexpr int kPerSecond = 1000;
    // Whole seconds get no decimal: 3000 gives 3, while 2500 gives 2.5.
    if (milliseconds % kPerSecond == 0) return ToText(milliseconds / kPerSecond);
    return FormatText("{0:F1}", static_cast<float>(milliseconds) / kPerSecond);
}

}  // namespace

LordSkillPicker::LordSkillPicker() : FormPanelOn("zhandou/ui_zhandou_xuanzechuzhanbudui002") {
    OnTap("btn_guanbi", [this] { Close(); });
    list_->VisibleItemNum = kVisibleEntries;
    list_->InitNav(Get("btn_anniu01"), Get("btn_anniu02"), kEntriesPerTurn, true);
    list_->Init(data::FormationConfigManager::Instance().GetAllMasterSkills(), MakeRef<ui::MasterSkillAdapter>(),
                Get("scl_hddi"));
    list_->UpdateNav();
    Follow(list_->OnItemClick, [this](const Ref<DisplayNode>& entry, const Skill& skill, int index) {
        // `index` counts through the whole list, but the tip is placed by what is in view: entry 7
        // of a list scrolled to 5 has place 2. The tip comes before the check of the stars, so a
        // skill that is still locked can be read too.
        AppendTips(*entry, *skill, index - list_->CurrBeginIndex());
        if (data::CurrentCampaign().GetTotalStar() >= skill->Star) OnChosen(skill);
    });
}

int LordSkillPicker::getBlankPos(const data::Formation& army) const {
    const std::vector<Skill> held = army.MasterSkillList();
    for (int index = 0; index < Count(list_->GetAll()); ++index) {
        // Skills are matched by ID in the order of the list. If the army holds just the first two
        // listed, the result is 2.
        const auto isListed = [&](const Skill& skill) { return skill->ID == list_->Get(index)->ID; };
        if (std::ranges::none_of(held, isListed)) return index;
    }
    return kEntryPastTheSlots;
}

void LordSkillPicker::AppendTips(const DisplayNode& entry, const data::MasterSkillConfig& skill, int place) {
    // The tip is loaded on the first tap and refilled on later ones.
    if (!tip_.Root()) {
        tip_ = Load("zhandou/ui_zhandou_xuanzechuzhanbudui004");
        AddChild(tip_.Root());
    }
    tip_.SetText("lbl_mingzi", skill.Name);
    tip_.SetText("tbx_jianjie", skill.Desc2);
    tip_.SetText("lbl_xingshu", skill.Star);
    tip_.SetText("lbl_celuedian", skill.ReqEng);
    tip_.SetText("lbl_cd002", SecondsText(skill.Colddown));

    ui::UICompment& card = *tip_.Root();
    const ui::Point2D corner = GlobalToLocal(entry.LocalToGlobal(ui::Point2D()).value()).value();
    // Moving left by the difference of the widths lines up the right edges: a card 300 wide over
    // an entry 100 wide shifts by 200. Taking off the card's height below makes it stand on the
    // entry's top edge.
    const float overhang = place >= kFirstLeftwardTip ? card.Width() - entry.Bounds()->width : 0;
    card.SetLocation(corner.x - overhang, corner.y - card.Height());
}

}  // namespace tarvex::game
