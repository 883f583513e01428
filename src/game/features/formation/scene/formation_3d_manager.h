#pragma once

#include <optional>
#include <vector>

#include "core/util/hash_map.h"
#include "game/features/formation/formation_control.h"
#include "game/toolkit/forms/child_window.h"
#include "game/toolkit/helpers/lifetime.h"
#include "platform/engine/input/key.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/scene/handle.h"
#include "ui/core/geometry/geometry.h"

namespace tarvex::data {
class HeroData;
}

namespace tarvex::game {

/// A hero whose model stands in the formation scene.
struct FormationHero final : Object {
    FormationHero() = default;
    FormationHero(int pos, Ref<data::HeroData> hero, engine::Entity* model)
        : Hero(std::move(hero)), Pos(pos), UnitObj(model) {}

    Ref<data::HeroData> Hero;
    int Pos = 0;
    engine::Handle<engine::Entity> UnitObj;
};

/// The default formation as models on a drill ground, where the player moves them by touch or with the keys. Every edit
/// is asked of the server first; the models and the store change with its reply.
///
/// A `pos` is a number of `HeroPositionType`, 0 to 11. A *scene number* is one more, and names the anchor: "plan01" to
/// "plan12". The two front corners never hold a model. It lives on the root "ConstFormation" until the next login.
/// Frame thread only.
class Formation3DManager final : public engine::Component {
public:
    using Hero = const Ref<data::HeroData>&;
    using StagePoint = std::optional<ui::Point2D>;

    static constexpr const char* kRootName = "ConstFormation";
    /// In place of a scene number: `currentSelect`.
    static constexpr int kSelected = -1;

    static void Describe();
    /// Makes it if need be.
    static Formation3DManager& Instance();
    /// Null while nothing has asked for it.
    static Formation3DManager* Existing();
    /// Whether anything has asked for it, so that a reload must dispose its models.
    static bool& IsNeedDispose();

    /// These two throw for a number that has no counterpart.
    static int ScenePos2HeroPos(int sceneNumber);
    static int HeroPos2ScenePos(int pos);
    static bool IsPosOpened(int pos);

    // Showing

    /// Also turns the main camera on it, and makes it clickable.
    void ShowFormation();
    void HideFormation();
    bool IsInited() const { return inited_; }
    /// With `NeedRefresh` set, builds the models anew from the store. True when there was a hero to show.
    bool RefreshFormation();
    void DisposeFormation();
    /// Destroys the cached models of heroes who are no longer placed.
    void DisposeUnusedHeros();

    // Who stands where

    std::vector<Ref<FormationHero>> Heros() const { return models_.Values(); }
    int FormationHeroCount() const { return models_.Count(); }
    bool IsHeroExists(int templateId) const { return GetFormationHero(templateId) != nullptr; }
    /// The template of the hero at the keys' selection; 0 for none.
    int GetCurrentHeroId() const;
    /// The first free position on the field, or with `behind` the last. Without any, the front centre.
    int GetValidPos(bool behind) const;
    /// The scene number of the anchor under the pointer; 0 for none.
    int Mouse2FormationPos() const;

    // Where that is on the interface's stage. There is no point for a position without an anchor, or a front corner.

    StagePoint GetVxUIPos(int pos) const;
    /// A hero without a model gives the point of the front centre.
    StagePoint GetHeroVxUIPos(Hero hero) const { return GetVxUIPos(GetHeroPos(hero)); }
    StagePoint GetHeroVxUIPos(int templateId) const;
    StagePoint GetOneHeroInTeam() const;
    /// Of `pos` if that is free, and otherwise of the first free position.
    StagePoint GetValidVxUIPos(int pos) const { return GetVxUIPos(FreeOr(pos)); }
    /// These two also move the keys' selection there.
    StagePoint FetchValidVxUIPos(int pos) { return FetchVxUIPos(FreeOr(pos)); }
    StagePoint FetchVxUIPos(int pos);
    /// In pixels from the bottom left.
    StagePoint GetHeroKilnScreenPos(Hero hero) const;

    // Editing by touch. The three handlers get the scene number of the anchor that was pressed.

    void OnFormationPosMouseDown(int sceneNumber);
    void OnFormationPosMouseDrag(int sceneNumber);
    void OnFormationPosMouseUp(int sceneNumber);
    /// Puts a hero on the anchor under the pointer, and throws when there is none. True when a request was sent.
    bool ArrageHero(Hero hero) { return ArrangeHero(ScenePos2HeroPos(Mouse2FormationPos()), hero); }
    /// Set while a hero from a list is dragged over the scene: the glow then follows the pointer.
    bool VxMoving() const { return listDragRunning_; }
    void SetVxMoving(bool moving);
    void UpdateCurrCoverPos();
    /// Takes no clicks until that window has closed.
    void RestDuring(const ui::ChildWindow& window) { life_.Run(RestUntilClosed(window)); }

