/*
 * Works out where a mirrored spell is drawn and how it is turned, afresh at each query, from the
 * position that the zone gives it. The constructor fixes what the launch decides: start, height,
 * offsets and range. For a cannon shot, `Progress` sets the covered distance against that range,
 * and both the height and the pitch of the arc follow from it.
 */
#include "game/battle/view/k3d_zone_spell.h"

#include <numbers>

#include <glm/trigonometric.hpp>

#include "core/log/engine_log.h"
#include "core/util/numbers.h"
#include "game/battle/modes/battle_stage.h"
#include "zone/client/mirror/dispatch.h"
#include "zone/client/mirror/zone_spell.h"
#include "zone/model/messages/combat_events.h"
#include "zone/model/templates/launch_records.h"
#include "zone/model/templates/spell_template.h"
#include "zone/rules/properties/template_properties.h"

namespace tarvex::battle {
namespace {

/// An arc's pitch runs from minus this to plus this.
constexpr float kSteepestPitch = 45;

void LogEffect(const Ref<zone::ObjectEvent>& event) {
    const auto* shown = zone::MessageAs<zone::UnitEffectEvent>(*event);
    if (shown && shown->effect) EngineLog::Error(shown->effect->Name);
}

}  // namespace

K3DZoneSpell::K3DZoneSpell(const Ref<zone::ZoneSpell>& zoneSpell, Ref<data::K3DZoneUnit> sender)
    : K3DZoneObject(zoneSpell),
      zoneSpell_(zoneSpell),
      unit_(std::move(sender)),
      launchHeight_(zoneSpell->LaunchHeight()),
      launchStartPosition_(currentPosition()) {
    // With properties of another type the offsets keep their defaults.
    if (const auto prop = As<TarvexSpellProperties>(zoneSpell->Info->Properties)) {
        heightOffset_ = prop->HeightOffset;
        widthOffset_ = prop->WidthOffset;
        xOffset_ += prop->XOffset;
    }
    // Mirrors the side for a positive direction: the default 2 and a template's 1 make -3.
    if (zoneSpell->Direction() > 0) xOffset_ = -xOffset_;
    if (const auto& target = zoneSpell->TargetPos)
        range_ = glm::distance(launchStartPosition_, BattleStage::GetK3DPosByUnitCell(target->x, target->y));
    zoneSpell->OnDoEvent.Add(this, &LogEffect);
}

void K3DZoneSpell::Dispose() {
    zoneSpell_->OnDoEvent.RemoveAll(this);
}

bool K3DZoneSpell::IsCannon() const {
    return zoneSpell_->Info->MType == zone::SpellTemplate::MotionType::Cannon;
}

engine::Vec3 K3DZoneSpell::Position() const {
    return IsCannon() ? freshCannonPos() : Vec3(X(), launchHeight_ + heightOffset_, Z() - widthOffset_);
}

engine::Vec3 K3DZoneSpell::Rotate() const {
    return unit_ ? FacingOf(unit_->Force()) : K3DZoneObject::Rotate();
}

engine::Quat K3DZoneSpell::Rotation() const {
    Vec3 angles = Rotate();
    if (IsCannon()) angles.x = CannonPitch();
    return engine::FromEuler(angles);
}

float K3DZoneSpell::Progress() const {
    // The cap keeps the sine in `freshCannonPos` from going below zero when a shot overshoots.
    // Without a target the range is 0, and so is the progress.
    return std::min(DivideOrZero(glm::distance(launchStartPosition_, currentPosition()), range_), 1.0f);
}

engine::Vec3 K3DZoneSpell::freshCannonPos() const {
    const float t = Progress();
    // A launch height of 2 and a parabola of 4 give 2 at the start, 2 * 0.5 + 4 = 5 halfway, and 0
    // at the target.
    const float arc = zoneSpell_->Info->ParabolaHeight * std::sin(t * std::numbers::pi_v<float>);
    return currentPosition() + engine::kUp * (launchHeight_ * (1 - t) + arc);
}

float K3DZoneSpell::CannonPitch() const {
    // Runs from -45 through 0 at the top to 45. Without a parabola the shot sinks in a straight
    // line, so its pitch is constant: a height of 3 over a range of 3 gives 45 degrees.
    if (zoneSpell_->Info->ParabolaHeight != 0) return glm::mix(-kSteepestPitch, kSteepestPitch, Progress());
    return glm::degrees(std::atan(DivideOrZero(launchHeight_, range_)));
}

}  // namespace tarvex::battle
