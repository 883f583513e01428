/*
 * Registers the client's native classes with reflection through one long sequence of calls.
 * Platform, rule, data and toolkit types come first, then the features, and then the shell's own
 * screens and script helpers. At the end it also hooks the login session into the reset that
 * data::ResetAtLogin provides.
 */
#include "game/shell/register.h"

#include "game/battle/battle.h"
#include "game/data/login_scope.h"
#include "game/data/register.h"
#include "game/devtools/devtools.h"
#include "game/features/campaign/campaign.h"
#include "game/features/duel/duel.h"
#include "game/features/formation/formation.h"
#include "game/features/heroes/heroes.h"
#include "game/features/items/items.h"
#include "game/features/profile/profile.h"
#include "game/navigation/guide_util.h"
#include "game/navigation/screen_view_lua.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/register.h"
#include "game/shell/boot/com_main.h"
#include "game/shell/boot/res_update_ui.h"
#include "game/shell/city/register.h"
#include "game/shell/login/login_session.h"
#include "game/shell/login/login_ui.h"
#include "game/shell/login/state_main_loading.h"
#include "game/shell/res_man_lua.h"
#include "game/shell/script_util.h"
#include "game/toolkit/register.h"
#include "net/download/register.h"
#include "platform/skeleton/skeleton.h"
#include "platform/tween/tween.h"
#include "zone/client/register.h"
#include "zone/rules/register.h"

namespace tarvex::game {

void RegisterShellTypes() {
    tween::RegisterTweenTypes();
    skeleton::RegisterSkeletonTypes();
    battle::RegisterBattleRules();
    zone::RegisterZoneClientTypes();
    net::RegisterDownloadTypes();
    data::RegisterDataTypes();
    rpc::RegisterRpcTypes();
    ui::RegisterUIToolkitTypes();

    battle::RegisterBattle();
    RegisterCampaign();
    RegisterDuel();
    RegisterFormation();
    RegisterHeroes();
    RegisterItems();
    RegisterProfile();
    RegisterDevtools();

    // ScreenView stands ahead of StateMainLoading, whose description names it as a base class.
    ScreenView::Describe();
    ScreenViewLayer::Describe();
    ScreenViewLua::Describe();
    com_main::Describe();
    ResUpdateUI::Describe();
    LoginSession::Describe();
    LoginUI::Describe();
    // This call describes LoadingUI too, which is why that class has no line of its own here.
    StateMainLoading::Describe();
    GuideUtil::Describe();
    ResManLua::Describe();
    // Scripts find this one under the name "Util", not under its C++ name.
    ScriptUtil::Describe();
    RegisterCity();
    // The lambda asks for the instance when it runs, so the hook holds no pointer to the session.
    data::ResetAtLogin([] { LoginSession::Instance().Clear(); });
}

}  // namespace tarvex::game
