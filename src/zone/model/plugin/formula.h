#pragma once

#include <memory>
#include <span>
#include <string>
#include <vector>

#include "core/reflection/object.h"
#include "core/util/atomics.h"

namespace tarvex {
class Logger;
class XmlDocument;
}  // namespace tarvex

namespace tarvex::zone {

class AbstractTriggerEvent;
class Action;
class AttackSource;
class BuffState;
class BuffTemplate;
class EditorTemplates;
class EditorTemplatesData;
class InstanceUnit;
class InstanceZone;
class ItemTemplate;
class ObjectAction;
class SkillState;
class SpellTemplate;
class SummonUnit;
class TriggerState;
class UnitInfo;
class UnitTriggerTemplate;

/// The rules of a game, which the zone consults at each decision. `Try` hooks may veto, and may replace what they are
/// given as a `Ref&`; `On` hooks compute or observe. By default everything is allowed and nothing else happens.
///
/// All zones share one instance, so state belongs on the units. Hooks run on the zone's thread in the middle of its
/// work. A `Try` hook should have no side effects, since the zone may still refuse after a yes.
class IFormula : public Object {
public:
    virtual void BindLogger(std::shared_ptr<Logger> /*log*/) {}
    /// All templates are in; serial numbers are indexed afterwards. An exception fails the load.
    virtual void InitPluginsData(EditorTemplates& /*dataRoot*/) {}

    // For a data editor.
    virtual void OnEditorSaving(const std::string& /*dataRoot*/, std::vector<std::string>& /*savedFiles*/,
                                AtomicFloat& /*progress*/) {}
    virtual void OnEditorPluginSaved(EditorTemplatesData& /*datas*/, const std::vector<XmlDocument>& /*workbooks*/,
                                     const std::string& /*workbookFolder*/, std::vector<std::string>& /*savedFiles*/,
                                     AtomicFloat& /*progress*/) {}

    /// The hit points that the hit takes, by default its attack power; less than 0 heals. May change the outcome.
    virtual int OnHit(InstanceUnit* attacker, AttackSource& attack, InstanceUnit& target);
    /// When the killer is not known, `killer` is the target itself.
    virtual void OnUnitDead(InstanceUnit& /*target*/, InstanceUnit& /*killer*/) {}
    virtual void OnUnitRemoved(InstanceUnit& /*unit*/) {}

    /// Cost and cool-down have been checked already.
    virtual bool TryLaunchSkill(InstanceUnit& /*attacker*/, SkillState& /*skill*/) { return true; }
    virtual bool TryResetSkill(InstanceUnit& /*owner*/) { return true; }
    virtual bool TryLaunchSpell(InstanceUnit& /*launcher*/, Ref<SpellTemplate>& /*spell*/) { return true; }
    virtual bool TryAddBuff(InstanceUnit& /*owner*/, InstanceUnit* /*sender*/, Ref<BuffTemplate>& /*buff*/) {
        return true;
    }
    /// Asked once for each condition, ahead of the condition's own test.
    virtual bool TryLaunchTrigger(InstanceUnit& /*owner*/, const UnitTriggerTemplate& /*trigger*/,
                                  const AbstractTriggerEvent& /*condition*/, const AttackSource& /*source*/) {
        return true;
    }
    /// `summonUnit` is a private copy, and `name` starts empty.
    virtual bool TrySummonUnit(InstanceUnit& /*owner*/, const SummonUnit& /*summon*/, Ref<UnitInfo>& /*summonUnit*/,
                               std::string& /*name*/) {
        return true;
    }
    virtual bool TryUseItem(InstanceUnit& /*owner*/, const ItemTemplate& /*item*/, InstanceUnit* /*creator*/) {
        return true;
    }

    virtual void OnTriggerStart(InstanceUnit& /*unit*/, TriggerState& /*trigger*/, InstanceUnit* /*target*/) {}
    /// Every tick of every unit that is not paused.
    virtual void OnUpdateTriggerSkill(InstanceUnit& /*unit*/, int /*intervalMS*/) {}

    virtual void OnBuffBegin(InstanceUnit& /*unit*/, BuffState& /*buff*/, InstanceUnit* /*sender*/) {}
    /// `time` counts the buff's intervals from 0.
    virtual void OnBuffUpdate(InstanceUnit& /*unit*/, BuffState& /*buff*/, int /*time*/) {}
    virtual void OnBuffEnd(InstanceUnit& /*unit*/, BuffState& /*buff*/) {}

    virtual void OnGotInventoryItem(InstanceUnit& /*unit*/, const ItemTemplate& /*item*/) {}
    virtual void OnLostInventoryItem(InstanceUnit& /*unit*/, const ItemTemplate& /*item*/) {}
    virtual void OnUseItem(InstanceUnit& /*unit*/, const ItemTemplate& /*item*/, InstanceUnit* /*creator*/) {}

    /// An action that is for neither an object nor the system.
    virtual void OnZoneHandleNetMessage(InstanceZone& /*zone*/, Action& /*action*/) {}
    /// After the unit has handled the action itself.
    virtual void OnUnitHandleNetMessage(InstanceUnit& /*unit*/, ObjectAction& /*action*/) {}

    static void Describe();

protected:
    IFormula() = default;
};

}  // namespace tarvex::zone
