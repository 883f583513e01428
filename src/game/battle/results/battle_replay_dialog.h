#pragma once

#include <functional>

#include "game/battle/hud/open_form.h"
#include "game/toolkit/forms/form_base.h"

namespace tarvex::data {
class FormationDetail;
}

namespace tarvex::battle {

/// The two sides of a recorded battle and who has won, before the record is played or after it. Closing it runs the
/// exit action, unless the player has chosen to watch.
class BattleReplayDialog final : public ui::VxUIFormBase, public OpenForm<BattleReplayDialog> {
public:
    using Action = std::function<void()>;

    BattleReplayDialog(Ref<data::FormationDetail> our, Ref<data::FormationDetail> enemy, bool isWin);

    using VxUIFormBase::Show;
    void Show(Action playCallback, Action exitCallback);
    void ShowWhenEnd(Action replayCallback, Action exitCallback, Action statCallback);
    void OnKeyUp(engine::Key keyNum) override;
};

}  // namespace tarvex::battle
