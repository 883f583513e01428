/*
 * Draws the head of the item popup and the sell form, and lets the player choose how many to sell.
 * Buttons, arrow keys and pushed changes of the stock all lead to SetSellCount, which keeps the
 * number, its price and the two step buttons in agreement. Holding a button or key only sets
 * heldStep_, and Update turns that into repeated steps.
 */
#include "game/features/items/bag/props_sell_ui.h"

#include <algorithm>

#include "game/session/services/item_session.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/resting_button.h"
#include "game/toolkit/icons/item_icons.h"
#include "game/toolkit/icons/tip_cards.h"

namespace tarvex::game {
namespace {

constexpr float kIconScale = 0.9f;
constexpr int kFramesBeforeRepeat = 15;

int StepOf(engine::Key key) {
    return key == engine::Key::Right ? 1 : key == engine::Key::Left ? -1 : 0;
}

}  // namespace

void ShowStack(const ui::Controls& controls, const Stack& stack) {
    const data::PropsConfig& row = *stack->propsConfig;
    const auto icon = controls.Put("cav_wupin", MakeRef<ui::VxUIIcon88>());
    ui::ScaleEvenly(*icon, kIconScale);
    icon->SetItem(stack);
    icon->SetHeadQualityImg(row.ColorId, 0, 0);
    controls.SetText("lbl_wupinming", row.Name, ui::QualityTextColor(row.ColorId));
    controls.SetText("lbl_yongyou02", stack->itemView->num);
    controls.SetText("lbl_chushoudanjia02", row.Price);
}

PropsSellUI::PropsSellUI(Stack entry)
    : Form("beibao/ui_beibao_wupinchushou", kPopup | kDimmed | kClosesOnOutsideTap), propsData_(std::move(entry)) {}

void PropsSellUI::OnInit() {
    OnTap("btn_guanbi", [this] { Close(); });
    OnTap("btn_max", [this] { SetSellCount(kMaxValue); });
    BindStep("btn_jia", 1);
    BindStep("btn_jian", -1);
    OnTap("btn_queren", [this] { Sell(); });
    Focus().Row({"btn_queren"}).MoveTo("btn_queren");
    Follow(&data::ItemData::itemChanged, [this] { propsData_->itemView->num < 1 ? Close() : InitData(); });
    InitData();
}

void PropsSellUI::Sell() {
    const auto showRest = [this] {
        InitData();
        ui::LetRest(Get("btn_queren"));
    };
    rpc::ItemSession::sale(propsData_->itemView->id, sellCount_, WhileOpen(showRest), {});
}

void PropsSellUI::BindStep(std::string_view button, int step) {
    OnTap(button, [this, step] { SetSellCount(sellCount_ + step); });
    OnPress(button, [this, step](bool pressed) { heldStep_ = pressed ? step : 0; });
}

void PropsSellUI::InitData() {
    ShowStack(*this, propsData_);
    SetText("lbl_yongyou", propsData_->itemView->num);
    // sellCount_ starts at kMaxValue, so the first call picks the whole stack up to that limit.
    // Later calls lower the choice if the stack has shrunk.
    SetSellCount(sellCount_);
}

void PropsSellUI::SetSellCount(int count) {
    // An empty stack counts as 1 here, because the next clamp needs an upper bound that is not
    // below 1.
    const int most = std::clamp(propsData_->itemView->num, 1, kMaxValue);
    sellCount_ = std::clamp(count, 1, most);
    // A step past either end stops the repeat.
    if (count != sellCount_) heldStep_ = 0;
    SetText("lbl_maichu", sellCount_);
    // Widened before multiplying: 300000 times 9999 is 2999700000, more than a 32-bit int holds.
    SetText("lbl_huode02", int64_t{propsData_->propsConfig->Price} * sellCount_);
    SetUsable("btn_jia", sellCount_ < most);
    SetUsable("btn_jian", sellCount_ > 1);
}

void PropsSellUI::Update(float deltaTime) {
    Form::Update(deltaTime);
    heldFrames_ = heldStep_ != 0 && IsOpen() ? heldFrames_ + 1 : 0;
    // The first repeat comes in frame 16, then one in every second frame.
    if (heldFrames_ >= kFramesBeforeRepeat && heldFrames_ % 2 == 0) SetSellCount(sellCount_ + heldStep_);
}

void PropsSellUI::OnKeyDown(Key keyNum) {
    heldStep_ = StepOf(keyNum);
}

// Ends the repeat that OnKeyDown began and makes one step of its own. The result is true only for
// the two arrows.
bool PropsSellUI::OnKey(Key key) {
    heldStep_ = 0;
    if (StepOf(key) != 0) SetSellCount(sellCount_ + StepOf(key));
    return StepOf(key) != 0;
}

}  // namespace tarvex::game
