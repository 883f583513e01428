#pragma once

#include "game/features/items/common.h"
#include "game/features/items/shelf_form.h"

namespace tarvex::game {

class PropsInfoUI;

/// The bag: every item that is no equipment, by kind. A tap on one opens its popup, and what the player gains
/// meanwhile is announced.
class BagViewUI final : public ShelfForm {
public:
    BagViewUI() : ShelfForm("beibao/ui_beibao_beibao") {}

private:
    void OnInit() override;
    void OnShow() override;

    int ListEntries(int tab) override;
    Ref<ShelfCell> CellFor(ui::CellPool& pool, int index) override;
    void OpenEntry(int index) override;
    bool CloseEntry() override;
    void OnListed() override;

    void AnnounceGains();
    void OfferGoldExchange();
    void updateTitle();
    void showFullTip();
    void initGuide();

    std::vector<Stack> propsListDisplay_;
    Weak<PropsInfoUI> propsInfoUI_;
    int64_t lastJinbi_ = 0, lastYuanbao_ = 0;
};

}  // namespace tarvex::game
