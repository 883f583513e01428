#pragma once

// The lord's own screens: name, profile, settings, notices and friends.
// The shell and the neighbours include only this header.

namespace tarvex::game {

void RegisterProfile();

/// Asks a new lord for his name.
void OpenNamingForm();

}  // namespace tarvex::game
