/*
 * Runs the deployment tabs that use a scrolling row of heroes, and the drag lessons shown on them.
 * `GridTab` fills the row, listens to the scene and the store, and passes each finished drag to
 * `OnDropped`, where the two kinds end or repeat their lesson. Hints lie on the window's root and
 * marks on the HUD layer, outside the tab's own nodes, so they have to be removed explicitly. A
 * hidden tab can be shown again, since `Show` subscribes anew.
 */
#include "game/features/formation/editors/grid_tab.h"

#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/formation_tables.h"
#include "game/features/formation/army.h"
#include "game/features/formation/deployment/buff_summary.h"
#include "game/features/formation/deployment/deployment_guide.h"
#include "game/features/formation/deployment/formation_hero_brief_ui.h"
#include "game/features/formation/deployment/tab_parts.h"
#include "game/features/formation/deployment/tab_ui_buzhen4.h"
#include "game/features/formation/formation.h"
#include "game/features/formation/scene/formation_3d_manager.h"
#include "game/features/formation/window/zhenfa_ui.h"
#include "game/navigation/tutorial_steps.h"
#include "game/toolkit/controls/skinning.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::game {
namespace {

using data::Formation;

constexpr const char* kHeroUp = "GUIDE_INDEX_HERO_UP";
constexpr const char* kChooseTeam = "GUIDE_INDEX_CHOOSE_TEAM";
constexpr const char* kSeeHero = "GUIDE_INDEX_SEE_HERO";
constexpr const char* kRing = "ui_yindao_quan";
/// Each reinforcement's position opens this many levels after the one before.
constexpr int kLevelsPerReserve = 10;
constexpr float kRingDrop = 2;

Formation3DManager& Scene() {
    return Formation3DManager::Instance();
}

void FreeScene() {
    SetFormationClickable(true);
}

/// A part of one of the tutorial's layouts, whose rest is disposed.
Ref<ui::UICompment> Cut(const ui::Controls& layout, const char* name) {
    const auto part = layout.Get(name);
    // The part leaves its layout undisposed, and must do so before the layout is disposed, or it
    // would go with it.
    part->RemoveFromParent(false);
    layout.Root()->Dispose();
    return part;
}

}  // namespace

// ---- Its life ----

GridTab::GridTab(ZhenfaUI& window, HeroGrid::Order order)
    : FormPanelOn("buzhen/ui_buzhen_buzhenxiangqing"), window_(window), grid_(Controls(root), order) {
    LetTouchesReachTheScene(*this);
    // This layout also serves `TabUIBuzhen4`. Morale is not shown here, and `TabUIBuzhen3` alone
    // brings the lock marks back.
    SetShown({"cav_suo01", "cav_suo02", "cav_suo03", "img_shiqi"}, false);
    ui::ShowPart(Find("lbl_shiqi"), false);
    OnTap("btn_zhenfa", [this] { OpenBuffTab(window_, EditedArmy()); });
    OnTap("btn_qingkong", [this] { AskToClearScene(*this); });
    Follow(grid_.OnHeld, [this](const Ref<DisplayNode>& cell, Hero hero) { OnDropHeroHead(cell, hero); });
    Follow(grid_.OnTapped, [this](Hero hero) { NewBrief(hero)->ShowUIDetail(FreeScene); });
    grid_.ParseData(data::CurrentRole().GetFormatableHeros().value_or(HeroGrid::Heroes()));
    ShowNumbers();
}

void GridTab::Show(const Ref<DisplayNode>& parent) {
    FreeScene();
    parent->AddChild(Self());
    const auto army = EditedArmy();
    CatchAndLog("Showing the formation buff",
                [&] { ShowBuffSummary(*this, army ? army->currFormationBuff : nullptr); });
    Listen();
}

void GridTab::Listen() {
    Formation3DManager& scene = Scene();
    shown_.Restart();
    // Placing and removing a hero both change only who is left for the row, so one handler serves
    // both.
    for (auto* edit : {&scene.OnFormationArraged, &scene.OnFormationRemoved}) {
        edit->Clear();
        shown_.Follow(*edit, [this] { RefillGrid(); });
    }
    scene.OnFormationClicked.Clear();
    shown_.Follow(scene.OnFormationClicked, [this](int pos, Hero hero) { ShowHeroBriefUI(pos, hero); });
    data::CurrentFormations().OnFormationChange.Clear();
    shown_.Follow(&data::FormationData::OnFormationChange, [this](const Ref<Formation>& changed, bool heroChange) {
        if (changed != EditedArmy()) return;
        ShowNumbers();
        // Numbers follow every change of the edited army, but the models and the row only a hero
        // change for which a refresh was asked.
        if (!heroChange || !Scene().NeedRefresh) return;
        Scene().RefreshFormation();
        RefillGrid();
    });
}

