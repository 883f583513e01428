/*
 * Runs the short duel from its loading to its report. CombatBegin clears away any earlier duel and
 * asks for the scene and both models, which may arrive in any order. OnUpdate looks each frame
 * whether all are there, then sets the fighters on each other, and later notices that the fight is
 * decided. After a pause CombatOver cleans up and gives control back to the battle or the script.
 * Clean is the common way out of every phase, and also cancels what is still pending.
 */
#include "game/features/duel/short/one_vs_one_local2.h"

#include "app/kiln_singleton.h"
#include "core/log/debuger.h"
#include "core/reflection/describe.h"
#include "core/text/number_text.h"
#include "core/util/numbers.h"
#include "game/battle/battle.h"
#include "game/data/tables/battle_tables.h"
#include "game/data/tables/monster_tables.h"
#include "game/features/duel/scene/script_host.h"
#include "game/protocol/duel_records.h"
#include "game/toolkit/forms/tip.h"
#include "zone/model/template_manager.h"

namespace tarvex::game {
namespace {

using battle::BattleMgr;
using engine::Entity;
using protocol::DuelUnitView;

constexpr float kModelScale = 2;
constexpr float kEndDelay = 1.5f;
constexpr int kSpectators = 8;
constexpr engine::Vec3 kSpectatorTilt{17, 0, 0};

// Looks and skill come from the tables, the hit points from the server's view.
OVOPlayerUnit FighterOf(const DuelUnitView& view, bool isEnemy) {
    OVOPlayerUnit unit = OneVsOneLocal2::parseUnit(view.templateId);
    unit.maxHP = view.maxHp;
    unit.hp = view.hp;
    unit.isEnemy = isEnemy;
    return unit;
}

}  // namespace

void OneVsOneLocal2::Describe() {
    using T = OneVsOneLocal2;
    Class<T, Component>("OneVsOneLocal2").Method("CombatBegin", &T::CombatBegin);
}

OneVsOneLocal2& OneVsOneLocal2::Instance() {
    return app::PersistentComponent<OneVsOneLocal2>("Systems");
}

// A monster's id is first swapped for the template it is modelled on; an id that is no monster's
// is used as it stands. Without a table row, or with a range that is no number, the unit keeps its
// defaults.
OVOPlayerUnit OneVsOneLocal2::parseUnit(int tempID) {
    Debuger::Log(fmt::format("parseUnit.curr tempID:{}", tempID));
    const auto monster = data::HeroMonsterConfig::QueryHeroMonsterByID(tempID);
    OVOPlayerUnit unit{.tempID = monster ? monster->MTemID : tempID};
    if (const auto row = data::SoloActionConfig2::GetSoloActionConfig(unit.tempID)) {
        unit.resName = row->hero_add;
        unit.attackRange = TryParse<float>(row->attack_range).value_or(unit.attackRange);
        unit.skillName = row->skill_name;
        unit.skillAttachResName = row->res_add;
    }
    return unit;
}

// ---- Loading ----

void OneVsOneLocal2::CombatBegin(const DuelUnitView& me, const DuelUnitView& enemy) {
    OVOPlayerUnit left = FighterOf(me, false);
    OVOPlayerUnit right = FighterOf(enemy, true);
    // Both get the shorter reach: ranges of 3 and 8 make 3 for each.
    left.attackRange = right.attackRange = std::min(left.attackRange, right.attackRange);
    Debuger::Log(fmt::format(" resName1:{};id:{};myUnit hp:{};mxHp:{} resName2:{};id:{};enemyUnit hp:{};mxHp:{}",
                             left.resName, left.tempID, left.hp, left.maxHP, right.resName, right.tempID, right.hp,
                             right.maxHP));
    // Has to come before the lines below, since it resets the phase, ends the loader's work and
    // destroys root_.
    Clean();
    phase_ = Phase::Loading;
    battle::RestControls(true);
    root_ = NewDuelRoot();
    loader_.Begin();
    LoadHeroes(left, right);
}

void OneVsOneLocal2::LoadHeroes(const OVOPlayerUnit& me, const OVOPlayerUnit& enemy) {
    const Entity* ours = battle::ModelOfUnit(me.tempID, /*isOurs=*/true);
    const Entity* theirs = battle::ModelOfUnit(enemy.tempID, /*isOurs=*/false);
    // The battle's own models are copied only if both are at hand. If one is missing, both are
    // loaded.
    if (ours && theirs) {
        onLoadHero(me, &CopyUnder(*root_, *ours));
        return onLoadHero(enemy, &CopyUnder(*root_, *theirs));
    }
    for (const OVOPlayerUnit& unit : {me, enemy}) {
        // The unit is captured by value because the model may arrive long after this call. Clean
        // makes the loader forget such loads, so a late one cannot end up in the next duel.
        loader_.Load(unit.resName,
                     [this, unit](app::ObjectPoolData& entry) { onLoadHero(unit, InstanceUnder(*root_, entry)); });
    }
}

void OneVsOneLocal2::onLoadHero(const OVOPlayerUnit& unit, Entity* model) {
    if (!model) return loader_.Fail(unit.resName + " is no model");
    const auto design = BattleMgr::Instance().TemplatesMgr()->getUnit(unit.tempID);
    // A BodyScale of 1.5 gives 3 in all; a unit without a template gets plain 2.
    model->SetLocalScale(engine::Vec3(kModelScale * (design ? design->BodyScale : 1)));
    auto& fighter = model->Add<OneVsOneUnit2>();
    (unit.isEnemy ? enemyUnit_ : myUnit_) = fighter;
    fighter.Init(unit);
}

void OneVsOneLocal2::loadNPCs() {
    const std::vector<Entity*> models = battle::ModelsOfAllUnits();
    for (int i = 0; i < kSpectators; ++i) {
        Entity* const place = loader_.Scene()->FindChild(fmt::format("playershow/player_0{}", i + 1));
        if (!place) continue;
        // The scene is kept between duels, so the places may still hold the last one's spectators.
        // They go even if no new model takes their place.
        for (Entity* earlier : place->ChildList()) earlier->Destroy();
        if (i >= Count(models) || !models[i]) continue;
        Entity& spectator = CopyUnder(*place, *models[i]);
        spectator.SetLocalPosition(engine::Vec3(0));
        spectator.SetLocalAngles(kSpectatorTilt);
        spectator.SetLocalScale(engine::Vec3(1));
    }
}

// ---- Its course ----

void OneVsOneLocal2::OnUpdate() {
    if (phase_ == Phase::Loading) {
        if (loader_.HasFailed()) return CombatOver();
        if (loader_.SceneEffect() && myUnit_ && enemyUnit_) ShowScene();
    } else if (phase_ == Phase::Fighting) {
        const auto stands = [](const engine::Handle<OneVsOneUnit2>& unit) { return unit && !unit->IsStruck(); };
        // Goes on as long as both models exist and at least one of them is not yet struck. A model
        // that has vanished ends the duel too, so it cannot hang.
        if (myUnit_ && enemyUnit_ && (stands(myUnit_) || stands(enemyUnit_))) return;
        // Set before the delay starts, or each further frame would start another one.
        phase_ = Phase::Ending;
        ui::Tip::Toast("单挑结束");
        CallLater(kEndDelay, [this] { CombatOver(); });
    }
}

void OneVsOneLocal2::ShowScene() {
    // Set before the script gets its turn, so that the check below can tell whether the script has
    // changed it.
    phase_ = Phase::Fighting;
    loader_.End();
    loadNPCs();
    if (!battle::PauseForDuel()) HideScriptScreen();
    // The script may have logged out, or begun another.
    if (phase_ != Phase::Fighting) return;

    loader_.ShowScene(true);
    root_->SetActive(true);
    // Only now do both fighters and the scene exist, and each needs the other two.
    myUnit_->setEnemy(*enemyUnit_, *loader_.SceneEffect());
    enemyUnit_->setEnemy(*myUnit_, *loader_.SceneEffect());
}

void OneVsOneLocal2::CombatOver() {
    Clean();
    if (battle::ResumeAfterDuel(nullptr, 0, true)) return;
    // Clean has just renewed report_, so this answer is still awaited. If another duel begins
    // before it comes, that one's Clean ends the wait and the old screen stays away.
    EndChallenge(protocol::DuelResult::DuelResultWin, report_, &RestoreScriptScreen);
}

void OneVsOneLocal2::Clean() {
    phase_ = Phase::Idle;
    // Otherwise the delayed CombatOver of an ended duel would break off the next one.
    CancelCalls();
    report_.Restart();
    loader_.End();
    loader_.ShowScene(false);
    myUnit_ = enemyUnit_ = nullptr;
    // The fighters' models go with their parent. In Idle there is none, so a second Clean does no
    // harm.
    if (const auto root = std::exchange(root_, nullptr)) root->Destroy();
}

void OneVsOneLocal2::CleanScene() {
    Clean();
    loader_.DestroyScene();
}

}  // namespace tarvex::game
