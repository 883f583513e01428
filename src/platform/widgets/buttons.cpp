/*
 * Turns the widget camera's messages into shades, switches and choices. Button keeps flags, and
 * Shade works out the colour from all of them after each change. Toggle and PopupList store and
 * show a new state before they tell their listeners, who therefore find it in place. PopupList
 * builds its list from the other widgets when it opens, destroys it when it closes, and uses the
 * camera's selection to notice a click elsewhere.
 */
#include "platform/widgets/buttons.h"

#include "platform/engine/render/material.h"
#include "platform/engine/scene/entity.h"
#include "platform/widgets/widget_camera.h"

namespace tarvex::widgets {
namespace {

// Stays within the limit to which Element::DrawOrder cuts depths, so it counts in full against
// other panels.
constexpr int kListPanelDepth = 10000;
constexpr float kRowPadding = 4;

}  // namespace

void Button::SetInteractive(bool interactive) {
    interactive_ = interactive;
    // While the button is not running the flag is only stored; OnEnable shades it later.
    if (IsRunning()) Shade();
}

void Button::OnHover(bool isOver) {
    hovered_ = isOver;
    Shade();
}

void Button::OnPress(bool isDown) {
    pressed_ = isDown;
    Shade();
}

void Button::OnClick() {
    if (!IsRunning() || !interactive_) return;
    Entity* sender = &GetEntity();
    Clicked();
    if (Receiver && !Message.empty()) Receiver->Send(Message, sender);
}

void Button::OnDisable() {
    // Otherwise the button would still look hovered or pressed when it is enabled again.
    hovered_ = pressed_ = false;
    Shade();
}

void Button::Shade() {
    Element* target = Target ? Target.Get() : GetEntity().Get<Element>();
    if (!target) return;
    Color shade;
    if (hovered_ && IsRunning()) shade = HoverShade;
    // The later choice wins: pressed goes before hovered, and a button that is not interactive
    // shows DisabledShade whatever the flags say.
    if (pressed_ && IsRunning()) shade = PressedShade;
    // Through the material, so that the element's tint stays its owner's to change.
    target->OwnMaterial()->SetMainColor(interactive_ ? shade : DisabledShade);
}

void Toggle::SetOn(bool on) {
    // The exchange stores the new state and gives back the old one, so setting the same state
    // again tells nobody.
    if (std::exchange(on_, on) == on) return;
    ShowMark();
    Changed(on);
}

void Toggle::OnClick() {
    if (IsRunning()) SetOn(!on_);
}

void Toggle::ShowMark() {
    if (Mark) Mark->SetActive(on_);
}

void PopupList::SetSelection(std::string item) {
    if (item == selection_) return;
    // Listeners get the parameter and not the member, so one that selects something else does not
    // change the text under the others.
    selection_ = item;
    ShowSelection();
    Changed(item);
    if (!IsGone()) GetEntity().Send("OnSelectionChange", item);
}

void PopupList::ShowSelection() {
    if (Caption && !selection_.empty()) Caption->Text = selection_;
}

void PopupList::OnClick() {
    if (IsRunning()) IsOpen() ? Close() : Open();
}

void PopupList::OnLateUpdate() {
    const Entity* selected = WidgetCamera::Selected();
    // Selecting nothing closes the list too. Open selects this entity at its end, or the list
    // could close again here at once.
    if (list_ && selected != &GetEntity() && !(selected && selected->IsUnder(*list_))) Close();
}

void PopupList::Open() {
    Entity& own = GetEntity();
    const Element* face = own.GetInTree<Element>();
    const Rect box = Require(face).Box();
    list_ = Entity::Create(kListName, own.Parent());
    list_->SetLayer(own.Layer());
    list_->SetPosition(face->GetEntity().LocalToWorld({box.x, box.y, 0}));
    list_->Add<Panel>().Depth = kListPanelDepth;
    float top = 0;
    // Rows go downwards from 0: with heights of 28 they start at 0, -28 and -56.
    for (const std::string& item : Items) top -= AddRow(item, top, box.width);
    WidgetCamera::Select(&own);
}

float PopupList::AddRow(const std::string& item, float top, float width) {
    Entity& row = AddChild(*list_, item);
    row.SetLocalPosition({0, top, 0});

    // The text sits on a child, so that the row itself has the background as its element. HitArea
    // and Button both look for the element beside them and thus use the whole row.
    auto& label = AddChild(row, "Text").Add<Label>();
    label.GetEntity().SetLocalPosition({kRowPadding, -kRowPadding, 0});
    label.Text = item;
    label.Pivot = Align::TopLeft;
    label.Depth = 1;
    if (Caption) {
        label.Typeface = Caption->Typeface;
        label.FontSize = Caption->FontSize;
    }

    auto& background = row.Add<ColorBox>();
    background.Tint = ListColor;
    background.Pivot = Align::TopLeft;
    background.Width = width;
    // Read after the typeface and size were taken from the caption, so that the row fits the font
    // it shows.
    background.Height = label.LineHeight() + 2 * kRowPadding;
    row.Add<HitArea>();
    row.Add<Button>().Clicked.Add([self = Handle<PopupList>(this), item] {
        if (!self) return;
        self->Close();
        self->SetSelection(item);
    });
    return background.Height;
}

void PopupList::Close() {
    // The handle is emptied first, so the popup already counts as closed while the list is being
    // destroyed.
    if (list_) std::exchange(list_, nullptr)->Destroy();
}

}  // namespace tarvex::widgets
