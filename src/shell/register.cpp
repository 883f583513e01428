/*
 * Makes the whole client's types known through one call. RegisterShellTypes first runs the
 * registration functions of the other modules, from tweens to the UI toolkit, and then describes
 * single classes of the battle, feature and shell code. It keeps no state of its own and only
 * passes the call on.
 */
#include "shell/register.h"

#include "battle/modes/battle_mgr.h"
#include "battle/modes/story_manager.h"
#include "battle/rules/register.h"
#include "battle/view/panel_head_tips.h"
#include "battle/view/panel_single_tips.h"
#include "data/register.h"
#include "features/duel/one_vs_one_local.h"
#include "features/heroes/return_context.h"
#include "net/download/register.h"
#include "net/rpc/register.h"
#include "platform/skeleton/skeleton.h"
#include "platform/tween/tween.h"
#include "shell/boot/com_main.h"
#include "shell/boot/res_update_ui.h"
#include "shell/city/register.h"
#include "shell/guide/guide_util.h"
#include "shell/login/login_session.h"
#include "shell/login/login_ui.h"
#include "shell/login/state_main_loading.h"
#include "shell/res_man_lua.h"
#include "shell/screens/screen_view_lua.h"
#include "shell/screens/screen_view_mgr.h"
#include "ui/toolkit/register.h"
#include "zone/client/register.h"

namespace tarvex::shell {

void RegisterShellTypes() {
    tween::RegisterTweenTypes();
    skeleton::RegisterSkeletonTypes();
    battle::RegisterBattleRules();
    zone::RegisterZoneClientTypes();
    net::RegisterDownloadTypes();
    data::RegisterDataTypes();
    rpc::RegisterRpcTypes();
    ui::RegisterUIToolkitTypes();

    // These have no shared registration function here, so a further class of this kind needs its
    // own line.
    battle::BattleMgr::Describe();
    battle::StoryManager::Describe();
    battle::PanelHeadTips::Describe();
    battle::PanelSingleTips::Describe();
    features::OneVsOneLocal::Describe();
    features::DescribeReturnContext();
    ScreenView::Describe();
    ScreenViewLayer::Describe();
    ScreenViewLua::Describe();
    com_main::Describe();
    ResUpdateUI::Describe();
    LoginSession::Describe();
    LoginUI::Describe();
    StateMainLoading::Describe();
    GuideUtil::Describe();
    ResManLua::Describe();
    // The city keeps its own list, so a new city or HUD component belongs there.
    RegisterCity();
}

}  // namespace tarvex::shell
