// The drill ground, the models on it, and where they show.

#include "game/features/formation/scene/formation_3d_manager.h"

#include <algorithm>

#include "app/assets/object_pool_mgr.h"
#include "app/util/scene_roots.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/convert.h"
#include "core/text/format.h"
#include "core/text/number_text.h"
#include "core/util/numbers.h"
#include "core/util/singleton.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/formation_tables.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/formation/army.h"
#include "game/features/formation/scene/formation_cache_manager.h"
#include "game/features/formation/scene/formation_mouse_script.h"
#include "game/toolkit/scene/scene_cameras.h"
#include "platform/engine/input/collider.h"
#include "platform/engine/input/input.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/screen.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::game {
namespace {

using data::Formation;
using engine::Entity;
using engine::Vec3;
using Position = data::Constants::HeroPositionType;

constexpr const char* kCoverBundle = "/res/tarvex/effect/ui_buzhengfaguang.assetBundles";
constexpr int kFrontCentre = static_cast<int>(Position::F_CENTER);
// The length given to the raycast: an anchor farther along the ray counts as no anchor.
constexpr float kPointerReach = 100;
/// Leaning back towards the camera, and facing the front.
constexpr Vec3 kModelAngles{-25, 180, 0};
constexpr float kModelScale = 1.25f;

/// Remembers the scale that a cached model came with, however often it is placed.
class LoadedScale final : public engine::Component {
public:
    Vec3 scale{1};

private:
    // Runs when GetOrAdd first attaches the component, before OnHeroLoaded enlarges the model. A
    // model that came at scale 2 is thus shown at 2.5 on each placing; reading the live scale
    // again would give 3.125 the second time.
    void OnCreate() override { scale = GetEntity().LocalScale(); }
};

std::string NameOf(int pos) {
    return ToValue(Position(pos)).ToString();
}

Vec3 ScreenPointOf(const Entity& entity) {
    return Require(engine::Camera::Main()).WorldToScreen(entity.Position());
}

}  // namespace

// ---- The instance ----

Formation3DManager& Formation3DManager::Instance() {
    IsNeedDispose() = true;
    if (Formation3DManager* existing = Existing()) return *existing;
    auto& made = app::SceneRoots::GetRoot(kRootName).Add<Formation3DManager>();
    // Called just for a new component, so that asking for the instance again starts no second load
    // of the glow.
    made.LoadCoverEffect();
    return made;
}

// Gives null when either the root or the component on it is missing, so a caller can look without
// making anything.
Formation3DManager* Formation3DManager::Existing() {
    const engine::Handle<Entity> root = app::SceneRoots::RootDic().Get(kRootName);
    return root ? root->Get<Formation3DManager>() : nullptr;
}

// The flag sits in its own singleton, not in the component, so it can be read and cleared through
// the reference when there is no manager.
bool& Formation3DManager::IsNeedDispose() {
    struct Use {
        bool fetched = false;
    };
    return Singleton<Use>::Get().fetched;
}

// ---- Positions ----

int Formation3DManager::ScenePos2HeroPos(int sceneNumber) {
    // Mouse2FormationPos reports a miss as 0, which ends here as an exception when ArrageHero
    // passes it on.
    if (sceneNumber < 1 || sceneNumber > Formation::kPositions)
        throw ArgumentException("The Formation Pos is invalid. pos:" + NumberText(sceneNumber));
    return sceneNumber - 1;
}

int Formation3DManager::HeroPos2ScenePos(int pos) {
    // Stricter than ScenePos2HeroPos, which accepts the front corners: a corner's scene number
    // converts to a position, but not back again.
    if (IsFrontCorner(pos) || pos < 0 || pos >= Formation::kPositions)
        throw ArgumentException("The Formation Hero Pos is invalid. pos:" + NameOf(pos));
    return pos + 1;
}

bool Formation3DManager::IsPosOpened(int pos) {
    return Formation::IsPosOpened(pos);
}

bool Formation3DManager::IsFrontCorner(int pos) {
    return Position(pos) == Position::F_UP || Position(pos) == Position::F_DOWN;
}

bool Formation3DManager::RefusesCorner(int pos) {
    if (!IsFrontCorner(pos)) return false;
    Debuger::Log("The formation AddHero Error.Pos is invalid. pos:" + NameOf(pos));
    return true;
}

