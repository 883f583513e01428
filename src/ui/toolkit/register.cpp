/*
 * Makes the toolkit's types known to the reflection layer through one entry point,
 * `RegisterUIToolkitTypes`. That first runs the registrations of the render, widget, data and
 * skeleton modules, then the toolkit's own groups. Each group is a plain list of calls, so a new
 * type stays unregistered until its call is added to one of them.
 */
#include "ui/toolkit/register.h"

#include "data/register.h"
#include "platform/skeleton/skeleton.h"
#include "ui/render/register.h"
#include "ui/toolkit/controls/counters.h"
#include "ui/toolkit/controls/scroll_bars.h"
#include "ui/toolkit/controls/text_displays.h"
#include "ui/toolkit/forms/comfirm_pop.h"
#include "ui/toolkit/forms/form_manager.h"
#include "ui/toolkit/forms/panel_confirm.h"
#include "ui/toolkit/forms/player_level_up_ui.h"
#include "ui/toolkit/forms/tip.h"
#include "ui/toolkit/forms/toasts.h"
#include "ui/toolkit/helpers/event_wrappers.h"
#include "ui/toolkit/helpers/extra_actions.h"
#include "ui/toolkit/helpers/framework_hooks.h"
#include "ui/toolkit/helpers/ui_utils.h"
#include "ui/toolkit/helpers/vx_ui_ext.h"
#include "ui/toolkit/icons/hero_card.h"
#include "ui/toolkit/icons/hero_icons.h"
#include "ui/toolkit/icons/item_icons.h"
#include "ui/toolkit/lists/lua_lists.h"
#include "ui/toolkit/lists/scroll_table.h"
#include "ui/toolkit/player/red_dot_manager.h"
#include "ui/toolkit/scene/backgrounds.h"
#include "ui/toolkit/scene/util.h"
#include "ui/toolkit/scene/views_3d.h"
#include "ui/widgets/register.h"

namespace tarvex::ui {
namespace {

// `VxUIFormBase` goes before the forms, and `ComfirmPop` before `ComfirmPopSpecial`; nothing here
// checks the order, so keep it when adding to the list.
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
    DescribeExtraActions();
}

// Classes describe themselves through a static `Describe`, while the free functions come from
// headers that describe their contents together. Lists belong to this group too.
void DescribeControls() {
    DescribeLayoutExtensions();
    DescribeScrollBars();
    DescribeCounters();
    DescribeTextDisplays();
    DescribeLuaLists();
    ScrollTable::Describe();
}

void DescribePlayerDisplays() {
    VxUIQualityBox::Describe();
    DescribeItemIcons();
    DescribeHeroIcons();
    VxUIHeroCard::Describe();
    RedDotManager::Describe();
    PlayerUtils::Describe();
}

void DescribeScene() {
    Util::Describe();
    DescribeBackgrounds();
    DescribeViews3D();
}

}  // namespace

// Keeps no note of having run: a second call would repeat every registration, those of the other
// modules included.
void RegisterUIToolkitTypes() {
    RegisterUIRenderTypes();
    RegisterWidgetExtensions();
    data::RegisterDataTypes();
    skeleton::RegisterSkeletonTypes();
    DescribeForms();
    DescribeControls();
    DescribePlayerDisplays();
    DescribeHelpers();
    DescribeScene();
}

}  // namespace tarvex::ui
