// What the item popup's main button does.

#include "game/features/heroes/heroes.h"
#include "game/features/items/bag/props_info_ui.h"
#include "game/features/items/bag/props_use_chests_ui.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/services/item_session.h"

namespace tarvex::game {
namespace {

// A tick that finds the last request still waiting is skipped, so slow replies lengthen the
// interval.
constexpr float kAutoUseSeconds = 0.2f;

/// Leads to the scripts' screen for composing, on the tab that has this kind of thing.
void GoToCompose(int tab, const std::string& select, const std::string& templateId, int screenArgument) {
    const auto pillage = ui::Script::Global("DataManager.pillage");
    pillage.Set("currTabIndex", tab);
    pillage.CallMethod(select, templateId);
    ScreenViewMgr::Instance().NavToWithArgs("StatePillage", {screenArgument});
}

}  // namespace

// Property decides before the kind: a chest or an exp_general item opens a window of its own, and
// a super box goes to the scripts unless its Property is exp or act. Everything else is used at
// once, one piece per request.
void PropsInfoUI::useItem() {
    const data::PropsConfig& row = *propsData_->propsConfig;
    if (row.Property == "Chest") return OpenChest();
    if (row.Property == "exp_general") return OpenSubWindow(OpenPillPicker(propsData_));
    const bool isSuperBox = row.ItemTypeID == static_cast<int>(data::PropsType::PROPS_TYPE_SUPERBOX);
    if (!isSuperBox || row.Property == "exp" || row.Property == "act") return SendUse();
    OpenSubWindow(ui::Script::Module("script.State.StateSuperBox.StateSuperBox").CallOnNew("InitWithProp", row.ItemID));
}

// The count is read before sending. With 1 left, a push of 0 that comes first leaves the popup
// open because usingItem_ is set, and the reply then closes it.
void PropsInfoUI::SendUse() {
    usingItem_ = true;
    // The push with the new count may come before or after the reply.
    const bool isLast = propsData_->itemView->num <= 1;
    rpc::ItemSession::useItem(propsData_->itemView->id, 1, "", WhileOpen([this, isLast] {
                                  usingItem_ = false;
                                  if (isLast) Close();
                              }));
}

void PropsInfoUI::UseItemAutoStart() {
    const auto useNext = [this] {
        if (!usingItem_ && propsData_->itemView->num >= 1) SendUse();
    };
    useNext();
    Every(kAutoUseSeconds, useNext);
}

void PropsInfoUI::OpenChest() {
    usingItem_ = true;
    // usingItem_ ends as the contents window takes over: the popup stays until that closes, then
    // goes if no chest is left.
    const auto adopt = WhileOpen([this](const Ref<PropsUseChestsUI>& contents) {
        usingItem_ = false;
        OpenSubWindow(contents);
    });
    // The player sees what the chest held even if the popup has been closed meanwhile.
    rpc::ItemSession::useChestItem(propsData_->itemView->id, 1, [adopt](const PropsUseChestsUI::Items& items) {
        PlayInterfaceSound("ui_chouka001");
        const auto contents = MakeRef<PropsUseChestsUI>(items);
        contents->Show();
        adopt(contents);
    });
}

void PropsInfoUI::Compose() {
    constexpr int kEquipmentTab = 1, kBuffTab = 2, kEquipmentArgument = 1, kBuffArgument = 5;
    const std::string& fragment = propsData_->propsConfig->ItemID;
    // Cuts at the last dash, so "a-b-3" gives "a-b". An id without a dash stays whole, as rfind
    // then returns npos.
    const std::string whole = fragment.substr(0, fragment.rfind('-'));
    const auto made = data::DropItemInfo::Find(whole);
    // An unknown id and a thing of any other type both end in the toast.
    if (made && made->ItemType == protocol::ItemType::EquipItemType) {
        GoToCompose(kEquipmentTab, "SetSelectedItemID", whole, kEquipmentArgument);
    } else if (made && made->ItemType == protocol::ItemType::FormationBuffItemType) {
        GoToCompose(kBuffTab, "SetSelectedFormationBuffID", whole, kBuffArgument);
    } else {
        ui::Toast(STATE, "state_459");
    }
}

}  // namespace tarvex::game
