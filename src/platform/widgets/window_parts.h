#pragma once

#include "platform/engine/scene/entity.h"
#include "platform/widgets/element.h"

namespace tarvex::widgets {

/// A box that shows nothing, to measure or to hold others.
class Area final : public Element {
    void AddShapes(Shapes&, const PixelGrid&) const override {}
};

/// Goes beside a button that closes something.
class Closer final : public engine::Component {
public:
    /// Deactivated by a click.
    Handle<Entity> Window;

    void OnClick() {
        if (Window) Window->SetActive(false);
    }
};

/// Makes its entity and another one two faces of one control, such as "on" and "off": the second half of a double tap
/// counts although the first has put the other face beneath the finger.
class OtherFace final : public engine::Component {
public:
    Handle<Entity> Of;
};

}  // namespace tarvex::widgets