    // Editing with the keys

    void OnKeyUp(engine::Key key);
    bool ArrageTargetHero(Hero hero) { return ArrangeHero(ScenePos2HeroPos(currentSelect), hero); }
    void RemoveTargetHero();
    /// Marks the anchor for which a hero is being chosen, in place of the selection's marker.
    void setHeroPosFocus(int sceneNumber, bool focused);
    void setHeroPosSelect(int sceneNumber, bool selected);

    /// A hero from outside the scene has been placed.
    Multicast<Ref<data::HeroData>> OnFormationArraged;
    /// With the position.
    Multicast<int, Ref<data::HeroData>> OnFormationClicked;
    Multicast<Ref<data::HeroData>> OnFormationRemoved;
    /// Heroes have been moved or swapped.
    Multicast<> OnFormationChanged;

    /// The keys' selection, as a scene number.
    int currentSelect = 2;
    /// Where the scene wants the keys to go next.
    FormationControl currentState = FormationControl::Grid;
    bool NeedRefresh = false;
    /// For the scripts, which clear it: an edit has been reported, or the army's power has changed.
    bool IsChangge = false;
    /// While false, a released model only goes back.
    bool Clickable = false;

private:
    using Entity = engine::Entity;
    using Action = std::function<void()>;

    /// The model that the pointer holds.
    struct Grip {
        engine::Vec2 pressedAt{0};
        engine::Vec3 offset{0};  ///< From the pointer's point in the world to the model.
        bool moved = false;
    };

    static bool IsFrontCorner(int pos);
    /// Logs the refusal.
    static bool RefusesCorner(int pos);

    void OnDestroy() override { life_.End(); }
    void OnFixedUpdate() override;
    Routine RestUntilClosed(ui::ChildWindow window);

    // The ground
    /// Puts an instance of the bundle under the root. `onLoaded` gets null after a failure.
    void LoadPart(const std::string& bundle, std::function<void(Entity* part)> onLoaded);
    void LoadCoverEffect();
    void ShowModels();
    void FindAnchors();
    Entity* AnchorAt(int pos) const { return anchors_.Get(pos).Get(); }
    /// Null unless the position is open and shown.
    Entity* getHeroPosByIndex(int sceneNumber) const;
    void HideCover();

    // The models
    bool IsHeroChanged() const;
    /// The model may arrive later. It displaces whoever stands there, and leaves the hero's former position.
    void AddHero(int pos, Hero hero, Action onPlaced = {});
    void OnHeroLoaded(int pos, Hero hero, Entity& model);
    void ClearModels();
    void HideModel(int pos);
    void HideModelOf(Hero hero);
    void ReposHero(int pos);
    /// Ends a drag that has become a pinch, or was taken away.
    void PutBack(int pos);
    Ref<FormationHero> GetFormationHero(int templateId) const;
    int GetHeroPos(Hero hero) const;
    bool IsPosValid(int pos) const { return !IsFrontCorner(pos) && !models_.ContainsKey(pos); }
    int FreeOr(int pos) const { return IsPosValid(pos) ? pos : GetValidPos(false); }

    // The edits
    void DropModel(int pos);
    bool ArrangeHero(int pos, Hero hero);
    bool IsArrageable(int pos) const;
    void Move(int pos, int newPos);
    void Swap(int pos, int newPos);
    void ShowHalfSwap(Hero displaced);
    void Remove(int pos);
    void Request(const std::string& army, int pos, const std::string& heroId, Action onReply, Action onFailure = {});
    template <class... Args>
    void Report(const Multicast<Args...>& event, const std::type_identity_t<Args>&... args);

    /// False, and nothing changes, when there is no such anchor to use.
    bool SelectIfUsable(int sceneNumber);
    void HandOverKeys(FormationControl to);

    ui::Lifetime life_{this};
    HashMap<int, Ref<FormationHero>> models_;
    HashMap<int, engine::Handle<Entity>> anchors_;
    engine::Handle<Entity> ground_, selectMarker_, coverEffect_, coverPart_;
    /// Counts the rebuilds, so that a model which was asked for before the last one is not placed.
    int generation_ = 0;
    /// Empty while nobody is held.
    std::optional<Grip> grip_;
    bool inited_ = false;
    bool loadingGround_ = false;
    bool listDragRunning_ = false;
};

}  // namespace tarvex::game
