#include "game/devtools/consoles/consoles.h"

#include "core/reflection/describe.h"
#include "game/devtools/consoles/command_line.h"
#include "game/devtools/consoles/console.h"
#include "game/devtools/consoles/debug_console.h"
#include "game/devtools/consoles/debug_menu.h"
#include "game/devtools/consoles/debug_panel.h"
#include "game/devtools/consoles/fps_mono.h"
#include "game/session/logger.h"

namespace tarvex::game {

void RegisterConsoles() {
    FPSMono::Describe();
    DebugMenu::Describe();
    DebugConsole::Describe();
    DebugPanel::Describe();
    CmdEditor::DescribeCommandLine();
    CmdEditor::Console::Describe();
    Class<rpc::Logger>("Logger").Abstract().StaticMethod("Log", &rpc::Logger::Log);
}

}  // namespace tarvex::game