void GridTab::Close(bool dispose) {
    shown_.End();
    dispose ? Close() : RemoveFromParent(false);
}

void GridTab::Dispose() {
    // Holds the tab until the end of this method, in case the steps below let go of the last other
    // reference.
    const auto keepAlive = Self();
    shown_.End();
    DisposeGuide();
    // The scene's moving flag is reset only if this tab had a drag under way.
    if (std::exchange(dragged_, nullptr)) Scene().SetVxMoving(false);
    FormPanelOn::Dispose();
    grid_.DisposeCells();
}

void GridTab::ShowNumbers() {
    ShowArmyPower(*this, EditedArmyPower());
    ShowHeadcount(*this);
}

void GridTab::RefillGrid() {
    // This list goes by the models in the scene, so a hero leaves the row as soon as he has one.
    grid_.ParseData(TabUIBuzhen4::GetFormatableHeros());
}

// ---- Dragging, and the briefs ----

void GridTab::OnDropHeroHead(const Ref<DisplayNode>& cell, Hero hero) {
    if (dragged_) return;
    ui::VxUIDropManager::GetInstance().BeginDrop(RefTo(this), cell);
    dragged_ = hero;
    ShowDragHints(true);
    Scene().SetVxMoving(true);
}

void GridTab::ChildDrop(const Ref<DisplayNode>&, const std::optional<ui::Point2D>&) {
    const Ref<data::HeroData> hero = std::exchange(dragged_, nullptr);
    Scene().SetVxMoving(false);
    if (!hero) return;
    // Position 0 means that the pointer is over no place, and then the scene is not asked to take
    // the hero.
    const bool accepted = Scene().Mouse2FormationPos() != 0 && Scene().ArrageHero(hero);
    CatchAndLog("Dropping a hero", [&] { OnDropped(accepted); });
}

Ref<FormationHeroBriefUI> GridTab::NewBrief(Hero hero) {
    brief_.Close();
    SetFormationClickable(false);
    const auto brief = MakeRef<FormationHeroBriefUI>(hero);
    brief_ = brief;
    return brief;
}

void GridTab::ShowHeroBriefUI(int pos, Hero hero) {
    // Two guards for two moments: the outer one for a tab that closed before the player chose, the
    // inner one for a tab that closed before the reply.
    const auto takeOff = [this, pos] { TakeOffTheField(pos, WhileOpen([this] { brief_.Close(); })); };
    NewBrief(hero)->ShowUI({}, FreeScene, WhileOpen(takeOff));
}

// ---- The tutorial's hints ----

void GridTab::AddHints(const HintPlan& plan) {
    const auto add = [this](auto& hints, const Ref<ui::UICompment>& hint, const ui::Point2D& at) {
        hint->SetLocation(at.x, at.y);
        // The hints lie over the row and the scene, and must not catch the touches that the lesson
        // asks for.
        hint->SetEnable(false);
        window_.root->AddChild(hint);
        hints.push_back(hint);
    };
    // Old hints go first, so that a repeated call does not pile them up.
    DisposeGuide();
    const Controls speech = Load("yindao/ui_yindao_hua");
    speech.SetShown(plan.pointer, true);
    speech.SetText("tbx_hua", Msg(STATE, plan.words));
    add(pressHints_, Cut(speech, "cav_hua"), plan.dialogue);
    add(pressHints_, LoopingSprite(kRing), plan.heroRing);
    add(pressHints_, LoopingSprite("ui_yindao_changan"), plan.hand);
    add(dragHints_, Cut(Load("yindao/ui_yindao_changan"), "img_tx"), plan.dragHint);
    if (plan.targetRing) add(dragHints_, LoopingSprite(kRing), *plan.targetRing);
    // Both sets have just been added; this leaves only those for the start of a drag visible.
    ShowDragHints(false);
}

void GridTab::ShowDragHints(bool dragging) {
    for (const auto& hint : pressHints_) hint->SetVisible(!dragging);
    for (const auto& hint : dragHints_) hint->SetVisible(dragging);
}

void GridTab::DisposeGuide() {
    for (auto* hints : {&pressHints_, &dragHints_}) {
        // Each list is emptied before its hints are removed, so closing and then disposing the tab
        // does no work twice.
        for (const auto& hint : std::exchange(*hints, {})) hint->RemoveFromParent(true);
    }
}

// Gives false if there is no lesson, if its hero has no model, or if the model's place is unknown,
// which lets a caller point at someone else.
bool GridTab::PointAtGuideHero() const {
    const auto lesson = data::GuideHeroPosConfig::QueryConfigs();
    if (!lesson || !Scene().IsHeroExists(lesson->HeroID2)) return false;
    const auto model = Scene().GetHeroVxUIPos(lesson->HeroID2);
    if (model) PointAt(*model);
    return model.has_value();
}

