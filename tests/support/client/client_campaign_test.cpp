/*
 * Goes through the campaign's screens by taps, and rests after most of them so that the next step
 * finds the server's answers in place. OpenMap starts in the city; stages and dots are then looked
 * up by name in the page that shows. HoldIcon and LiftFinger belong together and share the
 * finger's place.
 */
#include "support/client/client_campaign_test.h"

#include "game/data/player/game_data_manager.h"
#include "game/session/async_request_queue.h"
#include "game/session/game_session.h"
#include "game/toolkit/icons/quality_box.h"

namespace tarvex::test {

void ClientCampaignTest::Rest() {
    // Gives a request that the last tap set off time to get into the queue, which might otherwise
    // look idle too early. The second Settle lets the effects of the answers play out.
    Settle();
    WaitFor("the server's answers", [] { return rpc::GameSession::Instance()._requestQueue->IsIdle(); });
    Settle();
}

void ClientCampaignTest::Reconnect() {
    rpc::GameSession& session = rpc::GameSession::Instance();
    const auto former = data::GameDataManager::Instance().itemData;
    session.reconnector.reconnect();
    WaitFor("the player's data", [&] {
        // The state alone may still be Loaded from the former login, so the item data must also
        // have been replaced by another object.
        return data::GameDataManager::Instance().itemData != former &&
               session.state() == rpc::GameSession::State::Loaded;
    });
    Rest();
}

void ClientCampaignTest::Photograph(const std::string& name) {
    SetDrawing(true);
    RunFrames(2);
    Shot(name);
    SetDrawing(false);
}

void ClientCampaignTest::OpenMap(const std::string& difficultyButton) {
    TapAt(PixelOfBuilding("chuzheng"));
    WaitForScreen("StatePvE");
    SkipStory();
    Tap(difficultyButton);
    SkipStory();
}

void ClientCampaignTest::SkipStory() {
    // A story may open only once the answers are in, so looking for it earlier could miss it.
    Rest();
    // A notice may lie over it.
    if (!Find("cav_next") || Find("btn_queding")) return;
    Tap("btn_skip");
    Rest();
}

Ref<ui::DisplayNode> ClientCampaignTest::StageNode(int stageID) {
    return Find("scl_xuanguan")->FindChildByName("stage" + std::to_string(stageID));
}

void ClientCampaignTest::TapStage(int stageID) {
    TapAt(PixelOf(*Cast<ui::UICompment>(StageNode(stageID)->FindChildByName("btnClick"))));
    Rest();
}

void ClientCampaignTest::OpenStage(int stageID) {
    TapStage(stageID);
    WaitForScreen("StatePvEDetail");
    Rest();
}

void ClientCampaignTest::TapDot(int position) {
    TapAt(PixelOf(*Cast<ui::UICompment>(Find("cav_beijing")->FindChildByName("dot" + std::to_string(position)))));
    Rest();
}

void ClientCampaignTest::HoldIcon(const std::string& canvas, int index) {
    // Kept so that LiftFinger raises the finger exactly where it went down, without a move
    // between.
    finger_ = PixelOf(*Cast<ui::VxUIQualityBox>(Find(canvas)->GetChildAt(index))->ClickableNode());
    engine::Input::Post(engine::PointerEvent{engine::PointerEvent::Kind::Down, finger_});
    RunFrames(2);
}

void ClientCampaignTest::LiftFinger() {
    engine::Input::Post(engine::PointerEvent{engine::PointerEvent::Kind::Up, finger_});
    RunFrames(2);
}

}  // namespace tarvex::test
