/*
 * Shows what a battle in the guild's dungeon has earned and then returns to the dungeon's own
 * screen. The constructor joins the lists of items that apply into one loot for ResultForm, which
 * shows them as drops, while the gold on display comes from a separate argument and not from that
 * loot. ResultForm::OnInit has to run before the gains are filled in, because it binds the end
 * button.
 */
#include "game/battle/results/guild_copy_battle_result_ui.h"

#include "app/sound/music_mgr.h"
#include "core/log/engine_log.h"
#include "core/util/numbers.h"
#include "game/data/texts.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/protocol/campaign_records.h"
#include "game/toolkit/player/experience.h"

namespace tarvex::battle {
namespace {

// The lists keep their order: ordinary drops, then those for the kill, then those for damage.
// Merging joins repeats across them, so a stackable item with 2 in the first list and 3 in the
// second shows once with 5.
ResultLoot JoinedLoot(const protocol::FactionCopyResultView& result, bool isWin, bool isKill, bool isHurtBlood) {
    ResultLoot::Items items;
    const auto append = [&](const auto& more) { items.insert(items.end(), more.begin(), more.end()); };
    if (isWin) append(result.items);
    if (isKill) append(result.killItems);
    if (isHurtBlood) append(result.bloodItems);
    return {items, ResultLoot::Repeats::Merged};
}

}  // namespace

// The base always gets true and so the layout of a victory; the state decides only about the
// ordinary drops.
GuildCopyBattleResultUI::GuildCopyBattleResultUI(uint8_t state, const Ref<protocol::FactionCopyResultView>& lootItems,
                                                 int /*stars*/, Ref<data::Formation> formation, Units ourStatisticDic,
                                                 Units enemyStatisticDic, bool isKill, float getGold, bool isHurtBlood)
    : ResultForm(true, JoinedLoot(*lootItems, state == kVictory, isKill, isHurtBlood), std::move(formation),
                 std::move(ourStatisticDic), std::move(enemyStatisticDic)),
      getGold_(getGold) {}

void GuildCopyBattleResultUI::OnInit() {
    ResultForm::OnInit();
    app::MusicMgr::Instance().PlayUIEffectMusic("ui_shengli001");
    // Whatever goes wrong from here on, the player can leave.
    CatchAndLog("GuildCopyBattleResultUI", [this] { ShowGains(); });
}

void GuildCopyBattleResultUI::ShowGains() {
    SetShown(kBackButton, false);
    HideStars();
    // Looked up with Find and tested, so a layout without this box is accepted.
    if (const auto starSlots = Find("cav_xingdi")) starSlots->SetVisible(false);
    SetMarkup("tbh_shengli_exp", Msg(PVE, "pve_tip_59", Loot().exp));
    SetText("lbl_shengli_gold", ToInt(getGold_));
    // The rows are not kept, as no bars are filled afterwards.
    ShowHeroes([] { return MakeRef<ui::GuildCopyHeroInfoContent>(); });
}

// The end button and the escape key both arrive here through ResultForm.
void GuildCopyBattleResultUI::jiesuan() {
    game::ScreenViewMgr::Instance().NavTo("StateGuildCopyInfo");
    Close();
}

}  // namespace tarvex::battle
