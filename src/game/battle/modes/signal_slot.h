#pragma once

#include "core/log/engine_log.h"
#include "core/reflection/value.h"
#include "core/util/multicast.h"
#include "core/util/singleton.h"

namespace tarvex::zone {
class ZoneUnit;
}

namespace tarvex::battle {

/// The occasion on which a unit speaks.
enum class TalkLineType { BigSkill, Rescue, Dead };
/// The kind of a tip that floats over a unit.
enum class TipsType { HP, MP, Words, BUFF_UP, BUFF_DOWN, BUFF_TIPS, ANIMATER_SPEED };

/// The bus on which the pieces of a running battle tell each other what has happened. Subscribe to the events of
/// `Instance`, and raise them with the `Exc…` functions: a handler's error is logged and ends that firing, but never
/// reaches the raiser. Frame thread only.
struct SignalSlot {
    static SignalSlot& Instance() { return Singleton<SignalSlot>::Get(); }

    Multicast<int> SpellUnloadedEvent;
    Multicast<zone::ZoneUnit*> UnitUnloadedEvent;
    Multicast<> LoadAllUnitFinishEvent;
    Multicast<> BattleStart;
    Multicast<bool, bool> BattlePauseEvent;
    Multicast<> BattleStageWinEvent;
    Multicast<bool> BattleGameOverEvent;
    Multicast<int, int, uint8_t, int> KillUnitEvent;
    Multicast<int, uint8_t> AddRescueUnitEvent;
    Multicast<int, int, TalkLineType, uint8_t> UnitTalkLineEvent;
    Multicast<int, TipsType, const Value&> TipsEvent;
    Multicast<> CollectDropItem;
    /// The close-up of a big skill.
    Multicast<int> FeatureStart;
    Multicast<> FeatureOver;

    static void ExcSpellUnloadedEvent(int spellID) { Raise(Instance().SpellUnloadedEvent, spellID); }
    static void ExcUnitUnloadedEvent(zone::ZoneUnit* zoneUnit) { Raise(Instance().UnitUnloadedEvent, zoneUnit); }
    static void ExcLoadAllUnitFinishEvent() { Raise(Instance().LoadAllUnitFinishEvent); }
    static void ExcBattleStart() { Raise(Instance().BattleStart); }
    /// With `isPauseFrame` the units freeze as they are; otherwise they stand idle.
    static void ExcBattlePauseEvent(bool isPause, bool isPauseFrame) {
        Raise(Instance().BattlePauseEvent, isPause, isPauseFrame);
    }
    static void ExcBattleStageWinEvent() { Raise(Instance().BattleStageWinEvent); }
    static void ExcBattleGameOverEvent(bool isWin) { Raise(Instance().BattleGameOverEvent, isWin); }
    static void ExcKillUnitEvent(int killerID, int deadTemplateID, uint8_t force, int ID) {
        Raise(Instance().KillUnitEvent, killerID, deadTemplateID, force, ID);
    }
    static void ExcAddRescueUnitEvent(int rescueTemplateID, uint8_t force) {
        Raise(Instance().AddRescueUnitEvent, rescueTemplateID, force);
    }
    static void ExcUnitTalkLineEvent(int TemID, int monsterID, TalkLineType type, uint8_t force) {
        Raise(Instance().UnitTalkLineEvent, TemID, monsterID, type, force);
    }
    static void ExcTipsEvent(int unitID, TipsType type, const Value& content) {
        Raise(Instance().TipsEvent, unitID, type, content);
    }
    static void ExcCollectDropItem() { Raise(Instance().CollectDropItem); }
    static void ExcFeatureStart(int ID) { Raise(Instance().FeatureStart, ID); }
    static void ExcFeatureOver() { Raise(Instance().FeatureOver); }

private:
    template <class Event, class... Args>
    static void Raise(const Event& event, const Args&... args) {
        CatchAndLog("A battle event", [&] { event(args...); });
    }
};

}  // namespace tarvex::battle
