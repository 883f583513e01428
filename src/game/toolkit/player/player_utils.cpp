/*
 * Static helpers around the current player, which Describe registers by name: they read and write
 * the head setting, work out fate levels, list equipment, open information forms and send
 * requests. The equipment lists share ListEquipment and differ only in the filter and sort key
 * that they pass. Requests go through the session classes and hand the answer to the caller's
 * callback or, for a challenge, to the toolkit's events.
 */
#include "game/toolkit/player/player_utils.h"

#include <algorithm>
#include <regex>

#include "app/lang_manager.h"
#include "app/lua/lua_support.h"
#include "app/lua/tarvex_lua_engine.h"
#include "core/reflection/describe.h"
#include "core/text/strings.h"
#include "game/data/formation/formation_buff_item.h"
#include "game/data/items/equip_data.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/fate_tables.h"
#include "game/data/tables/formation_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/props_tables.h"
#include "game/protocol/ice_convert_helper.h"
#include "game/session/game_session.h"
#include "game/session/services/equip_session.h"
#include "game/session/services/item_session.h"
#include "game/session/services/rival_sessions.h"
#include "game/session/services/trade_sessions.h"
#include "game/toolkit/forms/common_formation_buff_ui.h"
#include "game/toolkit/forms/common_item_info_ui.h"
#include "game/toolkit/forms/tip.h"
#include "game/toolkit/toolkit_events.h"
#include "platform/lua/lua_state.h"
#include "ui/core/editor/elements.h"
#include "ui/core/graphics/image.h"