void GridTab::PointAt(const ui::Point2D& model) const {
    ShowHint("pve_guide_see_hero", model.x, model.y, window_.root, window_.root);
}

// ---- The two kinds ----

TabUIBuzhen2::TabUIBuzhen2(ZhenfaUI& window) : GridTab(window, HeroGrid::Order::StrongestFirst) {
    // The values follow the order of `HintPlan`: the drag hint at 150, 260, the dialogue at -60,
    // 220, and so on. The last one is a present point, although a default one, so `AddHints` makes
    // a ring for it.
    constexpr HintPlan kFillTheField{{150, 260}, {-60, 220},  {147, 500},   {187, 530},
                                     "img_xia",  "state_547", ui::Point2D()};
    if (IsStepDue(kHeroUp)) AddHints(kFillTheField);
}

void TabUIBuzhen2::Show(const Ref<DisplayNode>& parent) {
    GridTab::Show(parent);
    if (IsStepDue(kSeeHero)) PointAtGuideHero();
}

void TabUIBuzhen2::OnDropped(bool /*accepted*/) {
    // The lesson ends with the first drop, whether or not the hero found a place.
    DisposeGuide();
    CompleteStepIfDue(kHeroUp);
}

void TabUIBuzhen3::Show(const Ref<DisplayNode>& parent) {
    GridTab::Show(parent);
    UpdateHelpPosFlag();
    InitGuide();
}

void TabUIBuzhen3::Close(bool dispose) {
    // The copies hang on the HUD layer and would outlast the tab, even when it is only hidden.
    for (const auto& flag : std::exchange(flags_, {})) flag->RemoveFromParent(true);
    DisposeGuide();
    GridTab::Close(dispose);
}

void TabUIBuzhen3::UpdateHelpPosFlag() {
    // Mark 1 goes at level 10, mark 2 at 20 and mark 3 at 30. At level 19 the first is hidden and
    // the other two show.
    for (const int mark : {1, 2, 3})
        SetShown("cav_suo0" + ToText(mark), data::CurrentRole().roleView->level < mark * kLevelsPerReserve);
}

void TabUIBuzhen3::ShowHelpFlag(const Ref<ui::UECanvas>& flagNode, int pos) {
    const auto onStage = Scene().GetVxUIPos(pos);
    if (!onStage) throw ArgumentException(FormatText("The scene does not show position {0}", pos));
    // The scene answers in stage coordinates, while the mark is placed within its parent. If they
    // cannot be converted, the stage point is used as it is.
    const ui::Point2D at = flagNode->Parent()->GlobalToLocal(*onStage).value_or(*onStage);
    flagNode->SetLocation(at.x, at.y);
    const auto copy = ui::VxUIExt::CloneUICompment(flagNode);
    copy->SetLocation(at.x, at.y);
    ui::UIStage::Instance().HUDLayerAddChild(copy);
    flags_.push_back(copy);
}

void TabUIBuzhen3::InitGuide() {
    constexpr HintPlan kFirstTeam{{759, 475}, {340, 378}, {885, 500}, {925, 530}, "img_you", "state_583"};
    // Pointing at a hero comes before the lesson of the first team. The first step also asks for a
    // piece of equipment, the second does not. The tutorial's hero is preferred, then anybody in
    // the team, and with nobody there no hint appears.
    if ((IsStepDue(kSeeHero) && GuideUtil::HasEquip({})) || IsStepDue("GUIDE_INDEX_EQUIP_STRENGTH")) {
        if (PointAtGuideHero()) return;
        if (const auto anybody = Scene().GetOneHeroInTeam()) PointAt(*anybody);
    } else if (IsStepDue(kChooseTeam) && !grid_.IsEmpty()) {
        HintPlan plan = kFirstTeam;
        plan.targetRing = Scene().GetValidVxUIPos(static_cast<int>(data::Constants::HeroPositionType::C_CENTER));
        // Only a place that the scene can show gets a ring, moved by `kRingDrop`: a y of 300
        // becomes 302. Without one the other hints still appear.
        if (plan.targetRing) plan.targetRing->y += kRingDrop;
        AddHints(plan);
    }
}

void TabUIBuzhen3::OnDropped(bool accepted) {
    // A refused drop brings back the hints for the start of a drag, so the player can try again.
    if (!accepted) return ShowDragHints(false);
    if (!CompleteStepIfDue(kChooseTeam)) return;
    DisposeGuide();
    // The drag hints are gone by now, and the next hint shows the way back.
    ShowHint("buzhen_back", window_.root, window_.root);
}

}  // namespace tarvex::game
