#pragma once

#include "platform/widgets/buttons.h"
#include "ui/widgets/control.h"
#include "ui/widgets/manager.h"

namespace tarvex::game {

/// Steers a running test battle or replay. Frame thread only.
class PanelRuntimeControl final : public ui::WgtExtraPanel<PanelRuntimeControl> {
public:
    using Button = engine::Handle<ui::WgtExtraControl>;
    using Toggle = engine::Handle<widgets::Toggle>;
    using Sender = ui::WgtExtraControl*;

    // From the template.
    Button btnOurAddMP, btnEnemyAddMP, btnBack;
    /// Whether the reach of the units' skills is drawn, and how large units and spells are.
    Toggle togAttack, togBodySize;

    static void Describe();
    /// The panel that is showing, or else a new one. Null when the template is missing.
    static PanelRuntimeControl* Show() { return CreateShow(true, "PanelRuntimeControl"); }

    void starting() override;

    // These do nothing in a replay.
    void OnOurAddMPClick(Sender);
    void OnEnemyAddMPClick(Sender);
    /// Ends the battle as won.
    void onBtnBack(Sender);
};

}  // namespace tarvex::game
