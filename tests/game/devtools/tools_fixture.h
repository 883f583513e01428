#pragma once

#include "game/battle/battle.h"
#include "game/devtools/devtools.h"
#include "platform/engine/assets/resources.h"
#include "platform/widgets/element.h"
#include "platform/widgets/label.h"
#include "platform/widgets/widget_camera.h"
#include "support/sample/sample_file.h"
#include "support/screen/screen_test.h"
#include "ui/widgets/register.h"

namespace tarvex::test {

/// The developers' tools of the sample, in front of an empty stage. Widgets are named as in their templates.
class ToolsTest : public ScreenTest {
protected:
    ToolsTest() {
        ui::RegisterWidgetExtensions();
        battle::RegisterBattle();
        game::RegisterDevtools();
        engine::Resources::Instance().SetFolder(SampleFile("app/resources"));
        battle::BattleMgr::Instance().isAuto = false;
        StartLua();
        Lua(R"(Engine.Resources.Load("GameDebug"):Instantiate())");
        RunFrames();
    }

    /// A place for the widgets that the game itself shows.
    static void MakeWidgetRoot() {
        engine::Entity& root = engine::Entity::Create("UI Root");
        root.Add<widgets::Root>();
        engine::Entity& camera = engine::Entity::Create("Camera", &root);
        camera.Add<engine::Camera>().LayerMask = 1 << 9;
        camera.Add<widgets::WidgetCamera>();
    }

    /// The first active one.
    static engine::Entity& Widget(const std::string& name) { return Require(engine::Entity::Find(name)); }
    /// The text on it.
    static std::string TextOf(const std::string& name) { return Require(Widget(name).Get<widgets::Label>()).Text; }

    void TapWidget(const engine::Entity& widget) {
        const engine::Rect box = Require(widget.Get<widgets::Element>()).Box();
        const engine::Vec3 centre = widget.LocalToWorld({box.x + box.width / 2, box.y + box.height / 2, 0});
        engine::Input::PostTap(Require(widgets::WidgetCamera::Seeing(widget)).View().WorldToScreen(centre));
        RunFrames(3);
    }
    void TapWidget(const std::string& name) { TapWidget(Widget(name)); }
};

}  // namespace tarvex::test