namespace tarvex::ui {
namespace {

using data::GameConfigManager;
using Piece = data::EquipsItemData;
using protocol::IceConvertHelper;

constexpr int kMaxStars = 5;
constexpr int kMaxFateLevel = 4;

int QualityOf(const Piece& piece) {
    return piece.equipsConfig->qColorId;
}

// False sorts before true, so a list keyed by this first puts the pieces that a hero has.
bool IsFree(const Piece& piece) {
    return piece.heroID == 0;
}

bool IsAboveGreen(const Piece& piece) {
    return QualityOf(piece) > static_cast<int>(protocol::QualityColor::Green);
}

/// The pieces that `takes` accepts, by rising `key`. Those that the tables lack are left out.
template <class Takes, class Key>
PlayerUtils::Equipment ListEquipment(Takes takes, Key key) {
    PlayerUtils::Equipment pieces;
    for (const Ref<Piece>& piece : data::CurrentEquips().items) {
        // The config is tested first because the filters and keys read the quality through it.
        if (piece->equipsConfig && takes(*piece)) pieces.push_back(piece);
    }
    // Keys are tuples, compared from left to right. Pieces with equal keys keep the order that
    // they have in the player's equipment.
    std::ranges::stable_sort(pieces, {}, [&](const Ref<Piece>& piece) { return key(*piece); });
    return pieces;
}

// The separator is a pattern, so a dot or a bar must be escaped to stand for itself.
std::vector<std::string> SplitByPattern(const std::string& text, const std::string& pattern) {
    try {
        const std::regex separator(pattern);
        // The -1 selects the text between the matches. With a comma as separator, "a,b," gives "a"
        // and "b" with no empty piece at the end, while an empty text gives one empty string.
        return {std::sregex_token_iterator(text.begin(), text.end(), separator, -1), {}};
    } catch (const std::regex_error&) {
        throw ArgumentException("The separator is no regular expression: " + pattern);
    }
}

// Follows `Next` by one level and takes the first row found under that number.
Ref<data::YuanfenBuffConfig> NextLevelOf(const data::YuanfenBuffConfig& fate) {
    return At(GameConfigManager::Instance().yuanfenConfig->GetYuanfenByUniID(NumberText(fate.Next)), 0);
}

// The returned function holds its own copy of the callback, since the answer may come after the
// caller has returned. An absent callback is skipped.
std::function<void()> CallIfGiven(const PlayerUtils::Callback& callback) {
    return [callback] {
        if (callback) callback->Call();
    };
}

}  // namespace

// ---- The head setting ----

std::array<std::optional<std::string>, 2> PlayerUtils::GetMineHeadImgBorder() {
    const std::string& setting = data::CurrentRole().roleView->headImg;
    if (setting.empty()) return {};
    const std::vector<std::string> pieces = Split(setting, '~');
    // "a~b" gives image a and border b; a plain "a" gives the image and no border.
    return {pieces[0], pieces.size() > 1 ? std::optional(pieces[1]) : std::nullopt};
}

void PlayerUtils::SetMineHeadImgBorder(const std::optional<std::string>& img,
                                       const std::optional<std::string>& border) {
    const auto [oldImage, oldBorder] = GetMineHeadImgBorder();
    // A missing or blank image keeps the old one.
    const std::string image = img && !Trim(*img).empty() ? *img : oldImage.value_or("");
    // Only a missing border keeps the old one; an empty border replaces it. From "a~b", image "c"
    // without a border makes "c~b". The change is made in the local role view, and nothing is sent
    // here.
    data::CurrentRole().roleView->headImg = image + "~" + border.value_or(oldBorder.value_or(""));
}

void PlayerUtils::setHeadImg96(const Ref<UECanvas>& cavRoleHead) {
    constexpr double kScale = 1.2;
    const protocol::RoleView& role = *data::CurrentRole().roleView;
    const Ref<lua::LuaTable> head = lua::AsTable(app::TarvexLuaEngine::Lua()->Require("script.common.HeroHead96"));
    // ShowSmall is called as a plain function, so the new object goes first, as the self that
    // Lua's colon call would pass.
    const std::vector<Value> arguments = {head->CallFunction("new"), role.vip, role.headImg, {}, kScale};
    const auto node = head->CallFunction("ShowSmall", arguments).As<Ref<DisplayNode>>();
    // Without this, repeated calls would pile heads on top of each other.
    cavRoleHead->RemoveAllChildren(true);
    cavRoleHead->AddChild(node);
}

Ref<Image> PlayerUtils::RoleHeadBorder(int vip) {
    return app::LuaSupport::CallLuaModuleMethod("_G", "GetHeroHeadImg", {vip}).As<Ref<Image>>();
}

// ---- Fates ----

int PlayerUtils::GetRelationLevel(const Ref<data::YuanfenBuffConfig>& config, const Ref<data::HeroData>& heroData) {
    const auto raised = IceConvertHelper::ConvertIntIntPairsMulti(heroData->heroView->levelupRelations);
    // The stored number counts the raises above level 1, so "2" means level 3.
    if (const std::string* levels = raised.Find(config->ID)) return Parse<int>(*levels) + 1;
    // A fate never raised has level 1 if its type is the one named by this message, and 0
    // otherwise. The comparison is with a localised text, so the table and the messages must agree
    // in language.
    return config->Type == app::LangManager::GetMsg(app::LangMsgType::COMMON, "common_32") ? 1 : 0;
}

// Looks first for the given row together with classNum. Failing that, it looks for the row that
// the fate has reached by being raised, because the active list may name that row instead.
bool PlayerUtils::isActiveRelations(const Ref<data::HeroData>& hero, const Ref<data::YuanfenBuffConfig>& yuanfenConfig,
                                    int classNum) {
    const auto& active = hero->heroView->activeRelations;
    if (active.empty()) return false;
    const auto isThisPartner = [&](const auto& pair) {
        return pair->first == yuanfenConfig->ID && pair->second == classNum;
    };
    if (std::ranges::any_of(active, isThisPartner)) return true;

    const int level = GetRelationLevel(yuanfenConfig, hero);
    // At level 1 or below there is no later row to look for, and levels above the highest are
    // refused before the walk.
    if (level <= 1 || level > kMaxFateLevel) return false;
    Ref<data::YuanfenBuffConfig> reached = yuanfenConfig;
    // The given row counts as level 1, so level 3 takes two steps along `Next`.
    for (int step = 1; step < level; ++step) reached = NextLevelOf(*reached);
    // Here the row's ID alone decides; classNum plays no part.
    return std::ranges::any_of(active, [&](const auto& pair) { return pair->first == reached->ID; });
}

// ---- Equipment ----

PlayerUtils::Equipment PlayerUtils::SortRonglianList() {
    // Takes every listed piece, the lowest quality first and the weakest first within a quality.
    return ListEquipment([](const Piece&) { return true; },
                         [](const Piece& p) { return std::tuple(QualityOf(p), p.equipView->battlePower); });
}

PlayerUtils::Equipment PlayerUtils::SortShengxingList() {
    // The minus puts high quality first within the rising order. A hero's piece of quality 4 with
    // 1 star thus precedes a hero's piece of quality 3 with 0 stars, and both precede a free piece
    // of quality 5.
    return ListEquipment([](const Piece& p) { return p.equipView->star < kMaxStars && IsAboveGreen(p); },
                         [](const Piece& p) { return std::tuple(IsFree(p), -QualityOf(p), p.equipView->star); });
}

PlayerUtils::Equipment PlayerUtils::SortShengxingConsumeList(int quality) {
    // Only strictly lower qualities pass, the cheapest first. Capturing `quality` by reference
    // works because the filter is used up before this method returns.
    return ListEquipment([&](const Piece& p) { return QualityOf(p) < quality; },
                         [](const Piece& p) { return std::tuple(QualityOf(p), p.equipView->star); });
}

PlayerUtils::Equipment PlayerUtils::SortTaozhuanghuaList() {
    // Keeps pieces above green whose SetID is 0: those of heroes first, then by falling battle
    // power.
    return ListEquipment([](const Piece& p) { return IsAboveGreen(p) && p.equipsConfig->SetID == 0; },
                         [](const Piece& p) { return std::tuple(IsFree(p), -p.equipView->battlePower); });
}

int PlayerUtils::GetItemType(const Value& obj) {
    if (obj.To<Piece>()) return kEquipment;
    // Whatever is neither equipment nor a formation buff counts as props, so this result does not
    // prove that the object is an item.
    return obj.To<data::FormationBuffItem>() ? kFormationBuff : kProps;
}

// `templateId` finds the table row, and `id` asks the session for the particular item. A formation
// buff needs only its row, so its form opens without a request.
void PlayerUtils::ShowEquipInfo(int itemType, const std::string& id, const std::string& templateId) {
    if (itemType == kProps) {
        const auto row = GameConfigManager::Instance().propsConfig->GetPropsTemplateByTemplateId(templateId);
        // The row is looked up before the request and captured, so the answer only has to add the
        // item's own state. Without a row the request still goes out, but no form opens.
        rpc::ChatSession::viewItem(id, [row](const Ref<protocol::ItemView>& view) {
            if (row) MakeRef<CommonItemInfoUI>(MakeRef<data::PropsItemData>(row, view))->Show();
        });
    }
    if (itemType == kFormationBuff) {
        const auto row = data::FormationConfigManager::Instance().GetFormationBuffByID(templateId);
        if (row) MakeRef<CommonFormationBuffUI>(row)->Show();
    }
    if (itemType != kEquipment) return;
    const Ref<data::EquipConfig> row = GameConfigManager::Instance().equipConfig->GetEquipById(templateId);
    rpc::ChatSession::viewEquip(id, [row](const Ref<protocol::ItemView>& view) {
        const Value piece = MakeRef<Piece>(row, MakeRef<data::EquipView>(view));
        app::LuaSupport::CallLuaClassMethod("script.common.CommonEquipInfoView", "ShowEquipData", piece);
    });
}

// ---- Requests ----

void PlayerUtils::challenge(const std::string& heroId, const Callback& callbackInvisilbel,
                            const Callback& callbackVisible) {
    // Both callbacks are captured by value, so that they last until the report arrives. They are
    // not called here but passed on with the report.
    rpc::ShopSession::challenge(heroId, [=](const Ref<protocol::DuelReportView>& report) {
        ToolkitEvents::Instance().ChallengeBegun(*report, callbackInvisilbel, callbackVisible);
    });
}

void PlayerUtils::ReqStar(const std::string& equipId, const std::string& consume, const std::string& spliter,
                          const Callback& callback) {
    // `consume` holds several entries in one text, split here by the pattern `spliter`. The
    // callback must be given, as it is called without a test.
    rpc::EquipSession::starUp(equipId, SplitByPattern(consume, spliter),
                              [callback](const Ref<data::EquipView>& view) { callback->Call({view}); });
}

void PlayerUtils::ReqSmelt(const std::string& equipId, const Callback& callback) {
    rpc::EquipSession::smelt(equipId, [callback](const Array<Ref<protocol::ItemView>>& items) {
        // The script gets the items first and an empty second value. This callback too must be
        // given.
        callback->Call({ToValue(items), Value()});
    });
}

void PlayerUtils::ReqSale(const std::string& itemId, int count, const Callback& callback) {
    // The callback may be absent here. A failure goes to the game session's common handler, which
    // is not given the callback.
    rpc::ItemSession::sale(itemId, count, CallIfGiven(callback),
                           [](const Ref<Ice::Exception>& e) { rpc::GameSession::Instance().onSessionException(e); });
}

void PlayerUtils::UseItem(const std::string& itemId, int num, const Callback& func) {
    rpc::ItemSession::useItem(itemId, num, "", CallIfGiven(func));
}

void PlayerUtils::Describe() {
    using T = PlayerUtils;
    // Lookups go by these strings, so they have to stay as they are when a C++ method is renamed,
    // and a new helper needs its own entry.
    Class<T>("PlayerUtils")
        .Abstract()
        .StaticMethod("GetMineHeadImgBorder", &T::GetMineHeadImgBorder)
        .StaticMethod("SetMineHeadImgBorder", &T::SetMineHeadImgBorder)
        .StaticMethod("setHeadImg96", &T::setHeadImg96)
        .StaticMethod("RoleHeadBorder", &T::RoleHeadBorder)
        .StaticMethod("GetRelationLevel", &T::GetRelationLevel)
        .StaticMethod("isActiveRelations", &T::isActiveRelations)
        .StaticMethod("SortRonglianList", &T::SortRonglianList)
        .StaticMethod("SortShengxingList", &T::SortShengxingList)
        .StaticMethod("SortShengxingConsumeList", &T::SortShengxingConsumeList)
        .StaticMethod("SortTaozhuanghuaList", &T::SortTaozhuanghuaList)
        .StaticMethod("GetItemType", &T::GetItemType)
        .StaticMethod("ShowEquipInfo", &T::ShowEquipInfo)
        .StaticMethod("challenge", &T::challenge)
        .StaticMethod("ReqStar", &T::ReqStar)
        .StaticMethod("ReqSmelt", &T::ReqSmelt)
        .StaticMethod("ReqSale", &T::ReqSale)
        .StaticMethod("UseItem", &T::UseItem);
}

}  // namespace tarvex::ui
