#pragma once

#include "app/lang_manager.h"

namespace tarvex {

using enum app::LangMsgType;

/// A display text by group and key, with its placeholders filled: `Msg(PVE, "pve_tip_73", count)`.
template <class... Args>
std::string Msg(app::LangMsgType group, const std::string& key, const Args&... args) {
    return app::LangManager::GetMsg(group, key, args...);
}

}  // namespace tarvex
