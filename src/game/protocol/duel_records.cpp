/*
 * Reads, writes and describes the duel records. Most get all three from one macro; those with an
 * optional record spell out the description, because on the wire the pair of fields is a single
 * sequence, wrapped in AtMostOne, while reflection shows both fields. SceneDuelView has its stream
 * code written out, as its sequence may not exist yet.
 */
#include "game/protocol/duel_records.h"

#include "core/log/engine_log.h"
#include "game/protocol/record_macros.h"

namespace tarvex::protocol {

namespace {

/// A record that may be absent, and the sequence in which it travels.
template <class T>
struct AtMostOne {
    // Holds references to two fields of the record, so it is meant to live no longer than the Get
    // or Put it is passed to.
    AtMostOne(Ref<T>& single, Array<Ref<T>>& sequence) : single(single), sequence(sequence) {}

    // Const although it fills the fields: constness does not reach through the reference members,
    // and so a temporary will do.
    void ReadFrom(Ice::BasicStream& input) const {
        input.Get(sequence);
        // An empty sequence leaves the single field as it was, which is null in a new record.
        if (!sequence.empty()) single = sequence.front();
    }

    void WriteTo(Ice::OutputStream& output) const {
        // Writing changes the record: with a and b read, single is a, and the sequence shrinks to
        // a alone. With single null, the sequence goes out as it stands.
        if (single) sequence = {single};
        output.Put(sequence);
    }

    Ref<T>& single;
    Array<Ref<T>>& sequence;
};

}  // namespace

TARVEX_WRITEABLE_RECORD(DuelSkillTemplateView, id, target, effectProperty, effectValue, time, desc, icon)

TARVEX_READ_WRITE(DuelUnitView, identity, type, templateId, name, hp, maxHp, sp, maxSp, lastHp, power, star, colorLevel,
                  quality, breakLevel, level, brave, calm, intel, dodge, critRate, critResRate, damageRes,
                  AtMostOne(skill, skills))
void DuelUnitView::Describe() {
    TARVEX_RECORD_CLASS(DuelUnitView, identity, type, templateId, name, hp, maxHp, sp, maxSp, lastHp, power, star,
                        colorLevel, quality, breakLevel, level, brave, calm, intel, dodge, critRate, critResRate,
                        damageRes, skill, skills);
}

TARVEX_WRITEABLE_RECORD(DuelBuffView, targetId, desc, icon)
TARVEX_WRITEABLE_RECORD(ActionReportView, executorId, targetId, skillId, hitResult, damage, crit, sp1, sp2, power1,
                        power2, buff)
TARVEX_WRITEABLE_RECORD(DuelRoundReportView, actions, removeBuff)
TARVEX_WRITEABLE_RECORD(EffectN, talkSoundResName, talkSoundContent, effectSoundResName, effectAniResName,
                        effectSoundDeadResName)

TARVEX_READ_WRITE(DamageN, redbg, damage, crit, attackResult, skillId, AtMostOne(buff, buffs))
void DamageN::Describe() {
    TARVEX_RECORD_CLASS(DamageN, redbg, damage, crit, attackResult, skillId, buff, buffs);
}

// Each pair fills one place on the wire, so effects and damages come before type.
TARVEX_READ_WRITE(ActionN, playerPos, triggerPos, AtMostOne(effect, effects), AtMostOne(damage, damages), type,
                  actionName, actionQueName, actionBeginTime, actionOverTime, targetSelf, slowAction, actionTime)
void ActionN::Describe() {
    TARVEX_RECORD_CLASS(ActionN, playerPos, triggerPos, effect, effects, damage, damages, type, actionName,
                        actionQueName, actionBeginTime, actionOverTime, targetSelf, slowAction, actionTime);
}

TARVEX_WRITEABLE_RECORD(FloatIntPair, floatVal, intVal)
TARVEX_WRITEABLE_RECORD(SoloReportN, resultTalk, runEscape, runType, firstLasthp, secondLasthp, defyPos,
                        skipDefyTalkPos, skipTime, sneakTrigger, secKillTrigger, skipBattle, aiSkill, actions,
                        controlOrder, actionIndex, addActionIndex)

TARVEX_READ_WRITE(DuelReportView, result, AtMostOne(first, firsts), AtMostOne(second, seconds), rounds, soloReport)
void DuelReportView::Describe() {
    TARVEX_RECORD_CLASS(DuelReportView, result, first, firsts, second, seconds, rounds, soloReport);
}

void SceneDuelView::__read(Ice::BasicStream& input) {
    // emplace() drops any earlier array and returns the new empty one for AtMostOne to fill.
    // Afterwards reports has a value even if nothing came.
    input.Get(sceneSeq, eventId, AtMostOne(report, reports.emplace()));
}

void SceneDuelView::__write(Ice::OutputStream& output) {
    // Only a record that was never read, written or given a sequence gets here. One that was read
    // without a report goes out again as an empty sequence, with no log entry.
    if (!reports) {
        if (!report) EngineLog::Error("send soloreoprt soloreport is null");
        // Needed before *reports below, since dereferencing an empty optional is undefined. With
        // no report, an empty sequence is still sent, so the reader finds the field in its place.
        reports.emplace();
    }
    output.Put(sceneSeq, eventId, AtMostOne(report, *reports));
}

void SceneDuelView::Describe() {
    TARVEX_RECORD_CLASS(SceneDuelView, sceneSeq, eventId, report, reports);
}

void DescribeDuelRecords() {
    DescribeAll<DuelSkillTemplateView, DuelUnitView, DuelBuffView, ActionReportView, DuelRoundReportView, EffectN,
                DamageN, ActionN, FloatIntPair, SoloReportN, DuelReportView, SceneDuelView>();
}

}  // namespace tarvex::protocol
