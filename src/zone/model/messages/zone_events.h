#pragma once

#include "core/reflection/value.h"
#include "zone/model/geometry/vector2.h"
#include "zone/model/messages/message.h"
#include "zone/model/messages/message_enums.h"

namespace tarvex::zone {

class LaunchEffect;
class SpellTemplate;
class SyncUnitInfo;

/// Describes a unit to create.
class AddUnit final : public IExternalizable {
public:
    AddUnit() = default;
    AddUnit(int32_t templateID, uint8_t force, int32_t level, WireText name, float x, float y, float direction)
        : UnitTemplateID(templateID),
          Force(force),
          Level(level),
          name(std::move(name)),
          x(x),
          y(y),
          direction(direction) {}
    TARVEX_HAS_BODY;

    int32_t UnitTemplateID = 0;
    uint8_t Force = 0;
    int32_t Level = 0;
    WireText name;
    float x = 0;
    float y = 0;
    float direction = 0;
    WireText player_uuid;  ///< None for a unit without a player.
};

class AddUnitEvent final : public ZoneEvent, public KeyMessage {
public:
    AddUnitEvent() = default;
    explicit AddUnitEvent(Ref<SyncUnitInfo> sync) : Sync(std::move(sync)) {}
    TARVEX_HAS_BODY;

    /// 0 without `Sync`.
    int32_t unit_id() const;
    /// `Sync` as a new AddUnit, whose level stays 0. None without `Sync`.
    Ref<AddUnit> Add() const;

    Ref<SyncUnitInfo> Sync;
};

/// A spell object was created. Its target is sent only where the spell's motion uses it.
class AddSpellEvent final : public ZoneEvent {
public:
    AddSpellEvent() = default;
    AddSpellEvent(int32_t spell_id, const SpellTemplate& spell_template, int32_t sender_unit_id,
                  int32_t launcher_unit_id, int32_t target_obj_id, std::optional<Vector2> targetPos, float x, float y,
                  float direction, float height);
    TARVEX_HAS_BODY;

    TARVEX_MASK_FLAG(IsLauncherSender, mask, 0)
    TARVEX_MASK_FLAG(IsTargetPos, mask, 1)
    TARVEX_MASK_FLAG(IsTargetObject, mask, 2)
    TARVEX_MASK_FLAG(IsHeight, mask, 3)

    uint8_t mask = 0;
    int32_t spell_id = 0;  ///< The spell's object id.
    int32_t spell_template_id = 0;
    int32_t launcher_unit_id = 0;
    int32_t sender_unit_id = 0;
    int32_t target_obj_id = 0;
    std::optional<Vector2> target_pos;
    float x = 0;
    float y = 0;
    float direction = 0;
    float height = 0;
};

/// Plays an effect at a point. The effect travels as its serial number.
class AddEffectEvent final : public ZoneEvent, public PositionMessage {
public:
    AddEffectEvent() = default;
    AddEffectEvent(float x, float y, Ref<LaunchEffect> effect) : x(x), y(y), effect(std::move(effect)) {}
    TARVEX_HAS_BODY;

    void BeforeWrite(const TemplateManager& templates) override;
    void EndRead(const TemplateManager& templates) override;
    float X() const override { return x; }
    float Y() const override { return y; }

    float x = 0;
    float y = 0;
    uint32_t effect_sn = 0;
    Ref<LaunchEffect> effect;
};

class AddItemEvent final : public ZoneEvent, public KeyMessage {
public:
    AddItemEvent() = default;
    AddItemEvent(int32_t objectID, uint8_t force, int32_t itemID, float x, float y)
        : objectID(objectID), ItemTemplateID(itemID), X(x), Y(y), Force(force) {}
    TARVEX_HAS_BODY;

    int32_t objectID = 0;
    int32_t ItemTemplateID = 0;
    float X = 0;
    float Y = 0;
    uint8_t Force = 0;
};

class RemoveObjectEvent final : public ZoneEvent, public KeyMessage {
public:
    RemoveObjectEvent() = default;
    explicit RemoveObjectEvent(int32_t oid) : object_id(oid) {}
    TARVEX_HAS_BODY;

    int32_t object_id = 0;
};

/// Tells the client to run a script file.
class DoScriptEvent final : public ZoneEvent, public KeyMessage {
public:
    DoScriptEvent() = default;
    explicit DoScriptEvent(WireText filename) : ScriptFileName(std::move(filename)) {}
    TARVEX_HAS_BODY;

    WireText ScriptFileName;
};

/// A command text for the client's scripts.
class ScriptCommandEvent : public ZoneEvent, public KeyMessage {
public:
    ScriptCommandEvent() = default;
    explicit ScriptCommandEvent(WireText msg) : message(std::move(msg)) {}
    TARVEX_HAS_BODY;

    WireText message;
};

class GameOverEvent final : public ScriptCommandEvent {
public:
    GameOverEvent() = default;
    GameOverEvent(uint8_t force, WireText msg) : ScriptCommandEvent(std::move(msg)), WinForce(force) {}
    TARVEX_HAS_BODY;

    uint8_t WinForce = 0;
};

class DecorationChangedEvent final : public ZoneEvent, public KeyMessage {
public:
    DecorationChangedEvent() = default;
    DecorationChangedEvent(WireText name, bool enable) : Name(std::move(name)), Enable(enable) {}
    TARVEX_HAS_BODY;

    WireText Name;
    bool Enable = false;
};

/// A scene variable changed.
class SyncEnvironmentVarEvent final : public ZoneEvent, public KeyMessage {
public:
    SyncEnvironmentVarEvent() = default;
    SyncEnvironmentVarEvent(WireText key, tarvex::Value value) : Key(std::move(key)), Value(std::move(value)) {}
    TARVEX_HAS_BODY;

    WireText Key;
    tarvex::Value Value;  ///< Only numbers, texts and objects with a type id survive encoding.
};

/// A chat line. `To` decides which of the force and the two players are sent.
class ChatEvent final : public ZoneEvent, public KeyMessage {
public:
    ChatEvent() = default;
    explicit ChatEvent(ChatMessageType to) : To(to) {}
    TARVEX_HAS_BODY;

    ChatMessageType To = ChatMessageType::SystemToAll;
    uint8_t Force = 0;
    WireText FromPlayerUUID;
    WireText ToPlayerUUID;
    WireText Message;
};

}  // namespace tarvex::zone
