/*
 * Throws chests onto the field and brings their items to the HUD in one of two ways. A tap
 * destroys the chest and hands the item to a panel that starts from the same spot; `AutoColect`
 * shrinks the chest, flies it there and sends the signal on arrival. Both ways call `onstart`
 * first and meet at `isCollected_`, so that a chest counts once.
 */
#include "game/battle/view/loot_item_mono.h"

#include "app/util/scene_roots.h"
#include "core/reflection/describe.h"
#include "game/battle/hud/tips_panels.h"
#include "game/battle/modes/battle_stage.h"
#include "game/battle/modes/signal_slot.h"
#include "game/battle/view/pooled_model.h"
#include "game/toolkit/scene/widget_layer.h"
#include "platform/tween/tween.h"

namespace tarvex::battle {
namespace {

using app::SceneRoots;
using engine::Entity;
using engine::Vec3;
using ui::WidgetLayer;

constexpr const char* kChestModel = "/res/tarvex/newEff/tongyong/s_baoxiang.assetbundles";
constexpr Vec3 kQuarterTurn{0, 90, 0};
constexpr float kFlightSeconds = 0.5f;
constexpr float kSecondsBeforeCollecting = 1.5f;
constexpr float kSecondsAfterArriving = 0.1f;

// Where chests land
constexpr float kSpacing = 1.5f;
constexpr float kFieldLeft = 7.5f;
constexpr float kFieldRight = 24;
/// Those dropped left of this are thrown from further right, and spread rightwards.
constexpr float kLeftMargin = 10;
constexpr float kShiftFromLeft = 3;
/// Further rows go below a first one that is higher than this.
constexpr float kHighRow = 2.3f;

}  // namespace

void LootItemMono::Describe() {
    Class<LootItemMono, engine::Component>("LootItemMono").Method("AutoColect", &LootItemMono::AutoColect);
}

// Lays the chests out in a winding line. From x = 20 the first row lands at 20, 18.5 and so on
// down to 8, since 6.5 would pass the left edge of 7.5; the next row starts at 8 again and runs
// back to the right.
void LootItemMono::Scatter(Vec3 from, const std::vector<Item>& items) {
    const bool rightwards = from.x < kLeftMargin;
    if (rightwards) from.x += kShiftFromLeft;
    const float left = rightwards ? from.x - 1 : kFieldLeft;
    const float right = rightwards ? kFieldRight : from.x + 1;
    const float rowStep = from.y > kHighRow ? -1 : 1;

    float step = rightwards ? kSpacing : -kSpacing;
    // One step behind the start, so that the first chest lands at `from` itself.
    Vec3 spot = from - engine::kRight * step;
    for (const Item& item : items) {
        if (spot.x + step < left || spot.x + step > right) {
            // Only the row changes here, not x: the chest lands right above or below the last one,
            // and the following ones go the other way.
            step = -step;
            spot.y += rowStep;
        } else {
            spot.x += step;
        }
        show(from, spot, item);
    }
}

LootItemMono& LootItemMono::show(Vec3 startPosition, Vec3 endPosition, Item itemView) {
    Entity& holder = Entity::Create("lootItem", &SceneRoots::GetRoot(kRootName));
    holder.SetAngles(kQuarterTurn);
    holder.SetPosition(startPosition);
    auto& chest = holder.Add<LootItemMono>();
    chest.itemView_ = std::move(itemView);

    LoadModelInto(holder, kChestModel, [&holder, &chest, endPosition](Entity* model) {
        // The holder alone would leave nothing to see or tap.
        if (!model) return holder.Destroy();
        model->SetLocalAngles(kQuarterTurn);
        // `AutoColect` has already given the holder a flight, and a second one would pull it
        // elsewhere.
        if (chest.isFlyingHome_) return;
        tween::MoveTo(holder, endPosition, {.time = kFlightSeconds, .ease = tween::Ease::OutQuad});
    });
    return chest;
}

void LootItemMono::OnClick() {
    // The flag also stops `oncomplete` from counting a chest that is tapped on its way home.
    if (std::exchange(isCollected_, true)) return;
    onstart();
    GetEntity().Destroy();
    if (PanelLootItem* panel = PanelLootItem::Show())
        panel->setup(WidgetLayer::GetWgtPosition(GetEntity().Position()), itemView_);
}

// The chest waits 1.5 s, flies for 0.5 s, and so is counted 2 s after the call.
void LootItemMono::AutoColect() {
    if (std::exchange(isFlyingHome_, true)) return;
    tween::Options shrink{.time = kFlightSeconds, .delay = kSecondsBeforeCollecting, .ease = tween::Ease::OutQuad};
    tween::Options fly = shrink;
    // On the first of the two, so that the flight sets out from the new position.
    shrink.onStart = [this] { onstart(); };
    fly.onComplete = [this] { oncomplete(); };
    tween::ScaleTo(GetEntity(), Vec3(0), std::move(shrink));
    tween::MoveTo(GetEntity(), BattleStage::Instance().finalPosition, std::move(fly));
}

void LootItemMono::onstart() {
    Entity* chest = GetEntity().FindDescendant(kChestName);
    if (!chest) return;
    // The entity has to move before the chest's own offset is cleared. In the other order the
    // chest's place would be lost, and without the clearing the chest would jump ahead by its
    // offset.
    GetEntity().SetPosition(chest->Position());
    chest->SetLocalPosition(Vec3(0));
}

void LootItemMono::oncomplete() {
    if (std::exchange(isCollected_, true)) return;
    GetEntity().Destroy(kSecondsAfterArriving);
    SignalSlot::ExcCollectDropItem();
}

}  // namespace tarvex::battle
