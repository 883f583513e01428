#include "app/lua/tarvex_lua_engine.h"
#include "core/log/engine_log.h"
#include "game/data/formation/formation_data.h"
#include "game/data/items/equip_data.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/session/services/role_session.h"

namespace tarvex::rpc {

using namespace protocol;
using data::CurrentRole;
using data::GameDataManager;

namespace {

void ChangeProperty(Ice::BasicStream& push) {
    CurrentRole().rolePropertyChange(push.readObject<Property>());
}

void ChangeTextProperty(Ice::BasicStream& push) {
    std::string code, value;
    push.Get(code, value);
    CurrentRole().strPropertyChange(code, value);
}

void ChangeHero(Ice::BasicStream& push) {
    CurrentRole().heroChange(push.readObject<HeroView>());
}

/// The stores are made from the role's record, and a push may come before they are.
void KeepInRecord(const Ref<ItemView>& item, Array<Ref<ItemView>>& record) {
    const auto held = std::ranges::find_if(record, [&](const auto& other) { return other && other->id == item->id; });
    if (held == record.end()) {
        if (item->num > 0) record.push_back(item);
    } else if (item->num > 0) {
        *held = item;
    } else {
        record.erase(held);
    }
}

/// For the stores. Of what is gone they need no more than this, and its text may be gone too.
template <class View>
Ref<View> ViewOf(const ItemView& item) {
    if (item.num > 0) return MakeRef<View>(item);
    const auto gone = MakeRef<View>();
    gone->id = item.id;
    gone->num = item.num;
    return gone;
}

void ChangeItem(Ice::BasicStream& push) {
    const auto item = push.readObject<ItemView>();
    data::RoleData& role = CurrentRole();
    if (!role.roleView) return;  // It will be in the record that is still to come.
    KeepInRecord(item, role.roleView->items);
    if (item->num > 0)
        role.items.Put(item->id, item);
    else
        role.items.Remove(item->id);

    // The stores hear of a removal too.
    const GameDataManager& game = GameDataManager::Instance();
    switch (item->iType) {
        case ItemType::DefaultItemType:
            if (game.itemData) game.itemData->ItemChange(item);
            break;
        case ItemType::FormationBuffItemType:
            if (game.formationData) game.formationData->FormationChange(ViewOf<data::FormationBuffView>(*item));
            break;
        case ItemType::EquipItemType:
            if (game.equipData) game.equipData->EquipChange(ViewOf<data::EquipView>(*item));
            break;
    }
}

void ShowRedPoints(Ice::BasicStream& push) {
    SessionHost::Instance().UpdateRedDots(push.readSeq<MajorUIRedPointNote>());
}

void KeepFactionTip(Ice::BasicStream& push) {
    GameDataManager::Instance().factionTip = push.readString();
}

void ChangeGuildDungeonFighter(Ice::BasicStream& push) {
    std::string roleName, icon;
    int32_t vipLevel = 0;
    push.Get(roleName, icon, vipLevel);
    GameDataManager::Instance().RefreshGuildCopyInfo(
        MakeRef<GameDataManager::GuildCopyInfos>(roleName, icon, vipLevel));
}

void ShowRanking(Ice::BasicStream& push) {
    CurrentRole().rankList(push.readObject<LoadingRankList>());
}

void ShowAchievements(Ice::BasicStream& push) {
    const auto show = app::TarvexLuaEngine::Lua()->GetFunction("ShowAchieveComplete");
    if (!show) throw InvalidOperationException("The scripts have no function ShowAchieveComplete");
    for (const int32_t id : push.readIntSeq()) show->Call({id});
}

/// For what is only shown: the server need not hear that it failed.
template <void (*Apply)(Ice::BasicStream&)>
void OnlyLoggingFailure(Ice::BasicStream& push) {
    try {
        Apply(push);
    } catch (const std::exception& error) {
        EngineLog::Error(error.what());
    }
}

// "pushMsgs" and "showRenameUI" are sent too, but the client has no use for them.
constexpr struct {
    std::string_view operation;
    void (*apply)(Ice::BasicStream& push);
} kPushes[] = {
    {"rolePropertyChange", &ChangeProperty},
    {"strPropertyChange", &ChangeTextProperty},
    {"heroChange", &ChangeHero},
    {"itemChange", &ChangeItem},
    {"showRedPointOnMajorUI", &ShowRedPoints},
    {"showTips", &KeepFactionTip},
    {"factionCopyState", &ChangeGuildDungeonFighter},
    {"loginRankList", &OnlyLoggingFailure<ShowRanking>},
    {"showAchieves", &OnlyLoggingFailure<ShowAchievements>},
};

}  // namespace

int RoleSessionCallBackI::dispatcher(const std::string& operation, Ice::BasicStream& stream) {
    for (const auto& push : kPushes) {
        if (push.operation == operation) push.apply(stream);
    }
    return 0;
}

}  // namespace tarvex::rpc