// ---- The ground ----

void Formation3DManager::ShowFormation() {
    GetEntity().SetActive(true);
    HideCover();
    ui::SceneCameras::ChangeCamera(false, true);
    Clickable = true;
    // Once the ground is there, showing it again needs no load, just a check of the models.
    if (ground_) return ShowModels();
    // A second call during the load stops here; the callback of the first will show the models for
    // both.
    if (std::exchange(loadingGround_, true)) return;
    LoadPart(data::Constants::CONSTANT_BUZHEN, [this](Entity* ground) {
        // Cleared after a failure too, so that the next ShowFormation can try again.
        loadingGround_ = false;
        ground_ = ground;
        if (ground) ShowModels();
    });
}

void Formation3DManager::HideFormation() {
    GetEntity().SetActive(false);
    // A hidden anchor does not hear the finger let go of a model.
    for (const int pos : models_.Keys()) ReposHero(pos);
}

void Formation3DManager::LoadPart(const std::string& bundle, std::function<void(Entity* part)> onLoaded) {
    // The load may end after this component is gone, hence the handle. `onLoaded` runs only while
    // the handle is set, which is why callers may capture a bare `this` in it. An instance that
    // arrives too late has no parent to go to and is destroyed.
    const auto adopt = [self = engine::Handle<Formation3DManager>(this), onLoaded](const app::LoadError& error,
                                                                                   const Ref<Object>& loaded) {
        if (error) Debuger::Log(*error);
        Entity* part = As<Entity>(loaded).get();
        if (self) {
            if (part) part->SetParent(&self->GetEntity());
            onLoaded(part);
        } else if (part) {
            EngineLog::Error(" parent is null !");
            part->Destroy();
        }
    };
    app::ObjectPoolMgr::Instance().Load(bundle, adopt, app::ObjectPoolType::CONSTANT);
}

void Formation3DManager::LoadCoverEffect() {
    LoadPart(kCoverBundle, [this](Entity* effect) {
        if (!effect) return;
        coverEffect_ = effect;
        coverPart_ = effect->Name() == "faguang" ? effect : effect->FindDescendant("faguang");
        // The effect may arrive after ShowFormation has made its own HideCover call, so the glow
        // is put away here as well.
        HideCover();
    });
}

void Formation3DManager::FindAnchors() {
    const auto shown = data::HeroPosConfig::Query();
    selectMarker_ = ground_->FindDescendant("planSelect");
    if (!selectMarker_) EngineLog::Error("The formation selectCover gameobject is null..");
    for (int pos = 0; pos < Formation::kPositions; ++pos) {
        Entity* anchor = ground_->FindDescendant(FormationMouseScript::AnchorName(pos + 1));
        if (!anchor) {
            Debuger::Log("The formation pos gameobject is null..");
            // The position then has no entry, and AnchorAt gives null for it. Code that places a
            // model or computes a point has to test for that.
            continue;
        }
        anchors_.Put(pos, anchor);
        // DisposeFormation clears the anchors but keeps the ground, so this search can meet the
        // same entities again; GetOrAdd keeps them from getting a second script.
        anchor->GetOrAdd<FormationMouseScript>();
        // An anchor that is switched off here still has its entry, so AnchorAt finds it all the
        // same.
        anchor->SetActive(shown.Get(Position(pos)));
    }
}

int Formation3DManager::Mouse2FormationPos() const {
    if (engine::Input::PointerWasCanceled()) return 0;  // Nothing is dropped there.
    const auto ray = engine::Camera::MainRayThrough(engine::Input::PointerPosition());
    const auto hit = ray ? engine::Raycast(*ray, kPointerReach) : std::nullopt;
    // Scene numbers start at 1, which leaves 0 free to mean that no anchor was hit.
    return hit ? FormationMouseScript::NumberOf(*hit->entity) : 0;
}

// ---- The models ----

