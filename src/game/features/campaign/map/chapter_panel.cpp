/*
 * Draws a chapter as a background with one node for each stage, and opens a stage when its node is
 * tapped. A node builds its picture, title and tap area in its constructor, then decides from the
 * player's progress whether it is open, and only then adds stars. A tap records the stage as the
 * last one in the campaign's data and goes to the detail screen. The panel also keeps the open
 * nodes in a list, from which NodeAt serves them by position.
 */
#include "game/features/campaign/map/chapter_panel.h"

#include <ranges>

#include "app/assets/loader_utils.h"
#include "core/log/debuger.h"
#include "core/util/numbers.h"
#include "game/data/campaign/pve_stage_data.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/toolkit/controls/counters.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/nav_operation.h"

namespace tarvex::game {
namespace {

using app::LoaderUtils;
using namespace campaign;

// A picture rests at this scale and grows to its full size while pressed.
constexpr float kRestingScale = 0.8f;
constexpr ui::Point2D kBigPressShift{-16, -10};
constexpr float kPlateScale = 0.8f, kPlateShift = 30;
constexpr float kNameHeight = 23;
constexpr float kStarScale = 0.7f;
/// How far the stars reach up into the title's plate.
constexpr float kStarOverlap = 10;

// An empty name gives no picture, instead of a request for the bare folder.
Ref<ui::Image> LoadIfNamed(const char* folder, const std::string& name) {
    return name.empty() ? nullptr : LoaderUtils::LoadImage(folder, name);
}

void ShowStageDetail(const Stage& stage, Difficulty difficulty) {
    const auto stageData = MakeRef<data::PvEStageData>(stage);
    data::PvEData& progress = data::CurrentCampaign();
    // All of the progress is written before NavTo, so that the detail screen finds the new stage
    // and not the one before.
    progress.LastStageID = stage->ID;
    progress.SetLastStage(stageData);
    stageData->Load();
    progress.LastDiffType = difficulty;
    progress.LastChapterID = stage->ChapterID;
    ScreenViewMgr::Instance().NavTo("StatePvEDetail");
}

}  // namespace

// ---- VxUIPvEStageNode ----

VxUIPvEStageNode::VxUIPvEStageNode(campaign::Stage level, Difficulty diffType)
    : DisplayNode("stage" + ToText(level->ID)),
      stage_(std::move(level)),
      difficulty_(diffType),
      restingImage_(LoaderUtils::LoadImage(kStagePictures, stage_->StagePNG)),
      picture_(MakePicture(restingImage_)) {
    AddChild(picture_);
    SetPressed(false);
    // AddTitle returns the height at which the stars go, below the title's plate; small stages
    // have no title and get their stars at the top.
    const float starLine = stage_->IsBigStage() ? AddTitle() : 0;
    AddTapArea();

    const campaign::Stage current = data::CurrentCampaign().GetCurrStage(difficulty_);
    if (!current) Debuger::Log("The pveInfo is null. diffType:" + ToText(static_cast<int>(difficulty_)));
    // The current stage is open, and of the earlier ones only the big ones. With 12 as the current
    // one, 12 and a big 10 are open, while a small 11 and any 13 are closed. Without a current
    // stage nothing is open.
    SetOpen(current && (stage_->ID == current->ID || (stage_->ID < current->ID && stage_->IsBigStage())));
    if (IsOpen()) AddStars(starLine);
}

void VxUIPvEStageNode::AddTapArea() {
    const ui::Size2D whole = ui::SizeOf(restingImage_);
    const ui::Size2D size = stage_->IsBigStage() ? kBigTapSize : whole;
    const auto area = MakeRef<ui::UECanvas>();
    area->SetName("btnClick");
    area->setSize(size.width, size.height);
    // Centred on the picture at its full size, not at its resting scale: an area 60 wide on a
    // picture of 100 starts at 20. A larger area starts at a negative place and sticks out evenly.
    area->SetLocation((whole.width - size.width) / 2, (whole.height - size.height) / 2);
    ui::WatchPress(*area, [this](bool pressed) { SetPressed(pressed); });
    area->OnTouchClick.Add([this](const auto&) { Enter(); });
    AddChild(area);
}

float VxUIPvEStageNode::AddTitle() {
    const ui::Size2D whole = ui::SizeOf(restingImage_);
    const auto plate = MakePicture(LoaderUtils::LoadImage(data::Constants::PATH_COMMON, "ui_guanka_biaotidi"));
    plate->SetLocation((whole.width - plate->Width()) / 2 + kPlateShift, whole.height - plate->Height());
    ui::Stretch(plate, kPlateScale, kPlateScale);
    AddChild(plate);

    const Ref<ui::Image> nameImage = LoadIfNamed(kNamePictures, stage_->NamePNG);
    if (!nameImage) return 0;
    const auto name = MakePicture(nameImage);
    // Every name gets the same height and keeps its proportions: 92 by 46 becomes 46 by 23. An
    // image without height gets the width 0 and not a division by zero.
    name->setSize(DivideOrZero(name->Width() * kNameHeight, name->Height()), kNameHeight);
    name->SetLocation((whole.width - name->Width()) / 2, plate->Y());
    AddChild(name);
    return plate->Y() + plate->Height() - kStarOverlap;
}

void VxUIPvEStageNode::AddStars(float y) {
    const int earned = data::CurrentCampaign().GetStar(difficulty_, stage_->ID);
    if (earned < 1) return;
    const auto stars = MakeRef<ui::VxUIStars>(earned, kMostStars, 1.0f, 0, ui::VxUIStars::DIRECTION_HORIZONTAL);
    stars->ShowAll(nullptr);
    ui::ScaleEvenly(*stars, kStarScale);
    // Centred by the width after scaling: stars 100 wide take 70, and on a picture of 100 they
    // start at 15.
    stars->SetX((picture_->Width() - stars->Width() * kStarScale) / 2);
    stars->SetY(y);
    // The stars are added after the tap area and must not take its touches.
    stars->SetEnable(false);
    AddChild(stars);
}

void VxUIPvEStageNode::SetOpen(bool open) {
    SetEnable(open);
    SetDisable(!open);
}

void VxUIPvEStageNode::SetPressed(bool pressed) {
    // Half of what the resting scale leaves free, so the smaller picture sits in the middle: 200
    // wide gives an inset of 20.
    constexpr float kInset = (1 - kRestingScale) / 2;
    const ui::Point2D inset(picture_->Width() * kInset, picture_->Height() * kInset);
    ui::ScaleEvenly(*picture_, pressed ? 1 : kRestingScale);
    // Put back to the resting place on each call, so the shifts for a press never add up. A
    // pressed small stage then goes from 20 to 0; a big one moves by its fixed shift instead, from
    // 20 to 4.
    picture_->SetLocation(inset.x, inset.y);
    ui::PutImage(picture_, pressed ? LoadIfNamed(kStagePictures, stage_->StagePNG2) : restingImage_);
    if (!pressed) return;
    const ui::Point2D shift = stage_->IsBigStage() ? kBigPressShift : ui::Point2D(-inset.x, -inset.y);
    ui::MoveBy(picture_, shift.x, shift.y);
}

void VxUIPvEStageNode::Enter() const {
    // Holds its own copies of the stage and difficulty, so the logged step does not need this node
    // to live on.
    const auto show = std::bind_front(ShowStageDetail, stage_, difficulty_);
    show();
    ui::NavOperationFactory::Manager(ui::NavOperationType::PvE).LogNavWithClear(show);
}

// ---- VxUIPvEChapterPanel ----

VxUIPvEChapterPanel::VxUIPvEChapterPanel(const Chapter& chapter, Difficulty diffType, const ui::Size2D& size) {
    const auto background = MakePicture(LoaderUtils::LoadImage("/icons/guanka/BackPng/", chapter->BackPng));
    background->setSize(size.width, size.height);
    AddChild(background);

    // From the last to the first, so that earlier stages lie on top.
    for (const Stage& stage : chapter->Stages | std::views::reverse) {
        const auto node = MakeRef<VxUIPvEStageNode>(stage, diffType);
        // A stage whose location could not be read is placed at the panel's corner.
        const ui::Point2D place = stage->LocationParsed.value_or(ui::Point2D());
        ui::MoveBy(node, place.x, place.y);
        AddChild(node);
        // The loop runs backwards, so position 0 is the open stage that comes last in the chapter.
        if (node->IsOpen()) openNodes_.push_back(node);
    }
    SetBounds(MakeRef<ui::Rectangle2D>(size.width, size.height));
    SetTouchPassHere(true);
}

Ref<VxUIPvEStageNode> VxUIPvEChapterPanel::NodeAt(int position) const {
    // A position outside the list gives null, so callers may step past either end but have to test
    // the result.
    return position >= 0 && position < getStageLength() ? At(openNodes_, position) : nullptr;
}

}  // namespace tarvex::game
