// The pushes that change one value of the role.

#include "app/lang_manager.h"
#include "app/lua/lua_support.h"
#include "app/lua/tarvex_lua_engine.h"
#include "app/sdk/vx_sdk_wrapper.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/convert.h"
#include "game/data/constants.h"
#include "game/data/data_host.h"
#include "game/data/formation/formation_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/data/table_literal.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/role_tables.h"

namespace tarvex::data {
namespace {

using app::LangManager;
using app::LangMsgType;

// What a "firstCharge" push has been paid for.
constexpr int kFirstCharge = 1;
constexpr int kFundCharge = 2;
constexpr int kLimitedCharge = 3;

DataHost& Screens() {
    return DataHost::Instance();
}

/// A missing text must not cost the player the push.
void ShowChange(const std::string& textKey, int64_t amount) {
    constexpr int kFontSize = 26;
    CatchAndLog(textKey,
                [&] { Screens().BubbleTip(LangManager::GetMsg(LangMsgType::ROLE, textKey, amount), kFontSize); });
}

// A screen that is closed or lacks the function is passed over silently.
void CallScreenIfOpen(const std::string& screenName, const std::string& function) {
    const auto screen = Screens().ScriptScreen(screenName);
    if (screen && screen->GetFunction(function)) screen->CallMethod(function);
}

/// Scripts know more codes than we do.
void PassToScripts(const std::string& code, const Value& value) {
    Debuger::Log(LangManager::GetMsg(LangMsgType::DATA, "data_17") + code +
                 LangManager::GetMsg(LangMsgType::DATA, "data_18"));
    // An error in the script is logged and goes no further, so the push still counts as applied.
    CatchAndLog("DataManager.OnRoleChange",
                [&] { app::LuaSupport::CallLuaModuleMethod("DataManager", "OnRoleChange", {code, value}); });
}

// Converting needs a live Lua state; without one the scripts' value is empty.
Value ForScripts(const Value& literal) {
    const auto state = app::TarvexLuaEngine::Lua();
    return state ? TableLiteral::ToLua(literal, *state) : Value();
}

/// False when it is what it was.
bool ChangeCombatPower(int power) {
    const auto formations = GameDataManager::Instance().formationData;
    // With no formations there is nothing to compare, so the push counts as a change.
    if (!formations) return true;
    // Widened first, as the difference of two ints may not fit in one.
    const int64_t change = int64_t{power} - formations->FormationFight;
    if (change == 0) return false;
    Screens().MarkFormationChanged();
    // The text tells the direction and the amount is always positive: from 5000 to 4200 shows
    // "fight_get2" with 800.
    ShowChange(change > 0 ? "fight_get" : "fight_get2", std::abs(change));
    formations->FormationFight = power;
    return true;
}

}  // namespace

// Ignored until there is a record to change. Scripts hear of the push twice: first while the old
// value still stands, then once it is applied. The first event comes even for a push that turns
// out to change nothing, the second does not.
void RoleData::rolePropertyChange(const Ref<protocol::Property>& pro) {
    if (!roleView) return;
    LuaOnRoleChangeFirst->Raise({pro->code, pro->value});
    if (ApplyProperty(pro->code, pro->value)) LuaOnRoleChange->Raise({pro->code, pro->value});
}

// The value is the new total and not a difference: a gold push of 500 sets the gold to 500. Each
// branch stores before it raises its event, so listeners read the new value. Only an unchanged
// combat power returns false. Codes not listed here are left to the scripts and count as applied.
bool RoleData::ApplyProperty(const std::string& code, int value) {
    if (code == Constants::V_ITEM_RMBY) {
        roleView->yuanbao = value;
        OnRmbyChange();
    } else if (code == Constants::V_VIP_EXP) {
        roleView->topupYuanbao = value;
    } else if (code == Constants::V_ITEM_GOLD) {
        roleView->jinbi = value;
        OnGoldChange();
    } else if (code == Constants::V_ITEM_EXP) {
        roleView->exp = value;
        OnExpChange();
    } else if (code == Constants::V_LEVEL) {
        ChangeLevel(value);
    } else if (code == Constants::V_VIT) {
        ChangeVitality(value);
    } else if (code == Constants::V_VITNUM) {
        roleView->vitNum = value;
    } else if (code == Constants::V_VIP) {
        roleView->vip = value;
        OnRoleVIPChange();
        // The constant stands where `ChangeLevel` passes the old level, which marks this as a VIP
        // step.
        Screens().ShowLevelUpGuide(DataHost::kVipLevelUp, value);
    } else if (code == Constants::V_RANK_ID) {
        // The record keeps the rank in 16 bits, so the value must fit.
        roleView->rank = static_cast<int16_t>(value);
        OnRoleRankChange();
    } else if (code == Constants::V_FACTION) {
        // Only 1 means yes; other values clear the flag.
        roleView->hasFaction = value == 1;
    } else if (code == Constants::V_FIRST_CHARGE) {
        ChangeFirstCharge(value);
    } else if (code == Constants::V_FIGHT) {
        return ChangeCombatPower(value);
    } else if (code == Constants::V_STH) {
        // Kept only in the scripts' table, as the record is not touched.
        SetExtendValue("auctionMoney", value);
    } else {
        PassToScripts(code, value);
    }
    return true;
}

// The level is stored first, because the experience needed is looked up from it: on reaching 30 it
// comes from row 31. The event follows once both are set. The old level is kept for the guide,
// which needs both ends of the step.
void RoleData::ChangeLevel(int level) {
    const int oldLevel = std::exchange(roleView->level, static_cast<int16_t>(level));
    roleView->levelupExp = GetLevelupNeedExp();
    OnRoleLevelChange();
    // Made after the level is stored. There may be no report, and then nothing is submitted.
    if (const auto report = GameDataManager::Instance().GenerateUserExtraData(app::UserExtraData::TYPE_LEVEL_UP)) {
        app::VxSDKWrapper::Instance().SubmitExtraData(report.get());
    }
    Screens().ShowLevelUpGuide(oldLevel, level);
    Screens().RefreshModules();
}

void RoleData::ChangeVitality(int vit) {
    // Taken before the record is overwritten. From 100 to 120 shows a gain of 20; a drop or an
    // equal value shows nothing, and neither does a gain on the screen named here. The value is
    // stored in each case.
    const int64_t gain = int64_t{vit} - roleView->vit;
    if (gain > 0 && Screens().CurrentScreen() != "StatePillageList") ShowChange("vit_get", gain);
    roleView->vit = vit;
}

// Each kind sets "isCharge", updates the button and tells the charge screen if it is open. The
// fund and limited kinds also reach a screen of their own.
void RoleData::ChangeFirstCharge(int kind) {
    roleView->hasFirstCharge = kind == kFirstCharge;
    SetExtendValue("isCharge", true);
    Screens().UpdateChargeButton();
    CallScreenIfOpen("TabChargeUI", "OnBuyFund");
    if (kind == kFundCharge) CallScreenIfOpen("EventsFoudationUI", "OnBuyFund");
    if (kind == kLimitedCharge) CallScreenIfOpen("VipLimitChargeUI", "OnBuyLimit");
}

// Goes through `ExtendData`, so the first write makes the table. With no Lua state the value is
// dropped.
void RoleData::SetExtendValue(const char* key, const Value& value) {
    if (const auto table = ExtendData()) table->Set(key, value);
}

// For values that do not fit an int. If parsing fails, the error is logged and the steps below go
// on with an empty literal. Unlike `rolePropertyChange`, it raises neither of the role's Lua
// events.
void RoleData::strPropertyChange(const std::string& code, const std::string& text) {
    Value literal;
    CatchAndLog("Role property " + code, [&] { literal = TableLiteral::ParseValue(text); });

    // Keeps the names twice, in the scripts' table and in the native list. The push carries the
    // whole list, so the old names are cleared first: two names sent over five leave two. A text
    // that is not a table leaves the native list empty and clears the scripts' value.
    const auto takeNames = [&](const char* key, std::vector<std::string>& names) {
        const auto table = TableLiteral::From(literal);
        SetExtendValue(key, table ? ForScripts(literal) : Value());
        names.clear();
        if (!table) return;
        for (const Value& name : table->Items()) names.push_back(name.ToString());
    };
    const auto tables = GameConfigManager::Instance().roleConfig;
    if (code == Constants::V_HEAD_IMAGE) {
        takeNames("extraHeadImage", tables->roleExtHeadConfig);
    } else if (code == Constants::V_HEAD_IMAGE_BODER) {
        takeNames("extraHeadBorder", tables->roleExtHeadFrameConfig);
    } else {
        PassToScripts(code, ForScripts(literal));
    }
}

}  // namespace tarvex::data
