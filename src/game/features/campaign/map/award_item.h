#pragma once

#include "game/toolkit/icons/quality_box.h"

namespace tarvex::data {
class DropItemInfo;
}

namespace tarvex::game {

/// One thing in a chapter's chest: its icon and its name. A tap opens its description.
class PvEAwardItem final : public ui::VxUIClickableQualityBox {
public:
    PvEAwardItem();

    void SetAward(const Ref<data::DropItemInfo>& award);
    /// Does nothing for an award that the tables lack.
    void ShowItemUI() const;

private:
    Ref<data::DropItemInfo> award_;
};

}  // namespace tarvex::game
