#pragma once

#include "app/lua/tarvex_lua_engine.h"
#include "game/navigation/screen_view_mgr.h"
#include "platform/lua/lua_state.h"
#include "support/client/deployment_test.h"
#include "ui/core/editor/elements.h"

namespace tarvex::test {

/// Plays the buff tab and the screen before a battle. The sample's player owns four buffs of level 1: the wedge in
/// use, two more wedges that are worth 100 each, and a crane wing that is worth 200.
class ArmyTest : public DeploymentTest {
protected:
    static constexpr const char* kBuffList = "scl_zhenfaliebiao";

    void OpenBuffs() {
        OpenArmy();
        Tap("tbn_zhenfa");
        RunFrames(2);
    }
    void OpenPrepare() {
        Tap("menu_missions");
        WaitForScreen("StateBattlePrepare");
    }
    /// Until the server has answered.
    void Rest() {
        Settle();
        WaitForScreen(game::ScreenViewMgr::Instance().currentState());
    }

    /// Holds the finger down until something comes loose, and lets it go elsewhere.
    void HoldAndDrag(engine::Vec2 from, engine::Vec2 to) {
        engine::Input::Post(engine::PointerEvent{engine::PointerEvent::Kind::Down, from});
        Settle();
        MoveFinger(to);
        engine::Input::Post(engine::PointerEvent{engine::PointerEvent::Kind::Up, to});
        Rest();
        Rest();
    }
    /// At a point of an element.
    void TapIn(const std::string& name, const ui::Point2D& at) {
        const ui::Point2D point = Require(Find(name).get()).LocalToGlobal(at).value();
        TapAt({point.x, kStageHeight - point.y});
    }
    void TapRow(int row) { TapIn(kBuffList, {200, 50 + 100 * static_cast<float>(row)}); }
    void TapSkill(int entry) { TapIn("scl_hddi", {67 + 135 * static_cast<float>(entry), 60}); }
    /// Straight to the screen: of a device's keys, only the back key gets there.
    void PressKeys(std::initializer_list<engine::Key> keys) {
        for (const engine::Key key : keys) {
            game::ScreenViewMgr::Instance().currentView()->OnKeyUp(key);
            RunFrames();
        }
    }

    static Value Lua(const std::string& chunk) { return app::TarvexLuaEngine::Lua()->DoString(chunk); }
    static std::string RichTextOf(const std::string& box) {
        return Cast<ui::UITextBoxBase>(Find(box))->RichTextLayer()->GetText()->ToString();
    }

private:
    static constexpr float kStageHeight = 720;
};

}  // namespace tarvex::test
