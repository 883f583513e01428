/*
 * Shows, hides and restyles the optional parts of three kinds of button. The helpers at the top
 * check for a missing part, so callers need not. The base button swaps its background when it is
 * disabled and keeps the former one to put back. The icon button finds its parts by name, records
 * for each whether it is wanted, and applies those flags again when it becomes visible. The
 * layered button keeps such flags for its content and layers, and applies them in `starting`.
 */
#include "ui/widgets/buttons.h"

#include "core/util/numbers.h"
#include "platform/widgets/tweens.h"

namespace tarvex::ui {
namespace {

using widgets::Flipbook;
using widgets::Sprite;

constexpr const char* kFirstFrameSuffix = "001";

void SetColor(const Handle<widgets::Element>& part, engine::Color color) {
    if (part) part->Tint = color;
}

/// Without an atlas the sprite keeps its own.
void SetPicture(const Handle<Sprite>& sprite, const Ref<Atlas>& atlas, const std::string& spriteName) {
    if (!sprite) return;
    if (atlas) sprite->Sheet = atlas;
    sprite->SpriteName = spriteName;
}

// A missing part leaves its flag alone, so the flag is not set for something that cannot be shown.
void ShowAndRemember(const Handle<engine::Component>& part, bool& flag, bool show) {
    if (!part) return;
    flag = show;
    ShowPart(part, show);
}

void ShowPicture(const Handle<Sprite>& sprite, bool& flag, bool show, const Ref<Atlas>& atlas,
                 const std::string& name) {
    if (atlas && !name.empty()) SetPicture(sprite, atlas, name);
    ShowAndRemember(sprite, flag, show);
}

// The sprite gets the first frame at once, such as "glow_001" for the prefix "glow_", and does not
// wait for the animation to advance. An atlas is taken over even when the prefix is empty.
void SetAnimation(const Handle<Flipbook>& animation, const Handle<Sprite>& sprite, const Ref<Atlas>& atlas,
                  const std::string& prefix, int framesPerSecond) {
    if (!animation || !sprite) return;
    if (atlas) sprite->Sheet = atlas;
    if (prefix.empty()) return;
    sprite->SpriteName = prefix + kFirstFrameSuffix;
    animation->SetPrefix(prefix);
    animation->FramesPerSecond = static_cast<float>(framesPerSecond);
}

/// Without such a child, the part stays as the template has it. Says whether there was one.
template <class Part>
bool FindPart(Entity& button, const char* name, Handle<Part>& part) {
    // The search takes whole names and includes the button itself. A child that lacks the
    // component still counts as found, but leaves `part` null.
    const Entity* child = getChildBone(button, name);
    if (child) part = child->Get<Part>();
    return child != nullptr;
}

}  // namespace

void WgtExtraButton::initialize() {
    WgtExtraControl::initialize();
    // If the button was disabled before this step, the background already holds the disabled
    // picture, and storing it now would lose the normal one.
    if (!disableStoredAtlas_) StoreBackground();
}

void WgtExtraButton::StoreBackground() {
    if (!sprBackground) return;
    disableStoredAtlas_ = sprBackground->Sheet;
    disableStoredSpriteName_ = sprBackground->SpriteName;
}

void WgtExtraButton::onEnable(bool enable) {
    if (uiButton) uiButton->SetInteractive(enable);
    WgtExtraControl::onEnable(enable);
    // The swap is made only on a real change. A second disabling would otherwise store the
    // disabled picture as the normal one. The click state above is set in either case.
    if (enable == Enable() || !disableAtlas || disableSpriteName.empty()) return;
    if (!enable) {
        // Stored afresh each time, since `setBackground` may have changed the picture after
        // `initialize`.
        StoreBackground();
        setBackground(disableAtlas, disableSpriteName);
    } else if (disableStoredAtlas_ && !disableStoredSpriteName_.empty()) {
        // This replaces any picture that was set while the button was disabled.
        setBackground(disableStoredAtlas_, disableStoredSpriteName_);
    }
}

void WgtExtraButton::setText(const std::string& text) {
    if (labText) labText->Text = text;
}

// Unlike `SetPicture`, this also assigns a null atlas.
void WgtExtraButton::setBackground(const Ref<Atlas>& atlas, const std::string& spriteName) {
    if (!sprBackground) return;
    sprBackground->Sheet = atlas;
    sprBackground->SpriteName = spriteName;
}

void WgtExtraButton::showFrame(bool show, engine::Color color) {
    showFrame(show);
    SetColor(sprFrame, color);
}

void WgtExtraButton::SetFrame(const std::string& spriteName, const Ref<Atlas>& atlas) {
    SetPicture(sprFrame, atlas, spriteName);
}

void WgtExtraButton::showTexture(bool show) {
    ShowPart(texIcon, show && isVisible);
    // The tween plays only on showing; hiding does not run it backwards.
    auto* fade = show && texIcon ? texIcon->GetEntity().Get<widgets::AlphaTween>() : nullptr;
    if (fade) fade->PlayForward();
}

void WgtExtraButton::setQualifyColor(engine::Color color) {
    SetColor(sprQuality, color);
}

void WgtExtraButton::showQuality(const std::string& spriteName, bool show) {
    // The null atlas keeps the sprite's own, so the name has to exist there. It is set even when
    // the part is being hidden.
    SetPicture(sprQuality, nullptr, spriteName);
    showQuality(show);
}

void WgtExtraIconButton::initialize() {
    WgtExtraButton::initialize();
    Entity& own = GetEntity();
    countPoint = getChildBone(own, "CountPoint");
    FindPart(own, "Count", labCount);
    FindPart(own, "FrameAnim", sprAniFrame);
    FindPart(own, "OverAnim", sprAniOver);
    FindPart(own, "Icon", sprIcon);
    FindPart(own, "EquipmentTag", sprEquipmentTag);
    FindPart(own, "Background", sprBG);
    // The frame and overlay sprites sit on the same entities as their animations. Pointing
    // `sprFrame` there lets the inherited frame methods act on the animated frame.
    if (sprAniFrame) sprFrame = sprAniFrame->GetEntity().Get<Sprite>();
    if (sprAniOver) sprOver = sprAniOver->GetEntity().Get<Sprite>();

    // Calls this class's own `setText`, which writes to the counter, so `labCount` has to be found
    // first.
    setText("");
    // The background is the one part that starts out shown; the other flags start as false, in
    // step with the hiding below.
    isBGShow_ = static_cast<bool>(sprBG);
    for (const auto& part :
         std::initializer_list<Handle<Component>>{labCount, sprAniFrame, sprAniOver, sprIcon, sprEquipmentTag}) {
        ShowPart(part, false);
    }
    // These four are hidden here only if a child of that name exists. One that the template
    // assigned under another name keeps its state until `ApplyFlags` runs.
    if (FindPart(own, "BackgroundFX", sprBGFX)) ShowPart(sprBGFX, false);
    if (FindPart(own, "CountBackground", countBG)) ShowPart(countBG, false);
    if (FindPart(own, "CountBackgroundFX", countBGFX)) ShowPart(countBGFX, false);
    if (FindPart(own, "Passive", labPassive)) ShowPart(labPassive, false);
}

void WgtExtraIconButton::onVisible(bool visible) {
    WgtExtraButton::onVisible(visible);
    // Applied after the base step, so the flags have the last word on which parts are active.
    if (visible) ApplyFlags();
}

void WgtExtraIconButton::ApplyFlags() {
    ShowPart(sprAniFrame, isFrameShow_);
    ShowPart(sprAniOver, isOverShow_);
    ShowPart(sprIcon, isIconShow_);
    ShowPart(sprBG, isBGShow_);
    ShowPart(labCount, isCountShow_);
    ShowPart(sprBGFX, isBGFXShow_);
    ShowPart(countBG, isCountBGShow_);
    ShowPart(countBGFX, isCountBGFXShow_);
    ShowPart(labPassive, isPassiveShow_);
    ShowPart(sprEquipmentTag, isEquipmentTagShow_);
}

void WgtExtraIconButton::setText(const std::string& text) {
    if (labCount) labCount->Text = text;
}

void WgtExtraIconButton::showText(bool show) {
    ShowAndRemember(labCount, isCountShow_, show);
    // Undoes the button's scale: at 0.5 the point gets 2, and the counter appears at full size.
    // Only x is read, which assumes an even scale. The value is not followed, so call this again
    // after scaling the button.
    if (show && labCount && countPoint) countPoint->SetLocalScale(Vec3(DivideOrZero(1.0f, GetEntity().LocalScale().x)));
}

void WgtExtraIconButton::setTextColor(engine::Color color) {
    SetColor(labCount, color);
}

void WgtExtraIconButton::setFrameColor(engine::Color color) {
    SetColor(sprFrame, color);
}

void WgtExtraIconButton::setOverColor(engine::Color color) {
    SetColor(sprOver, color);
}

void WgtExtraIconButton::setBGColor(engine::Color color) {
    SetColor(sprBG, color);
}

void WgtExtraIconButton::showPassive(bool show) {
    ShowAndRemember(labPassive, isPassiveShow_, show);
}

void WgtExtraIconButton::showEquipmentTag(bool show) {
    ShowAndRemember(sprEquipmentTag, isEquipmentTagShow_, show);
}

void WgtExtraIconButton::setIcon(const Ref<Atlas>& atlas, const std::string& spriteName) {
    // Without an atlas or a name the icon is only hidden and keeps its last picture.
    ShowPicture(sprIcon, isIconShow_, atlas && !spriteName.empty(), atlas, spriteName);
}

void WgtExtraIconButton::showFrame(bool show, const Ref<Atlas>& atlas, const std::string& spriteName,
                                   int framesPerSecond) {
    // The animation is set up even when `show` is false, so it can be prepared while hidden.
    SetAnimation(sprAniFrame, sprFrame, atlas, spriteName, framesPerSecond);
    ShowAndRemember(sprAniFrame, isFrameShow_, show);
}

void WgtExtraIconButton::showOver(bool show, const Ref<Atlas>& atlas, const std::string& spriteName,
                                  int framesPerSecond) {
    SetAnimation(sprAniOver, sprOver, atlas, spriteName, framesPerSecond);
    ShowAndRemember(sprAniOver, isOverShow_, show);
}

void WgtExtraIconButton::showBackground(bool show, const Ref<Atlas>& atlas, const std::string& spriteName) {
    // Acts on `sprBG`, whereas the inherited form with one argument acts on `sprBackground`.
    ShowPicture(sprBG, isBGShow_, show, atlas, spriteName);
}

void WgtExtraIconButton::showBackgroundFX(bool show, const Ref<Atlas>& atlas, const std::string& spriteName) {
    ShowPicture(sprBGFX, isBGFXShow_, show, atlas, spriteName);
}

void WgtExtraIconButton::showCountBackground(bool show, const Ref<Atlas>& atlas, const std::string& spriteName) {
    ShowPicture(countBG, isCountBGShow_, show, atlas, spriteName);
}

void WgtExtraIconButton::showCountBackgroundFX(bool show, const Ref<Atlas>& atlas, const std::string& spriteName) {
    ShowPicture(countBGFX, isCountBGFXShow_, show, atlas, spriteName);
}

void WgtExtraIconButton2::initialize() {
    WgtExtraButton::initialize();
    const Handle<Component> content = texContent ? Handle<Component>(texContent) : Handle<Component>(sprContent);
    // Takes the template's own setting, not whether the parents are active, so a button created
    // under a hidden parent still remembers that its content is wanted.
    isContentVisible_ = content && content->GetEntity().ActiveSelf();
    Selected(false);
}

void WgtExtraIconButton2::starting() {
    WgtExtraButton::starting();
    // Goes through the setters, so that the stored flags are combined with the button's present
    // visibility.
    showTextureContent(isContentVisible_);
    for (int i = 0; i < Count(overLayers); ++i) showOverlayer(i, overLayers[i].isVisible);
    for (int i = 0; i < Count(txtLayers); ++i) showTextlayer(i, txtLayers[i].isVisible);
}

void WgtExtraIconButton2::showTextureContent(bool show) {
    // The flag keeps the wish even while the button is hidden. Only `starting` applies it again,
    // so content requested on a hidden button after that needs another call once the button is
    // visible.
    isContentVisible_ = show;
    ShowPart(texContent, show && IsVisible());
    ShowPart(sprContent, show && IsVisible());
}

void WgtExtraIconButton2::showOverlayer(int index, bool show) {
    if (index < 0 || index >= Count(overLayers)) return;
    overLayers[index].isVisible = show;
    ShowPart(overLayers[index].spr, show && IsVisible());
}

void WgtExtraIconButton2::showTextlayer(int index, bool show) {
    if (index < 0 || index >= Count(txtLayers)) return;
    txtLayers[index].isVisible = show;
    ShowPart(txtLayers[index].lab, show && IsVisible());
}

void WgtExtraIconButton2::showQualityAdvance(const std::string& spriteName, bool show) {
    SetPicture(sprQualityAdvance, nullptr, spriteName);
    // An empty name hides the part, whatever `show` says.
    showQualityAdvance(show && !spriteName.empty());
}

}  // namespace tarvex::ui
