#pragma once

#include "app/sdk/vx_sdk_wrapper.h"
#include "game/data/player/game_data_manager.h"

namespace tarvex::game {

/// Tells the channel about the role, on one of the occasions that `UserExtraData` names.
inline void ReportRole(int occasion) {
    if (const auto report = data::GameDataManager::Instance().GenerateUserExtraData(occasion))
        app::VxSDKWrapper::Instance().SubmitExtraData(report.get());
}

}  // namespace tarvex::game
