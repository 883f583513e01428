/*
 * Moves the city view by moving, scaling and turning this entity; the main camera takes
 * lookCamera's position and looks at the point targetHeight above the entity. Fingers change the
 * entity directly, glides do so through tweens, and state_ decides which of them rules: during a
 * glide or in Init the frame update reads no touches. Letting go outside the limits leads to
 * Rollback, which puts the entity back in the next frame. When idle, the camera is updated only if
 * moved_ is set, so code that moves the entity then must set it or update the camera itself.
 */
#include "game/shell/city/look_city.h"

#include <algorithm>
#include <cmath>

#include "core/reflection/describe.h"
#include "core/util/numbers.h"
#include "platform/engine/input/input.h"
#include "platform/tween/tween.h"
#include "ui/render/stage/vx_ui_system.h"

namespace tarvex::game {
namespace {

using engine::Camera;
using engine::Entity;
using engine::Input;
using engine::Vec2;
using engine::Vec3;

constexpr float kDefaultRange = 30;
constexpr float kGlideSecondsPerUnit = 0.1f;
constexpr float kDirectGlideSeconds = 0.5f;
constexpr Vec3 kGlideAngles{0, 0, 1};

// backLayers_ is walked with the same index. On a way of 10 units the layers move 6, 4 and 2, so
// they seem to lie at different depths.
constexpr struct {
    const char* name;
    float share;
} kBackLayers[] = {{"fogLayer", 0.6f}, {"middleLayer", 0.4f}, {"farLayer", 0.2f}};

/// None unless exactly one finger is on the screen.
std::optional<Vec2> OnlyFinger() {
    if (Input::TouchCount() != 1 || !Input::TouchAt(0).IsTouching()) return std::nullopt;
    return Input::TouchAt(0).position;
}

/// Where a screen point lies on the level plane through `level`.
std::optional<Vec3> OnLevel(Vec2 screenPoint, Vec3 level) {
    const auto ray = Camera::MainRayThrough(screenPoint);
    const auto distance = ray ? engine::IntersectPlane(*ray, level, engine::kUp) : std::nullopt;
    return distance ? std::optional(ray->PointAt(*distance)) : std::nullopt;
}

// The angle from the y axis towards x, in degrees: (0, 1) gives 0 and (1, 0) gives 90.
float Bearing(Vec2 between) {
    return glm::degrees(std::atan2(between.x, between.y));
}

// A resource may give limits that cross, which `std::clamp` does not allow.
float Limited(float value, float low, float high) {
    // With crossed limits the high one wins: 4 between 5 and 3 rises to 5 and then falls to 3.
    return std::min(std::max(value, low), high);
}

}  // namespace

void LookCity::Describe() {
    using T = LookCity;
    Class<T, Component>("LookCity")
        .Field("lookCamera", &T::lookCamera)
        .Field("targetHeight", &T::targetHeight)
        .Field("moveRange", &T::moveRange)
        .Field("scaleMax", &T::scaleMax)
        .Field("scaleMin", &T::scaleMin)
        .Field("rotateMax", &T::rotateMax)
        .Field("rotateMin", &T::rotateMin)
        .Field("InitAnimationDuration", &T::InitAnimationDuration)
        .Field("UseVxTouch", &T::UseVxTouch);
}

void LookCity::OnCreate() {
    const Entity& self = GetEntity();
    defaultLocation_ = self.Position();
    defaultRotation_ = self.Rotation();
    defaultScale_ = self.LocalScale();
    if (lookCamera) lookCamera->SetEnabled(false);

    Entity* limit = Entity::Find("MoveLimit");
    if (!limit) {
        limit = &Entity::Create("MoveLimit");
        limit->SetPosition(defaultLocation_);
        limit->Add<engine::SphereCollider>().Radius = kDefaultRange;
    }
    moveRange = limit->GetOrAdd<engine::SphereCollider>();
    // It is only a shape: rays must not hit it.
    moveRange->SetEnabled(false);
}

void LookCity::reset() {
    Entity& self = GetEntity();
    // Stopped first, or the tweens would move the entity off its defaults again. OnMoveComplete
    // cannot be counted on then, so the state is set here.
    tween::Stop(self);
    if (state_ == State::PlayAnimation) state_ = State::Idle;
    self.SetPosition(defaultLocation_);
    self.SetRotation(defaultRotation_);
    self.SetLocalScale(defaultScale_);
    UpdateCamera();
}

void LookCity::UpdateCamera() {
    if (state_ == State::Init || !Camera::Main()) return;
    Entity& look = lookCamera->GetEntity();
    Entity& main = Camera::Main()->GetEntity();
    const Vec3 target = GetEntity().Position() + engine::kUp * targetHeight;
    main.SetPosition(look.Position());
    look.LookAt(target);
    main.LookAt(target);
}

void LookCity::OnUpdate() {
    if (state_ != State::Init && state_ != State::PlayAnimation) {
        ReadTouches();
        if (drag_ || zoom_) {
            state_ = State::Touch;
        } else if (state_ == State::Rollback) {
            RollBack();
        } else {
            state_ = state_ == State::Touch && IsOutOfLimits() ? State::Rollback : State::Idle;
            // moved_ is used up here and gives one camera update after the last change; other idle
            // frames stop.
            if (state_ == State::Idle && !std::exchange(moved_, false)) return;
        }
    }
    UpdateCamera();
}

// ---- Fingers ----

void LookCity::ReadTouches() {
    if (!ui::VxUISystem::CanTouchPass()) {
        zoom_ = drag_ = false;
        return;
    }
    // The interface tells of no finger but the first, and a pinch may leave the second.
    if (!UseVxTouch || !Input::IsPointerHeld()) OnDragMove();
    if (Input::TouchCount() == 2) return Pinch(Input::TouchAt(0).position, Input::TouchAt(1).position);
    zoom_ = false;
}

void LookCity::OnDragBegin() {
    OnDragEnd();
    OnDragMove();
}

void LookCity::OnDragMove() {
    const std::optional<Vec2> finger = OnlyFinger();
    // The finger takes the city up where a glide ends.
    if (!finger || state_ == State::PlayAnimation || !ui::VxUISystem::CanTouchPass()) return OnDragEnd();
    if (!drag_) BeginDrag(*finger);
    DragTo(*finger);
}

void LookCity::BeginDrag(Vec2 at) {
    startTouches_[0] = at;
    startPosition_ = GetEntity().Position();
    drag_ = true;
}

void LookCity::DragTo(Vec2 to) {
    const Vec2 from = startTouches_[0];
    const auto start = OnLevel(from, GetEntity().Position());
    // Keeps the first y, so only movement across the screen counts.
    const auto end = OnLevel({to.x, from.y}, GetEntity().Position());
    if (!start || !end) return;
    // The point moves against the finger, so that the city follows it.
    GetEntity().SetPosition(WithinRange(startPosition_ + (*start - *end)));
    moved_ = true;
}

float LookCity::GetScaleFactor(Vec2 position1, Vec2 position2, Vec2 oldPosition1, Vec2 oldPosition2) {
    const float distance = glm::distance(position1, position2);
    const float oldDistance = glm::distance(oldPosition1, oldPosition2);
    // 1 means no change. An old distance of 0 would divide by zero here, and a new one of 0 would
    // do so in Pinch, which divides by the result.
    return distance == 0 || oldDistance == 0 ? 1 : distance / oldDistance;
}

void LookCity::Pinch(Vec2 touch0, Vec2 touch1) {
    Entity& self = GetEntity();
    if (!std::exchange(zoom_, true)) {
        startTouches_ = {touch0, touch1};
        startScale_ = self.LocalScale().x;
        startRotate_ = self.Angles().y;
        return;
    }
    const auto [start0, start1] = startTouches_;
    // Dividing turns a spread into a smaller scale: fingers going from 100 apart to 200 take a
    // scale of 1 to 0.5, if the limits allow it.
    self.SetLocalScale(Vec3(WithinScaleLimits(startScale_ / GetScaleFactor(touch0, touch1, start0, start1))));
    const float angle = engine::AngleBetween(0, startRotate_ - (Bearing(touch0 - touch1) - Bearing(start0 - start1)));
    self.SetAngles({0, Limited(angle, rotateMin, rotateMax), 0});
}

// ---- Limits ----

Vec3 LookCity::WithinRange(Vec3 point) const {
    const Vec3 centre = moveRange->Center + moveRange->GetEntity().Position();
    const float distance = glm::distance(point, centre);
    // A point inside is given back unchanged, which IsOutOfLimits relies on. One that is 40 from
    // the centre with a radius of 30 is drawn in by 0.75, onto the sphere.
    return distance <= moveRange->Radius ? point
                                         : centre + (point - centre) * DivideOrZero(moveRange->Radius, distance);
}

float LookCity::WithinScaleLimits(float scale) const {
    // The limits are turned over because the scale shrinks as the fingers spread: a scaleMax of 2
    // allows a scale down to 0.5.
    return Limited(scale, 1 / scaleMax, 1 / scaleMin);
}

bool LookCity::IsOutOfLimits() const {
    const Entity& self = GetEntity();
    return WithinRange(self.Position()) != self.Position() ||
           WithinScaleLimits(self.LocalScale().x) != self.LocalScale().x;
}

void LookCity::RollBack() {
    Entity& self = GetEntity();
    self.SetPosition(WithinRange(self.Position()));
    self.SetLocalScale(Vec3(WithinScaleLimits(self.LocalScale().x)));
    // Set without testing again, so a rounding error at the edge cannot keep the roll-back going.
    state_ = State::Idle;
}

// ---- Gliding ----

void LookCity::initMoveBackLayer(const Entity& Models) {
    for (size_t i = 0; i < backLayers_.size(); ++i) {
        Entity* layer = Models.FindChild(kBackLayers[i].name);
        backLayers_[i] = layer && !layer->Get<engine::Collider>() ? layer : nullptr;
    }
}

void LookCity::MoveToNew(const Entity* menu) {
    if (!menu) return;
    const Vec3 position = GetEntity().Position();
    const Vec3 way = engine::kRight * (WithinRange(menu->Position()).x - position.x);
    // The way may lead left, so its size counts: -5 units take 0.5 seconds.
    const float seconds = std::abs(kGlideSecondsPerUnit * way.x);
    for (size_t i = 0; i < backLayers_.size(); ++i) {
        if (Entity* layer = backLayers_[i].Get())
            tween::MoveTo(*layer, layer->Position() + way * kBackLayers[i].share, {.time = seconds});
    }
    Glide(position + way, seconds);
}

void LookCity::MoveTo(const Entity* menu) {
    if (menu) Glide(menu->Position(), kDirectGlideSeconds);
}

void LookCity::Glide(Vec3 target, float seconds) {
    state_ = State::PlayAnimation;
    zoom_ = drag_ = false;
    tween::RotateTo(GetEntity(), kGlideAngles, {.time = seconds});
    tween::ScaleTo(GetEntity(), Vec3(1), {.time = seconds});
    // The three tweens last equally long, so the end of the move stands for all. The handle covers
    // a LookCity that is destroyed on the way.
    tween::MoveTo(GetEntity(), target, {.time = seconds, .onComplete = [self = engine::Handle<LookCity>(this)] {
                                            if (self) self->OnMoveComplete();
                                        }});
}

void LookCity::OnMoveComplete() {
    state_ = State::Idle;
    // Lets the camera take the final position in the next idle frame.
    moved_ = true;
}

}  // namespace tarvex::game
