/*
 * Lets the player choose a portrait or a frame for it from a scrolling list. Each derived form
 * gathers its choices from the tables, sorts them and passes them to List, which has MakeRow build
 * a row when it comes into view and the derived Dress finish it. A tap or the space key goes
 * through Use to Choose, which sends the request. The change is applied and the popup closed
 * through the handler that Agreement builds.
 */
#include "game/features/profile/head_pickers.h"

#include <algorithm>

#include "app/assets/loader_utils.h"
#include "app/sound/music_mgr.h"
#include "core/text/number_text.h"
#include "core/util/numbers.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/role_tables.h"
#include "game/session/services/role_session.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/player/player_utils.h"
#include "ui/core/editor/elements.h"
#include "ui/core/graphics/image.h"

namespace tarvex::game {
namespace {

using namespace ui;

constexpr const char* kFolder = "/icons/role/head/";
constexpr const char* kList = "scl_huadongdi";
constexpr const char* kUse = "btn_shiyong";
constexpr const char* kLocked = "btn_noshiyong";
constexpr float kRowWidth = 420, kRowHeight = 90;
/// How many rows stay in view above the one that the keys have come to.
constexpr int kRowsAbove = 2;

data::RoleConfigManager& Tables() {
    return *data::GameConfigManager::Instance().roleConfig;
}

const protocol::RoleView& Role() {
    return *data::CurrentRole().roleView;
}

// The role keeps portrait and frame in a single string, which SplitHead takes apart: the portrait
// is the first half, the frame the second.
std::string HeadInUse() {
    return data::RoleData::SplitHead(Role().headImg).first;
}

std::string FrameInUse() {
    return data::RoleData::SplitHead(Role().headImg).second;
}

Ref<Image> PictureNamed(const std::string& name) {
    // An empty name means no picture. ShowImage hides the control when it gets the resulting null.
    return name.empty() ? nullptr : app::LoaderUtils::LoadImage(kFolder, name);
}

/// Without an image, the control is hidden.
void ShowImage(const Controls& controls, Controls::Name name, const Ref<Image>& image) {
    if (image) PutImage(controls.Get(name), image);
    controls.SetShown(name, image != nullptr);
}

/// The border of the lord's VIP level, and the trimming over it.
void ShowVipBorder(const Controls& controls, Controls::Name border, Controls::Name trimming) {
    ShowImage(controls, border, PlayerUtils::RoleHeadBorder(Role().vip));
    ShowImage(controls, trimming, Script::Global("_G").Call("GetHeroQualityImg", int{Role().vip}).As<Ref<Image>>());
}

bool Holds(const std::vector<std::string>& names, const std::string& name) {
    return std::ranges::count(names, name) > 0;
}

}  // namespace

HeadPicker::HeadPicker() : Form("main/ui_main_shezhitouxiang", kPopup | kDimmed | kClosesOnOutsideTap) {}

void HeadPicker::List(std::vector<Choice> choices) {
    choices_ = std::move(choices);
    root->SetTouchPassHere(true);
    OnTap("btn_guanbi", [this] { Close(); });
    OnTap("btn_bendi", [] { Toast(STATE, "state_540"); });
    OnTap("btn_paizhao", [] { Toast(STATE, "state_541"); });

    const auto pane = Get<UIScrollPan>(kList);
    // Attached after choices_ is filled and before Initialize, because MakeRow reads choices_ for
    // the rows that come into view. There is no pool: a row is disposed of when it leaves and
    // built anew when it returns.
    pane->OnChildEnterBounds.Add([this](int, int index, Ref<DisplayNode>& row) { row = MakeRow(index); });
    pane->OnChildExitBounds.Add([](int, int, const Ref<DisplayNode>& row) { row->Dispose(); });
    pane->Initialize(kRowWidth, kRowHeight, Count(choices_), 1);
}

Ref<DisplayNode> HeadPicker::MakeRow(int index) {
    const Choice& choice = At(choices_, index);
    const Controls row = Controls::Load("main/ui_main_touxiangshuoming");
    row.SetMarkup("tbh_shuoming", choice.description);
    row.SetShown(kUse, choice.owned);
    row.SetShown(kLocked, !choice.owned);
    row.SetText(kUse, Msg(STATE, "state_Use"));
    row.OnTap(kUse, WhileOpen([this, index] { Use(index); }));
    // A new row has no memory of the focus, so it is set here from currentSelect_.
    Highlight(row, index, index == currentSelect_);

    const Controls head = Controls::Load("common/ui_common_zhugong6464");
    for (const char* badge : {"img_zg6464djdi", "lbl_zg6464dj"}) {
        if (const auto part = head.Find(badge)) part->SetVisible(false);
    }
    row.Get("img_touxiang")->AddChild(head.Root());
    // Comes last, so that the derived form can override what was set above, as the frames do with
    // the button's text.
    Dress(choice, row, head);
    return row.Root();
}

void HeadPicker::Use(int index) {
    // The space key needs both checks: the list may be empty, and the focus can rest on a choice
    // the player does not own.
    if (index >= Count(choices_) || !choices_[index].owned) return;
    app::MusicMgr::Instance().PlayUIEffectMusic("ui_anniu");
    Choose(choices_[index]);
}

HeadPicker::Action HeadPicker::Agreement(std::optional<std::string> head, std::optional<std::string> frame) {
    // Takes copies of the values and of the opener's handler, so this part does not depend on the
    // picker; only the closing below uses the form. A nullopt stands for the half that this choice
    // does not change.
    const auto change = [head, frame, tellOpener = setHeadHandler] {
        PlayerUtils::SetMineHeadImgBorder(head, frame);
        if (tellOpener) tellOpener();
    };
    return OnReply(change, [this] { Close(); });
}

void HeadPicker::OnClose() {
    Form::OnClose();
    // Emptied before the call, so the handler runs at most once even if it leads to another close.
    if (const Action handler = std::exchange(closeHandler, {})) handler();
}

// ---- Keys ----

bool HeadPicker::OnKey(Key key) {
    if (key == Key::Down) MoveFocus(1);
    if (key == Key::Up) MoveFocus(-1);
    if (key == Key::Space) Use(currentSelect_);
    return key != Key::Escape;
}

void HeadPicker::Highlight(const Controls& row, int index, bool focused) const {
    // A row that is out of view has no controls.
    if (row.Root()) row.Get<UETextButton>(choices_[index].owned ? kUse : kLocked)->setFocus(focused);
}

void HeadPicker::MoveFocus(int by) {
    const int next = currentSelect_ + by;
    if (next < 0 || next >= Count(choices_)) return;
    const auto pane = Get<UIScrollPan>(kList);
    // The exchange yields the old index while storing the new one, so the loop first takes the
    // focus from the old row and then gives it to the new. Going from 0 to 1 visits 0, then 1.
    for (const int index : {std::exchange(currentSelect_, next), next})
        Highlight(Controls(As<UICompment>(pane->GetGridAt(index, 0))), index, index == next);
    // Scrolls after currentSelect_ has changed, so a row that only now comes into view is built
    // with the focus. For choice 5 it aims at row 3, for choice 1 at row 0.
    pane->ShowAt(0, std::max(0, next - kRowsAbove), true);
}

// ---- Heads ----

void PlayerChangeHeadUI::OnInit() {
    std::vector<Choice> heads;
    for (const auto& row : Tables().roleHeadConfig) {
        const bool owned = row->BornGet == "1" || Holds(Tables().roleExtHeadConfig, row->Headicon);
        heads.push_back({Parse<int>(row->ID), row->Headicon, row->Depict, owned, row->Headicon == HeadInUse()});
    }
    // False sorts before true, so the portrait in use leads and the rest follow by id: 1, 2, 3
    // with 3 in use becomes 3, 1, 2.
    std::ranges::stable_sort(heads, {}, [](const Choice& head) { return std::pair(!head.inUse, head.id); });
    List(std::move(heads));

    ShowImage(*this, "img_zj", PictureNamed(HeadInUse()));
    ShowVipBorder(*this, "img_zjkuang", "img_zjjia");
    SetShown("lbl_zi1", false);
}

void PlayerChangeHeadUI::Dress(const Choice& choice, const Controls& /*row*/, const Controls& head) const {
    ShowImage(head, "img_touxiang6464", PictureNamed(choice.picture));
    // Each portrait is previewed in the frame the player wears now; without one, the VIP border
    // takes its place.
    const Ref<Image> frame = PictureNamed(FrameInUse());
    ShowImage(head, "img_touxiangkuang", frame);
    if (!frame) return ShowVipBorder(head, "img_touxiang6464kuang", "img_touxiang6464jia");
    head.SetShown({"img_touxiang6464kuang", "img_touxiang6464jia"}, false);
}

void PlayerChangeHeadUI::Choose(const Choice& choice) {
    rpc::RoleSession::setHeadImage(choice.picture, Agreement(choice.picture, std::nullopt));
}

// ---- Frames ----

void PlayerChangeHeadFrameUI::OnInit() {
    std::vector<Choice> frames;
    for (const auto& row : Tables().roleHeadFrameConfig) {
        const bool owned = Holds(Tables().roleExtHeadFrameConfig, row->HeadBorder);
        const bool inUse = owned && row->HeadBorder == FrameInUse();
        frames.push_back({Parse<int>(row->ID), row->HeadBorder, row->Depict, owned, inUse});
    }
    // The frame in use comes first, then the owned ones, then the locked, each group by id. With 4
    // in use, 2 owned and 1 locked, the order is 4, 2, 1.
    std::ranges::stable_sort(frames, {},
                             [](const Choice& frame) { return std::tuple(!frame.inUse, !frame.owned, frame.id); });
    List(std::move(frames));

    ShowImage(*this, "img_zj", PictureNamed(FrameInUse()));
    SetShown("lbl_zi", false);
}

void PlayerChangeHeadFrameUI::Dress(const Choice& choice, const Controls& row, const Controls& head) const {
    ShowImage(head, "img_touxiangkuang", PictureNamed(choice.picture));
    head.SetShown({"img_touxiang6464", "img_touxiang6464kuang"}, false);
    // On the frame in use the same button takes it off again, as Choose does below.
    if (choice.inUse) row.SetText(kUse, Msg(STATE, "state_Not_Use"));
}

void PlayerChangeHeadFrameUI::Choose(const Choice& choice) {
    // Taking a frame off sends an empty name. Agreement also gets that empty string and not
    // nullopt, as the frame does change.
    const std::string frame = choice.inUse ? "" : choice.picture;
    rpc::RoleSession::setHeadBorder(frame, Agreement(std::nullopt, frame));
}

}  // namespace tarvex::game
