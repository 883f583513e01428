/*
 * Gathers the battle tools behind free functions, so that callers need not know the panel and
 * gizmo classes. `RegisterBattleTools` runs the `Describe` of each tool; the others forward to
 * static methods.
 */
#include "game/devtools/battle/battle_tools.h"

#include "game/devtools/battle/battle_debug_menu.h"
#include "game/devtools/battle/gl_gizmos.h"
#include "game/devtools/battle/panel_runtime.h"
#include "game/devtools/battle/panel_runtime_control.h"
#include "game/devtools/battle/report_panels.h"
#include "game/devtools/devtools.h"

namespace tarvex::game {

void RegisterBattleTools() {
    GLGizmos::Describe();
    BattleDebugMenu::Describe();
    PanelRuntime::Describe();
    PanelRuntimeControl::Describe();
    ReportPanel::Describe();
}

void ShowRuntimePanel(bool isShow) {
    // The cast drops the panel that `Show` returns, since both arms of the conditional must be
    // void.
    isShow ? void(PanelRuntime::Show()) : PanelRuntime::Hide();
}

void ShowRuntimeControlPanel(bool isShow) {
    isShow ? void(PanelRuntimeControl::Show()) : PanelRuntimeControl::Hide();
}

void DrawDebugCircle(engine::Vec3 centre, float radius, engine::Color color) {
    GLGizmos::DrawSphere(centre, radius, color);
}

void DrawDebugArc(engine::Entity& place, float radius, float degrees, engine::Color color) {
    // Taking a reference here means that `DrawArc` gets a non-null entity.
    GLGizmos::DrawArc(&place, radius, degrees, color);
}

}  // namespace tarvex::game
