/*
 * Chooses the tutorial hint for the city from the player's steps, level, stage, heroes and
 * formation. initGuide tries its rules in a fixed order and the first that matches decides, so
 * moving one changes what players see. A chosen entry of the lower menu is pointed at directly
 * when the menu is open; when it is folded, the scripts are told the entry and the hint asks for
 * the menu to be opened. The activity hint relies on actListCount_, which the HUD sets as it
 * slides the list in.
 */
#include <algorithm>

#include "app/lang_manager.h"
#include "core/log/debuger.h"
#include "core/reflection/convert.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/formation/formation_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/campaign_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/role_tables.h"
#include "game/navigation/tutorial_steps.h"
#include "game/shell/hud/main_ui.h"
#include "ui/render/stage/ui_stage.h"
#include "ui/render/tutorial/tutorial_system.h"

// Which hint the tutorial shows in the city. A rule that needs a stage or a row which is not there does not apply.

namespace tarvex::game {
namespace {

using data::CurrentRole;
using data::GameDataManager;

// Entries of the lower menu, and where they lie when it is open.
constexpr int kHeroEntry = 3, kTeamEntry = 4, kFriendEntry = 6, kActivityEntry = 7;
constexpr float kHeroX = 435, kTeamX = 535, kMenuY = 635;
constexpr int kActivitiesRight = 1318;
constexpr float kActivityY = 63;
constexpr int kMostReinforcements = 2;

int Constant(const char* key) {
    return GuideUtil::GetGuideConstantsInt(key);
}

int Level() {
    return CurrentRole().roleView->level;
}

std::optional<int> CurrentStage() {
    // Either the campaign data or a current stage may be missing, and both cases give an empty
    // result.
    const auto& campaign = GameDataManager::Instance().pveData;
    const auto stage = campaign ? campaign->GetCurrStage(data::PvEData::Difficulty::SIMPLE) : nullptr;
    return stage ? std::optional(stage->ID) : std::nullopt;
}

bool WantsEquipHint() {
    // An empty stage compares as less than any number, so without a current stage this part is
    // false.
    const bool canEquip = (IsStepDue("GUIDE_INDEX_EQUIP_FULL") || IsStepDue("GUIDE_INDEX_EQUIP_STRENGTH")) &&
                          CurrentStage() > Constant("stage_2") && GuideUtil::HasEquip({});
    return canEquip || (IsStepDue("GUIDE_INDEX_HERO_SKILL") && !IsStepDue("GUIDE_INDEX_PVE_4"));
}

bool WantsActivityHint() {
    // The hero skill step must be finished, which keeps this rule apart from the second half of
    // WantsEquipHint.
    return !IsStepDue("GUIDE_INDEX_HERO_SKILL") && IsStepDue("GUIDE_INDEX_ACTIVE") && !IsStepDue("GUIDE_INDEX_PVE_4") &&
           Level() >= Constant("active_levelup_level");
}

bool WantsFriendHint() {
    if (!IsStepDue("GUIDE_INDEX_FRIEND")) return false;
    const auto module = CurrentRole().GetModuleConfigByStateName("StateFriend");
    return module && Level() >= module->needLevel;
}

bool HasFreeHeroAmong(size_t heroes) {
    // Owning enough heroes is not sufficient; at least one must also be unassigned.
    return CurrentRole().heroList.size() >= heroes && !CurrentRole().getFreeHeroList().empty();
}

bool WantsTeamHint() {
    // std::ssize gives a signed count, so it compares properly with the signed limit.
    return std::ssize(CurrentRole().getOnlyFormationHeroList()) < data::Formation::kFieldHeroes &&
           HasFreeHeroAmong(4) && IsStepDue("GUIDE_INDEX_HERO_UP");
}

bool WantsSupportHint() {
    return (IsStepDue("GUIDE_INDEX_HERO_UP_SUPPORT") || IsStepDue("GUIDE_INDEX_HERO_UP_SUPPORT_2") ||
            IsStepDue("GUIDE_INDEX_HERO_UP_SUPPORT_3")) &&
           std::ssize(CurrentRole().getOnlySupportHeroList()) <= kMostReinforcements && HasFreeHeroAmong(6);
}

/// Whether the field is full and the reserve is not.
bool NeedsReinforcement() {
    const auto formation = data::CurrentFormations().GetDefaultFormation();
    if (!formation) return false;
    int fielded = 0, reinforcements = 0;
    for (const int index : formation->PosInfo.Keys()) {
        const std::string& hero = formation->GetFormationPos(index)->heroId;
        // A position whose hero the player does not own is logged and counts for neither side.
        if (CurrentRole().GetHeroByID(hero))
            ++(index < data::Formation::kFieldPositions ? fielded : reinforcements);
        else
            Debuger::Log(app::LangManager::GetMsg(app::LangMsgType::STATE, "state_539") + hero);
    }
    // A full field with 2 in reserve still asks for one more; with 3 in reserve it does not.
    return fielded >= data::Formation::kFieldHeroes && reinforcements <= kMostReinforcements;
}

bool HasHeroToPractise() {
    return std::ranges::any_of(CurrentRole().heroList, [level = Constant("practice_open_level")](const auto& hero) {
        // Both conditions must hold for the same hero: a strong one outside the formation does not
        // count.
        return hero->heroView->level >= level && hero->heroView->state == protocol::HeroState::InTheFormation;
    });
}

bool MustLevelUpByHand() {
    const auto& caps = data::GameConfigManager::Instance().roleConfig->levelOpenConfig;
    // Reaching the cap is not enough; the experience for the next level must be there too.
    return caps && Level() >= caps->AutoMaxLvl && CurrentRole().roleView->exp >= CurrentRole().GetLevelupNeedExp();
}

Value Offsets() {
    const ui::UIStage& stage = ui::UIStage::Instance();
    // Both offsets are doubled, so a stage offset of 20 by 0 is passed as 40 by 0.
    return ToValue(std::vector{2 * stage.StageOffsetX(), 2 * stage.StageOffsetY()});
}

}  // namespace

void MainUI::initGuide() {
    // At this one stage the player gets no hint from here at all. With no current stage the
    // comparison is false and the rules below apply.
    if (IsStepDue("GUIDE_INDEX_PVE_5") && CurrentStage() == Constant("stage_10")) return;

    if (WantsEquipHint()) {
        HintAtMenu(kHeroEntry, kHeroX, kMenuY, true);
    } else if (WantsActivityHint()) {
        // The list grows leftwards from its right edge, so its start depends on the count: 4
        // activities give 1318 - 65 * 4 = 1058.
        HintAtMenu(kActivityEntry, static_cast<float>(kActivitiesRight - kActivityWidth * actListCount_), kActivityY);
    } else if (WantsFriendHint()) {
        // With the menu already open this shows nothing, and the later rules are still not tried.
        HintAtFoldedMenu(kFriendEntry);
    } else if (WantsTeamHint()) {
        HintAtMenu(kTeamEntry, kTeamX, kMenuY);
    } else if (WantsSupportHint()) {
        // The rule has matched by now, so a formation that needs nobody ends the search without a
        // hint.
        if (!NeedsReinforcement()) return;
        // The index is set before the pointer appears, so the tutorial already knows which guide
        // is running.
        ui::UETutoialSystem::GetInstance().GuidingIndex = ui::GuidingIndexType::GUIDING_HERO_UP_SUPPORT;
        HintAtMenu(kTeamEntry, kTeamX, kMenuY);
    } else if (IsStepDue("GUIDE_INDEX_PRICTICE_OPEN")) {
        // While this step is due, the level-up rule below is not reached, even if no hero can
        // practise.
        if (HasHeroToPractise()) HintAtMenu(kHeroEntry, kHeroX, kMenuY);
    } else if (IsStepDue("GUIDE_INDEX_LVL_UP_BY_HAND") && MustLevelUpByHand()) {
        ShowHint("lvl_up_click_hero_head", root, root);
    }
}

bool MainUI::HintAtFoldedMenu(int entry, bool forced) {
    const auto menu = lua::AsTable(menu_new_);
    // The state is compared as text, and a menu instance that is not a table counts as not folded.
    if (!menu || menu->Get("mFolderState").ToString() != "1") return false;
    // The scripts get the entry before the hint shows, so they know it by the time the player
    // opens the menu.
    CallMenuHook("SetGuideIndex", {entry, root, forced});
    ShowHint("open_main_menu", root, root, Offsets());
    return true;
}

void MainUI::HintAtMenu(int entry, float x, float y, bool forced) {
    // The coordinates hold only for the open menu, so the folded case has to be dealt with first.
    if (HintAtFoldedMenu(entry, forced)) return;
    // While a forced pointer shows, the tutorial itself keeps the city still.
    ShowHint(forced ? "main_menu_chose_one_force" : "main_menu_chose_one", x, y, root, root, Offsets());
}

}  // namespace tarvex::game
