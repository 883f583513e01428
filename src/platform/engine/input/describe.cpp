/*
 * Describes the input types to the reflection system under names that begin with "Engine.".
 * `DescribeInput` is the entry point: it describes keys, touches and `Input` itself, then calls
 * the two helpers for colliders and text entry. The names are plain strings beside pointers to the
 * C++ members, so renaming a member in C++ leaves its described name as it was.
 */
#include "core/reflection/describe.h"

#include "platform/engine/input/collider.h"
#include "platform/engine/input/input.h"
#include "platform/engine/input/input_focus.h"
#include "platform/engine/input/text_entry.h"
#include "platform/engine/register.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::engine {
namespace {

void DescribeColliders() {
    // A function pointer carries no default arguments, so `Defaults` repeats them for the method
    // just before it, here for `maxDistance` and `layerMask`. Keep them equal to those in the
    // header, or a described call would reach differently from a C++ one. Both raycasts are free
    // functions in C++ and become static methods of the collider here.
    Class<Collider, Component>("Engine.Collider")
        .Field("Center", &Collider::Center)
        .StaticMethod("Raycast", &Raycast)
        .Defaults(kAnyDistance, kAllLayers)
        .StaticMethod("RaycastAll", &RaycastAll)
        .Defaults(kAnyDistance, kAllLayers);
    // `Center` is described once, on the base class, so the shapes add only their own size.
    Class<BoxCollider, Collider>("Engine.BoxCollider").Field("Size", &BoxCollider::Size);
    Class<SphereCollider, Collider>("Engine.SphereCollider").Field("Radius", &SphereCollider::Radius);
    Class<RayHit>("Engine.RayHit")
        .Field("collider", &RayHit::collider)
        .Field("entity", &RayHit::entity)
        .Field("point", &RayHit::point)
        .Field("distance", &RayHit::distance);
}

void DescribeTextEntry() {
    using T = TextEntry;
    Enum<T::Kind>("Engine.TextEntry+Kind",
                  {{"Any", T::Kind::Any}, {"Number", T::Kind::Number}, {"Phone", T::Kind::Phone}});
    // `Text` is given a getter and a setter, while `IsOpen` and `WasCanceled` have only a getter.
    Class<T>("Engine.TextEntry")
        .Abstract()
        .StaticMethod("Open", &T::Open)
        .Defaults(T::Kind::Any, false)
        .StaticProperty("IsAnyOpen", &T::IsAnyOpen)
        .Property("Text", &T::Text, &T::SetText)
        .Property("IsOpen", &T::IsOpen)
        .Property("WasCanceled", &T::WasCanceled)
        .Method("Close", &T::Close);
}

}  // namespace

void DescribeInput() {
    // A key goes by name here only if it is in this list; `KeypadEnter`, for one, is known to the
    // C++ code alone. A key added to the enum needs its own entry.
    Enum<Key>("Engine.Key", {{"None", Key::None},
                             {"Backspace", Key::Backspace},
                             {"Tab", Key::Tab},
                             {"Return", Key::Return},
                             {"Escape", Key::Escape},
                             {"Space", Key::Space},
                             {"Up", Key::Up},
                             {"Down", Key::Down},
                             {"Right", Key::Right},
                             {"Left", Key::Left},
                             {"Home", Key::Home},
                             {"Menu", Key::Menu}});
    Enum<TouchPhase>("Engine.TouchPhase", {{"Began", TouchPhase::Began},
                                           {"Moved", TouchPhase::Moved},
                                           {"Stationary", TouchPhase::Stationary},
                                           {"Ended", TouchPhase::Ended},
                                           {"Canceled", TouchPhase::Canceled}});
    // The start and the record of straying stay on the C++ side; only these four fields are
    // described.
    Class<Touch>("Engine.Touch")
        .Field("finger", &Touch::finger)
        .Field("phase", &Touch::phase)
        .Field("position", &Touch::position)
        .Field("delta", &Touch::delta);
    // Getters without arguments are properties, and those that take a key or an index are methods.
    // The three focus questions are answered by `InputFocus` but go by the name of `Engine.Input`.
    // Posting is not described, so this class only reads input.
    Class<Input>("Engine.Input")
        .StaticProperty("PointerPosition", &Input::PointerPosition)
        .StaticProperty("PointerWentDown", &Input::PointerWentDown)
        .StaticProperty("PointerWentUp", &Input::PointerWentUp)
        .StaticProperty("IsPointerHeld", &Input::IsPointerHeld)
        .StaticProperty("AnyPress", &Input::AnyPress)
        .StaticProperty("AnyRelease", &Input::AnyRelease)
        .StaticProperty("IsOnScene", &InputFocus::IsOnScene)
        .StaticProperty("IsOnTool", &InputFocus::IsOnTool)
        .StaticProperty("IsTyping", &InputFocus::IsTyping)
        .StaticProperty("TypedText", &Input::TypedText)
        .StaticProperty("Scroll", &Input::Scroll)
        .StaticProperty("TouchCount", &Input::TouchCount)
        .StaticMethod("TouchAt", &Input::TouchAt)
        .StaticMethod("KeyWentDown", &Input::KeyWentDown)
        .StaticMethod("KeyWentUp", &Input::KeyWentUp)
        .StaticMethod("IsKeyHeld", &Input::IsKeyHeld);
    DescribeColliders();
    DescribeTextEntry();
}

}  // namespace tarvex::engine
