#pragma once

#include "core/reflection/object.h"
#include "core/util/hash_map.h"

namespace tarvex {
class IMessage;
}
namespace tarvex::data {
class K3DZoneUnit;
}
namespace tarvex::zone {
class AbstractBattle;
class ZoneLayer;
class ZoneObject;
class ZoneUnit;
}  // namespace tarvex::zone

namespace tarvex::battle {

class TVXAspectRatioEvent;
class TVXReportBeginEvent;
class TVXReportFormationEvent;
class TVXReportOverEvent;
class TVXReportSoloEvent;
class TVXValidateResultEvent;
class TVXValidateSoloEvent;

/// The root of every kind of battle. It steps a host, which simulates a zone or plays a record, and hands on what the
/// host's layer reports. Always held in a `Ref`. Frame thread only.
class KilnLocalBattle : public Object {
public:
    // Time scales
    static constexpr float defaultAddSpeedTimes = 3;
    static constexpr float maxAddSpeedTimes = 5;
    static constexpr float skipSpeedTimes = 100;

    static void Describe();
    /// Starts a new battle Lua state.
    KilnLocalBattle();

    /// Once a frame. Does nothing while paused or without a host.
    void Update();
    /// One tick of this frame's length. Also called out of turn, even from within a tick, to get the zone's events to
    /// the recorders. Each such call shows in the recordings, so their number and order are part of the format. Only a
    /// call from inside the zone's own tick, which a script's handler can make, waits for the end of that.
    virtual void OnUpdate();
    virtual void Dispose() { ClearCurrentStage(); }

    virtual bool IsPause() const { return isPause; }
    void Pause(bool flag) { isPause = flag; }
    /// Whether the battle is simulated here, rather than replayed.
    bool IsBattleLocalPlay() const;
    /// The zone is in the middle of a tick.
    bool IsInTick() const;
    Ref<data::K3DZoneUnit> GetK3DUnitByID(int id) const { return unitDic.Get(id); }

    virtual void OnAspectRatio(const TVXAspectRatioEvent&) {}

    /// A sound of the fight. While the player skips it, none is heard: all of them would come at once.
    static void PlaySound(const std::string& resName);
    /// Whether this frame runs at the speed of skipping.
    static bool IsSkippedFrame();

protected:
    void InitClient(Ref<zone::AbstractBattle> host);
    virtual void Init();
    virtual void ClearCurrentStage();
    virtual void ListenEvent();
    /// Also lets go of the host.
    virtual void UnListenEvent();
    /// Whether a frame that is cut into several ticks may go on.
    virtual bool IsUndecided() const { return true; }

    // What the layer reports
    virtual void OnLayerInit(zone::ZoneLayer&) {}
    virtual void OnObjectEnter(zone::ZoneLayer& layer, zone::ZoneObject& object);
    virtual void OnObjectLeave(zone::ZoneLayer& layer, zone::ZoneObject& object);
    virtual void Layer_MessageReceived(zone::ZoneLayer& layer, IMessage& message);
    virtual void OnZoneUnitEnter(zone::ZoneUnit&) {}
    virtual void OnZoneUnitLeave(zone::ZoneUnit&) {}
    /// Its view has yet to hear of it.
    virtual void OnZoneUnitRebirth(zone::ZoneUnit&) {}

    // The marks in a recording, on which the replays act
    virtual void OnReportFormation(const TVXReportFormationEvent&) {}
    virtual void OnReportSolo(const TVXReportSoloEvent&) {}
    virtual void OnReportBegin(const TVXReportBeginEvent&) {}
    virtual void OnReportOver(const TVXReportOverEvent&) {}
    virtual void OnValidateResult(const TVXValidateResultEvent&) {}
    virtual void OnValidateSolo(const TVXValidateSoloEvent&) {}

    /// Views that a kind wants scripts to find by their object id.
    HashMap<int, Ref<data::K3DZoneUnit>> unitDic;
    Ref<zone::AbstractBattle> client;
    bool isPause = true;
    float curAddSpeedTimes = defaultAddSpeedTimes;

private:
    void Tick(int intervalMS);
    static void Step(zone::AbstractBattle& host, int intervalMS);

    bool isStepDue_ = false;
};

}  // namespace tarvex::battle
