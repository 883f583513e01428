/*
 * Finds, adds and removes the objects of a zone. An addition runs from a template through the
 * factory, which builds the object, to Place, which takes ownership, sets the position and links
 * it into the grid. After that the object enters the zone, and clients get an event if they can
 * see it. The adders return nullptr when a rule or Place refuses, and otherwise a plain pointer to
 * an object the zone owns. removeObject goes the other way: it unlinks, announces, lets the object
 * leave and then tells the formula and the hooks.
 */
#include "zone/model/messages/zone_events.h"
#include "zone/model/named_template.h"
#include "zone/model/plugin/formula.h"
#include "zone/model/plugin/instance_zone_factory.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/instance_spell.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/kinds/instance_player.h"
#include "zone/sim/kinds/instance_summon.h"
#include "zone/sim/support/spell_cast.h"

namespace tarvex::zone {

namespace {

template <class T>
T* FindByName(const InstanceZone& zone, const std::string& name) {
    // An empty name finds nothing; otherwise it would match the first object that has no name.
    return name.empty() ? nullptr : zone.selectObj<T>([&](const T* object) { return object->Name() == name; });
}

/// Adjusts where a spell starts and whom it aims at. False if it needs a target unit and has none.
bool ApplyStartRules(SpellTemplate::MotionType motion, std::optional<Vector2> targetPos, InstanceUnit*& target,
                     Vector2& start) {
    using enum SpellTemplate::MotionType;
    // Has to come first, as the next line reads the target's position.
    if (!target && (motion == Missile || motion == BindingTarget)) return false;
    if (motion == BindingTarget) start = target->Pos();
    // Without a target position the spell starts where the caller said.
    if (motion == SelectTarget) start = targetPos.value_or(start);
    // Starts without a target even if the caller named one.
    if (motion == SeekerMissile) target = nullptr;
    return true;
}

}  // namespace

InstanceUnit* InstanceZone::getUnit(int obj_id) const {
    InstanceZoneObject* object = getObject(obj_id);
    // An object that is not a unit gives nullptr, just like an unknown ID.
    return object ? object->AsUnit() : nullptr;
}

InstanceUnit* InstanceZone::getUnitByName(const std::string& name) const {
    return FindByName<InstanceUnit>(*this, name);
}

InstanceItem* InstanceZone::getItemByName(const std::string& name) const {
    return FindByName<InstanceItem>(*this, name);
}

InstancePlayer* InstanceZone::getPlayerByUUID(const std::string& playerUUID) const {
    return selectObj<InstancePlayer>([&](const InstancePlayer* player) { return player->PlayerUUID() == playerUUID; });
}

bool InstanceZone::Place(const Ref<InstanceZoneObject>& object, float x, float y, float direction) {
    // Refusing an object that is already in a zone keeps it from being owned and linked twice.
    if (!object || object->IsInZone()) return false;
    // Owned before it is linked into the grid, whose hook may throw.
    everyObject_.push_back(object);
    // The position is set before the object is linked, so the grid does not receive it without
    // one.
    object->TakePlace(x, y, direction);
    objects_.AddObject(object.get());
    return true;
}

Ref<InstanceUnit> InstanceZone::CreateUnit(const UnitInfo& info, const std::string& name, std::uint8_t force,
                                           int level) {
    const Ref<InstanceZoneFactory> factory = TemplateManager::Factory();
    // The installed factory has the first word, and an empty result means that it declines.
    if (Ref<InstanceUnit> unit = factory->CreateUnit(*this, info, name, force, level)) return unit;

    // A factory that declines gets the engine's own kinds, except that these two become plain guards.
    if (info.UType == UnitInfo::UnitType::TYPE_TRIGGER || info.UType == UnitInfo::UnitType::TYPE_NEUTRALITY) {
        return MakeRef<InstanceGuard>(*this, info, name, force, level);
    }
    // The qualified name skips any override and runs the base factory, since the override has just
    // declined.
    return factory->InstanceZoneFactory::CreateUnit(*this, info, name, force, level);
}

InstanceUnit* InstanceZone::AddUnit(const zone::AddUnit& ua) {
    return AddUnit(ua.UnitTemplateID, ua.name.value_or(""), ua.Force, ua.Level, ua.x, ua.y, ua.direction);
}

InstanceUnit* InstanceZone::AddUnit(int unitTemplateID, const std::string& name, std::uint8_t force, int level, float x,
                                    float y, float direction) {
    const Ref<UnitInfo> info = NamedTemplate<UnitInfo>(*templates_, unitTemplateID, "A new unit \"" + name + "\"");
    return info ? AddUnit(*info, name, force, level, x, y, direction) : nullptr;
}

InstanceUnit* InstanceZone::AddUnit(const UnitInfo& info, const std::string& name, std::uint8_t force, int level,
                                    float x, float y, float direction, InstanceUnit* summoner) {
    Ref<AddUnitEvent> add;
    return AddUnit(info, name, force, level, x, y, direction, add, summoner);
}

InstanceUnit* InstanceZone::AddUnit(const UnitInfo& info, const std::string& name, std::uint8_t force, int level,
                                    float x, float y, float direction, Ref<AddUnitEvent>& add, InstanceUnit* summoner) {
    // Cleared first, so that after a refusal the caller does not keep an event from an earlier
    // call.
    add = nullptr;
    const Ref<InstanceUnit> unit = CreateUnit(info, name, force, level);
    if (!Place(unit, x, y, direction)) return nullptr;

    lastAddedUnit_ = unit.get();
    // Set before Enter, so that whatever runs on entering can already see the summoner.
    if (const auto summon = As<InstanceSummon>(unit)) summon->SetSummonerUnit(summoner);
    unit->Enter();
    // Built after Enter, so that it carries the state the unit has once it is in the zone. The
    // caller gets it even if clients do not see the unit and nothing is queued.
    add = MakeRef<AddUnitEvent>(unit->GenSyncInfo());
    if (unit->ClientVisible()) queueEvent(add);
    OnUnitAdded(*this, *unit);
    return unit.get();
}

// Launches one spell as part of the current cast, or of a new one. The target ID is looked up
// first, so an ID that is no unit counts as no target, which refuses the motions that need one.
InstanceSpell* InstanceZone::AddSpell(const Ref<SpellTemplate>& data, const Ref<LaunchSpell>& launch,
                                      InstanceZoneObject& sender, InstanceUnit& launcher, int target_obj_id,
                                      std::optional<Vector2> targetPos, float startX, float startY, float direction,
                                      int chainLevel, InstanceUnit* ignore) {
    InstanceUnit* target = getUnit(target_obj_id);
    Vector2 start(startX, startY);
    if (!data || !ApplyStartRules(data->MType, targetPos, target, start)) return nullptr;

    const auto cast = ContinueCast(CurrentOrNewCast());
    // Asked before the spell is created, so a refusal leaves nothing to undo.
    if (!cast_->Admits(*data)) return nullptr;

    const Ref<InstanceSpell> spell =
        TemplateManager::Factory()->CreateSpell(*this, data, launch, launcher, sender, chainLevel);
    spell->SetDirection(direction);
    spell->setTargetPos(targetPos);
    spell->setTarget(target);
    spell->setIgnoreTarget(ignore);
    if (!Place(spell, start.x, start.y, direction)) return nullptr;
    // Joins only once it is placed, so a spell that Place refused does not become part of the
    // cast.
    spell->Join(cast_);

    if (spell->ClientVisible()) {
        // Carries the target ID as it was passed in, even where the start rules dropped the
        // target, but the position the spell really has after placing.
        queueEvent(MakeRef<AddSpellEvent>(spell->ID(), *data, sender.ID(), launcher.ID(), target_obj_id, targetPos,
                                          spell->X(), spell->Y(), spell->Direction(), spell->LaunchHeightZ()));
    }
    // Comes after the event, so whatever Enter queues follows the news of the spell itself.
    spell->Enter();
    return spell.get();
}

InstanceItem* InstanceZone::AddItem(const Ref<ItemTemplate>& data, const std::string& name, float x, float y,
                                    float direction, std::uint8_t force, InstanceUnit* creater) {
    if (!data) return nullptr;
    const Ref<InstanceItem> item = TemplateManager::Factory()->CreateItem(*this, data, name, force, creater);
    if (!Place(item, x, y, direction)) return nullptr;

    lastCreatedInstanceItem_ = item.get();
    // Queued before Enter, as for spells and unlike units, whose event is built from their state
    // after entering.
    if (item->ClientVisible()) queueEvent(MakeRef<AddItemEvent>(item->ID(), force, data->ID, x, y));
    item->Enter();
    return item.get();
}

InstanceZoneObject* InstanceZone::removeObject(int obj_ID) {
    InstanceZoneObject* object = getObject(obj_ID);
    // Leave and the hooks below may ask for the same object again. The second call then only
    // returns it, without another event or another Leave.
    if (!object || objects_.IsRemoving(obj_ID)) return object;

    objects_.RemoveObject(object);
    if (object->ClientVisible()) queueEvent(MakeRef<RemoveObjectEvent>(obj_ID));
    // The object is used right down to the return, so RemoveObject must not destroy it.
    object->Leave();
    if (InstanceUnit* unit = object->AsUnit()) {
        lastRemovedUnit_ = unit;
        formula_->OnUnitRemoved(*unit);
        OnUnitRemoved(*this, *unit);
    }
    return object;
}

}  // namespace tarvex::zone
