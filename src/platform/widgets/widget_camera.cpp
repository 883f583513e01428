/*
 * Turns the pointer, touches, scrolling and keys into entity messages, through one Dispatcher that
 * all widget cameras share. The first camera to update in a frame runs it for the others. EntityAt
 * finds what lies under a point: it asks the running cameras from the highest Order down, and each
 * picks its topmost hit by raycast. Hover, selection and the press of each finger last between
 * frames as handles. They are changed before the messages about them go out, since a receiver may
 * call Select or destroy entities.
 */
#include "platform/widgets/widget_camera.h"

#include <algorithm>
#include <map>

#include "core/reflection/convert.h"
#include "platform/engine/input/input.h"
#include "platform/engine/input/input_focus.h"
#include "platform/engine/panels/panel_canvas.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/running.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/time.h"
#include "platform/widgets/element.h"
#include "platform/widgets/text_controls.h"
#include "platform/widgets/window_parts.h"

namespace tarvex::widgets {
namespace {

using engine::Input;
using engine::Time;
using engine::Touch;
using engine::TouchPhase;
using Cameras = engine::Running<WidgetCamera>;

constexpr float kDragThresholdPixels = 4;
constexpr double kDoubleClickSeconds = 0.35;
constexpr double kTooltipSeconds = 1;
constexpr float kScrollPerNotch = 0.1f;

void Tell(const Handle<Entity>& entity, std::string_view message, const Value& argument = {}) {
    if (entity) entity->Send(message, argument);
}

// Climbs until a Send returns true, and gives up at an inactive entity or past the root.
void TellUpward(const Handle<Entity>& entity, std::string_view message, const Value& argument) {
    Entity* receiver = entity.Get();
    while (receiver && receiver->IsActive() && !receiver->Send(message, argument)) receiver = receiver->Parent();
}

/// What the cameras share. Any message may destroy any entity, so all are held by handle.
class Dispatcher {
public:
    static Dispatcher& Instance() { return Singleton<Dispatcher>::Get(); }

    Dispatcher() {
        // Or-ed in, so that a yes from another handler stays.
        engine::InputFocus::Instance().TakesKeys.Add(
            [this](bool& typing) { typing |= selected && selected->Get<TypingTarget>(); });
    }

    void RunOncePerFrame() {
        // Every enabled camera calls this, and the exchange lets only the first call of a frame
        // through. A second pass would send the same scroll, text and keys again.
        if (std::exchange(lastFrame_, Time::FrameCount()) == Time::FrameCount()) return;
        if (selected && !selected->IsActive()) Select(nullptr);
        FollowPointer();
        for (const Touch& touch : Input::Touches()) FollowTouch(touch);
        if (Input::Scroll() != 0) TellUpward(hovered, "OnScroll", Input::Scroll() * kScrollPerNotch);
        if (!Input::TypedText().empty()) Tell(selected, "OnInput", Input::TypedText());
        for (const engine::Key key : Input::KeysDown()) Tell(selected, "OnKey", ToValue(key));
    }

    void Select(Entity* entity) {
        if (selected == entity) return;
        // A handle, since the OnSelect(false) below may destroy the entity that is about to be
        // selected.
        const Handle<Entity> chosen = entity;
        Tell(std::exchange(selected, nullptr), "OnSelect", false);
        if (selected) return;  // The receiver has passed the selection on.
        selected = chosen;
        Tell(selected, "OnSelect", true);
    }

    // Takes effect only while FollowTouch is inside Move; at other times there is no followed
    // press to change.
    void CancelClick() {
        if (followed_) followed_->clicks = false;
    }

    Handle<Entity> hovered;
    Handle<Entity> selected;
    // First the pointer's position, then that of each touch in turn, set before its messages go
    // out.
    Vec2 position{0};

private:
    struct Press {
        Handle<Entity> entity;
        bool dragging = false;
        // Stays true through a drag: one that ends on its own entity still clicks unless
        // CancelClick was called.
        bool clicks = true;
    };

