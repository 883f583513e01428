/*
 * Runs the app's registration first and then the Describe of four UI classes, so that the app's
 * types are described before these.
 */
#include "ui/render/register.h"

#include "app/register.h"
#include "ui/render/stage/loading.h"
#include "ui/render/stage/tarvex_ui_editor.h"
#include "ui/render/stage/ui_stage.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::ui {

void RegisterUIRenderTypes() {
    app::RegisterAppTypes();
    UIStage::Describe();
    TarvexUIEditor::Describe();
    Loading::Describe();
    UETutoialSystem::Describe();
}

}  // namespace tarvex::ui
