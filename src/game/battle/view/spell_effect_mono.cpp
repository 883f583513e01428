/*
 * Shows a spell as an entity of its own that copies the spell's position and rotation each frame.
 * `show` makes the holder and its view first and loads the model into it afterwards. The effect
 * ends when the unload event carries its spell's ID, and destruction then drops the subscription
 * and disposes of the view.
 */
#include "game/battle/view/spell_effect_mono.h"

#include "app/util/scene_roots.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/battle/modes/signal_slot.h"
#include "game/battle/view/k3d_zone_spell.h"
#include "game/battle/view/pooled_model.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/devtools/devtools.h"
#include "zone/client/mirror/zone_spell.h"
#include "zone/client/mirror/zone_unit.h"
#include "zone/model/templates/spell_template.h"

namespace tarvex::battle {
namespace {

using engine::Entity;

// Null when there is no battle, the spell has no sender, or the battle has no record of that
// sender.
Ref<data::K3DZoneUnit> SenderViewOf(const zone::ZoneSpell& spell) {
    const Ref<KilnBaseBattle>& battle = BattleMgr::Instance().clientBattle;
    const auto sender = battle && spell.Sender ? battle->getUnitDimicByID(spell.Sender->ObjectID()) : nullptr;
    return sender ? sender->unit : nullptr;
}

}  // namespace

void SpellEffectMono::show(zone::ZoneSpell& zoneSpell) {
    const std::string& resName = zoneSpell.Info->FileName;
    if (resName.empty()) return;
    Entity& holder = Entity::Create(resName, &app::SceneRoots::GetRoot("Root_Effect_Spell"));
    // Spells launched by any force but 0 are mirrored along x.
    if (zoneSpell.Launcher && zoneSpell.Launcher->Force() != 0) holder.SetLocalScale({-1, 1, 1});

    auto& effect = holder.Add<SpellEffectMono>(MakeRef<K3DZoneSpell>(RefTo(&zoneSpell), SenderViewOf(zoneSpell)));
    // The reference to `effect` holds because the callback is skipped once the holder has gone.
    // Whether the spell is in a close-up is asked only when the model arrives, as that may have
    // changed during the load.
    LoadModelInto(holder, resName, [&effect](Entity* model) {
        if (!model) return effect.GetEntity().Destroy();
        effect.Begin(*model, true, effect.spell_->IsInFeature());
    });
}

void SpellEffectMono::OnCreate() {
    BattleEffectMono::OnCreate();
    SignalSlot::Instance().SpellUnloadedEvent.Add(this, [this](int objectID) { onRemove(objectID); });
    GetEntity().SetPosition(spell_->Position() + engine::kRight * spell_->XOffset());
    GetEntity().SetRotation(spell_->Rotation());
}

void SpellEffectMono::OnUpdate() {
    BattleEffectMono::OnUpdate();
    GetEntity().SetPosition(spell_->Position());
    GetEntity().SetRotation(spell_->Rotation());
    if (!BattleMgr::Instance().isDrawBody) return;
    const float size = Cast<zone::ZoneSpell>(spell_->ZoneObject())->Info->BodySize;
    game::DrawDebugCircle(GetEntity().Position(), size, engine::Color());
}

void SpellEffectMono::OnDestroy() {
    BattleEffectMono::OnDestroy();
    SignalSlot::Instance().SpellUnloadedEvent.RemoveAll(this);
    spell_->Dispose();
}

// The ID is not needed: the spell's own view knows whether it belongs to the close-up.
void SpellEffectMono::FeatureStart(int) {
    if (!spell_->IsInFeature()) FreezeForFeature();
}

void SpellEffectMono::onRemove(int objectID) {
    // The event reaches the effects of all spells, so each one picks out its own.
    if (objectID == spell_->ZoneObject()->ObjectID()) app::SceneRoots::ReleaseDestroy(&GetEntity());
}

}  // namespace tarvex::battle
