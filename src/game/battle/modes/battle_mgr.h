#pragma once

#include <string>

#include "app/app_host.h"
#include "game/data/tables/battle_tables.h"
#include "platform/engine/scene/component.h"

namespace tarvex::zone {
class EditorTemplates;
}  // namespace tarvex::zone

namespace tarvex::battle {

/// What battles need before any begins: the log and loader switches, the editor's templates and the battle scripts.
/// It lives on the persistent entity "Systems", whose scene may store other values for the switches.
/// Frame thread only.
class BattleMgr final : public engine::Component {
public:
    /// Starts the battle scripts without waiting for the update screen, for developers.
    bool isAuto = true;
    bool isEnableLog = true;
    /// Extra diagnostic lines.
    bool isShowLog = false;
    /// Whether skills and buffs run their scripts.
    bool isUseLuaFunction = true;
    /// Whether the battle screens show the HUD.
    bool isShowUI = true;
    app::LoaderAsyncType loaderAsyncType = app::LoaderAsyncType::ASYNC_ASYNC;
    app::LoaderSourceType LOADER_SOURCE_TYPE = app::LoaderSourceType::AB_WWW;

    // What a battle leaves behind, until `BattleExit`.
    data::BattleConfigType battleConfig = data::BattleConfigType::Defalut;
    float aspectRatioFit = 1;
    bool isEnermyFirstDead = false;

    static void Describe();
    /// That of the scene, or else a new one.
    static BattleMgr& Instance();

    void InitPath();
    /// Tries once; a failure is only logged.
    void LoadTemplates();
    const Ref<zone::EditorTemplates>& Templates();
    void InitTVXBattleLua();
    /// A new battle Lua state, with the scripts that all battles share.
    static void LoadBaseLua();
    /// Again is harmless.
    void BattleExit();

protected:
    void OnStart() override;
    void OnLateUpdate() override;
    void OnDestroy() override;

private:
    Ref<zone::EditorTemplates> templates_;
};

}  // namespace tarvex::battle
