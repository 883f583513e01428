#pragma once

#include "game/toolkit/helpers/lifetime.h"
#include "game/toolkit/helpers/scripts.h"
#include "platform/engine/input/key.h"
#include "ui/core/display/display_node.h"

namespace tarvex::data {
class EquipsItemData;
class HeroData;
}  // namespace tarvex::data

namespace tarvex::ui {

class UICompment;

/// The scripts' card of one piece of equipment, which a page opens over itself. Its flag "uiOpen" may be missing until
/// it has heard a key: it is then open for as long as it lies on the page. What it reports through the page's
/// "equip_closeHandler" may come late, when the next one is open, or never. Frame thread only.
class EquipmentCard {
public:
    using Action = std::function<void()>;

    /// Without `slidesIn` it takes another's place. `wearer` may be null, and `slot` is then -1. `onClosed` runs within
    /// a frame of its closing or failing to open, unless another has taken its place.
    void Open(DisplayNode& page, const Ref<UICompment>& formRoot, const Ref<data::HeroData>& wearer,
              const Ref<data::EquipsItemData>& piece, int slot, bool slidesIn, const Action& onClosed);
    bool IsOpen() const;
    /// False when none was open.
    bool Close();
    /// False when there is none to take it.
    bool OnKeyUp(engine::Key key) const;

    /// The script's module and the card itself, which is the argument of the module's functions. Empty without one.
    Script module, card;

private:
    Weak<DisplayNode> tree_;
    Lifetime watch_;
};

}  // namespace tarvex::ui
