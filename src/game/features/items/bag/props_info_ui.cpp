/*
 * Shows one stack of the bag, sells it and slides out the list of its sources. Show stores the
 * stack in propsData_, which nearly everything else reads, so it has to follow the constructor.
 * Later changes of the stack come in through OnItemSaled, which redraws the popup or, at a count
 * of 0, asks CloseIfUsedUp. That one holds the popup while a request waits or a sub-window is
 * open, and the end of a sub-window asks again.
 */
#include "game/features/items/bag/props_info_ui.h"

#include "app/lua/tarvex_lua_engine.h"
#include "core/log/engine_log.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/clock.h"
#include "game/data/player/role_data.h"
#include "game/data/table_literal.h"
#include "game/features/items/bag/props_sell_ui.h"
#include "game/navigation/tutorial_steps.h"
#include "game/toolkit/controls/skinning.h"
#include "platform/lua/lua_values.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::game {
namespace {

using data::CurrentRole;
using data::PropsType;

/// How far the popup steps aside for the list of sources.
constexpr float kRoomForDetail = 210;
constexpr float kDetailGap = 16;

/// The list of where an item can be had, which slides out from behind the popup.
class PropsDetailUI final : public ui::SlidingPanel {
public:
    explicit PropsDetailUI(const data::PropsConfig& item)
        : SlidingPanel("beibao/ui_beibao_wupinxiangqing", kRestX, kHiddenEdge) {
        SetTouchPassHere(true);
        root->SetY(0);
        float top = 0;
        for (const std::string& source : Split(item.Produce, ',', EmptyPieces::Drop)) {
            const Controls row = Load("beibao/ui_beibao_wupinxiangqing_laiyuan001");
            row.SetText("lbl_laiyuan", source);
            row.Root()->SetY(top);
            // The height loses its fraction, so rows start at whole positions: at 30.6 the tops
            // are 0, 30 and 60.
            top += std::trunc(row.Root()->Height());
            Get("cav_laiyuan")->AddChild(row.Root());
        }
    }

private:
    static constexpr float kRestX = 140, kHiddenEdge = 240;
};

/// "2024.5.31 18:30". Throws for anything else.
DateTime ParseLimitTime(const std::string& text) {
    constexpr size_t kFields = 5;
    std::vector<int> fields;
    // Dots, blanks and colons all separate, so the sample above gives 2024, 5, 31, 18 and 30.
    // Fields past the fifth are ignored.
    for (const std::string& field : SplitAny(text, ". :")) fields.push_back(Parse<int>(field));
    if (fields.size() < kFields) throw FormatException("\"" + text + "\" is no date and time");
    return {fields[0], fields[1], fields[2], fields[3], fields[4]};
}

/// Throws when the properties do not say how long the item lasts.
std::string ValidityText(const data::TableLiteral& properties) {
    const std::string limitTime = properties.GetText("limitTime");
    if (limitTime.empty()) throw FormatException("The item has no limitTime");
    // Type 1 prints the text as it stands, so it need not be a date. Other types have to pass
    // ParseLimitTime.
    if (properties.GetText("limitType") == "1") return Msg(STATE, "state_useLife_1", limitTime);
    const auto days = std::chrono::duration_cast<std::chrono::days>(Clock::Now() - ParseLimitTime(limitTime));
    return days.count() < 1 ? Msg(STATE, "state_useLife_20") : Msg(STATE, "state_useLife_2", int64_t{days.count()});
}

// Decides only the button's caption; whether a tap opens a chest depends on the row's Property in
// useItem.
bool IsChest(PropsType kind) {
    using enum PropsType;
    return kind == PROPS_TYPE_CHESTS || kind == PROPS_TYPE_CHESTS_RANDOM || kind == PROPS_TYPE_SUPERBOX;
}

}  // namespace

// baseX_ centres the layout and is where the slides return to. lastExp_ starts at the present
// value, so that only later gains count.
PropsInfoUI::PropsInfoUI(Action handler)
    : FormPanelOn("beibao/ui_beibao_wupinxinxi"),
      handler_(std::move(handler)),
      baseX_((static_cast<float>(ui::UIStage::SCREEN_WIDTH) - root->Width()) / 2),
      lastExp_(CurrentRole().roleView->exp) {
    root->SetLocation(baseX_, 0);
    SetTouchPassHere(true);
    OnTap("btn_guanbi", [this] { Close(); });
    OnTap("btn_chushou", [this] { OnSellClick(); });
    // showPropsDetailUI is a switch, so the button is blocked once the list is out. The call that
    // puts the list away frees it again.
    OnTap("btn_xiangqing", [this] {
        showPropsDetailUI();
        SetUsable("btn_xiangqing", false);
    });
    Follow(&data::ItemData::itemChanged, [this](const Stack& entry) { OnItemSaled(entry); });
    Follow(&data::RoleData::OnExpChange, [this] { OnExpChange(); });
}

void PropsInfoUI::Show(const Stack& entry, bool smooth) {
    propsData_ = entry;
    initData();
    ShowButtons();
    if (IsStepDue(kItemUseStep) && entry->itemView->templateId == GuideUtil::GetGuideConstantsStr("exp_dan")) {
        ShowStepIfDue(kItemUseStep, "pve_guide_bag_item_click", root, kItemUseStep);
    }
    if (!smooth) return;
    // Starts with the layout's lower edge at the panel's parent's top: with Y() at 100 and a
    // height of 400 it is put at -500.
    root->SetY(-Y() - root->Height());
    ui::SlideTo(*root, {baseX_, 0});
}

