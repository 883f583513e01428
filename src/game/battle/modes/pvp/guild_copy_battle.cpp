/*
 * Fights a guild dungeon stage against monsters that start with the HP and rage the server
 * remembers. One reply object, `items`, serves throughout: init reads the bonus, the wounds and
 * the loot from it, and showResultUI refills its monster list with the survivors and sends that
 * back. TakeEnemy is never called, so `enemy` stays empty and no duel opens the fight.
 */
#include "game/battle/modes/pvp/guild_copy_battle.h"

#include "core/log/engine_log.h"
#include "core/text/number_text.h"
#include "core/text/unicode.h"
#include "game/battle/results/guild_copy_battle_result_ui.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/campaign/pve_scene_config.h"
#include "game/data/campaign/scene_monsters.h"
#include "game/data/formation/formation_data.h"
#include "game/data/lists.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/tables/monster_tables.h"
#include "game/protocol/campaign_records.h"
#include "game/session/services/rival_sessions.h"
#include "game/toolkit/forms/form_logic.h"
#include "zone/rules/properties/unit_properties.h"

namespace tarvex::battle {
namespace {

constexpr size_t kTitleLength = 4;
/// While other monsters live.
constexpr size_t kMostBossLoot = 5;

// Counts in UTF-16 units, so a Chinese character is not cut in the middle of its bytes. A title of
// six such characters loses the first two; one of three stays whole.
std::string EndOfTitle(const std::string& title) {
    const std::u16string characters = ToUtf16(title);
    return ToUtf8(characters.substr(characters.size() - std::min(characters.size(), kTitleLength)));
}

Ref<protocol::MonsterView> ViewOf(const data::TarvexUnitDimic& monster) {
    const auto view = MakeRef<protocol::MonsterView>();
    // The position serves as the id, which is what RestoreWounds compares at the next attempt.
    view->id = NumberText(monster.index);
    view->blood = monster.RemainHP();
    view->anger = monster.RemainMP();
    return view;
}

}  // namespace

// ---- Setting up

void GuildCopyBattle::init(const Ref<protocol::FactionCopyResultView>& reply,
                           const Ref<data::GuildCopySceneConfig>& scene) {
    items = reply;
    config = scene;
    recordings.isValidateRecorder = true;
    stageName = EndOfTitle(config->titleName);
    preStageName = "Guild_Copy_";
    sceneID = config->ResID;
    battleCD = config->battleTime;

    data::FormationData& formations = data::CurrentFormations();
    formation = formations.GetFormationByIndex(0);
    formation->RecordHeroInfo();
    TakeOurs(formations.GetMyFormationDetail(formation), items->addType, items->addValue);
    InitEnemyFormate();
    OnEnter();
}

void GuildCopyBattle::InitEnemyFormate() {
    for (const std::string& entry : data::SplitLineUp(config->Monster)) {
        // Caught entry by entry, so one that throws costs its own monster and the rest still line
        // up.
        CatchAndLog("Lining up a monster of the dungeon", [&] { AddMonster(entry); });
    }
    AllotLoot();
}

void GuildCopyBattle::AddMonster(const std::string& entry) {
    const auto [monsterID, position] = data::LineUpEntry::Parse(entry);
    const Ref<data::HeroMonsterConfig> row = data::FindSceneMonster(monsterID);
    if (!row) return;
    const UnitDimic monster = row->GetUnitDimic();
    // Must come before RestoreWounds, which finds the monster's record by this position.
    monster->index = position;
    const bool isAlive = RestoreWounds(*monster);
    if (isAlive) enemySide.formteUnitDic[position] = monster;
    if (monsterID != config->LordID) return;

    // A fallen boss is kept out of the formation but still becomes the lord, because LordLook
    // needs it for the HUD. Its isBossDead keeps AllotLoot from giving it anything.
    enemySide.lorderUnitDimic = monster;
    monster->isBoss = true;
    monster->isBossDead = !isAlive;
    if (!isAlive) monster->PreLoadHeadIcon();
}

bool GuildCopyBattle::RestoreWounds(data::TarvexUnitDimic& monster) const {
    for (const auto& view : items->monsters) {
        if (Parse<int>(view->id) != monster.index) continue;
        // InitHP drops to the remembered value too, so that showResultUI counts this attempt's
        // damage alone: a monster that starts at 300 and ends at 120 adds 180.
        monster.InitHP = monster.prop->HP = view->blood;
        monster.prop->MP = view->anger;
        return true;
    }
    // With no records at all, the monsters start at full strength. Once there are some, a monster
    // without one has fallen.
    return items->monsters.empty();
}

void GuildCopyBattle::AllotLoot() {
    Loot loot(items->items.begin(), items->items.end());
    const UnitDimics others = data::AllThat(enemySide.Units(), [](const UnitDimic& unit) { return !unit->isBoss; });
    if (const UnitDimic boss = enemySide.lorderUnitDimic; boss && !boss->isBossDead) {
        // With eight items, a living boss and two others, the boss gets five and the other three
        // are spread. A boss that stands alone takes all eight.
        const size_t share = others.empty() ? loot.size() : std::min(loot.size(), kMostBossLoot);
        for (size_t dealt = 0; dealt < share; ++dealt) boss->lootList.push_back(data::TakeAnyOf(loot));
    }
    // Nobody is left to draw from. If the boss has fallen as well, the loot is not dealt at all.
    if (others.empty()) return;
    for (const auto& item : loot) data::AnyOf(others)->lootList.push_back(item);
}

void GuildCopyBattle::OnBtnRetreatClicked(ui::WgtExtraControl*) {
    if (isCanControlUI) ui::Toast(PVP, "pvp_tip_77");
}

// ---- The result

void GuildCopyBattle::OnBattleGameOverEvent(bool won) {
    // The base also schedules BattleStop, which closes the recorder. Its report reaches no script,
    // since init adds no callback.
    KilnPVPBattle::OnBattleGameOverEvent(won);
    if (!won) DefaultGameOver(true);
    RunLater(kCheerSeconds, [this] { showResultUI(); });
}

void GuildCopyBattle::showResultUI() {
    const Array<int> thresholds = config->getBossTarget().value_or(Array<int>());
    int dropBlood = 0;
    bool isKill = false, isHurtBlood = false;
    // The list still holds the state before the fight. It is rebuilt from those alive now, since a
    // monster missing from it counts as fallen next time.
    items->monsters.clear();
    for (const UnitDimic& monster : enemySide.unitDimicList) {
        dropBlood += monster->InitHP - monster->RemainHP();
        isHurtBlood |= monster->IsContentBossPercent(thresholds);
        // Set by the death of any monster in the list, not just the boss.
        isKill |= monster->IsDead();
        if (!monster->IsDead()) items->monsters.push_back(ViewOf(*monster));
    }

    // At a rate of 0.5, 1200 lost HP are worth 600 gold, which a goldMax of 500 cuts to 500.
    const float gold = std::min(static_cast<float>(dropBlood) * config->goldRate, config->goldMax);
    // Copies the totals, because it runs after the server has answered, when these locals are
    // gone.
    const auto showBattleResultUI = [=, this] {
        MakeRef<GuildCopyBattleResultUI>(ResultForm::kVictory, items, /*stars=*/0, formation, ourSide.unitDimicList,
                                         enemySide.unitDimicList, isKill, gold, isHurtBlood)
            ->Show();
    };
    rpc::FactionSession::EndChallenge(items->monsters, isKill, isHurtBlood, dropBlood, WhileRunning(showBattleResultUI),
                                      WhileRunning([this](const auto&) { Abandon(); }));
}

}  // namespace tarvex::battle
