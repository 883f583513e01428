#pragma once

#include <vector>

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

/// The scripts' card of one piece of equipment, which a page opens over itself. Its flag "uiOpen" may be missing, or
/// come only when it has slid in or heard a key: until then it is open while it lies on the page. Frame thread only.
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
    bool OnKeyUp(engine::Key key);
    /// For the page's "equip_closeHandler". A card may report its end there early, or as late as it has slid out, when
    /// the next one is open; or twice, or never.
    void OnReport();

    /// The script's module and the card itself, which is the argument of the module's functions. Empty without one.
    Script module, card;

private:
    void Forget();

    Weak<DisplayNode> tree_;
    /// Those of closed cards that still slide out, the older ones perhaps for longer.
    std::vector<Weak<DisplayNode>> leaving_;
    /// From when it has first been true, or the card has heard a key.
    bool flagCounts_ = false;
    Lifetime watch_;
};

}  // namespace tarvex::ui
