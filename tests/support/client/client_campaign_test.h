#pragma once

#include "support/client/client_battle_test.h"

namespace tarvex::test {

/// The whole client, with the ways through the campaign's screens. Each returns when the server has answered.
class ClientCampaignTest : public ClientBattleTest {
protected:
    /// Until no request waits and nothing moves.
    void Rest();
    /// Has the session log in again, which loads the player's data anew.
    void Reconnect();
    /// A `Shot`, for a test that otherwise does not draw.
    void Photograph(const std::string& name);
    /// From the city, by its building and the difficulty's button.
    void OpenMap(const std::string& difficultyButton = "btn_easy");
    /// Does nothing unless a story shows.
    void SkipStory();

    /// Of the page that shows; empty when it has no such stage.
    static Ref<ui::DisplayNode> StageNode(int stageID);
    /// Also for a stage that is closed.
    void TapStage(int stageID);
    void OpenStage(int stageID);
    /// Counted from the top, from 0.
    void TapDot(int position);
    /// Puts a finger on one of the icons in a canvas, and leaves it there.
    void HoldIcon(const std::string& canvas, int index);
    void LiftFinger();

private:
    engine::Vec2 finger_;
};

}  // namespace tarvex::test
