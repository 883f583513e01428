/*
 * Decides which lesson about dragging heroes is due, lays the hints for it over the formation
 * window, and reports the lesson once a hero has been dropped. InitGuide builds all the hints at
 * once, and ShowDragHints then switches between those for the strip and those for the field.
 * OnDragBegun moves the target ring to suit the hero in hand; OnDropped either goes back to the
 * strip's hints or ends the guide through finishGuide. What is due is not stored but asked again
 * each time, from the tutorial's steps, the player's heroes and the edited army.
 */
#include "game/features/formation/deployment/deployment_guide.h"

#include "core/util/numbers.h"
#include "game/data/constants.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/formation/army.h"
#include "game/features/formation/scene/formation_3d_manager.h"
#include "game/navigation/tutorial_steps.h"
#include "game/toolkit/controls/skinning.h"
#include "ui/core/cell/cpj_resource.h"
#include "ui/render/stage/tarvex_ui_editor.h"

namespace tarvex::game {
namespace {

using data::Formation;
using ui::Point2D;
using Position = data::Constants::HeroPositionType;

constexpr const char* kChooseTeam = "GUIDE_INDEX_CHOOSE_TEAM";
constexpr const char* kHeroUp = "GUIDE_INDEX_HERO_UP";
/// The steps for the first, second and third reinforcement, and where each goes.
constexpr struct {
    const char* step;
    Position place;
} kSupports[] = {{"GUIDE_INDEX_HERO_UP_SUPPORT", Position::H_DOWN},
                 {"GUIDE_INDEX_HERO_UP_SUPPORT_2", Position::H_CENTER},
                 {"GUIDE_INDEX_HERO_UP_SUPPORT_3", Position::H_UP}};
constexpr int kSupportSteps = static_cast<int>(std::size(kSupports));

/// The scripts' number for what the guide says here.
constexpr int kWordsId = 3;
/// These professions belong in the rear.
constexpr int kFirstRearProfession = 4, kLastRearProfession = 6;

constexpr Point2D kArrowAt{780, 410}, kDragHintAt{759, 475}, kDialogueAt{200, 123}, kFigureAt{-35, 195};
constexpr Point2D kHeroRingAt{1105, 567}, kHandOffset{30, 20}, kTargetOffset{0, 2};
constexpr ui::Size2D kBlockerSize{1024, 100}, kFigureSize{500, 407};

// ---- Which step is due ----

bool HasHeroesForFullField() {
    // Counts the heroes the player owns, not those already on the field.
    return Count(data::CurrentRole().heroList) >= Formation::kFieldHeroes;
}

/// The lessons about buffs and the fifth stage come first.
bool isGuideBlocked() {
    // While this step is due it alone decides: with no buffs owned the guide goes ahead, and the
    // fifth stage is not looked at.
    if (IsStepDue("GUIDE_INDEX_FORMATION")) return !data::CurrentFormations().FormationBuffList.empty();
    return IsStepDue("GUIDE_INDEX_PVE_5");
}

// The count has to match exactly: the second lesson, ordinal 1, is due only with a full field and
// one reinforcement in place.
bool IsSupportDue(int ordinal) {
    const Headcount heads = getHeroNum(EditedArmy());
    return IsStepDue(kSupports[ordinal].step) && heads.field >= Formation::kFieldHeroes &&
           heads.reinforcements == ordinal;
}

bool IsLaterSupportDue() {
    return IsSupportDue(1) || IsSupportDue(2);
}

// The first team's step needs nothing else. The full field's step also needs a free place and
// enough heroes to fill the field, or the player could not complete it.
bool isHeroUpGuideDue() {
    const bool hasRoom = getHeroNum(EditedArmy()).field < Formation::kFieldHeroes;
    return IsStepDue(kChooseTeam) || (IsStepDue(kHeroUp) && hasRoom && HasHeroesForFullField()) || IsSupportDue(0) ||
           IsLaterSupportDue();
}

bool AreHintsDue() {
    return !isGuideBlocked() && isHeroUpGuideDue();
}

/// Where the first pending step wants a hero. `firstTeamPlace` is taken if it is free.
Formation3DManager::StagePoint TargetPoint(Position firstTeamPlace, bool inRear) {
    const Formation3DManager& scene = Formation3DManager::Instance();
    // The steps are tried in the order in which they are taught. A hero for the rear skips the
    // wished place and gets a free one from GetValidPos, as in the step for a full field.
    if (IsStepDue(kChooseTeam) && !inRear) return scene.GetValidVxUIPos(static_cast<int>(firstTeamPlace));
    if (IsStepDue(kChooseTeam) || IsStepDue(kHeroUp)) return scene.GetValidVxUIPos(scene.GetValidPos(inRear));
    for (const auto& [step, place] : kSupports) {
        // Reinforcements have fixed places, so neither argument matters here.
        if (IsStepDue(step)) return scene.GetVxUIPos(static_cast<int>(place));
    }
    // No step is pending, so there is no target; callers test the result before they use it.
    return {};
}

// ---- The hints ----

ui::Script ScriptRole() {
    return ui::Script::Global("DataManager.role");
}

bool ShowsFigure() {
    // Any answer but "1" leaves the figure out.
    return ScriptRole().CallMethod("GuideShowStatus", kWordsId).ToString() == "1";
}

void Place(const Ref<ui::UICompment>& hint, const Point2D& at, const Point2D& offset = {}) {
    if (hint) hint->SetLocation(at.x + offset.x, at.y + offset.y);
}

// The reference is emptied before the node is removed, so discarding the same hint twice does
// nothing.
void Discard(Ref<ui::UICompment>& hint) {
    if (const auto node = std::exchange(hint, nullptr)) node->RemoveFromParent(true);
}

}  // namespace

Ref<ui::UICompment> LoopingSprite(const std::string& name) {
    const auto project =
        ui::TarvexUIEditor::Instance().CreateAtlas(FormatText("tarvex/effect/{0}/output/{0}.xml", name));
    const auto box = MakeRef<ui::UEImageBox>();
    box->Layout()->InitFromSprite(ui::SkinStyle::SPRITE, Require(project.get()).GetSpriteMeta(name), 0);
    box->PlayAnimate(0, -1);
    return box;
}

void DeploymentGuide::InitGuide() {
    // Old hints go first, so that a second call does not lay another set over them.
    DisposeGuide();
    if (!AreHintsDue()) return;
    if (IsStepDue(kChooseTeam)) Confine();
    AddDialogue();
    hints_.heroRing = AddHint(LoopingSprite("ui_yindao_quan"), kHeroRingAt);
    hints_.hand = AddHint(LoopingSprite("ui_yindao_changan"), {});
    // AddHint takes no offset, so the hand is placed once more, at 1105 + 30 and 567 + 20.
    Place(hints_.hand, kHeroRingAt, kHandOffset);
    if (const auto target = TargetPoint(Position::C_CENTER, false)) {
        hints_.targetRing = AddHint(LoopingSprite("ui_yindao_quan"), {});
        Place(hints_.targetRing, *target, kTargetOffset);
    }
    // All hints have been added by now; this hides the ones that belong to a drag.
    ShowDragHints(false);
}

void DeploymentGuide::AddDialogue() {
    const auto dragHints = ui::Controls::Load("yindao/ui_yindao_changan");
    hints_.dragHint = AddHint(dragHints.Get("img_tx"), kDragHintAt);
    // The hint has already moved to the window, so disposing of the rest of its layout does not
    // take it along. The same order holds for the speech below.
    dragHints.Root()->Dispose();

    const auto speech = ui::Controls::Load("yindao/ui_yindao_hua");
    speech.SetShown("img_you", true);
    speech.SetText("tbx_hua", ScriptRole().CallMethod("GetGuideWordById", kWordsId).ToString());
    hints_.dialogue = AddHint(speech.Get("cav_hua"), kDialogueAt);
    if (ShowsFigure()) {
        hints_.figure = AddHint(speech.Get("img_figure_l"), kFigureAt);
        hints_.figure->setSize(kFigureSize.width, kFigureSize.height);
    }
    speech.Root()->Dispose();
}

DeploymentGuide::Node DeploymentGuide::AddHint(const Node& hint, const Point2D& at) {
    Place(hint, at);
    // The hints lie over the strip and the field, and must not take the touches meant for what is
    // beneath them.
    hint->SetEnable(false);
    windowRoot_.Lock()->AddChild(hint);
    return hint;
}

// The two groups are never shown together. The target ring belongs to the drag, which is why
// isGuiding can go by its visibility.
void DeploymentGuide::ShowDragHints(bool dragging) {
    for (const Node& hint : {hints_.dialogue, hints_.figure, hints_.heroRing, hints_.hand})
        ui::ShowPart(hint, !dragging);
    for (const Node& hint : {hints_.dragHint, hints_.targetRing}) ui::ShowPart(hint, dragging);
}

void DeploymentGuide::showSrcGuide() {
    if (AreHintsDue()) ShowDragHints(false);
}

void DeploymentGuide::changeToHeroGuiding() {
    // Without the strip's ring no guide has been built, and there is no place to move to.
    if (!hints_.heroRing) return;
    const Point2D strip(hints_.heroRing->X(), hints_.heroRing->Y());
    Place(hints_.targetRing, strip);
    Place(hints_.hand, strip, kHandOffset);
}

void DeploymentGuide::DisposeGuide() {
    for (Node* hint :
         {&hints_.dialogue, &hints_.figure, &hints_.heroRing, &hints_.hand, &hints_.dragHint, &hints_.targetRing})
        Discard(*hint);
    LiftConfinement();
}

// ---- The first team's step allows nothing else ----

void DeploymentGuide::Confine() {
    // The scene, the top of the window and two buttons of the tab are each closed off, which
    // leaves the drag from the strip.
    Formation3DManager::Instance().Clickable = false;
    blocker_ = MakeRef<ui::UECanvas>();
    blocker_->setSize(kBlockerSize.width, kBlockerSize.height);
    arrow_ = LoopingSprite("ui_yindao_jiantou");
    Place(arrow_, kArrowAt);
    for (const Node& node : {blocker_, arrow_}) window_.Lock()->AddChild(node);
    for (const char* button : {"btn_zhenfa", "btn_qingkong"}) tab_.SetUsable(button, false);
}

void DeploymentGuide::LiftConfinement() {
    // The cover doubles as the sign that Confine has run. Without this test the buttons would be
    // enabled even where this guide had not disabled them.
    if (!blocker_) return;
    Discard(blocker_);
    Discard(arrow_);
    // A screen that is left takes its controls with it.
    if (tab_.Root()->IsDispose()) return;
    for (const char* button : {"btn_zhenfa", "btn_qingkong"}) tab_.SetUsable(button, true);
}

// ---- The drag ----

void DeploymentGuide::OnDragBegun(const data::HeroData& hero) {
    // The second and third reinforcements get through here even while isGuideBlocked holds the
    // other lessons back.
    if (!AreHintsDue() && !IsLaterSupportDue()) return;
    ShowDragHints(true);
    const int profession = hero.heroConfig->ProfType;
    const bool inRear = profession >= kFirstRearProfession && profession <= kLastRearProfession;
    // The ring was built for a hero of unknown profession. Now that it is known, 4 to 6 send the
    // ring to the rear.
    if (const auto target = TargetPoint(Position::C_DOWN, inRear)) Place(hints_.targetRing, *target, kTargetOffset);
}

void DeploymentGuide::OnDropped(bool accepted) {
    if (!accepted) return showSrcGuide();
    const auto isDue = [](const auto& support) { return IsStepDue(support.step); };
    // The first team's step ends with any accepted drop; the others also need enough heroes to
    // fill the field.
    if (IsStepDue(kChooseTeam) ||
        (HasHeroesForFullField() && (IsStepDue(kHeroUp) || std::ranges::any_of(kSupports, isDue))))
        finishGuide();
}

void DeploymentGuide::finishGuide() {
    DisposeGuide();
    Formation3DManager::Instance().Clickable = true;
    ReportStep();
}

// Reports one step at most for each drop, trying them in the order of the lessons.
void DeploymentGuide::ReportStep() {
    if (CompleteStepIfDue(kChooseTeam)) {
        const Node root = windowRoot_.Lock();
        ShowHint("buzhen_back", root, root);
        return;
    }
    if (HasHeroesForFullField() && CompleteStepIfDue(kHeroUp)) return;
    // The reply has yet to come, so the hero who was just dropped is not counted.
    const int placed = getHeroNum(EditedArmy()).reinforcements;
    // With one reinforcement counted, the drop was the second, so ordinals 0 and 1 are tried. An
    // earlier step that is still due is reported before the later one.
    for (int ordinal = 0; ordinal < kSupportSteps && ordinal <= placed; ++ordinal) {
        if (CompleteStepIfDue(kSupports[ordinal].step)) return;
    }
}

}  // namespace tarvex::game