void Formation3DManager::ShowModels() {
    // Needs `ground_` to be set. The anchors are looked up on the first showing, and again after
    // DisposeFormation has emptied the map.
    if (anchors_.Count() == 0) FindAnchors();
    // The first call goes on to build whatever the army holds; later ones do so only if the heroes
    // differ from the models.
    if (std::exchange(inited_, true) && !IsHeroChanged()) return;
    // Whoever waits for a push that changes the heroes still needs it afterwards.
    const bool isAwaited = std::exchange(NeedRefresh, true);
    // RefreshFormation does nothing unless `NeedRefresh` is set, and clears it. So the flag is
    // forced on for this call, and its earlier value is put back afterwards.
    RefreshFormation();
    NeedRefresh = isAwaited;
}

bool Formation3DManager::IsHeroChanged() const {
    const auto army = EditedArmy();
    const Formation::Heroes heroes = army ? army->GetFormationHeroList() : Formation::Heroes();
    // Compares who is placed, not where: three models for the same three templates count as
    // unchanged. A model that is still loading is not in `models_` yet, so it makes the counts
    // differ.
    return Count(heroes) != models_.Count() ||
           std::ranges::any_of(heroes, [this](Hero hero) { return !IsHeroExists(hero->heroConfig->ID); });
}

bool Formation3DManager::RefreshFormation() {
    if (!std::exchange(NeedRefresh, false)) return false;
    // Comes before the army is checked, so that a missing or empty army leaves no models standing.
    ClearModels();
    const auto army = EditedArmy();
    if (!army || army->TotalHeroNum() == 0) {
        Debuger::Log(army ? "There is no hero in formation." : "The formation is null.");
        return false;
    }
    for (const Formation::Position& entry : army->GetFormationPosList()) {
        // Entries whose id matches no hero of the role are skipped.
        if (const auto hero = data::CurrentRole().GetHeroByID(entry->heroId)) AddHero(entry->index, hero);
    }
    return true;
}

void Formation3DManager::DisposeFormation() {
    // Has to come first: with no models left, DisposeUnusedHeros passes an empty list, and the
    // cache then destroys all it holds.
    ClearModels();
    anchors_.Clear();
    DisposeUnusedHeros();
}

void Formation3DManager::DisposeUnusedHeros() {
    FormationCacheManager::Heroes placed;
    for (const Ref<FormationHero>& record : Heros()) placed.push_back(record->Hero);
    FormationCacheManager::Instance().DisposeUnusedHeros(placed);
}

void Formation3DManager::AddHero(int pos, Hero hero, Action onPlaced) {
    if (RefusesCorner(pos)) return;
    // Remembers the generation of the request. If it was made at 4 and ClearModels has since
    // counted to 5, the arriving model belongs to an earlier build and is not placed.
    const auto place = [self = engine::Handle<Formation3DManager>(this), generation = generation_, pos, hero,
                        onPlaced](Entity& model) {
        if (self && self->generation_ == generation) {
            self->OnHeroLoaded(pos, hero, model);
        } else if (!self || !self->IsHeroExists(hero->heroConfig->ID)) {
            // The cache hands out one entity per template. If a later request has already placed
            // this hero, hiding the late arrival would hide the model that stands on the field.
            model.SetActive(false);
        }
        // Runs for an outdated arrival too, but not after a failed load, since LoadHero then makes
        // no callback.
        if (self && onPlaced) onPlaced();
    };
    // For a cached model, `place` runs before this call returns.
    FormationCacheManager::Instance().LoadHero(hero->heroConfig->ID, place);
}

void Formation3DManager::OnHeroLoaded(int pos, Hero hero, Entity& model) {
    HideModel(pos);
    // The hero's former model may be this very entity, so it must be hidden before SetActive below
    // turns it on again. This also drops the old record, which keeps a hero from having two
    // positions.
    HideModelOf(hero);
    const Vec3 loadedScale = model.GetOrAdd<LoadedScale>().scale;
    const Entity* anchor = AnchorAt(pos);
    model.SetParent(&GetEntity());
    model.SetActive(anchor != nullptr);
    if (!anchor) return Debuger::Log("The pos gameobject is null." + NameOf(pos));
    model.SetPosition(anchor->Position());
    model.SetAngles(kModelAngles);
    model.SetLocalScale(loadedScale * kModelScale);
    models_.Put(pos, MakeRef<FormationHero>(pos, hero, &model));
}

