#pragma once

#include "app/lua/tarvex_lua_engine.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/db/static_database.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/features/campaign/common.h"
#include "game/navigation/screen_view_mgr.h"
#include "platform/lua/lua_state.h"
#include "support/client/client_campaign_test.h"
#include "support/client/shown_texts.h"
#include "support/data/tables_test.h"

namespace tarvex::test {

class Campaign : public ClientCampaignTest {
protected:
    void EnterGame() {
        ClientCampaignTest::EnterGame();
        // In a copy: the next start would find the client's own file damaged.
        std::string& tables = data::StaticDatabase::dbpath();
        folder.Write("tables.db", File::ReadAllBytes(tables));
        tables = folder.Path("tables.db");
        KeepThreeStagesAChapter(tables);
        data::StaticDatabase::Instance().ReleaseAllConnections();
        data::CurrentCampaign().LoadConfig();
    }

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
