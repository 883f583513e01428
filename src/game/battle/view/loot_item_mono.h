#pragma once

#include <vector>

#include "platform/engine/scene/entity.h"

namespace tarvex::protocol {
struct ItemView;
}

namespace tarvex::battle {

/// A chest that a dead enemy has dropped. It lies until it is tapped or the stage ends, and is counted once, when it
/// reaches the HUD. Frame thread only.
class LootItemMono final : public engine::Component {
public:
    using Item = Ref<protocol::ItemView>;

    /// The named root under which all of them lie.
    static constexpr const char* kRootName = "LootItem";
    /// The part of the model that takes taps.
    static constexpr const char* kChestName = "baoxiang";

    static void Describe();
    static LootItemMono& show(engine::Vec3 startPosition, engine::Vec3 endPosition, Item itemView);
    /// A chest for each item, in rows that stay on the field.
    static void Scatter(engine::Vec3 from, const std::vector<Item>& items);

    /// The chest goes at once, and its item flies to the HUD.
    void OnClick();
    /// After a moment the chest itself flies there.
    void AutoColect();

private:
    /// Puts the entity where the model's chest is.
    void onstart();
    void oncomplete();

    Item itemView_;
    bool isFlyingHome_ = false;
    bool isCollected_ = false;
};

}  // namespace tarvex::battle