    void FollowPointer() {
        position = Input::PointerPosition();
        const Handle<Entity> under = WidgetCamera::EntityAt(position);
        if (under != hovered) {
            HideTooltip();
            Tell(std::exchange(hovered, under), "OnHover", false);
            Tell(hovered, "OnHover", true);
            // Counted from the change of entity, so moving about on the same one does not start
            // the wait again.
            tooltipDue_ = Time::UnscaledNow() + kTooltipSeconds;
        } else if (tooltipDue_ && Time::UnscaledNow() >= *tooltipDue_) {
            tooltipDue_.reset();
            tooltipOwner_ = hovered;
            Tell(tooltipOwner_, "OnTooltip", true);
        }
    }

    // A press calls this too. Only a change of hover sets a new due time, so the tooltip then
    // stays away until another entity is hovered.
    void HideTooltip() {
        tooltipDue_.reset();
        Tell(std::exchange(tooltipOwner_, nullptr), "OnTooltip", false);
    }

    void FollowTouch(const Touch& touch) {
        position = touch.position;
        if (touch.phase == TouchPhase::Began) return Begin(touch);
        const auto press = presses_.find(touch.finger);
        if (press == presses_.end()) return;
        followed_ = &press->second;
        if (touch.delta != Vec2(0)) Move(*followed_, touch);
        // Cleared before the press leaves the map, because it points into it. The press is out of
        // the map before End sends anything.
        followed_ = nullptr;
        if (!touch.IsTouching()) End(presses_.extract(press).mapped(), touch);
    }

    void Begin(const Touch& touch) {
        using enum engine::InputFocus::Owner;
        const auto owner = engine::InputFocus::OwnerOf(touch.finger);
        const Handle<Entity> entity =
            owner == Scene || owner == Tool ? WidgetCamera::EntityAt(touch.position) : nullptr;
        // A press that belongs to neither scene nor tool, or that hits nothing, is kept with a
        // null entity: it clears the selection, but sends no press, drag, click or drop.
        presses_[touch.finger] = {entity};
        HideTooltip();
        Select(entity.Get());
        TellUpward(entity, "OnPress", true);
    }

    static void Move(Press& press, const Touch& touch) {
        // Until the threshold is passed, the way is measured from the start, so the first drag
        // message makes up for the movement held back. At 3 pixels nothing is sent, at 5 OnDrag
        // gets 5, and one pixel later it gets 1.
        const Vec2 delta = press.dragging ? touch.delta : touch.position - touch.start;
        press.dragging = press.dragging || glm::length(delta) > kDragThresholdPixels;
        if (press.dragging) TellUpward(press.entity, "OnDrag", ToValue(delta));
    }

    void End(const Press& press, const Touch& touch) {
        // Looked up before OnPress(false) goes out, whose receiver may hide or move what lies
        // here.
        const Handle<Entity> under = WidgetCamera::EntityAt(touch.position);
        TellUpward(press.entity, "OnPress", false);
        if (touch.phase == TouchPhase::Canceled || !press.entity) return;
        if (under == press.entity) {
            if (press.clicks) Click(under);
            return;
        }
        // Unlike a press or a drag, a drop does not climb to the parents.
        if (press.dragging) Tell(under, "OnDrop", press.entity.Get());
    }

    void Click(const Handle<Entity>& entity) {
        // A double click forgets the entity, so a third click counts as a first one again. Clicks
        // at 0, 0.2 and 0.4 seconds send OnClick three times, but OnDoubleClick only at 0.2.
        const bool isSecond = entity == clicked_ && Time::UnscaledNow() - clickTime_ < kDoubleClickSeconds;
        clicked_ = isSecond ? nullptr : entity;
        clickTime_ = Time::UnscaledNow();
        Tell(entity, "OnClick");
        if (isSecond) Tell(entity, "OnDoubleClick");
    }

