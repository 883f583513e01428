/*
 * Makes the toolkit's types known to reflection in one call. The layers below it, which are
 * rendering, widgets, game data and skeletons, are registered first; the local groups follow, and
 * each only forwards to the describing functions of its types. The same call hooks into the login,
 * so that what the toolkit's singletons keep for one player does not carry over to the next.
 */
#include "game/toolkit/register.h"

#include "game/data/login_scope.h"
#include "game/data/register.h"
#include "game/toolkit/controls/chat_rich_text_label.h"
#include "game/toolkit/controls/counters.h"
#include "game/toolkit/controls/scroll_bars.h"
#include "game/toolkit/controls/skill_tip.h"
#include "game/toolkit/controls/text_displays.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/forms/common_formation_buff_ui.h"
#include "game/toolkit/forms/common_item_info_ui.h"
#include "game/toolkit/forms/form_manager.h"
#include "game/toolkit/forms/panel_confirm.h"
#include "game/toolkit/forms/player_level_up_ui.h"
#include "game/toolkit/forms/tip.h"
#include "game/toolkit/forms/toasts.h"
#include "game/toolkit/helpers/event_wrappers.h"
#include "game/toolkit/helpers/extra_actions.h"
#include "game/toolkit/helpers/framework_hooks.h"
#include "game/toolkit/helpers/ui_utils.h"
#include "game/toolkit/helpers/vx_ui_ext.h"
#include "game/toolkit/icons/hero_card.h"
#include "game/toolkit/icons/hero_icons.h"
#include "game/toolkit/icons/item_icons.h"
#include "game/toolkit/icons/tip_cards.h"
#include "game/toolkit/lists/lua_lists.h"
#include "game/toolkit/lists/scroll_table.h"
#include "game/toolkit/player/red_dot_manager.h"
#include "game/toolkit/scene/backgrounds.h"
#include "game/toolkit/scene/fog_setting.h"
#include "game/toolkit/scene/movie_texture_ctrl.h"
#include "game/toolkit/scene/views_3d.h"
#include "platform/skeleton/skeleton.h"
#include "ui/render/register.h"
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
    DescribeExtraActions();
}

void DescribeControls() {
    DescribeLayoutExtensions();
    DescribeScrollBars();
    DescribeCounters();
    DescribeTextDisplays();
    ChatRichTextLabel::Describe();
    DescribeLuaLists();
    ScrollTable::Describe();
    SkillTip::Describe();
}

void DescribePlayerDisplays() {
    VxUIQualityBox::Describe();
    DescribeItemIcons();
    DescribeHeroIcons();
    VxUIHeroCard::Describe();
    PvEDropItemTip::Describe();
    CommonItemInfoUI::Describe();
    CommonFormationBuffUI::Describe();
    RedDotManager::Describe();
    PlayerUtils::Describe();
}

// `DescribeBackgrounds` covers the four components of backgrounds.h. `TransparentBlack` is not
// among them, being a plain C++ class.
void DescribeScene() {
    DescribeBackgrounds();
    DescribeViews3D();
    FogSetting::Describe();
    MovieTextureCtrl::Describe();
}

}  // namespace

// A new form or control needs a line in one of the groups above before scripts and prefabs can use
// it through this call.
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
    // The lambda captures nothing and looks both singletons up when it runs, so it depends on no
    // object that exists now.
    data::ResetAtLogin([] {
        // Without this, badges recorded or waiting for the previous player would light up for the
        // next one.
        RedDotManager::Instance().Clear();
        // The wish is stored even when the overlay has not been loaded, so one that arrives later
        // starts hidden.
        TransparentBlack::Instance().SetVisible(false);
    });
}

}  // namespace tarvex::ui
