/*
 * Runs the tab that lies over the 3D formation and keeps three things in step: the edited army in
 * the store, the models in the scene, and the strip of heroes still to be placed. A hero dragged
 * or sent by key goes to the scene, whose events then refill the strip, while changes of the army
 * come from the store and update the numbers and, if asked, the models. These listeners live from
 * `OnShow` to `Close`, whereas those on the tab's own controls are bound once in the constructor.
 * The window's `currentState` decides which control the keys work on.
 */
#include "game/features/formation/deployment/tab_ui_buzhen4.h"

#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "game/data/constants.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/formation/army.h"
#include "game/features/formation/deployment/buff_summary.h"
#include "game/features/formation/deployment/formation_hero_brief_ui.h"
#include "game/features/formation/deployment/tab_parts.h"
#include "game/features/formation/formation.h"
#include "game/features/formation/scene/formation_3d_manager.h"
#include "game/features/formation/window/zhenfa_ui.h"
#include "game/features/heroes/heroes.h"
#include "game/toolkit/controls/skill_tip.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/form_manager.h"

namespace tarvex::game {
namespace {

using data::Formation;
using ui::DisplayNode;

/// Over the three reinforcements' positions.
constexpr std::array kLockMarks = {"cav_suo01", "cav_suo02", "cav_suo03"};
constexpr int kTipLineWidth = 180;
constexpr ui::Point2D kTipTextOffset{9, 5};
/// Between the morale's tip and its picture.
constexpr float kTipMargin = 10;

Formation3DManager& Scene() {
    return Formation3DManager::Instance();
}

void MakeSceneClickable() {
    SetFormationClickable(true);
}

/// The army is in high spirits when it has a champion who can be called out to duel.
bool IsMoraleHigh() {
    const auto army = EditedArmy();
    return army && std::ranges::any_of(army->GetFormationPosList(), [](const Formation::Position& entry) {
               const auto hero = data::CurrentRole().GetHeroByID(entry->heroId);
               // One and the same entry must pass all three tests: its hero is found, may duel,
               // and stands on a duelling position. Without an army the morale is low.
               return hero && hero->heroConfig->IsSolo == 1 && Formation::IsSoloPos(entry->index);
           });
}

std::string MoraleText() {
    return Msg(FORMATION, IsMoraleHigh() ? "f_tip_12" : "f_tip_13");
}

}  // namespace

// ---- Its life ----

TabUIBuzhen4::TabUIBuzhen4(ZhenfaUI& window, Action saveFormationCallback)
    : FormPanelOn("buzhen/ui_buzhen_buzhenxiangqing"),
      window_(WeakTo(&window)),
      strip_(Controls(root), data::CurrentRole().GetFormatableHeros().value_or(HeroStrip::Heroes())),
      guide_(RefTo(&window), window.root, Controls(root)) {
    LetTouchesReachTheScene(*this);
    SetShown("cav_bushu", true);

    Follow(strip_.Pages().OnItemClick, [this](const auto&, Hero hero) { ShowHeroBriefUI(hero); });
    Follow(strip_.Pages().OnItemLongClick, [this](const auto& cell, Hero hero, int) { OnDropHeroHead(cell, hero); });
    OnTap("btn_zhenfa", [this] { showZhenfaUI(); });
    BindMorale();

    const bool saves = saveFormationCallback != nullptr;
    SetShown("img_save", saves);
    SetShown("img_qingkong", !saves);
    // One button serves both uses. A given callback replaces clearing, and the two pictures above
    // are switched to match.
    OnTap("btn_qingkong", saves ? saveFormationCallback : [this] { ClearFormation(); });
}

void TabUIBuzhen4::Show(const Ref<DisplayNode>& parent) {
    Scene().Clickable = true;
    parent->AddChild(Self());
    ShowPower();
    UpdateHeroNum();
    UpdateZhenfa();
    UpdateMorale();
    strip_.Show();
    // `Show` has gone to the first page; the refill then brings in what changed while the tab was
    // hidden.
    strip_.Refresh(data::CurrentRole().GetFormatableHeros().value_or(HeroStrip::Heroes()));
    OnShow();
    // The guide needs a hero to point at, so it starts after the strip is filled, and not at all
    // when the strip is empty.
    if (!strip_.IsEmpty()) guide_.InitGuide();
}

void TabUIBuzhen4::OnShow() {
    UpdateHelpPosFlag();
    shown_.Restart();
    // Drops whoever listened before, then listens under `shown_`, so that `Close` ends it with the
    // rest.
    const auto takeOver = [this](auto& event, auto handler) {
        event.Clear();
        shown_.Follow(event, handler);
    };
    takeOver(Scene().OnFormationArraged, [this] {
        Debuger::Log("Now to arraged refresh hero list...");
        OnHeroesChanged();
    });
    takeOver(Scene().OnFormationRemoved, [this] {
        Debuger::Log("Now to remove refresh hero list...");
        OnHeroesChanged();
    });
    takeOver(Scene().OnFormationChanged, [this] { UpdateMorale(); });
    takeOver(Scene().OnFormationClicked, [this](int pos, Hero hero) {
        Debuger::Log("Now to click 3d hero...");
        ShowHeroBriefUI(pos, hero);
    });

    data::CurrentFormations().OnFormationChange.Clear();
    shown_.Follow(&data::FormationData::OnFormationChange,
                  [this](const Ref<Formation>& changed, bool heroChange) { OnFormationChanged(changed, heroChange); });
    shown_.OnReload([this] {
        // The session has cleared the scene.
        if (ui::VxUIFormManager::Instance().TopBackdrop().scene == ui::Backdrop::DrillGround) Scene().ShowFormation();
        // Passing the edited army itself gets past the first check, and `false` stops before the
        // models are rebuilt. The strip is therefore refilled separately below.
        OnFormationChanged(EditedArmy(), false);
        UpdateZhenfa();
        strip_.Refresh(data::CurrentRole().GetFormatableHeros().value_or(HeroStrip::Heroes()));
    });
}

void TabUIBuzhen4::OnClose() {
    for (const char* mark : kLockMarks) SetShown(mark, false);
}

void TabUIBuzhen4::Close(bool dispose) {
    shown_.End();
    guide_.DisposeGuide();
    RemoveMoraleTip();
    brief_.Close();
    // `dragged_` tells whether a drag is under way, so the manager is told before `EndDrag`
    // forgets the hero.
    if (dragged_) ui::VxUIDropManager::GetInstance().EndDrop();
    EndDrag();
    // A tab that will be shown again only leaves its parent. Its strip and the listeners from the
    // constructor stay.
    if (!dispose) return RemoveFromParent(false);
    strip_.Pages().Dispose();
    Close();
}

// ---- What it shows ----

void TabUIBuzhen4::OnFormationChanged(const Ref<Formation>& changed, bool heroChange) {
    // The store reports changes of other armies too, and they must not alter what is shown here.
    if (changed != EditedArmy()) return;
    ShowPower();
    UpdateHeroNum();
    UpdateMorale();
    // An edit in the scene moves its models itself, and asks for no refresh.
    if (!heroChange || !Scene().NeedRefresh) return;
    // The models come before the strip, because the strip leaves out heroes whose model is in the
    // scene.
    Scene().RefreshFormation();
    OnHeroesChanged();
}

void TabUIBuzhen4::OnHeroesChanged() {
    strip_.Refresh(GetFormatableHeros());
    UpdateMorale();
}

HeroStrip::Heroes TabUIBuzhen4::GetFormatableHeros() {
    // A copy, so that erasing does not touch the role's own list. A hero goes if another army has
    // him or if his model is in the scene. One who belongs to the edited army but has no model
    // stays, so the list follows the scene even before the store has caught up.
    HeroStrip::Heroes heroes = data::CurrentRole().heroList;
    std::erase_if(heroes, [edited = EditedArmy()](Hero hero) {
        const auto army = data::CurrentFormations().FormationWithHero(hero->heroView->id);
        return (army && army != edited) || Scene().IsHeroExists(hero->heroConfig->ID);
    });
    return heroes;
}

void TabUIBuzhen4::ShowPower() {
    ShowArmyPower(*this, EditedArmyPower());
}

void TabUIBuzhen4::UpdateHeroNum() {
    ShowHeadcount(*this);
}

void TabUIBuzhen4::UpdateHelpPosFlag() {
    int pos = Formation::kFieldPositions;
    // The positions of reinforcements follow those of the field, so the first mark belongs to
    // `kFieldPositions` and the third to `kFieldPositions + 2`. The order of `kLockMarks` must
    // match.
    for (const char* mark : kLockMarks) SetShown(mark, !Formation::IsPosOpened(pos++));
}

void TabUIBuzhen4::UpdateZhenfa() {
    const auto army = EditedArmy();
    CatchAndLog("Showing the formation buff",
                [&] { ShowBuffSummary(*this, army ? army->currFormationBuff : nullptr); });
}

// ---- Morale ----

void TabUIBuzhen4::BindMorale() {
    const auto picture = Get("img_shiqi");
    picture->SetEnable(true);
    Follow(picture->OnLongTouch, [this] { ShowMoraleTip(); });
    Follow(picture->OnTouchEnd, [this] { RemoveMoraleTip(); });
    Follow(picture->OnTouchOut, [this] { RemoveMoraleTip(); });
}

void TabUIBuzhen4::UpdateMorale() {
    SetPicture("img_shiqi", data::Constants::PATH_COMMON, IsMoraleHigh() ? "ui_common_zlss" : "ui_common_zlcp");
}

void TabUIBuzhen4::OnMoraleClick() {
    ui::Toast(MoraleText());
}

void TabUIBuzhen4::ShowMoraleTip() {
    // A second long touch would otherwise leave the first tip on the screen with nothing to remove
    // it.
    RemoveMoraleTip();
    const auto picture = Get("img_shiqi");
    moraleTip_ = MakeRef<ui::SkillTip>(Msg(HERO, "hero_format_0", MoraleText() + "\n", ""), kTipLineWidth, 0.0f, 0.0f,
                                       kTipTextOffset.x, kTipTextOffset.y);
    const ui::Rectangle2D size = *moraleTip_->Bounds();
    const float overhang = size.height - picture->Height();
    moraleTip_->SetX(picture->X() - size.width - kTipMargin);
    // A taller tip grows upwards and ends `kTipMargin` below the picture. With a picture 30 high
    // and a tip 80 high the overhang is 50, so the tip starts 40 above the picture's top and ends
    // 10 below its bottom. A shorter tip lines up with the top.
    moraleTip_->SetY(overhang < 0 ? picture->Y() : picture->Y() - overhang + kTipMargin);
    // The place was reckoned from the picture's own X and Y, so the tip must share its parent.
    picture->Parent()->AddChild(moraleTip_);
}

void TabUIBuzhen4::RemoveMoraleTip() {
    // The field is emptied first, which makes repeated calls harmless: the end of a touch, its
    // leaving the picture and `Close` may each come here.
    if (const auto tip = std::exchange(moraleTip_, nullptr)) tip->RemoveFromParent(true);
}

// ---- Dragging from the strip ----

void TabUIBuzhen4::OnDropHeroHead(const Ref<DisplayNode>& cell, Hero hero) {
    // One drag at a time. A second would replace the hero whom the first is carrying.
    if (dragged_) return;
    ui::VxUIDropManager::GetInstance().BeginDrop(RefTo(this), cell);
    dragged_ = hero;
    Scene().SetVxMoving(true);
    guide_.OnDragBegun(*hero);
}

void TabUIBuzhen4::ChildDrop(const Ref<DisplayNode>&, const std::optional<ui::Point2D>&) {
    // The hero is kept here because `EndDrag` empties the field. Ending the drag first also resets
    // the scene's moving flag if placing the hero throws.
    const Ref<data::HeroData> hero = dragged_;
    EndDrag();
    bool accepted = false;
    try {
        accepted = Scene().ArrageHero(hero);
    } catch (const Exception& offTheField) {
        Debuger::Log(offTheField.what());
    }
    // The guide hears of a failed drop as well; an exception from the scene counts as not
    // accepted.
    CatchAndLog("Dropping a hero", [&] { guide_.OnDropped(accepted); });
}

void TabUIBuzhen4::EndDrag() {
    if (std::exchange(dragged_, nullptr)) Scene().SetVxMoving(false);
}

// ---- The buttons ----

void TabUIBuzhen4::showZhenfaUI() {
    data::GameDataManager::Instance().needShowformationBuffChange = false;
    if (const Ref<ZhenfaUI> window = window_.Lock()) OpenBuffTab(*window, EditedArmy());
}

void TabUIBuzhen4::ClearFormation() {
    AskToClearScene(*this);
}

// ---- A hero's brief ----

Ref<FormationHeroBriefUI> TabUIBuzhen4::NewBrief(Hero hero) {
    // The old brief goes before the scene is locked, so if its callback frees the scene, the lock
    // for the new brief still holds.
    brief_.Close();
    Scene().Clickable = false;
    return MakeRef<FormationHeroBriefUI>(hero);
}

void TabUIBuzhen4::ShowHeroBriefUI(int pos, Hero hero) {
    const auto showDetails = [this](Hero chosen) { Adopt(OpenHeroDetail(chosen)); };
    const auto brief = NewBrief(hero);
    // Callbacks that use the tab are wrapped, so that they do nothing once it has closed. Freeing
    // the scene needs no tab and stays unwrapped.
    brief->ShowUI(WhileOpen(showDetails), MakeSceneClickable, WhileOpen([this, pos] { TakeOff(pos); }));
    brief_ = Adopt(brief);
}

void TabUIBuzhen4::ShowHeroBriefUI(Hero hero) {
    const auto brief = NewBrief(hero);
    brief->ShowUIDetail(MakeSceneClickable);
    brief_ = Adopt(brief);
}

void TabUIBuzhen4::ReopenDetails() {
    if (const auto details = ReopenHeroDetail()) Adopt(details);
}

void TabUIBuzhen4::TakeOff(int pos) {
    // The brief stays open until the reply comes, and by then the tab may be gone.
    TakeOffTheField(pos, WhileOpen([this] { brief_.Close(); }));
}

// ---- The keys ----

void TabUIBuzhen4::setBtnSelect(bool flag) {
    // The window's state picks the control, so a caller who takes the focus away from the buff
    // button must do it before changing the state.
    const FormationControl control = Require(window_.Lock().get()).currentState;
    if (control == FormationControl::BuffButton) return Get<ui::UETextButton>("btn_zhenfa")->setFocus(flag);
    if (control == FormationControl::HeroChoice) OnHeroesChanged();
    strip_.RaiseSelected(flag && control == FormationControl::HeroChoice);
}

bool TabUIBuzhen4::OnKey(Key key) {
    // Read once for both tests, so that a key which changes the state on the strip is not used a
    // second time by the buff button.
    const FormationControl control = Require(window_.Lock().get()).currentState;
    if (control == FormationControl::HeroChoice) OnKeyOnStrip(key);
    if (control == FormationControl::BuffButton && !isGuiding()) OnKeyOnBuffButton(key);
    return true;
}

void TabUIBuzhen4::OnKeyOnBuffButton(Key key) {
    if (key != Key::Escape && key != Key::Left && key != Key::Space) return;
    // Comes before the state changes below; afterwards `setBtnSelect` would no longer reach this
    // button.
    setBtnSelect(false);
    if (key == Key::Space) return showZhenfaUI();
    const Ref<ZhenfaUI> window = window_.Lock();
    window->currentState = key == Key::Left ? FormationControl::Grid : FormationControl::Tabs;
    if (key == Key::Escape) window->setBtnSelect(-1, true);
}

void TabUIBuzhen4::OnKeyOnStrip(Key key) {
    // During the lesson any key that arrives here moves the selected hero and ends the lesson.
    if (isGuiding()) {
        dealWithHeroChange();
        return guide_.finishGuide();
    }
    switch (key) {
        // The following heroes lie to the left, so Left moves forward in the list.
        case Key::Left: return strip_.MoveSelection(1);
        case Key::Right: return strip_.MoveSelection(-1);
        case Key::Space: return dealWithHeroChange();
        // With the state already on the grid, `setBtnSelect` only lowers the selected hero and
        // does not refill the strip.
        case Key::Escape: window_.Lock()->currentState = FormationControl::Grid; return setBtnSelect(false);
        default: return;
    }
}

void TabUIBuzhen4::dealWithHeroChange() {
    const Ref<data::HeroData> hero = strip_.Selected();
    if (!hero) return;
    // The same key works both ways: a hero whose state says he is in the formation is taken out,
    // and another one is put in. The strip is refilled after either.
    if (hero->heroView->state == protocol::HeroState::InTheFormation) {
        Scene().RemoveTargetHero();
    } else {
        Scene().ArrageTargetHero(hero);
    }
    OnHeroesChanged();
}

}  // namespace tarvex::game
