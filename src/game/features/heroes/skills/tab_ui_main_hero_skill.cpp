/*
 * Places the help text at once and the grid of skills later. `UpdateUI` starts a routine that
 * waits a frame, reads the campaign's total of stars, marks the skills those stars open and hands
 * them to the grid. `grid_` doubles as the sign that the page is filled, so later calls do nothing
 * while it is set.
 */
#include "game/features/heroes/skills/tab_ui_main_hero_skill.h"

#include "game/data/campaign/pve_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/tables/formation_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/helper_config.h"
#include "game/toolkit/icons/list_entries.h"
#include "game/toolkit/lists/master_skill_lists.h"
#include "platform/engine/waits.h"

namespace tarvex::game {
namespace {

using Skill = Ref<data::MasterSkillConfig>;

constexpr float kHelpMargin = 10;
constexpr int kColumns = 4, kVisibleItems = 16, kGap = 12;

}  // namespace

TabUIMainHeroSkill::TabUIMainHeroSkill() : FormPanelOn("buzhen/ui_buzhen_zhugongji001") {
    using data::HelperConfig;
    const auto help = Put("cav_neirong", MakeRef<ui::UETextBoxHtml>());
    const Ref<ui::UICompment> holder = Get("cav_neirong");
    help->SetX(kHelpMargin);
    help->SetY(kHelpMargin);
    // The size loses one margin, not two: the text starts 10 in from the left and top and reaches
    // the holder's right and bottom edges.
    help->setSize(holder->Width() - kHelpMargin, holder->Height() - kHelpMargin);
    help->RichTextLayer()->SetWidth(help->Width());
    help->RichTextLayer()->SetString(HelperConfig::GetHelperAttributedString(HelperConfig::ID_MASTER_SKILL));
    SetText("lbl_shuliang", 0);
}

void TabUIMainHeroSkill::UpdateUI() {
    if (!grid_) Run(UpdateUISync());
}

Routine TabUIMainHeroSkill::UpdateUISync() {
    co_await engine::NextFrame();
    const Ref<data::PvEData> campaign = data::GameDataManager::Instance().pveData;
    // Tested again after the wait, since two calls within one frame both pass the test in
    // `UpdateUI` and would each build a grid.
    if (campaign && !grid_) InitSkillList(campaign->GetTotalStar());
}

void TabUIMainHeroSkill::InitSkillList(int totalStar) {
    SetText("lbl_shuliang", totalStar);
    const auto skills = data::GameConfigManager::Instance().formationConfig->GetAllMasterSkills();
    // The limit is inclusive: a skill that needs 30 stars is open at 30 and closed at 29.
    for (const Skill& skill : skills) skill->Open = totalStar >= skill->Star;

    grid_ = MakeRef<ui::VxUIVCoolScrollGrid<Skill>>();
    grid_->SetColumnNum(kColumns);
    grid_->VisibleItemNum = kVisibleItems;
    grid_->IsSortable = true;
    grid_->ItemPaddingX = kGap;
    Follow(grid_->OnItemClick,
           [this](const Ref<DisplayNode>&, const Skill& skill, int) { OpenChild<ui::VxUIMainHeroSkillDetail>(skill); });
    grid_->Init(skills, MakeRef<ui::MainHeroSKillAdapter>(), Get("scl_youhuadong"));
}

void TabUIMainHeroSkill::Dispose() {
    // The field is emptied before the grid goes, so a second `Dispose` finds nothing to dispose
    // of.
    if (grid_) std::exchange(grid_, {})->Dispose(true);
    FormPanelOn::Dispose();
}

}  // namespace tarvex::game
