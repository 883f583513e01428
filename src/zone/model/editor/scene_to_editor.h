#pragma once

#include <string>
#include <vector>

#include "core/reflection/object.h"

namespace tarvex::zone {

/// The view reports that it is ready.
class RspEditorState : public Object {
public:
    static constexpr int STATE_SUCCEED = 1;

    int State = STATE_SUCCEED;
};

/// The selection changed in the view.
class RspOnObjectSelected : public Object {
public:
    std::string Name;
    bool Selected = false;
};

/// An object was dragged.
class RspObjectPositionChanged : public Object {
public:
    std::string Name;
    float x = 0;
    float y = 0;
};

/// An object was stretched.
class RspObjectSizeChanged : public Object {
public:
    std::string Name;
    float x = 0;
    float y = 0;
};

/// An object was turned.
class RspObjectDirectionChanged : public Object {
public:
    std::string Name;
    float dir = 0;
};

/// Two way points were linked or unlinked.
class RspPointLinkChanged : public Object {
public:
    std::string SrcPointName;
    std::string DstPointName;
};

/// One terrain cell was painted.
class RspZoneFlagChanged : public Object {
public:
    int SceneX = 0;
    int SceneY = 0;
    int Flag = 0;

    RspZoneFlagChanged() = default;
    RspZoneFlagChanged(int x, int y, int flag) : SceneX(x), SceneY(y), Flag(flag) {}

    bool Equals(const Object* other) const;
};

/// A whole brush stroke.
class RspZoneFlagBathChanged : public Object {
public:
    std::vector<Ref<RspZoneFlagChanged>> Flags;
};

/// The area that the view now shows.
class RspCameraChanged : public Object {
public:
    float X = 0;
    float Y = 0;
    float W = 0;
    float H = 0;
};

void DescribeSceneToEditorMessages();

}  // namespace tarvex::zone
