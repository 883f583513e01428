#pragma once

#include <optional>
#include <string>

#include "platform/widgets/label.h"
#include "platform/widgets/sprite.h"
#include "ui/widgets/component.h"

namespace tarvex::ui {

/// The callbacks of a hyper-text's links. Each gets the link's command; one that fails is logged and the rest still
/// run.
struct LinkCallbacks {
    Multicast<const std::string&> linkClickedCallbacks;
    Multicast<const std::string&, bool> linkHoveredCallbacks;

    /// For the end of its owner's life, since a callback may hold the owner.
    void ClearCallbacks() {
        linkClickedCallbacks.Clear();
        linkHoveredCallbacks.Clear();
    }
};

/// Makes one link or image of a hyper-text label answer the pointer. It reads its command and sprites from the names
/// of its entity's children. A link counts as clicked when the press goes down.
class WgtExtraHyperTextControl : public engine::Component, public LinkCallbacks {
public:
    static constexpr std::string_view kLinkPrefix = "link", kHoverPrefix = "hover", kActivePrefix = "active";

    /// Later changes to `source` do not reach it.
    void CopyCallbacks(const LinkCallbacks& source);

    void OnHover(bool isOver);
    void OnPress(bool isDown);
    void onImageHovered(bool isOver) { ShowImage(isOver ? spriteHoverImage_ : spriteNormalImage_); }
    void onImageActived(bool isActive) { ShowImage(isActive ? spriteActiveImage_ : spriteNormalImage_); }

private:
    void OnStart() override;
    void OnDestroy() override { ClearCallbacks(); }
    void ShowImage(const std::string& spriteName);

    Handle<widgets::Label> label_;
    Handle<widgets::Sprite> sprite_;
    engine::Color originColor_;
    std::string spriteNormalImage_, spriteHoverImage_, spriteActiveImage_;
    std::optional<std::string> linkCommand_;
};

/// The same for `WgtExtraHyperText2`.
class WgtExtraHyperTextControl2 final : public WgtExtraHyperTextControl {};

}  // namespace tarvex::ui
