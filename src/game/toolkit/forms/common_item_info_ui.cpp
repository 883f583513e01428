/*
 * Shows one item's picture, name, count, price and texts in a popup with a confirming button, or
 * with two buttons when markup replaces the lore. The constructors settle which counts apply from
 * the player's data, the setters adjust wording and price, and showing copies all of it to the
 * layout. Scripts build popups through factories that load the layout at once, and reach the one
 * loaded last through a shared weak reference.
 */
#include "game/toolkit/forms/common_item_info_ui.h"

#include <algorithm>
#include <array>
#include <charconv>

#include "core/reflection/describe.h"
#include "core/util/singleton.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/props_tables.h"
#include "game/toolkit/forms/key_windows.h"
#include "game/toolkit/icons/item_icons.h"
#include "game/toolkit/icons/tip_cards.h"

namespace tarvex::ui {
namespace {

using data::PropsConfig;
using data::PropsItemData;

/// Items that stand for a value of the role. They cannot be sold.
constexpr std::array<std::string_view, 6> kRoleValues = {"rmby", "gold", "exp", "order", "pop", "sth"};

bool IsRoleValue(const std::string& id) {
    return std::ranges::find(kRoleValues, id) != kRoleValues.end();
}

bool IsCurrency(const std::string& id) {
    return id == "rmby" || id == "gold";
}

/// 0 when the scripts have no number for it.
int64_t AuctionMoney() {
    const Script extendData(data::CurrentRole().extendData);
    const std::string text = extendData ? ToText(extendData.Get("auctionMoney")) : "";
    int64_t amount = 0;
    // Parses only the leading number, so "12a" gives 12. An empty text, or a number too large for
    // 64 bits, leaves the amount at 0.
    std::from_chars(text.data(), text.data() + text.size(), amount);
    return amount;
}

int64_t CountToShow(const std::string& id, int64_t given) {
    if (id == "rmby") return data::CurrentRole().roleView->yuanbao;
    if (id == "gold") return data::CurrentRole().roleView->jinbi;
    // Must come before the test below, which also matches "sth" and would return the given number.
    if (id == "sth") return AuctionMoney();
    if (IsRoleValue(id)) return given;
    const Ref<PropsItemData> held = data::CurrentItems().GetItemByTemplateId(id);
    return held ? held->itemView->num : 0;
}

Weak<CommonItemInfoUI>& LoadedLast() {
    return Singleton<Weak<CommonItemInfoUI>>::Get();
}

/// Scripts may change the controls of a popup that they have yet to show.
Ref<CommonItemInfoUI> Loaded(Ref<CommonItemInfoUI> popup) {
    popup->Init();
    return popup;
}

}  // namespace

CommonItemInfoUI::CommonItemInfoUI(const Ref<PropsItemData>& item)
    : CommonItemInfoUI(item->propsConfig, item->itemView ? item->itemView->num : 0, true) {}

// The class declares the members in this order, so config_ is filled before its ItemID is read,
// and myNum_ before num_ copies it. With 5 given and 300 gold held, both counts become 300. With 5
// given for "exp" both are 5, while for an ordinary item myNum_ is the number held and num_ stays
// 5.
CommonItemInfoUI::CommonItemInfoUI(Ref<PropsConfig> config, int num, bool showPrice)
    : Form("common/ui_common_daojujianjie", kPopup | kDimmed | kClosesOnOutsideTap),
      config_(std::move(config)),
      myNum_(CountToShow(config_->ItemID, num)),
      num_(IsCurrency(config_->ItemID) ? myNum_ : num),
      showPrice_(showPrice) {}

void CommonItemInfoUI::SetButtonText(const std::string& text) {
    if (!text.empty()) btnText_ = text;
}

void CommonItemInfoUI::SetNumName(const std::string& caption) {
    numName_ = caption;
    // Overwrites the held count, which is not kept elsewhere. For the two currencies both numbers
    // are equal already.
    myNum_ = num_;
}

void CommonItemInfoUI::OnInit() {
    // Done on loading, before the popup is shown, so a script that has just built it finds it as
    // selfVxUI. The reference is weak and does not keep the popup alive.
    LoadedLast() = WeakTo(this);
    OnTap({"btn_queding", "btn_queding_2"}, [this] { Confirm(); });
    OnTap({"btn_guanbi", "btn_quxiao_2"}, [this] { Close(); });
    Get<UETextButton>("btn_queding")->setFocus(true);
}

void CommonItemInfoUI::OnShow() {
    Form::OnShow();
    ShowItem();
    if (!btnText_.empty()) SetText("btn_queding", btnText_);
    SetShown({"cav_2btn", "tbh_jianjie"}, richText_.has_value());
    SetShown({"btn_queding", "tbx_jianjie"}, !richText_);
    if (richText_) SetMarkup("tbh_jianjie", *richText_);
}

void CommonItemInfoUI::ShowItem() {
    Put("cav_tu", MakeRef<VxUIIcon88>())->SetItem(MakeRef<PropsItemData>(config_, nullptr));
    SetText("lbl_canpianming", config_->Name, QualityTextColor(config_->ColorId));
    if (numName_) SetText("lbl_yongyou01", *numName_);
    SetText("lbl_yongyou02", myNum_);
    SetText("lbl_chushoudanjia02", config_->Price);
    // A role value such as "gold" hides its price even when showPrice_ is true.
    SetShown({"lbl_chushoudanjia01", "lbl_chushoudanjia02", "img_jinbi"}, showPrice_ && !IsRoleValue(config_->ItemID));
    SetText("tbx_shuoming", config_->Desc);
    SetText("tbx_jianjie", config_->Joke);
}

void CommonItemInfoUI::Confirm() {
    // A copy, since the handler may close the popup.
    const Action func = func_;
    func ? func() : Close();
}

bool CommonItemInfoUI::OnKey(Key key) {
    if (key == Key::Space) Confirm();
    return key == Key::Space;
}

void CommonItemInfoUI::Dispose() {
    // Clearing the handler frees what it captured, which may be the last reference to this popup,
    // so one is held until the end.
    const auto keepAlive = Self();
    Form::Dispose();
    func_ = {};
}

void CommonItemInfoUI::Describe() {
    using T = CommonItemInfoUI;
    const auto selfVxUI = [] {
        const Ref<T> popup = LoadedLast().Lock();
        return popup && !popup->IsClosed() ? popup : nullptr;
    };
    const auto setSelfVxUI = [](const Ref<T>& popup) {
        LoadedLast() = popup;
        KeyWindows::SetNewest(popup);
    };
    Class<T, VxUIFormBase>("CommonItemInfoUI")
        .Factory([](const Ref<PropsItemData>& item) { return Loaded(MakeRef<T>(item)); })
        .Factory([](const Ref<PropsConfig>& config, int num, bool showPrice) {
            return Loaded(MakeRef<T>(config, num, showPrice));
        })
        .StaticProperty("selfVxUI", selfVxUI, setSelfVxUI)
        .Method("SetSureHandler", &T::SetSureHandler)
        .Method("SetButtonText", &T::SetButtonText)
        .Method("SetRichText", &T::SetRichText)
        .Method("SetShowPrice", &T::SetShowPrice)
        .Method("SetNumName", &T::SetNumName);
}

}  // namespace tarvex::ui
