#pragma once

#include "game/toolkit/forms/form.h"

namespace tarvex::data {
class FormationDetail;
}

namespace tarvex::battle {

/// The two sides of a recorded battle and who has won, before the record is played or after it. Closing it runs the
/// exit action, unless the player has chosen to watch.
class BattleReplayDialog final : public ui::Form {
public:
    BattleReplayDialog(Ref<data::FormationDetail> our, Ref<data::FormationDetail> enemy, bool isWin);

    using Form::Show;
    void Show(Action playCallback, Action exitCallback);
    void ShowWhenEnd(Action replayCallback, Action exitCallback, Action statCallback);
    using Form::Close;
    void Close() override;

private:
    void OnInit() override;
    void CloseToWatch(const Action& play);

    Ref<data::FormationDetail> ourFormation_, enemyFormation_;
    bool isWin_;
    Action playCallback_, replayCallback_, exitCallback_, statCallback_;
};

}  // namespace tarvex::battle
