/*
 * Runs a tree of menu entries that open a sublist or carry out an action. `DebugMenu::Show` finds
 * or instantiates the menu and activates it; `OnCreate` puts the console entry into `rootMenu`,
 * and the message from `OnStart` lets `TVXDebugMenu` append the game's switches. Moving through
 * the tree only changes `currentMenu_` and sets a dirty flag, from which the next `OnUpdate`
 * rebuilds the rows. `DragMenu` works apart from all this and moves the parent of its own entity.
 */
#include "game/devtools/consoles/debug_menu.h"

#include "core/reflection/describe.h"
#include "core/util/singleton.h"
#include "game/battle/battle.h"
#include "game/devtools/consoles/fps_mono.h"
#include "game/session/game_session.h"
#include "platform/engine/assets/prefab.h"
#include "platform/engine/assets/resources.h"
#include "platform/engine/scene/scene.h"
#include "platform/widgets/buttons.h"
#include "platform/widgets/scroll_view.h"
#include "platform/widgets/widget_camera.h"

namespace tarvex::game {
namespace {

using battle::BattleMgr;
using engine::Entity;
using engine::Handle;
using engine::Vec2;
using engine::Vec3;

/// The menu that `Show` opened last.
struct ShownMenu {
    Handle<DebugMenu> instance;
};

DebugMenu* FindMenu() {
    for (const Ref<Entity>& top : engine::Scene::Current().TopEntities()) {
        if (auto* menu = top->GetInTree<DebugMenu>(engine::Search::All)) return menu;
    }
    return nullptr;
}

DebugMenu* MakeMenu() {
    const auto prefab = engine::Resources::Instance().Load<engine::Prefab>(DebugMenu::kName);
    return prefab ? prefab->Instantiate().GetInTree<DebugMenu>(engine::Search::All) : nullptr;
}

FPSMono* Overlay() {
    const Entity* systems = Entity::Find("Systems");
    return systems ? systems->Get<FPSMono>() : nullptr;
}

bool IsFPSOpen() {
    return Overlay() && Overlay()->Enabled();
}

/// An entry that leaves the menu open.
Ref<MenuSet> Entry(const char* text, std::function<void()> action, MenuSet::MenuDelegate toggle = {}) {
    // `OnItemClick` closes the menu when an action returns true, so the wrapper answers false
    // after running it.
    const auto keepOpen = [action = std::move(action)] {
        action();
        return false;
    };
    return MakeRef<MenuSet>(text, keepOpen, std::move(toggle));
}

// Both lambdas use the same member pointer, so the check mark reads the very flag that a click
// flips: true ^ true gives false, false ^ true gives true.
Ref<MenuSet> SwitchOf(const char* text, bool BattleMgr::* flag) {
    return Entry(text, [flag] { BattleMgr::Instance().*flag ^= true; }, [flag] { return BattleMgr::Instance().*flag; });
}

}  // namespace

void MenuSet::Describe() {
    using T = MenuSet;
    Class<T>("MenuSet")
        .Constructor<std::string>()
        .Constructor<std::string, MenuDelegate, MenuDelegate>()
        .Field("text", &T::text)
        .Field("action", &T::action)
        .Field("toggle", &T::toggle)
        .Field("subMenus", &T::subMenus)
        .Property("parent", [](const T& self) { return self.parent.Lock(); })
        .Method("AddChild", &T::AddChild);
}

void DebugMenu::Describe() {
    using T = DebugMenu;
    MenuSet::Describe();
    Class<DebugMenuItem, Component>("DebugMenuItem")
        .Field("button", &DebugMenuItem::button)
        .Field("text", &DebugMenuItem::text)
        .Field("imageToggle", &DebugMenuItem::imageToggle)
        .Field("imageCheck", &DebugMenuItem::imageCheck)
        .Field("arrow", &DebugMenuItem::arrow)
        .Property("data", &DebugMenuItem::Data)
        .Method("SetData", &DebugMenuItem::SetData);
    Class<T, Component>("DebugMenu")
        .Field("debugConsole", &T::debugConsole)
        .Field("scrollRect", &T::scrollRect)
        .Field("menuTemplate", &T::menuTemplate)
        .Field("buttonCaption", &T::buttonCaption)
        .Field("textCaption", &T::textCaption)
        .Property("rootMenu", [](const T& self) { return self.rootMenu; })
        .StaticMethod("Show", &T::Show)
        .Method("OnCaptionClick", &T::OnCaptionClick);
    // The function is static, so the lambda takes the instance and passes on only the menu. The
    // registered name has to match the message that `DebugMenu::OnStart` sends.
    Class<TVXDebugMenu, Component>("TVXDebugMenu").Method("UpdateDebugMenu", [](TVXDebugMenu&, DebugMenu& menu) {
        TVXDebugMenu::UpdateDebugMenu(menu);
    });
    Class<DragMenu, Component>("DragMenu").Method("OnPress", &DragMenu::OnPress).Method("OnDrag", &DragMenu::OnDrag);
}

// ---- The entries' rows ----

void DebugMenuItem::SetData(const Ref<MenuSet>& data) {
    // Must come before `ShowCheck`, which reads the toggle from `data_`.
    data_ = data;
    text->Text = data->text;
    arrow->SetActive(!data->subMenus.empty());
    imageToggle->SetActive(static_cast<bool>(data->toggle));
    ShowCheck();
}

void DebugMenuItem::ShowCheck() {
    if (data_->toggle) imageCheck->SetActive(data_->toggle());
}

// ---- The menu ----

void DebugMenu::Show() {
    Handle<DebugMenu>& menu = Singleton<ShownMenu>::Get().instance;
    // A valid handle spares the search through the scene, and a new menu is made only if that
    // search finds none.
    if (!menu) menu = FindMenu();
    if (!menu) menu = MakeMenu();
    if (menu) menu->GetEntity().SetActive(true);
}

void DebugMenu::OnCreate() {
    rootMenu->AddChild(Entry(
        "打开控制台", [this] { debugConsole->SetActive(!debugConsole->ActiveSelf()); },
        [this] { return debugConsole->ActiveSelf(); }));
}

void DebugMenu::OnStart() {
    // `AddChild` does not mark the menu dirty. An entry added after the rows are built appears
    // only once `Enter` or `OnEnable` has set the flag again.
    GetEntity().Send("UpdateDebugMenu", this);
}

void DebugMenu::OnUpdate() {
    if (std::exchange(dirty_, false)) UpdateMenu();
}

void DebugMenu::OnCaptionClick() {
    if (const auto parent = currentMenu_->parent.Lock()) Enter(parent);
}

// Only marks the change. A click on a row leads here, and rebuilding at once would clear that row
// while its click handler is still running.
void DebugMenu::Enter(const Ref<MenuSet>& menu) {
    currentMenu_ = menu;
    dirty_ = true;
}

void DebugMenu::UpdateMenu() {
    scrollRect->Clear();
    // The root has no parent, so there the button that leads back is hidden.
    buttonCaption->GetEntity().SetActive(currentMenu_->parent.Lock() != nullptr);
    textCaption->Text = currentMenu_->text;
    for (const Ref<MenuSet>& entry : currentMenu_->subMenus) {
        Entity& row = menuTemplate->GetEntity().Clone(&GetEntity());
        auto& item = Require(row.Get<DebugMenuItem>());
        item.SetData(entry);
        // The callback holds a plain reference to the item, so the button must not outlive its
        // row.
        item.button->Clicked.Add([this, &item] { OnItemClick(item); });
        scrollRect->Append(Require(row.Get<widgets::Element>()));
    }
}

void DebugMenu::OnItemClick(DebugMenuItem& item) {
    // A copy of the reference, which keeps the entry alive while its action runs, whatever that
    // does to the row.
    const Ref<MenuSet> entry = item.Data();
    // An entry with children only opens them; its own action, if it has one, is not called.
    if (!entry->subMenus.empty()) return Enter(entry);
    const bool closes = entry->action && entry->action();
    // Comes after the action, so that the mark shows the new state.
    item.ShowCheck();
    if (closes) GetEntity().SetActive(false);
}

void TVXDebugMenu::UpdateDebugMenu(DebugMenu& debugMenu) {
    // Looks the overlay up at each click instead of keeping it. Without one the click does nothing
    // and `IsFPSOpen` reports false.
    const auto switchFPS = [] {
        if (FPSMono* overlay = Overlay()) overlay->SetEnabled(!overlay->Enabled());
    };
    for (const Ref<MenuSet>& entry : {
             Entry("显示FPS", switchFPS, &IsFPSOpen),
             SwitchOf("开启Log", &BattleMgr::isEnableLog),
             SwitchOf("开启Battle Log", &BattleMgr::isShowLog),
             Entry("开篇剧情", [] { BattleMgr::Instance().StoryEnter(); }),
             Entry("断开连接", [] { rpc::GameSession::Instance().disconnect(); }),
         }) {
        debugMenu.rootMenu->AddChild(entry);
    }
}

// ---- Dragging it ----

void DragMenu::OnCreate() {
    const Entity& panel = Require(GetEntity().Parent());
    panel_ = panel.Get<widgets::Element>();
    // If the panel has no parent, `area_` stays empty and `OnDrag` does nothing.
    if (panel.Parent()) area_ = panel.Parent()->Get<widgets::Element>();
}

void DragMenu::OnPress(bool isDown) {
    if (!isDown || !panel_) return;
    // `OnDrag` adds the pointer's whole way since the press to this position, so no error builds
    // up from step to step. A panel at (50, 20), pressed at (10, 10) with the pointer now at (30,
    // 5), goes to (70, 15).
    originalPanelLocalPosition_ = panel_->GetEntity().LocalPosition();
    originalLocalPointerPosition_ = Pointer().value_or(Vec2(0));
}

void DragMenu::OnDrag() {
    if (!panel_ || !area_) return;
    if (const std::optional<Vec2> pointer = Pointer()) {
        panel_->GetEntity().SetLocalPosition(originalPanelLocalPosition_ +
                                             Vec3(*pointer - originalLocalPointerPosition_, 0));
    }
    ClampToArea();
}

std::optional<Vec2> DragMenu::Pointer() const {
    const auto* camera = widgets::WidgetCamera::Seeing(GetEntity());
    if (!camera || !area_) return std::nullopt;
    // Measured in the area's space because the area stays put during the drag, while the panel's
    // own space would move along with the panel.
    return camera->ScreenToLocal(widgets::WidgetCamera::EventPosition(), area_->GetEntity());
}

void DragMenu::ClampToArea() {
    const auto low = [](const engine::Rect& box) { return Vec2(box.x, box.y); };
    const auto size = [](const engine::Rect& box) { return Vec2(box.width, box.height); };
    const engine::Rect area = area_->Box(), panel = panel_->Box();
    const Vec2 handle = size(Require(GetEntity().Get<widgets::Element>()).Box());
    // The limits for the panel's position. At `least` its right and top edges lie one handle size
    // inside the area's left and bottom edges; at `most` they meet the area's right and top edges.
    // With an area from 0 to 800, a panel box from -100 to 100 and a handle of 40, x may run from
    // -60 to 700.
    const Vec2 least = low(area) - low(panel) - size(panel) + handle;
    const Vec2 most = low(area) + size(area) - low(panel) - size(panel);

    Entity& entity = panel_->GetEntity();
    // The upper limit is applied last, so it wins if the handle is larger than the area. The depth
    // is left as it was.
    entity.SetLocalPosition({glm::min(glm::max(Vec2(entity.LocalPosition()), least), most), entity.LocalPosition().z});
}

}  // namespace tarvex::game
