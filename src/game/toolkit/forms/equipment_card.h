#pragma once

#include "game/toolkit/helpers/scripts.h"
#include "platform/engine/input/key.h"
#include "ui/core/display/display_node.h"

namespace tarvex::data {
class EquipsItemData;
class HeroData;
}  // namespace tarvex::data

namespace tarvex::ui {

class UICompment;

/// The scripts' card of one piece of equipment, which a page opens over itself. It says through the page's
/// "equip_closeHandler" that it has closed: as late as it has slid out, when the next one may be open. Its flag
/// "uiOpen" may be missing until it has heard a key. Frame thread only.
class EquipmentCard {
public:
    /// Without `slidesIn` it takes another's place. `wearer` may be null, and `slot` is then -1.
    void Open(DisplayNode& page, const Ref<UICompment>& formRoot, const Ref<data::HeroData>& wearer,
              const Ref<data::EquipsItemData>& piece, int slot, bool slidesIn);
    bool IsOpen() const;
    /// False when none was open.
    bool Close();
    /// False when there is none to take it.
    bool OnKeyUp(engine::Key key);
    /// For the "equip_closeHandler". `IsOpen` then tells whether that was the card which is shown.
    void OnReport();

    /// The script's module and the card itself, which is the argument of the module's functions. Empty without one.
    Script module, card;

private:
    Weak<DisplayNode> tree_;
    /// How many of those before it are still to report.
    int leaving_ = 0;
};

}  // namespace tarvex::ui