void PropsInfoUI::Close() {
    if (!IsOpen()) return;
    // The base's Close may drop the last outside reference, and members are still used after it.
    const auto keepAlive = Self();
    FormPanelOn::Close();
    if (const auto detail = propsDetailUI_.As<ui::SlidingPanel>()) detail->Close(false);
    propsSellUI_.Close();
    // Emptied before the call, so a handler that comes back to Close cannot run twice.
    if (const Action handler = std::exchange(handler_, {})) handler();
}

// ---- What it shows ----

void PropsInfoUI::initData() {
    const data::PropsConfig& row = *propsData_->propsConfig;
    ShowStack(*this, propsData_);
    if (row.Price < 1) SetText("lbl_chushoudanjia01", " " + Msg(EQUIP, "equip_unsale"));
    SetShown({"lbl_chushoudanjia02", "img_jinbi"}, row.Price >= 1);
    SetText("tbx_shuoming", row.Desc);
    SetText("tbx_jianjie", row.Joke);
    ShowValidity();
}

void PropsInfoUI::ShowValidity() {
    // Hidden first, so that an item without properties, or with ones that cannot be read, shows no
    // validity.
    SetShown("cav_youxiaoqi", false);
    const std::string& text = propsData_->itemView->extendsProperty;
    if (text.empty()) return;
    // A bad text costs only this part of the popup. Entries already handed to the scripts stay set
    // if ValidityText throws.
    try {
        const auto properties = data::TableLiteral::Parse(text);
        // Scripts read them beside the role's own data.
        for (const auto& [key, value] : properties->Entries()) {
            CurrentRole().ExtendData()->Set(key, data::TableLiteral::ToLua(value, *app::TarvexLuaEngine::Lua()));
        }
        SetMarkup("tttte", ValidityText(*properties), ui::RichTextAnchor::taCENTER);
        SetShown("cav_youxiaoqi", true);
    } catch (const Exception& error) {
        EngineLog::Warning("No validity for " + propsData_->itemView->templateId + ": " + error.what());
    }
}

// A usable item gets the use button even if it is a fragment, an unusable fragment gets the same
// button for composing, and anything else gets the list of sources. Show calls it once per stack,
// unlike initData, which runs again as the count changes.
void PropsInfoUI::ShowButtons() {
    const auto kind = static_cast<PropsType>(propsData_->propsConfig->ItemTypeID);
    const bool usable = propsData_->propsConfig->IsUse == 1;
    const bool composes = !usable && kind == PropsType::PROPS_TYPE_FRAGMENT;
    if (usable && IsChest(kind)) SetText("btn_shiyong", Msg(EQUIP, "bag_chests_btn"));
    if (composes) SetText("btn_shiyong", Msg(EQUIP, "bag_merge_btn"));
    OnTap("btn_shiyong", [this, composes] { composes ? Compose() : useItem(); });
    SetShown("btn_shiyong", usable || composes);
    SetShown("btn_xiangqing", !usable && !composes);

    const std::string first = usable || composes ? "btn_shiyong" : "btn_xiangqing";
    Focus()
        .Add({{.name = first, .left = "btn_chushou", .right = "btn_chushou"},
              {.name = "btn_chushou", .left = first, .right = first}})
        .MoveTo(first);
}

void PropsInfoUI::OnItemSaled(const Stack& entry) {
    if (!entry || entry != propsData_) return;
    entry->itemView->num < 1 ? CloseIfUsedUp() : initData();
}

void PropsInfoUI::OnExpChange() {
    const protocol::RoleView& role = *CurrentRole().roleView;
    // The old value is swapped for the new one on both paths: from 500 to 620 the gain is 120.
    // Below the highest level the bubble shows the row's PropValue instead.
    const int64_t gain = role.exp - std::exchange(lastExp_, role.exp);
    if (role.level < MaxRoleLevel()) return ShowBubble(Msg(ROLE, "exp_get", propsData_->propsConfig->PropValue));
    if (gain >= 1) ShowBubble(Msg(ROLE, "exp_get", gain));
}

// ---- Sub-windows ----

void PropsInfoUI::OpenSubWindow(const ui::ChildWindow& window) {
    // The popup may have outlived its stack for the sake of this window, so the window's end
    // checks the count again.
    Adopt(window, [this] { CloseIfUsedUp(); });
}

void PropsInfoUI::CloseIfUsedUp() {
    if (propsData_->itemView->num < 1 && !usingItem_ && !HasOpenChild()) Close();
}

void PropsInfoUI::OnSellClick() {
    if (propsData_->propsConfig->IsSale != 1) return ui::Toast(EQUIP, "equip_unsale");
    if (propsSellUI_) return;
    // No tap gets here while a request waits, so one that has had no reply was refused.
    usingItem_ = false;
    const auto form = MakeRef<PropsSellUI>(propsData_);
    form->Show();
    OpenSubWindow(propsSellUI_ = form);
}

void PropsInfoUI::showPropsDetailUI() {
    if (propsDetailUI_) {
        propsDetailUI_.Close();
        SetUsable("btn_xiangqing", true);
        return ui::SlideTo(*root, {baseX_, 0});
    }
    const auto detail = MakeRef<PropsDetailUI>(*propsData_->propsConfig);
    detail->SetX(X() + root->Width() + kDetailGap);
    detail->SetY(Y());
    // The list takes the popup's own index, which moves the popup one up and keeps the list behind
    // it. This needs the parent.
    Parent()->AddChildAt(detail, Parent()->GetChildIndex(Self()));
    detail->Show(true);
    propsDetailUI_ = detail;
    ui::SlideTo(*root, {baseX_ - kRoomForDetail, 0});
}

// The first press puts the list away, the next one closes the popup.
void PropsInfoUI::OnEscape() {
    propsDetailUI_ ? showPropsDetailUI() : Close();
}

}  // namespace tarvex::game
