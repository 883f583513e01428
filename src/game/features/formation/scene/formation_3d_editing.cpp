// How the player changes the formation in the scene: by touch, and with the keys.

#include <cmath>

#include "core/log/engine_log.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/formation/army.h"
#include "game/features/formation/scene/formation_3d_manager.h"
#include "game/session/services/formation_session.h"
#include "game/toolkit/forms/form_logic.h"
#include "platform/engine/input/input.h"
#include "platform/engine/input/input_focus.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/waits.h"

namespace tarvex::game {
namespace {

using data::Formation;
using engine::Input;
using engine::InputFocus;
using engine::Key;
using engine::Vec2;
using engine::Vec3;

/// A dragged model floats this far from the camera, in front of those that stand.
constexpr float kDragDepth = 68;
/// The pixels that a finger may stray before a click becomes a drag, which can throw a hero out.
constexpr float kClickSlack = 10;
/// Scene numbers run from the front rank to the reinforcements, each rank from top to bottom.
constexpr int kRankSize = 3;

// Picking up and dragging both depend on a main camera being there.
engine::Camera& View() {
    return Require(engine::Camera::Main());
}

Vec3 PointerAtDepth(float depth) {
    return View().ScreenToWorld({Input::PointerPosition(), depth});
}

// Positions below `kFieldPositions` are the field; those from there on hold the reinforcements.
bool IsOnField(int pos) {
    return pos < Formation::kFieldPositions;
}

bool IsFieldFull() {
    return Require(EditedArmy().get()).IsFullHeros();
}

/// Only a reinforcement can find the field too full.
bool IsMovable(int pos, int newPos) {
    // A hero who is already on the field does not raise its count by moving, so a full field
    // cannot stop him.
    return IsOnField(pos) || !IsOnField(newPos) || !IsFieldFull();
}

void SayFieldIsFull() {
    ui::Toast(FORMATION, "f_tip_8");
}

std::string EditedArmyId() {
    return Require(EditedArmy().get()).id;
}

/// Only its models are in the scene.
bool IsEdited(const std::string& army) {
    const auto edited = EditedArmy();
    return edited && edited->id == army;
}

void Record(const std::string& army, const data::HeroData& hero, int pos) {
    // The army is looked up again by its id, because the list may have changed since the request.
    // If it is gone, nothing is recorded.
    data::FormationData& store = data::CurrentFormations();
    if (const auto edited = store.GetFormationByID(army)) store.UpdateHeroPos(edited, hero.heroView->id, pos);
}

}  // namespace

// ---- The pointer ----

void Formation3DManager::OnFormationPosMouseDown(int sceneNumber) {
    const Ref<FormationHero> held = models_.Get(ScenePos2HeroPos(sceneNumber));
    if (!held) return;
    const Vec3 place = held->UnitObj->Position();
    // The offset is taken at the model's own depth. Kept through the drag, it stops the model from
    // jumping to centre itself under the finger.
    grip_ = {{.pressedAt = Input::PointerPosition(), .offset = place - PointerAtDepth(View().WorldToScreen(place).z)}};
}

void Formation3DManager::OnFormationPosMouseDrag(int sceneNumber) {
    const int pos = ScenePos2HeroPos(sceneNumber);
    const Ref<FormationHero> held = models_.Get(pos);
    if (!held || !grip_) return;
    // A second finger turns the gesture into a pinch, which ends the drag and sends the model
    // home.
    if (InputFocus::IsPinch()) return PutBack(pos);
    // `Mouse2FormationPos` counts from 1, and 0 or less means no place. Over a locked place the
    // model stays where it last was.
    if (const int under = Mouse2FormationPos(); under > 0 && !IsPosOpened(under - 1)) return;
    held->UnitObj->SetPosition(PointerAtDepth(kDragDepth) + grip_->offset);
    // Measured on the pointer: the change of depth alone shifts the model by a few pixels.
    const Vec2 strayed = Input::PointerPosition() - grip_->pressedAt;
    // Once set, the flag stays: a finger that strays 12 pixels and comes back still ends a drag.
    // Exactly 10 pixels is still a click.
    grip_->moved |= std::abs(strayed.x) > kClickSlack || std::abs(strayed.y) > kClickSlack;
    UpdateCurrCoverPos();
}

void Formation3DManager::OnFormationPosMouseUp(int sceneNumber) {
    const int pos = ScenePos2HeroPos(sceneNumber);
    // A canceled touch is neither a click nor a drop. This must come before the grip is taken
    // below, as `PutBack` does nothing without one.
    if (Input::PointerWasCanceled()) return PutBack(pos);
    const Ref<FormationHero> held = models_.Get(pos);
    const std::optional<Grip> grip = std::exchange(grip_, std::nullopt);
    if (!held || !grip) return;
    HideCover();
    if (Clickable && grip->moved) return DropModel(pos);
    // Reached by clicks, and by drags while `Clickable` is off; in both cases the model goes back
    // to its place.
    ReposHero(pos);
    if (!Clickable) return EngineLog::Warning("Now don't allow to trigger 3d events.");
    OnFormationClicked(pos, held->Hero);
}

void Formation3DManager::PutBack(int pos) {
    // With no grip the model has already been put back, so a pinch followed by a canceled touch
    // moves it once.
    if (!std::exchange(grip_, std::nullopt)) return;
    HideCover();
    ReposHero(pos);
}

void Formation3DManager::DropModel(int pos) {
    const int under = Mouse2FormationPos();
    // Dropping a hero outside the places takes him out of the army.
    if (under <= 0) return Remove(pos);
    const int newPos = under - 1;
    // These drops change nothing on the server, so the model just returns.
    if (newPos == pos || !IsPosOpened(newPos) || RefusesCorner(newPos)) return ReposHero(pos);
    models_.ContainsKey(newPos) ? Swap(pos, newPos) : Move(pos, newPos);
}

// ---- The glow ----

void Formation3DManager::SetVxMoving(bool moving) {
    // The glow is hidden when a drag from the list ends, and not by further calls with false.
    if (std::exchange(listDragRunning_, moving) && !moving) HideCover();
}

Routine Formation3DManager::RestUntilClosed(ui::ChildWindow window) {
    // If taps are already off, this routine leaves at once, and so does not turn them on again
    // when its own window closes.
    if (!std::exchange(Clickable, false)) co_return;
    while (window) co_await engine::NextFrame();
    Clickable = true;
}

void Formation3DManager::OnFixedUpdate() {
    // A drag from the list is followed by asking here at each step; the dragged models update the
    // glow from their own events.
    if (listDragRunning_) UpdateCurrCoverPos();
}

void Formation3DManager::UpdateCurrCoverPos() {
    const int pos = Mouse2FormationPos() - 1;
    const Entity* anchor = AnchorAt(pos);
    if (!anchor || !IsPosOpened(pos) || !coverPart_) return HideCover();
    // The glow takes on the turn and scale of the place as well, so that it fits each one.
    coverPart_->SetPosition(anchor->Position());
    coverPart_->SetRotation(anchor->Rotation());
    coverPart_->SetLocalScale(anchor->LocalScale());
    coverEffect_->SetActive(true);
}

void Formation3DManager::HideCover() {
    if (coverEffect_) coverEffect_->SetActive(false);
}

// ---- The edits. Before a reply comes, a push may rebuild the models and the player may turn to another army, so
// replies go by the heroes and by the army that the request named. ----

void Formation3DManager::Request(const std::string& army, int pos, const std::string& heroId, Action onReply,
                                 Action onFailure) {
    rpc::FormationSession::UpdateHeroPos(army, data::Constants::HeroPositionType(pos), heroId,
                                         life_.Guard(std::move(onReply)), life_.Guard([onFailure] {
                                             // The failure handler may be left out, as
                                             // `ArrangeHero` does.
                                             if (onFailure) onFailure();
                                         }));
}

template <class... Args>
void Formation3DManager::Report(const Multicast<Args...>& event, const std::type_identity_t<Args>&... args) {
    // Without a follower neither the flag nor the event is touched.
    if (!event) return;
    IsChangge = true;
    event(args...);
}

bool Formation3DManager::IsArrageable(int pos) const {
    // The full field matters only for a field position that `IsPosValid` accepts.
    return !IsOnField(pos) || !IsFieldFull() || !IsPosValid(pos);
}

bool Formation3DManager::ArrangeHero(int pos, Hero hero) {
    const protocol::HeroView& view = Require(Require(hero.get()).heroView.get());
    // A corner or a locked place is refused without a message, unlike a full field. True means
    // that the request was sent, not that the hero is in place.
    if (RefusesCorner(pos) || !IsPosOpened(pos)) return false;
    if (!IsArrageable(pos)) {
        SayFieldIsFull();
        return false;
    }
    const std::string army = EditedArmyId();
    Request(army, pos, view.id, [this, army, pos, hero] {
        // The store is kept right for the army that was named, even if the player has since turned
        // to another; the scene changes only if that army is still the one edited.
        Record(army, *hero, pos);
        if (!IsEdited(army)) return;
        // The voice and the event wait until `AddHero` calls back.
        AddHero(pos, hero, [this, hero] {
            PlayHeroVoice(*hero);
            Report(OnFormationArraged, hero);
        });
    });
    return true;
}

void Formation3DManager::Move(int pos, int newPos) {
    if (!IsMovable(pos, newPos)) {
        SayFieldIsFull();
        // The model has been dragged away from its place, so a refusal must bring it back too.
        return ReposHero(pos);
    }
    const std::string army = EditedArmyId();
    // The hero is kept, not looked up in the reply, because the models may have been rebuilt by
    // then. `pos` must hold a model.
    const Ref<data::HeroData> hero = models_.Get(pos)->Hero;
    const auto moved = [this, army, hero, newPos] {
        Record(army, *hero, newPos);
        if (!IsEdited(army)) return;
        AddHero(newPos, hero);
        Report(OnFormationChanged);
    };
    Request(army, newPos, hero->heroView->id, moved, [this, pos] { ReposHero(pos); });
}

// A request places one hero, so a swap takes two, the second sent once the first has succeeded.
// With A at 2 and B at 5, A is sent to 5 and then B to 2. If the first fails, nothing has changed
// and the dragged model returns.
void Formation3DManager::Swap(int pos, int newPos) {
    const std::string army = EditedArmyId();
    const Ref<data::HeroData> dragged = models_.Get(pos)->Hero, displaced = models_.Get(newPos)->Hero;
    const auto swapped = [=, this] {
        // Both heroes are recorded together after the second reply, so the store does not show the
        // state in between.
        Record(army, *dragged, newPos);
        Record(army, *displaced, pos);
        if (!IsEdited(army)) return;
        AddHero(newPos, dragged);
        AddHero(pos, displaced);
        Report(OnFormationChanged);
    };
    const auto sendSecond = [=, this] {
        Request(army, pos, displaced->heroView->id, swapped, [=, this] {
            // Nothing undoes the first request.
            Record(army, *dragged, newPos);
            if (IsEdited(army)) ShowHalfSwap(displaced);
        });
    };
    Request(army, newPos, dragged->heroView->id, sendSecond, [this, pos] { ReposHero(pos); });
}

void Formation3DManager::ShowHalfSwap(Hero displaced) {
    NeedRefresh = true;
    RefreshFormation();
    // The displaced hero may have lost his place to the first request. If the scene still has him
    // after the refresh, this counts as a change, otherwise as his removal.
    IsHeroExists(displaced->heroConfig->ID) ? Report(OnFormationChanged) : Report(OnFormationRemoved, displaced);
}

void Formation3DManager::Remove(int pos) {
    const Ref<FormationHero> record = models_.Get(pos);
    // An empty place is passed over, so the removal of the selected hero may be asked for when
    // nobody stands there.
    if (!record) return;
    // The store follows the server's push.
    const std::string army = EditedArmyId();
    // Captures the hero and not his position, since a push may have moved the models before the
    // reply comes.
    const auto removed = [this, army, hero = record->Hero] {
        if (!IsEdited(army)) return;
        HideModelOf(hero);
        Report(OnFormationRemoved, hero);
    };
    Request(army, pos, "", removed, [this, pos] { ReposHero(pos); });
}

void Formation3DManager::RemoveTargetHero() {
    Remove(ScenePos2HeroPos(currentSelect));
}

// ---- The keys ----

void Formation3DManager::OnKeyUp(Key key) {
    // Scene number 5 gives (5 - 1) % 3 = 1, the middle of its rank. Number 4 gives 0, so Up stops
    // there and does not run on to 3, the bottom of the rank in front.
    const int placeInRank = (currentSelect - 1) % kRankSize;
    switch (key) {
        case Key::Space: currentState = FormationControl::HeroChoice; return setHeroPosFocus(kSelected, true);
        case Key::Escape: return HandOverKeys(FormationControl::Tabs);
        case Key::Up:
            if (placeInRank > 0) SelectIfUsable(currentSelect - 1);
            return;
        case Key::Down:
            if (placeInRank < kRankSize - 1) SelectIfUsable(currentSelect + 1);
            return;
        case Key::Right:
            // A step of three changes the rank and keeps the place in it: Right goes from 5 to 2.
            // From 2 it would reach -1, so the keys pass to the buff button. A locked place hands
            // them over in the same way.
            if (!SelectIfUsable(currentSelect - kRankSize)) HandOverKeys(FormationControl::BuffButton);
            return;
        case Key::Left:
            if (!SelectIfUsable(currentSelect + kRankSize)) HandOverKeys(FormationControl::Tabs);
            return;
        default: return;
    }
}

bool Formation3DManager::SelectIfUsable(int sceneNumber) {
    // The range is checked first, so that steps past the ends do not reach the lookup. On failure
    // the selection stays as it was.
    if (sceneNumber < 1 || sceneNumber > Formation::kPositions || !getHeroPosByIndex(sceneNumber)) return false;
    currentSelect = sceneNumber;
    // `kSelected` is resolved through `currentSelect`, so the assignment has to come before this
    // call.
    setHeroPosSelect(kSelected, true);
    return true;
}

void Formation3DManager::HandOverKeys(FormationControl to) {
    currentState = to;
    setHeroPosSelect(kSelected, false);
}

engine::Entity* Formation3DManager::getHeroPosByIndex(int sceneNumber) const {
    // `kSelected` stands for the current selection. The result is null for a place that is locked
    // or whose anchor is switched off, so callers must check it.
    const int pos = ScenePos2HeroPos(sceneNumber == kSelected ? currentSelect : sceneNumber);
    Entity* anchor = AnchorAt(pos);
    return anchor && anchor->ActiveSelf() && IsPosOpened(pos) ? anchor : nullptr;
}

void Formation3DManager::setHeroPosFocus(int sceneNumber, bool focused) {
    const Entity* anchor = getHeroPosByIndex(sceneNumber);
    if (!anchor) return;
    Entity* mark = anchor->FindChild("ui_bdxt_back");
    if (!mark) return EngineLog::Error("not found ui_bdxt_back");
    mark->SetActive(focused);
    // The focus mark and the selection marker exclude each other: focusing a place hides the
    // marker, and ending the focus brings it back.
    setHeroPosSelect(sceneNumber, !focused);
}

void Formation3DManager::setHeroPosSelect(int sceneNumber, bool selected) {
    const Entity* anchor = getHeroPosByIndex(sceneNumber);
    if (!anchor || !selectMarker_) return;
    // One marker serves the whole scene, so clearing the selection through one place hides it
    // wherever it stands.
    selectMarker_->SetActive(selected);
    if (selected) selectMarker_->SetPosition(anchor->Position());
}

}  // namespace tarvex::game
