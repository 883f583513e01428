/*
 * Takes a client through the login into the city before each test, and offers short ways to the
 * city's screen, the player's data and the Lua scripts. The settings given to the constructor are
 * kept until SetUp() starts the client.
 */
#pragma once

#include "app/lua/tarvex_lua_engine.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/game_session.h"
#include "game/shell/city/state_main_menu.h"
#include "support/client/client_test.h"
#include "ui/core/components/ui_text_input.h"

namespace tarvex::test {

/// The whole client, with the player in the city.
class City : public ClientTest {
protected:
    // The settings are put in front of another JSON entry, so text that is not empty must end in a
    // comma.
    explicit City(bool newRole = false, std::string settings = {})
        : ClientTest(newRole), settings_(std::move(settings)) {}

    void SetUp() override {
        Start(settings_ + R"("OpenCustomSplash": 0,)");
        ReachLogin();
        EnterCity();
    }

    void Reconnect() {
        // A reload replaces the store of items, so a changed itemData together with the Loaded
        // state marks its end.
        const auto former = data::GameDataManager::Instance().itemData;
        rpc::GameSession& session = rpc::GameSession::Instance();
        session.reconnector.reconnect();
        WaitFor("the player's data", [&] {
            return data::GameDataManager::Instance().itemData != former &&
                   session.state() == rpc::GameSession::State::Loaded;
        });
        WaitForScreen("StateMainMenu");
    }

    static Value Lua(const std::string& chunk) { return app::TarvexLuaEngine::Lua()->DoString(chunk); }
    static game::StateMainMenu& Screen() {
        // The cast to a reference throws if another screen is current, so call this only in the
        // city.
        return dynamic_cast<game::StateMainMenu&>(*game::ScreenViewMgr::Instance().currentView());
    }
    static void Push(const char* code, int value) {
        data::CurrentRole().rolePropertyChange(MakeRef<protocol::Property>(code, value));
    }
    static Ref<ui::UITextInput> NameInput() { return Cast<ui::UITextInput>(Find("ipt_srname")); }

private:
    std::string settings_;
};

}  // namespace tarvex::test
