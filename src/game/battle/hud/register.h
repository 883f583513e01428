#pragma once

namespace tarvex::battle {

/// Describes the HUD's components, which its widget templates name.
void RegisterBattleHud();
/// Subscribes the HUD and the result forms to the lower floors, at each start of the client.
void ConnectBattleHud();

}  // namespace tarvex::battle
