/*
 * Connects one label or sprite to the pointer. At its start the control remembers the normal
 * colour or sprite, and takes the other sprites and the link command from child names, so the
 * entity must be complete by then. Later hover and press events switch the look and pass the
 * command to the copied callbacks.
 */
#include "ui/widgets/hypertext/link_control.h"

#include "core/log/engine_log.h"
#include "ui/widgets/hypertext/hyper_text_label.h"

namespace tarvex::ui {
namespace {

/// The rest of the name of the child whose name has that prefix.
std::optional<std::string> MarkedValue(const Entity& entity, std::string_view prefix) {
    for (const Ref<Entity>& child : entity.Children()) {
        // A child named "linkopen" gives "open". One named just "link" gives an empty value, which
        // still counts as a link, unlike a missing child.
        if (child->Name().starts_with(prefix)) return child->Name().substr(prefix.size());
    }
    return std::nullopt;
}

// The arguments are taken as copies, so callbacks are not handed a reference to the control's own
// command.
template <class Event, class... Args>
void CallEach(const Event& callbacks, Args... args) {
    callbacks.ForEach([&](const auto& callback) {
        try {
            callback(args...);
        } catch (const std::exception& error) {
            EngineLog::Error(error.what());
        }
    });
}

}  // namespace

void WgtExtraHyperTextControl::CopyCallbacks(const LinkCallbacks& source) {
    source.linkClickedCallbacks.ForEach([this](const auto& callback) { linkClickedCallbacks.Add(callback); });
    source.linkHoveredCallbacks.ForEach([this](const auto& callback) { linkHoveredCallbacks.Add(callback); });
}

void WgtExtraHyperTextControl::OnStart() {
    const Entity& own = GetEntity();
    label_ = own.Get<widgets::Label>();
    sprite_ = own.Get<widgets::Sprite>();
    if (label_) originColor_ = label_->Tint;
    if (sprite_) spriteNormalImage_ = sprite_->SpriteName;
    spriteHoverImage_ = MarkedValue(own, kHoverPrefix).value_or("");
    spriteActiveImage_ = MarkedValue(own, kActivePrefix).value_or("");
    linkCommand_ = MarkedValue(own, kLinkPrefix);
}

void WgtExtraHyperTextControl::OnHover(bool isOver) {
    // Images change their sprite but call no hover callbacks.
    if (!label_) return onImageHovered(isOver);
    const auto* text = GetEntity().GetInParents<HyperTextLabel>();
    const bool highlighted = isOver && text && text->enabledHypertextColorOnHover;
    label_->Tint = highlighted ? text->hypertextColorOnHover : originColor_;
    CallEach(linkHoveredCallbacks, linkCommand_.value_or(""), isOver);
}

// Without a link, only the release shows the active sprite. On text ShowImage does nothing.
void WgtExtraHyperTextControl::OnPress(bool isDown) {
    // The pressed sprite stays until the pointer leaves.
    if (!isDown || linkCommand_) onImageActived(true);
    if (isDown && linkCommand_) CallEach(linkClickedCallbacks, *linkCommand_);
}

void WgtExtraHyperTextControl::ShowImage(const std::string& spriteName) {
    if (!sprite_) return;
    sprite_->SpriteName = spriteName;
    sprite_->FitContent();
}

}  // namespace tarvex::ui
