/*
 * Turns a duel's report into its wire record and back, and serves a report to a playback as a
 * queue with one cursor, `actionIndex`. Recording appends through `AddAction`, and `LConvertToN`
 * then copies the actions, the presses and the single fields, writing each side as a position.
 * `NConvertToL` looks those positions up in the given duel, so that duel must already have its
 * sides. Of the methods here only `getAction` moves the cursor; the other queries look at the
 * current action or the one after it and leave it in place.
 */
#include "game/features/duel/rules/solo_report.h"

#include "core/log/debuger.h"
#include "game/features/duel/rules/duel.h"

namespace tarvex::game {
namespace {

using namespace protocol;

/// No action of a sound report lasts this long.
constexpr float kLongestActionSeconds = 60;
// Packing works because a stance id is a single digit below zero: -1 and -3 become -13, and both
// can be read back from that.
constexpr int kSkillIdBase = 10;

std::string Summary(const ActionStruct& action) {
    return fmt::format("{}do...{}/////trigger_pos=={}", action.Player->Info().Name(), int{action.Type},
                       int{action.trigger_pos});
}

// The pointers to the two sides are not carried over, only their positions. `player_pos` and
// `trigger_pos` must therefore be set before this runs, which `AddAction` does.
Ref<ActionN> LConverActionToN(const ActionStruct& action) {
    const auto record = MakeRef<ActionN>();
    record->playerPos = action.player_pos;
    record->triggerPos = action.trigger_pos;
    const Effect& effect = action.effect;
    record->effect =
        MakeRef<EffectN>(effect.Talk_sound_res_name, effect.Talk_sound_content, effect.Effect_sound_res_name,
                         effect.Effect_ani_res_name, effect.Effect_sound_dead_res_name);
    // An action without a hit leaves the record's damage null, and the way back reads null as no
    // hit.
    if (const auto& hit = action.damage) {
        record->damage = MakeRef<DamageN>(hit->redbg, hit->damage, hit->crit, static_cast<int>(hit->attackResult),
                                          hit->skillId, hit->buff);
    }
    record->type = action.Type;
    record->actionName = action.ActionName;
    record->actionQueName = action.ActionQueName;
    record->actionBeginTime = action.ActionBeginTime;
    record->actionOverTime = action.ActionOverTime;
    record->targetSelf = action.TargetSelf;
    record->slowAction = action.slowAction;
    record->actionTime = action.actionTime;
    return record;
}

/// Null for one that cannot be played.
Ref<ActionStruct> NConverActionToL(const ActionN& record, Duel& duel) {
    const auto action = MakeRef<ActionStruct>();
    action->Player = duel.GetPlayerByPos(record.playerPos);
    action->Trigger = duel.GetPlayerByPos(record.triggerPos);
    // A missing side is an error, but a missing cause is one only if the record names a position
    // for it: POS_NONE means that nobody caused the action.
    if (!action->Player || (!action->Trigger && record.triggerPos != POS_NONE)) return {};
    // Written as a negated range so that NaN, which fails both comparisons, is refused as well.
    if (!(record.actionTime >= 0 && record.actionTime <= kLongestActionSeconds)) return {};

    action->player_pos = POS_TYPE(record.playerPos);
    action->trigger_pos = POS_TYPE(record.triggerPos);
    if (const auto& effect = record.effect) {
        // The four resource names go through `OwnResource`, which empties a name outside the
        // game's folder. The spoken line is text and not a name, so it is taken as it is.
        const auto own = &SoloUtil::OwnResource;
        action->effect = {own(effect->talkSoundResName), effect->talkSoundContent, own(effect->effectSoundResName),
                          own(effect->effectAniResName), own(effect->effectSoundDeadResName)};
    }
    if (const auto& hit = record.damage)
        action->damage = {hit->redbg, hit->damage, hit->crit, AttackResult(hit->attackResult), hit->skillId, hit->buff};
    action->Type = ACTION_TYPE(record.type);
    action->ActionName = record.actionName;
    action->ActionQueName = record.actionQueName;
    action->ActionBeginTime = record.actionBeginTime;
    action->ActionOverTime = record.actionOverTime;
    action->TargetSelf = record.targetSelf;
    action->slowAction = record.slowAction;
    action->actionTime = record.actionTime;
    return action;
}

/// Calls `pair` with each single field of a report and with its twin on the wire.
template <class Report, class Record, class Pair>
void PairFields(Report& report, Record& record, Pair pair) {
    // Both conversions go through this one list, so a field added here travels in both directions,
    // and one left out is lost in both. The direction lies in `pair` alone.
    pair(report.resultTalk, record.resultTalk);
    pair(report.runEscape, record.runEscape);
    pair(report.runType, record.runType);
    pair(report.first_lasthp, record.firstLasthp);
    pair(report.second_lasthp, record.secondLasthp);
    pair(report.defy_pos, record.defyPos);
    pair(report.skip_defy_talk_pos, record.skipDefyTalkPos);
    pair(report.skip_time, record.skipTime);
    pair(report.sneak_trigger, record.sneakTrigger);
    pair(report.sec_kill_trigger, record.secKillTrigger);
    pair(report.skip_battle, record.skipBattle);
    pair(report.ai_skill, record.aiSkill);
    pair(report.actionIndex, record.actionIndex);
    pair(report.addActionIndex, record.addActionIndex);
}

}  // namespace

Ref<SoloReportN> SoloReport::LConvertToN(const SoloReport& report) {
    const auto record = MakeRef<SoloReportN>();
    PairFields(report, *record, [](const auto& local, auto& wire) { wire = local; });
    for (const Ref<ActionStruct>& action : report.actions) record->actions.push_back(LConverActionToN(*action));
    for (const auto& [time, code] : report.controlOrder)
        record->controlOrder.push_back(MakeRef<FloatIntPair>(time, code));
    return record;
}

// Builds the report against the sides of `duel`, which the actions then point at, so the report
// must not be played in another duel.
SoloReport SoloReport::NConvertToL(const SoloReportN& record, Duel& duel) {
    SoloReport report;
    for (const Ref<ActionN>& step : record.actions) {
        const Ref<ActionStruct> action = step ? NConverActionToL(*step, duel) : nullptr;
        // Stops rather than skips, since each later action answers or follows the ones before it.
        if (!action) break;
        report.AddAction(action);
    }
    for (const Ref<FloatIntPair>& press : record.controlOrder) {
        // NaN is not equal to itself and could not be found again as a key. Of two presses at the
        // same time the first one counts.
        if (press && !std::isnan(press->floatVal) && !report.controlOrder.ContainsKey(press->floatVal))
            report.controlOrder.Add(press->floatVal, press->intVal);
    }
    // Has to come after the actions: `AddAction` has counted `addActionIndex` up from 0, and the
    // recorded value, which may be the meaningful -1, must replace that count.
    PairFields(report, record, [](auto& local, const auto& wire) { local = wire; });
    return report;
}

Ref<ActionStruct> SoloReport::getAction(Wanted wanted) {
    // `AtEnd` compares as unsigned, so a negative index from a record counts as the end too and
    // never reaches the vector.
    if (AtEnd()) return {};
    const Ref<ActionStruct>& current = actions[actionIndex];
    if (wanted == Wanted::Any) {
        Debuger::Log(fmt::format("{}getAction___________{}......player id =={}", actionIndex, Summary(*current),
                                 current->Player->Info().getIdentity()));
    } else if (current->Type != (wanted == Wanted::Win ? ACTION_F_WIN : ACTION_F_DEAD)) {
        // Reached when the current action is not the wanted one. A death that comes next is handed
        // out early without moving the cursor, so it is met again in its turn. With a hurt at
        // index 4 and a death at 5, asking for Death returns action 5 and leaves the index at 4.
        const size_t next = actionIndex + 1;
        const bool diesNext = wanted == Wanted::Death && next < actions.size() && actions[next]->Type == ACTION_F_DEAD;
        return diesNext ? actions[next] : nullptr;
    }
    ++actionIndex;
    return current;
}

// Only parry, hurt and death count as defence here, so a dodge or an arrow's hit gives false
// whoever it belongs to.
bool SoloReport::isWrongAction(int hitterId) const {
    if (AtEnd()) return false;
    const ActionStruct& current = *actions[actionIndex];
    return SoloUtil::isDefAction(current.Type) && current.Player->Info().getIdentity() != hitterId;
}

bool SoloReport::IsNextHitCritical() const {
    return !AtEnd() && actions[actionIndex]->damage && actions[actionIndex]->damage->crit;
}

bool SoloReport::IsTurnAfterNext(POS_TYPE pos) const {
    // Needs no `AtEnd` test of its own, because a cursor at the end puts `next` past the end as
    // well.
    const size_t next = actionIndex + 1;
    if (next >= actions.size() || actions[next]->player_pos != pos) return false;
    return SoloUtil::isPAttAction(actions[next]->Type) || actions[next]->Type == ACTION_ESCAPE;
}

// `action` must have its `Player`, which is dereferenced here and in the log line. Without
// `withTrigger` the action keeps the `trigger_pos` that it came with, as `NConvertToL` relies on.
void SoloReport::AddAction(const Ref<ActionStruct>& action, bool withTrigger) {
    action->player_pos = action->Player->Pos();
    if (withTrigger && action->Trigger) action->trigger_pos = action->Trigger->Pos();
    actions.push_back(action);
    Debuger::Log(fmt::format("{}AddAction___________{}......action's player's id == {}", addActionIndex++,
                             Summary(*action), action->Player->Info().getIdentity()));
}

void SoloReport::SetAiSoloSkillId(int id) {
    aiSkillId_ = id;
    PackSkillIds();
}

void SoloReport::SetPlayerSoloSkillId(int id) {
    playerSkillId_ = id;
    PackSkillIds();
}

// Runs after either setter, so the two ids may arrive in any order. While only the player's is
// known, `ai_skill` stays 0.
void SoloReport::PackSkillIds() {
    // A single digit reads as the opponent's, so the player's waits until that is known.
    ai_skill = aiSkillId_ != 0 && playerSkillId_ != 0 ? aiSkillId_ * kSkillIdBase + playerSkillId_ : aiSkillId_;
}

// Reads `ai_skill` and not the private ids, which stay 0 in a report that came from a record.
// Division truncates toward zero, so -13 gives -1, while a lone -2 is returned unchanged.
int SoloReport::GetAiSoloSkillId() const {
    return ai_skill <= -kSkillIdBase ? ai_skill / kSkillIdBase : ai_skill;
}

Ref<DuelSkill> SoloReport::GetPlayerSoloSkillId() const {
    // The remainder takes the sign of the dividend, so -13 gives -3. Null while no pair is packed,
    // or if the server's skill of that id has not arrived.
    return ai_skill <= -kSkillIdBase ? SoloUtil::GetSoloSkill(ai_skill % kSkillIdBase) : nullptr;
}

}  // namespace tarvex::game
