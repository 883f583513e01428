#pragma once

#include "app/lua/tarvex_lua_engine.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/features/campaign/common.h"
#include "game/navigation/screen_view_mgr.h"
#include "platform/lua/lua_state.h"
#include "support/client/client_campaign_test.h"
#include "support/client/shown_texts.h"

namespace tarvex::test {

class Campaign : public ClientCampaignTest {
protected:
    static Value Lua(const std::string& chunk) { return app::TarvexLuaEngine::Lua()->DoString(chunk); }
    static int Held(const std::string& item) { return data::CurrentItems().GetItemNum(item); }
    static int64_t Gold() { return data::CurrentRole().roleView->jinbi; }

    /// Straight to the screen, since the screen stack passes on only Escape.
    static void GiveKey(engine::Key key) { game::ScreenViewMgr::Instance().currentView()->OnKeyUp(key); }

    /// Taps, and gives what then shows.
    std::string TextsAfter(const std::string& button) {
        Tap(button);
        Rest();
        return Texts();
    }
};

}  // namespace tarvex::test
