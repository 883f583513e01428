#include "ui/toolkit/register.h"

#include "platform/skeleton/skeleton.h"
#include "ui/render/register.h"
#include "ui/toolkit/forms/comfirm_pop.h"
#include "ui/toolkit/forms/form_manager.h"
#include "ui/toolkit/forms/panel_confirm.h"
#include "ui/toolkit/forms/player_level_up_ui.h"
#include "ui/toolkit/forms/tip.h"
#include "ui/toolkit/forms/toasts.h"
#include "ui/toolkit/helpers/event_wrappers.h"
#include "ui/toolkit/helpers/framework_hooks.h"
#include "ui/toolkit/helpers/ui_utils.h"
#include "ui/toolkit/helpers/vx_ui_ext.h"
#include "ui/toolkit/scene/backgrounds.h"
#include "ui/toolkit/scene/util.h"
#include "ui/widgets/register.h"

namespace tarvex::ui {
namespace {

void DescribeForms() {
    VxUIFormBase::Describe();
    VxUIFormManager::Describe();
    ComfirmPop::Describe();
    ComfirmPopSpecial::Describe();
    PanelConfirm::Describe();
    Tip::Describe();
    VxUIFlyText::Describe();
    PlayerLevelUpUI::Describe();
}

void DescribeHelpers() {
    UIUtils::Describe();
    VxUIExt::Describe();
    DescribeEventWrappers();
    DescribeFrameworkHooks();
}

void DescribeScene() {
    Util::Describe();
    DescribeBackgrounds();
}

}  // namespace

void RegisterUIToolkitTypes() {
    RegisterUIRenderTypes();
    RegisterWidgetExtensions();
    skeleton::RegisterSkeletonTypes();
    DescribeForms();
    DescribeHelpers();
    DescribeScene();
}

}  // namespace tarvex::ui
