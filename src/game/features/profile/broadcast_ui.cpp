/*
 * Fetches the announcements and shows their titles in a scrolling list, with the rich text of the
 * chosen one beside it. Show asks the server, and only its answer fills activities_ and brings the
 * form up; OnShow then lays out the titles and opens the first. Taps and keys meet in SelectTitle,
 * which redraws the two titles concerned and changes the text. Opening an unread announcement also
 * reports it to the server as read.
 */
#include "game/features/profile/broadcast_ui.h"

#include <algorithm>

#include "app/sound/music_mgr.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/text/strings.h"
#include "core/util/numbers.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/services/role_session.h"
#include "game/toolkit/controls/chat_rich_text_label.h"
#include "game/toolkit/controls/layout_extensions.h"
#include "game/toolkit/controls/scroll_bars.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/helpers/ui_utils.h"
#include "game/toolkit/lists/cell_pool.h"

namespace tarvex::game {
namespace {

using namespace ui;
using protocol::ActivityAnnounceView;

constexpr const char* kTitles = "scl_biaotihuadong";
constexpr const char* kContent = "scl_neironghuadong";

/// The server doubles the braces of its texts. A single one is shown as it is, rather than failing the text.
Ref<AttributedString> RichTextOf(const std::string& content) {
    // The text goes in as an argument and not as part of the pattern, so braces left in it are not
    // taken for placeholders: "{{0}}" becomes "{0}" and is shown like that.
    const std::array<FormatArg, 1> text = {ReplaceAll(ReplaceAll(content, "{{", "{"), "}}", "}")};
    return UIUtils::FormatHtmlText("<font size='24' face='Helvetica' color='ffffffff'>{0}</font>", text, true);
}

}  // namespace

// A pooled title. Build clones the template once, and setData fills the clone again for each
// announcement the cell comes to show. Its toggle is disabled and only displays a state; the form
// puts the tap handler on the root that Build returns.
class ActivityTitleCell final : public CellNode {
public:
    static constexpr int ACTIVITY_TYPE_II = 2;

    /// A recycled cell has its controls already.
    bool IsBuilt() const { return controls_.Root() != nullptr; }
    const Ref<UICompment>& Build(const Ref<UICompment>& pattern) {
        controls_ = Controls(VxUIExt::CloneUICompment(pattern));
        controls_.Root()->SetY(0);
        AddChild(controls_.Root());
        Toggle().SetEnable(false);
        return controls_.Root();
    }