    int64_t lastFrame_ = -1;
    std::map<int, Press> presses_;
    /// While its messages are sent.
    Press* followed_ = nullptr;
    std::optional<double> tooltipDue_;
    Handle<Entity> tooltipOwner_;
    Handle<Entity> clicked_;
    double clickTime_ = 0;
};

/// A collider counts as deep as its own element, or else the first one below it.
int OrderOf(Entity& entity) {
    const Element* element = entity.GetInTree<Element>();
    return element ? element->DrawOrder() : std::numeric_limits<int>::min();
}

// A descendant covers its ancestor whatever their draw orders are; only unrelated entities are
// compared by order.
bool Covers(Entity& candidate, Entity& other) {
    if (candidate.IsUnder(other)) return true;
    return !other.IsUnder(candidate) && OrderOf(candidate) > OrderOf(other);
}

}  // namespace

WidgetCamera* WidgetCamera::Seeing(const Entity& entity) {
    for (WidgetCamera* camera : Cameras::All()) {
        if (entity.IsInLayers(camera->View().LayerMask)) return camera;
    }
    return nullptr;
}

Entity* WidgetCamera::EntityAt(Vec2 screenPoint) {
    if (engine::PanelCanvas::Instance().Covers(screenPoint)) return nullptr;
    // Sorts a copy. Being stable, the sort leaves cameras of equal Order as they were listed.
    std::vector<WidgetCamera*> cameras = Cameras::All();
    std::ranges::stable_sort(cameras, std::greater(), [](const WidgetCamera* each) { return each->View().Order; });
    for (const WidgetCamera* camera : cameras) {
        if (Entity* found = camera->TopmostAt(screenPoint)) return found;
    }
    return nullptr;
}

Entity* WidgetCamera::TopmostAt(Vec2 screenPoint) const {
    const engine::Camera& view = View();
    if (!view.IsRunning()) return nullptr;
    Entity* topmost = nullptr;
    // Distance along the ray plays no part: Covers decides, and on equal orders the earlier hit
    // stays.
    for (const engine::RayHit& hit : RaycastAll(view.RayThrough(screenPoint), engine::kAnyDistance, view.LayerMask)) {
        if (Element::AlphaAt(*hit.entity) <= 0 || !Panel::Shows(*hit.entity, hit.point)) continue;
        if (!topmost || Covers(*hit.entity, *topmost)) topmost = hit.entity.Get();
    }
    return topmost;
}

Entity* WidgetCamera::Hovered() {
    return Dispatcher::Instance().hovered.Get();
}

Entity* WidgetCamera::Selected() {
    return Dispatcher::Instance().selected.Get();
}

void WidgetCamera::Select(Entity* entity) {
    Dispatcher::Instance().Select(entity);
}

void WidgetCamera::CancelClick() {
    Dispatcher::Instance().CancelClick();
}

Vec2 WidgetCamera::EventPosition() {
    return Dispatcher::Instance().position;
}

engine::Camera& WidgetCamera::View() const {
    engine::Camera* camera = GetEntity().Get<engine::Camera>();
    if (!camera) throw InvalidOperationException(ToString() + " has no camera beside it");
    return *camera;
}

Vec2 WidgetCamera::ScreenToLocal(Vec2 screenPoint, const Entity& entity) const {
    const engine::Ray ray = View().RayThrough(screenPoint);
    // If the ray does not meet the plane, the point at distance 0 on the ray is used.
    return entity.WorldToLocal(ray.PointAt(IntersectPlane(ray, entity.Position(), entity.Forward()).value_or(0)));
}

void WidgetCamera::OnEnable() {
    using engine::InputFocus;
    Cameras::Enter(this);
    InputFocus::Instance().FindCover.Add(this, [this](Vec2 point, InputFocus::Cover& cover) {
        const Entity* found = TopmostAt(point);
        // A widget that lies behind one of another camera is not reported as cover.
        if (!found || found != EntityAt(point)) return;
        const auto* face = found->GetInParents<OtherFace>();
        // Both faces of a control report the same entity, so swapping them under the finger does
        // not look like a change of target.
        cover.Add(ForTools ? InputFocus::Owner::Tool : InputFocus::Owner::Scene, face && face->Of ? *face->Of : *found);
    });
}

void WidgetCamera::OnDisable() {
    Cameras::Leave(this);
    // The handler captures this camera, so it must not outlast it.
    engine::InputFocus::Instance().FindCover.RemoveAll(this);
}

void WidgetCamera::OnUpdate() {
    Dispatcher::Instance().RunOncePerFrame();
}

}  // namespace tarvex::widgets
