/*
 * Offers two sound switches and a grid of reminders, and passes each change to SettingData at
 * once. AddStop numbers the switches in the order of its calls and links them as a grid of two
 * columns, so the sounds have to be bound before the reminders for the keys to follow that order.
 */
#include "game/features/profile/player_setting_ui.h"

#include "core/log/debuger.h"
#include "core/util/numbers.h"
#include "game/data/setting_data.h"
#include "game/data/tables/notify_tables.h"
#include "game/toolkit/icons/list_entries.h"
#include "game/toolkit/lists/grids.h"
#include "ui/core/editor/elements.h"

namespace tarvex::game {
namespace {

using namespace ui;
using data::SettingData;
using Reminder = Ref<data::NotifyConfig>;

constexpr int kColumns = 2;
constexpr float kListShift = -5;

/// The layouts give a switch the look of being on as its disabled skin, which does not keep touches away.
void ShowSwitch(UETextButton& button, bool on) {
    button.SetSelectNoChange(true);
    // Disable() therefore reads back as "on", which BindSound relies on.
    button.SetDisable(on);
}

class SettingItemUI final : public LayoutEntry {
public:
    SettingItemUI() : LayoutEntry(LayoutPath("main/ui_main_xitongshezhi003")) {}

    Ref<UETextButton> ClickNode() const { return Controls(root_).Get<UETextButton>("tbn_anniu"); }
    void SetSetting(const data::NotifyConfig& reminder) {
        ShowSwitch(*ClickNode(), reminder.IsOpen);
        Controls(root_).SetText("lbl_gongneng", reminder.Name);
    }
};

class SettingAdapter final : public VxUICollectionAdapter<Reminder> {
public:
    Ref<DisplayNode> CreateItem() override { return MakeRef<SettingItemUI>(); }
    // Makes the switch the target of a tap, not the whole row.
    Ref<DisplayNode> GetClickableNode(const Ref<DisplayNode>& item) override {
        return Cast<SettingItemUI>(item)->ClickNode();
    }
    void ParseData(const Ref<DisplayNode>& item, const Reminder& reminder, int) override {
        Cast<SettingItemUI>(item)->SetSetting(*reminder);
    }
};

void Flip(const Ref<DisplayNode>& row, const Reminder& reminder, int /*index*/) {
    // Changes the object that the reference shares, then saves it and redraws the row from it, so
    // all three agree.
    reminder->IsOpen = !reminder->IsOpen;
    SettingData::Instance().UpdateConfig(*reminder);
    Cast<SettingItemUI>(row)->SetSetting(*reminder);
}

}  // namespace

PlayerSettingUI::PlayerSettingUI() : Form("main/ui_main_xitongshezhi001", kPopup | kDimmed | kClosesOnOutsideTap) {}

void PlayerSettingUI::OnInit() {
    OnTap("btn_guanbi", [this] { Close(); });
    const SettingData& settings = SettingData::Instance();
    BindSound("tbn_anniu1", settings.BackgroundSound(), [](bool on) {
        Debuger::Log(Msg(STATE, "state_543") + (on ? "False" : "True"));
        SettingData::Instance().SetBackgroundSound(on);
    });
    BindSound("tbn_anniu2", settings.GameSound(), [](bool on) { SettingData::Instance().SetGameSound(on); });
    BindReminders();
    // "0" is the name AddStop gave to the first sound switch, so the stops must exist by now.
    Focus().MoveTo("0");
}

void PlayerSettingUI::BindSound(std::string_view button, bool on, std::function<void(bool)> save) {
    const auto control = Get<UETextButton>(button);
    ShowSwitch(*control, on);
    OnTap(control, [face = control.get(), save = std::move(save)] {
        // The button itself keeps the state. If it starts as on, the first tap turns the look off
        // and calls save(false).
        ShowSwitch(*face, !face->Disable());
        save(face->Disable());
    });
    AddStop(control);
}

void PlayerSettingUI::BindReminders() {
    const auto grid = MakeRef<VxUIVScrollGrid<Reminder>>();
    grid->SetColumnNum(kColumns);
    grid->ItemPaddingX = kListShift;
    grid->OnItemClick.Add(Flip);
    grid->Init(SettingData::Instance().GetSettings(), MakeRef<SettingAdapter>(), Get("scl_gundongdi"));
    // The sounds took stops 0 and 1, so reminder i becomes stop i + 2. Its focus action holds the
    // grid, which it needs to bring the entry into view.
    for (int i = 0; i < Count(grid->GetAll()); ++i)
        AddStop(Cast<SettingItemUI>(grid->getTargetNode(i))->ClickNode(), [grid, i] { grid->ShowAtSclTarget(i); });
}

void PlayerSettingUI::AddStop(const Ref<UETextButton>& button, Action onFocus) {
    const int id = stops_++;
    const std::string name = std::to_string(id);
    const auto highlight = [button, onFocus = std::move(onFocus)](bool focused) {
        // Runs only when the focus arrives, and may be empty, as it is for a stop that needs no
        // scrolling.
        if (focused && onFocus) onFocus();
        button->setFocus(focused);
    };
    Focus().Add({{.name = name, .highlight = highlight, .press = [button] { button->OnTouchClick(button); }}});
    // Stop 3 joins stop 2 in a row, as 3 % 2 is 1, and the next line puts it below stop 1. Stop 4
    // begins a new row and is linked only to stop 2 above it.
    if (id % kColumns != 0) Focus().Row({std::to_string(id - 1), name});
    if (id >= kColumns) Focus().Column({std::to_string(id - kColumns), name});
}

}  // namespace tarvex::game
