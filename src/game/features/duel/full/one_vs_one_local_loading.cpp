// What the full duel needs before it can be shown.

#include "app/assets/object_pool_mgr.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "game/battle/battle.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/tables/battle_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/monster_tables.h"
#include "game/features/duel/full/one_vs_one_local.h"
#include "game/session/services/role_session.h"
#include "platform/engine/animation/clip_player.h"
#include "zone/model/template_manager.h"

namespace tarvex::game {
namespace {

using app::ObjectPoolData;
using battle::BattleMgr;
using protocol::DuelUnitView;

constexpr std::string_view kBundleSuffix = ".assetBundles", kMountedSuffix = "_mounted.assetBundles";

// Throwing on null lets the lookups be chained. They run inside the CatchAndLog of CombatBegin, so
// one missing entry refuses the whole duel.
template <class T>
Ref<T> Known(Ref<T> found, const char* what, int id) {
    if (!found) throw ArgumentException(fmt::format("There is no {} {}", what, id));
    return found;
}

/// His unit template's id, and his head.
std::pair<int, std::string> Identify(const DuelUnitView& view) {
    const int id = view.templateId;
    if (view.type == protocol::DuelTemplateType::DuelTemplateTypeMonster) {
        const auto monster = Known(data::HeroMonsterConfig::QueryHeroMonsterByID(id), "monster", id);
        // A monster's own id is not that of a unit template, so the id is taken from the template
        // its entry points to.
        return {Known(monster->Template, "template of the monster", id)->Resourc, monster->icon()};
    }
    const int heroId = data::BaseHeroOf(id);
    auto& heroes = *data::GameConfigManager::Instance().heroConfig;
    const auto hero = Known(heroes.QueryHeroById(heroId), "hero", id);
    // The flag is true when the id is not the base hero's own.
    return {id, hero->HeadIcon(id != heroId)};
}

void RequireUsable(const protocol::SceneDuelView* items, bool isPlayback) {
    const protocol::DuelReportView* report = items ? items->report.get() : nullptr;
    if (!report || !report->first || !report->second) throw ArgumentException("The record lacks a fighter");
    if (isPlayback && (report->soloReport.empty() || !report->soloReport.front()))
        throw ArgumentException("The record has no report to play");
}

}  // namespace

bool OneVsOneLocal::Side::IsLoaded() const {
    // A time of 0 stands for a line that has not been measured yet, so both voice lines must have
    // loaded before the side is ready.
    return unit && duellist.ani->talk_defy_time != 0 && duellist.ani->talk_win_time != 0;
}

OneVsOneLocal::Side OneVsOneLocal::GetUnitInfo(const Ref<DuelUnitView>& view) {
    const auto [templateId, headIcon] = Identify(*view);
    const auto design = Known(BattleMgr::Instance().TemplatesMgr()->getUnit(templateId), "unit template", templateId);
    const auto ani = MakeRef<PlayerAni>();
    // The actions and voice lines are kept by base hero, while the model comes from the template
    // itself. For a monster, both start from the id that Identify took from its template.
    ani->ActionConfig = data::SoloActionConfig::GetSoloActionConfig(data::BaseHeroOf(templateId));
    ani->voiceLines = data::GameDataManager::Instance().getHeroVoiceLinesConfig(data::BaseHeroOf(templateId));
    return {.duellist = {view, templateId, ani}, .res_url = design->FileName, .headIcon = headIcon};
}

void OneVsOneLocal::CombatBegin(Ref<protocol::SceneDuelView> items, bool inPlayRec, bool inRecordRec) {
    // The switch is used up here, even if the record then proves unusable.
    if (std::exchange(testSerReportTest, false)) inPlayRec = inRecordRec = true;
    Debuger::Log(fmt::format("preloadres:::inplayres ={}", inPlayRec));
    std::array<Side, 2> sides;
    const bool isUsable = CatchAndLog("The duel cannot begin", [&] {
        // A duel to be generated needs no stored report, since MakeDuel writes one before playing
        // it.
        RequireUsable(items.get(), inPlayRec && !inRecordRec);
        // Both sides are built in a local array, so a record that throws leaves any duel under
        // way, and its models, untouched.
        sides = {GetUnitInfo(items->report->first), GetUnitInfo(items->report->second)};
    });
    if (!isUsable) {
        // While another duel is under way the flag may belong to that one, so it is cleared only
        // when idle.
        if (phase_ == Phase::Idle) visitFamousHero_ = false;
        return;
    }
    // Has to come before the new state is set, because Stop resets the phase to Idle and clears
    // items_.
    Stop();
    phase_ = Phase::Loading;
    battle::RestControls(true);
    items_ = std::move(items);
    if (inPlayRec) {
        mode_ = inRecordRec ? Mode::Generated : Mode::Playback;
    } else {
        mode_ = inRecordRec ? Mode::Recorded : Mode::Live;
    }
    // Chooses defy_pos_, which LoadSide needs for picking the voice lines, so it cannot move below
    // the loop.
    PreLoadRes();
    loader_.Begin();
    for (const POS_TYPE pos : {POS_LEFT, POS_RIGHT}) LoadSide(pos, std::move(sides[pos]));
}

void OneVsOneLocal::PreLoadRes() {
    // Asked for only when the settings are not there yet. The answer is not awaited here: OnUpdate
    // holds the duel back until they have arrived.
    if (!SoloUtil::hasSoloSkill()) rpc::RoleSession::getDuelStrategyConfig(&SoloUtil::InitSoloSkillConfig);
    if (mode_ == Mode::Playback) {
        // A replay takes the defying side from its report, so that the voices fit the recorded
        // duel. Otherwise it is the left one in a story battle, and drawn by the switches
        // elsewhere.
        defy_pos_ = items_->report->soloReport.front()->defyPos;
    } else {
        defy_pos_ = BattleMgr::Instance().isStoryPvEBattle() ? POS_LEFT : Duel::GetRandomDefyPos(switches);
    }
    for (const char* resName :
         {SoloUtil::P_SHOOT_01_1, SoloUtil::P_SHOOT_01_2, SoloUtil::P_SHOOT_01_3, SoloUtil::P_SHOOT_01_HIT01,
          SoloUtil::P_HIT_ANI, SoloUtil::SEC_KILL_ANI_NAME, SoloUtil::SEC_KILL_SOUND_NAME})
        app::ObjectPoolMgr::Instance().PreLoad(resName);
}

void OneVsOneLocal::LoadSide(POS_TYPE pos, Side side) {
    const Side last = std::exchange(heros_[pos], std::move(side));
    Side& next = heros_[pos];
    if (last.unit && last.res_url == next.res_url) {
        next.unit = last.unit;
        // The PlayerAni is new for each duel, and Init does not run again for a kept model, so the
        // actions found earlier are carried over.
        next.duellist.ani->HeroActionDic = last.duellist.ani->HeroActionDic;
    } else {
        if (last.unit) last.unit->GetEntity().Destroy();
        loader_.Load(next.res_url, [this, pos](ObjectPoolData& entry) { OnLoadResHero(pos, entry); });
    }
    InitPlayerTalk(pos);
}

void OneVsOneLocal::OnLoadResHero(POS_TYPE pos, ObjectPoolData& entry) {
    engine::Entity* const model = InstanceUnder(Root(), entry);
    // A model without a clip player anywhere in its tree cannot act in the duel, and leads to the
    // mounted one below.
    if (model && model->GetInTree<engine::ClipPlayer>(engine::Search::All)) {
        heros_[pos].unit = model->Add<OneVsOneUnit>();
        return heros_[pos].unit->Init(pos, *heros_[pos].duellist.ani);
    }
    // A unit that is a flat figure in battles has a second model, on horseback, for duels.
    if (model) model->Destroy();
    std::string name = entry.ResName();
    // A mounted name ends with both suffixes, so it is tested first, which limits the fallback to
    // one try: "a.assetBundles" leads to "a_mounted.assetBundles", and if that has no clips
    // either, loading fails.
    if (name.ends_with(kMountedSuffix) || !name.ends_with(kBundleSuffix)) return loader_.Fail(name + " has no clips");
    name.replace(name.size() - kBundleSuffix.size(), kBundleSuffix.size(), kMountedSuffix);
    loader_.Load(name, [this, pos](ObjectPoolData& mounted) { OnLoadResHero(pos, mounted); });
}

void OneVsOneLocal::InitPlayerTalk(POS_TYPE pos) {
    using enum SoloUtil::Voice;
    const Ref<PlayerAni>& ani = heros_[pos].duellist.ani;
    const int hero = data::BaseHeroOf(heros_[pos].duellist.heroId);
    ani->talk_defy_key = SoloUtil::VoiceResName(hero, pos == defy_pos_ ? Defy : AnswerDefiance);
    ani->talk_win_key = SoloUtil::VoiceResName(hero, Win);

    const auto measure = [&](const std::string& resName, float PlayerAni::* seconds) {
        // The callback holds the PlayerAni itself and not the position, so a late answer cannot
        // write its time into the fighter of a later duel.
        loader_.Load(resName, [ani, seconds](ObjectPoolData& entry) { (*ani).*seconds = SpokenSeconds(entry); });
    };
    measure(ani->talk_defy_key, &PlayerAni::talk_defy_time);
    measure(ani->talk_win_key, &PlayerAni::talk_win_time);
}

}  // namespace tarvex::game