    void setData(const ActivityAnnounceView& activity, bool selected) {
        controls_.SetText("tbn_gganniu", activity.firstTitle);
        controls_.SetPicture("img_new", "/main/", activity.type == ACTIVITY_TYPE_II ? "main_new002" : "main_new001");
        controls_.SetShown("img_new", !activity.read);
        Toggle().SetIsSelect(selected);
    }
    UIToggleButton& Toggle() const { return *controls_.Get<UIToggleButton>("tbn_gganniu"); }

private:
    Controls controls_;
};

void BroadcastUI::Describe() {
    Class<BroadcastUI, VxUIFormBase>("BroadcastUI");
}

BroadcastUI::BroadcastUI() : Form("main/ui_main_gonggao_tongyong", kPopup | kAtOnce) {}

void BroadcastUI::Show() {
    const engine::Handle<ScreenView> screen = ScreenViewMgr::Instance().currentView();
    // The callback holds a reference, so the board outlives the wait. The answer is stored in the
    // role's data even when the board no longer comes up. Form::Show is named in full because a
    // plain Show would send the request again.
    rpc::RoleSession::getActivityAnnounce([self = RefTo(this), screen](const auto& activities) {
        data::CurrentRole().roleView->activities = activities;
        if (self->IsClosed() || !screen || screen.Get() != ScreenViewMgr::Instance().currentView()) return;
        self->activities_.assign(activities.begin(), activities.end());
        self->Form::Show();
        if (self->onShown) self->onShown(self);
    });
}

void BroadcastUI::OnInit() {
    OnTap({"btn_guanbi", "btn_fanhui"}, [this] { Close(false); });
    Put("cav_neirongdi", Controls::Load("main/ui_main_gonggaoneirong").Root())->SetLocation(0, 0);
    titleTemplate_ = Get("cav_ggbt");
    // Taken out of the tree but not disposed, as each new cell clones it and OnShow reads its
    // height. Outside the tree nothing else disposes of it, so OnDispose does.
    titleTemplate_->RemoveFromParent(false);

    const auto titles = Get<UIScrollPan>(kTitles);
    cellPool_ = MakeRef<CellPool>(titles);
    titles->OnChildEnterBounds.Add([this](int, int index, Ref<DisplayNode>& cell) { cell = OnEnterTitleCell(index); });
    Follow(titles->OnStop, [this] { UpdateScrollArrow(); });

    const auto content = VxUIExt::GetUICustom<UEScrollPanEx>(root, kContent);
    VxUIExt::GetUICustom<ScrollBar>(root, "cav_bianxian")->Initialize(content, nullptr);
    // Stays hidden: ShowText only reads the width of its text layer.
    SetShown("tbh_ggnr", false);
}

void BroadcastUI::OnShow() {
    Form::OnShow();
    data::GameDataManager::Instance().SetUserData("Marks.Announce", false);
    selectedIndex_ = 0;
    const auto titles = Get<UIScrollPan>(kTitles);
    titles->ClearGrid(false);
    titles->Initialize(titles->Width(), titleTemplate_->Height(), Count(activities_), 1);
    if (!activities_.empty()) ShowActivityContent(0);
    UpdateScrollArrow();
}

void BroadcastUI::OnDispose() {
    Form::OnDispose();
    if (titleTemplate_) titleTemplate_->Dispose();
    if (cellPool_) cellPool_->Dispose();
}

// ---- The titles ----

Ref<DisplayNode> BroadcastUI::OnEnterTitleCell(int index) {
    const auto cell = cellPool_->Get<ActivityTitleCell>(index);
    if (!cell->IsBuilt()) {
        // The controls die with their cell, so their handlers may hold it plainly.
        const Ref<UICompment> face = cell->Build(titleTemplate_);
        // The index is read at the time of the tap. A recycled cell keeps this handler but stands
        // for another announcement, so a captured number would go stale.
        OnTap(face, [this, title = cell.get()] { SelectTitle(title->index); });
        // A title looks selected while it is pressed. On release it falls back to whether it is
        // the chosen one.
        WatchPress(*face, WhileOpen([this, title = cell.get()](bool pressed) {
            title->Toggle().SetIsSelect(pressed || title->index == selectedIndex_);
        }));
    }
    cell->setData(*At(activities_, index), index == selectedIndex_);
    return cell;
}

Ref<ActivityTitleCell> BroadcastUI::CellAt(int index) const {
    return As<ActivityTitleCell>(cellPool_->GetCellAt(index));
}

void BroadcastUI::RedrawTitle(int index) {
    if (const auto cell = CellAt(index)) cell->setData(*At(activities_, index), index == selectedIndex_);
}

void BroadcastUI::UpdateScrollArrow() {
    using enum UIScrollBase::ScrollPosition;
    const auto titles = Get<UIScrollPan>(kTitles);
    // Titles that fit without scrolling count as eNone, which hides both arrows; eMiddle shows
    // both.
    const auto moreLies = titles->ContentHeight() > titles->Height() ? titles->GetScrollPosition() : eNone;
    SetShown("img_shang", moreLies == eTop || moreLies == eMiddle);
    SetShown("img_xia", moreLies == eBottom || moreLies == eMiddle);
}

void BroadcastUI::SelectTitle(int index) {
    app::MusicMgr::Instance().PlayUIEffectMusic("ui_anniu", app::ObjectPoolType::CONSTANT);
    // The new index is stored before the redraws, because RedrawTitle compares with
    // selectedIndex_: the old title then loses its mark. Choosing the same title again redraws it
    // but does not build its text anew.
    const int old = std::exchange(selectedIndex_, index);
    RedrawTitle(old);
    RedrawTitle(index);
    if (index != old) ShowActivityContent(index);
}

bool BroadcastUI::OnKey(Key key) {
    if (key != Key::Up && key != Key::Down) return false;
    const int next = currentSelect_ + (key == Key::Down ? 1 : -1);
    // At either end the key is used up without effect: with 5 titles, down from 4 would give 5.
    if (next < 0 || next >= Count(activities_)) return true;
    currentSelect_ = next;
    if (!CellAt(next)) Get<UIScrollPan>(kTitles)->ShowAt(0, next, true);
    SelectTitle(next);
    return true;
}

// ---- The text ----

void BroadcastUI::ShowActivityContent(int index) {
    const Ref<ActivityAnnounceView> activity = At(activities_, index);
    SetText("lbl_biaoti", activity->secondTitle);
    ShowText(activity->content);
    if (!activity->read) ReportRead(index);
}

void BroadcastUI::ReportRead(int index) {
    const Ref<ActivityAnnounceView> activity = At(activities_, index);
    // Holds the announcement itself and not the form. Once it is marked as read, the redraw takes
    // the "img_new" picture off its title.
    const auto mark = [activity](bool read) { activity->read = read; };
    rpc::RoleSession::readActivityAnnounce(activity->id, OnReply(mark, [this, index] { RedrawTitle(index); }));
}

void BroadcastUI::ShowText(const std::string& markup) {
    const auto pane = Get<UIScrollPan>(kContent);
    if (text_) text_->RemoveFromParent(true);

    text_ = MakeRef<ChatRichTextLabel>();
    RichTextLayer& layer = *text_->RichTextLayer();
    // The order matters: the width decides where lines break, so it is set before the text, and
    // the height is read only after both.
    layer.SetWidth(Get<UITextBoxBase>("tbh_ggnr")->RichTextLayer()->Width());
    layer.SetString(RichTextOf(markup));
    text_->SetBounds(MakeRef<Rectangle2D>(pane->Width(), layer.ContentHeight()));
    OnTap(text_, [this] { CatchAndLog("An announcement's link", [this] { FollowLink(); }); });
    pane->AddChild(text_);
    // The whole text is the single cell of a 1 by 1 grid. The minimum of 1 keeps that cell from
    // having no height when the text is empty.
    pane->Initialize(pane->Width(), std::max(layer.ContentHeight(), 1.0f), 1, 1);
}

void BroadcastUI::FollowLink() {
    const std::string link = text_->ClickedLink();
    // The tap handler covers the whole label, so a tap beside any link arrives here with an empty
    // string. One particular link closes the board; the others go to the script that does the
    // jump.
    if (link.empty()) return;
    if (link == Msg(HERO, "MainMemu")) return Close();
    Script::Module("script.common.NoticeJumpTo").Call("JumpTo", link);
}

}  // namespace tarvex::game
