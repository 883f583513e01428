#pragma once

#include <optional>

#include "game/protocol/role_records.h"

// Duels, which travel in both directions.
//
// The wire has no way to say "none", so an optional record travels as a sequence of at most one. Such a field has a
// twin in the singular, and that is the one to use: reading sets it to the first element, and writing, when it is set,
// makes it the only element.

namespace tarvex::protocol {

/// A row of the table of duel skills.
struct DuelSkillTemplateView final : Ice::IWriteable {
    TARVEX_WRITEABLE;

    int32_t id = 0;
    std::string target;
    std::string effectProperty;
    int32_t effectValue = 0;
    int32_t time = 0;
    std::string desc;
    std::string icon;
};

/// A duellist.
struct DuelUnitView final : Ice::IWriteable {
    TARVEX_WRITEABLE;

    int32_t identity = 0;
    DuelTemplateType type{};
    int32_t templateId = 0;
    std::string name;
    int32_t hp = 0;
    int32_t maxHp = 0;
    int32_t sp = 0;
    int32_t maxSp = 0;
    int32_t lastHp = 0;
    int32_t power = 0;
    int32_t star = 0;
    int32_t colorLevel = 0;
    int32_t quality = 0;
    uint8_t breakLevel = 0;
    int32_t level = 0;
    int32_t brave = 0;
    int32_t calm = 0;
    int32_t intel = 0;
    int32_t dodge = 0;
    int32_t critRate = 0;
    int32_t critResRate = 0;
    int32_t damageRes = 0;
    Ref<DuelSkillTemplateView> skill;
    Array<Ref<DuelSkillTemplateView>> skills;
};

/// A buff as a duel shows it.
struct DuelBuffView final : Ice::IWriteable {
    TARVEX_WRITEABLE;
    DuelBuffView() = default;
    DuelBuffView(int32_t targetId, std::string desc, std::string icon)
        : targetId(targetId), desc(std::move(desc)), icon(std::move(icon)) {}

    int32_t targetId = 0;
    std::string desc;
    std::string icon;
};

/// A blow within a round.
struct ActionReportView final : Ice::IWriteable {
    TARVEX_WRITEABLE;

    int32_t executorId = 0;
    int32_t targetId = 0;
    int32_t skillId = 0;
    AttackResult hitResult{};
    int32_t damage = 0;
    bool crit = false;
    int32_t sp1 = 0;
    int32_t sp2 = 0;
    int32_t power1 = 0;
    int32_t power2 = 0;
    Array<Ref<DuelBuffView>> buff;
};

/// A round. The client only passes these on.
struct DuelRoundReportView final : Ice::IWriteable {
    TARVEX_WRITEABLE;

    Array<Ref<ActionReportView>> actions;
    Array<Ref<IntString>> removeBuff;
};

/// What is heard and seen during a step.
struct EffectN final : Ice::IWriteable {
    TARVEX_WRITEABLE;
    EffectN() = default;
    EffectN(std::string talkSoundResName, std::string talkSoundContent, std::string effectSoundResName,
            std::string effectAniResName, std::string effectSoundDeadResName)
        : talkSoundResName(std::move(talkSoundResName)),
          talkSoundContent(std::move(talkSoundContent)),
          effectSoundResName(std::move(effectSoundResName)),
          effectAniResName(std::move(effectAniResName)),
          effectSoundDeadResName(std::move(effectSoundDeadResName)) {}

    std::string talkSoundResName;
    std::string talkSoundContent;
    std::string effectSoundResName;
    std::string effectAniResName;
    std::string effectSoundDeadResName;
};

/// The harm that a step does.
struct DamageN final : Ice::IWriteable {
    TARVEX_WRITEABLE;
    DamageN() = default;
    DamageN(bool redbg, int32_t damage, bool crit, int32_t attackResult, int32_t skillId, Ref<DuelBuffView> buff)
        : redbg(redbg),
          damage(damage),
          crit(crit),
          attackResult(attackResult),
          skillId(skillId),
          buff(std::move(buff)) {}

    bool redbg = false;
    int32_t damage = 0;
    bool crit = false;
    int32_t attackResult = 0;
    int32_t skillId = 0;
    Ref<DuelBuffView> buff;
    Array<Ref<DuelBuffView>> buffs;
};

/// A step of that script.
struct ActionN final : Ice::IWriteable {
    TARVEX_WRITEABLE;

    int32_t playerPos = 0;
    int32_t triggerPos = 0;
    Ref<EffectN> effect;
    Array<Ref<EffectN>> effects;
    Ref<DamageN> damage;
    Array<Ref<DamageN>> damages;
    int32_t type = 0;
    std::string actionName;
    std::string actionQueName;
    float actionBeginTime = 0;
    float actionOverTime = 0;
    bool targetSelf = false;
    bool slowAction = false;
    float actionTime = 0;
};

/// A value at a point in time.
struct FloatIntPair final : Ice::IWriteable {
    TARVEX_WRITEABLE;
    FloatIntPair() = default;
    FloatIntPair(float floatVal, int32_t intVal) : floatVal(floatVal), intVal(intVal) {}

    float floatVal = 0;
    int32_t intVal = 0;
};

/// The script by which a duel is played back.
struct SoloReportN final : Ice::IWriteable {
    TARVEX_WRITEABLE;

    std::string resultTalk;
    bool runEscape = false;
    int32_t runType = 0;
    int32_t firstLasthp = 0;
    int32_t secondLasthp = 0;
    int32_t defyPos = 0;          ///< -1 for none.
    int32_t skipDefyTalkPos = 0;  ///< -1 for none.
    float skipTime = 0;
    bool sneakTrigger = false;
    bool secKillTrigger = false;
    bool skipBattle = false;
    int32_t aiSkill = 0;
    Array<Ref<ActionN>> actions;
    Array<Ref<FloatIntPair>> controlOrder;
    int32_t actionIndex = 0;
    int32_t addActionIndex = 0;
};

/// The course and outcome of a duel.
struct DuelReportView final : Ice::IWriteable {
    TARVEX_WRITEABLE;

    DuelResult result{};  ///< For the first side.
    Ref<DuelUnitView> first;
    Array<Ref<DuelUnitView>> firsts;
    Ref<DuelUnitView> second;
    Array<Ref<DuelUnitView>> seconds;
    Array<Ref<DuelRoundReportView>> rounds;
    Array<Ref<SoloReportN>> soloReport;
};

/// The duel that a scene event starts.
struct SceneDuelView final : Ice::IWriteable {
    TARVEX_WRITEABLE;

    int32_t sceneSeq = 0;
    int32_t eventId = 0;
    Ref<DuelReportView> report;
    std::optional<Array<Ref<DuelReportView>>> reports;  ///< None until it is read, written or set.
};

void DescribeDuelRecords();

}  // namespace tarvex::protocol
