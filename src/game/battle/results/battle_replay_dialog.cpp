/*
 * Shows two formations side by side and turns the player's choice into one of the callbacks it was
 * given. Both ways of showing it store their actions before the form opens, because `OnInit`
 * decides from them which buttons appear. Starting playback drops the exit action, and any other
 * call of `Close` runs it.
 */
#include "game/battle/results/battle_replay_dialog.h"

#include "game/battle/results/battle_replay_hero_panel.h"

namespace tarvex::battle {

BattleReplayDialog::BattleReplayDialog(Ref<data::FormationDetail> our, Ref<data::FormationDetail> enemy, bool isWin)
    : Form("zhandou/ui_zhandou_zhanbao001", kPopup | kDimmed | kClosesOnOutsideTap),
      ourFormation_(std::move(our)),
      enemyFormation_(std::move(enemy)),
      isWin_(isWin) {}

void BattleReplayDialog::Show(Action playCallback, Action exitCallback) {
    playCallback_ = std::move(playCallback);
    exitCallback_ = std::move(exitCallback);
    Show();
}

void BattleReplayDialog::ShowWhenEnd(Action replayCallback, Action exitCallback, Action statCallback) {
    replayCallback_ = std::move(replayCallback);
    exitCallback_ = std::move(exitCallback);
    statCallback_ = std::move(statCallback);
    Show();
}

void BattleReplayDialog::OnInit() {
    Put("cav_wofang", MakeRef<BattleReplayHeroPanel>(*ourFormation_, isWin_));
    Put("cav_difang", MakeRef<BattleReplayHeroPanel>(*enemyFormation_, !isWin_));
    OnTap({"btn_guanbi", "btn_tuichu"}, [this] { Close(); });
    SetShown({"btn_guanbi", "btn_tuichu"}, false);

    std::vector<std::string> offered;
    // An empty action hides its button and keeps it out of the focus row. After `ShowWhenEnd` with
    // all actions set, the row holds "btn_zaikan" and "btn_tongji", with the focus on the first.
    const auto offer = [&](const char* button, const Action& action, const Action& onTap) {
        SetShown(button, action != nullptr);
        OnTap(button, onTap);
        if (action) offered.emplace_back(button);
    };
    offer("btn_zaikan", replayCallback_, [this] { CloseToWatch(replayCallback_); });
    offer("btn_tongji", statCallback_, [this] { statCallback_(); });
    offer("btn_chakan", playCallback_, [this] { CloseToWatch(playCallback_); });
    if (!offered.empty()) Focus().Row(offered).MoveTo(offered.front());
}

void BattleReplayDialog::CloseToWatch(const Action& play) {
    // Leaving would end the battle that is to be watched.
    exitCallback_ = nullptr;
    Close();
    play();
}

// `keepAlive` holds the form while the exit action runs. The exchange empties the callback first,
// so a second `Close` does not run it again.
void BattleReplayDialog::Close() {
    const auto keepAlive = Self();
    Form::Close();
    if (const Action leave = std::exchange(exitCallback_, nullptr)) leave();
}

}  // namespace tarvex::battle
