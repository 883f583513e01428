#pragma once

#include <functional>
#include <string>

#include "platform/widgets/sprite.h"
#include "ui/widgets/component.h"

namespace tarvex::ui {

/// Follows the pointer with the picture of whatever is being dragged, and plays a mark at each new press.
class WgtExtraCursor final : public engine::Component {
public:
    /// Called with the drag's user data when it ends anywhere but where it began.
    using EmptyDropCallback = std::function<void(const Value& userData)>;

    Handle<widgets::Sprite> sprIcon;
    Handle<widgets::ImageBox> texIcon;
    /// The mark: an entity whose tweens are replayed.
    Handle<Entity> goClicker;

    const Value& UserData() const { return userData_; }
    widgets::Sprite* getSprite() const { return sprIcon.Get(); }

    // With `isDragAndDrop`, the next release ends the drag.
    void setup(const Ref<widgets::Atlas>& atlas, const std::string& spriteName, const Value& userData,
               bool isDragAndDrop, EmptyDropCallback emptyDropCB);
    void setup(const Ref<engine::Texture>& tex, const Value& userData, bool isDragAndDrop,
               EmptyDropCallback emptyDropCB);
    /// Goes back to the texture that it started with, or to nothing.
    void clear() { setup(restingTexture_, {}, true, {}); }

private:
    void OnStart() override;
    void OnDestroy() override;
    void OnUpdate() override;
    void OnFixedUpdate() override;

    void SetPictures(const Ref<widgets::Atlas>& atlas, const std::string& spriteName, const Ref<engine::Texture>& tex);
    void BeginDrag(const Value& userData, bool isDragAndDrop, EmptyDropCallback emptyDropCB);
    bool HasPicture() const { return (sprIcon && sprIcon->Sheet) || (texIcon && texIcon->Image); }
    void FollowPointer();

    Ref<engine::Texture> restingTexture_;
    Value userData_;
    EmptyDropCallback emptyDrop_;
    Handle<Entity> origin_;
    bool isDragAndDrop_ = false;
    bool released_ = false;
};

}  // namespace tarvex::ui