void Formation3DManager::ClearModels() {
    // Makes the loads still under way outdated. The models themselves are just hidden and stay in
    // the cache for the next build.
    ++generation_;
    for (const int pos : models_.Keys()) HideModel(pos);
    models_.Clear();
}

void Formation3DManager::HideModel(int pos) {
    const Ref<FormationHero> record = models_.RemoveByKey(pos);
    // The handle can be empty when the cache has destroyed the model in the meantime.
    if (record && record->UnitObj) record->UnitObj->SetActive(false);
}

void Formation3DManager::HideModelOf(Hero hero) {
    if (const auto record = GetFormationHero(hero->heroConfig->ID)) HideModel(record->Pos);
}

void Formation3DManager::ReposHero(int pos) {
    const Ref<FormationHero> record = models_.Get(pos);
    if (record && record->UnitObj && AnchorAt(pos)) record->UnitObj->SetPosition(AnchorAt(pos)->Position());
}

// ---- Who stands where ----

Ref<FormationHero> Formation3DManager::GetFormationHero(int templateId) const {
    for (const Ref<FormationHero>& record : Heros()) {
        // Matches by template, not by object, so different data objects for one template count as
        // the same hero.
        if (record->Hero && record->Hero->heroConfig->ID == templateId) return record;
    }
    return {};
}

int Formation3DManager::GetHeroPos(Hero hero) const {
    const auto record = hero ? GetFormationHero(hero->heroConfig->ID) : nullptr;
    // The front centre also stands for a null or unplaced hero; use IsHeroExists to tell whether
    // someone is really placed.
    return record ? record->Pos : kFrontCentre;
}

int Formation3DManager::GetCurrentHeroId() const {
    const Ref<FormationHero> record = models_.Get(ScenePos2HeroPos(currentSelect));
    return record ? record->Hero->heroConfig->ID : 0;
}

int Formation3DManager::GetValidPos(bool behind) const {
    for (int step = 0; step < Formation::kFieldPositions; ++step) {
        // With `behind` the search runs from `kFieldPositions` - 1 down to 0, otherwise from 0 up.
        const int pos = behind ? Formation::kFieldPositions - 1 - step : step;
        if (AnchorAt(pos) && IsPosValid(pos)) return pos;
    }
    return kFrontCentre;
}

// ---- Where that shows ----

Formation3DManager::StagePoint Formation3DManager::GetVxUIPos(int pos) const {
    if (IsFrontCorner(pos) || !AnchorAt(pos)) return {};
    const Vec3 pixel = ScreenPointOf(*AnchorAt(pos));
    const ui::UIStage& stage = ui::UIStage::Instance();
    // Pixels count from the bottom, the stage from the top, so y is flipped before offset and
    // scale are taken out. With a screen 800 high, offsets 20 and 40 and scale 2, pixel (500, 200)
    // becomes (240, 280).
    return ui::Point2D((pixel.x - stage.UIRootOffsetX()) / stage.StageScale(),
                       (engine::Screen::Size().y - pixel.y - stage.UIRootOffsetY()) / stage.StageScale());
}

Formation3DManager::StagePoint Formation3DManager::GetHeroVxUIPos(int templateId) const {
    return GetHeroVxUIPos(data::CurrentRole().GetHeroByTemplateId(templateId));
}

Formation3DManager::StagePoint Formation3DManager::GetOneHeroInTeam() const {
    return models_.Count() > 0 ? GetVxUIPos(models_.Keys().front()) : std::nullopt;
}

Formation3DManager::StagePoint Formation3DManager::FetchVxUIPos(int pos) {
    // The selection moves even if the position turns out to have no point.
    currentSelect = pos + 1;
    return GetVxUIPos(pos);
}

Formation3DManager::StagePoint Formation3DManager::GetHeroKilnScreenPos(Hero hero) const {
    const auto record = hero ? GetFormationHero(hero->heroConfig->ID) : nullptr;
    // Unlike GetHeroVxUIPos, a hero without a model gives no point here instead of the front
    // centre's.
    if (!record || !AnchorAt(record->Pos)) return {};
    const Vec3 pixel = ScreenPointOf(*AnchorAt(record->Pos));
    return ui::Point2D(pixel.x, pixel.y);
}

}  // namespace tarvex::game
