#pragma once

namespace tarvex::widgets {

/// Describes the widget classes for prefabs, messages and scripts, under "Widgets.", and adds the loaders of ".atlas"
/// and ".font" files. Widgets hear of the player's input only once this has run.
void RegisterWidgetTypes();

}  // namespace tarvex::widgets
