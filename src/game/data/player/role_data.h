#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/lua/lua_event.h"
#include "core/util/hash_map.h"
#include "game/data/player/hero_records.h"
#include "game/protocol/role_records.h"

namespace tarvex::lua {
class LuaTable;
}
namespace tarvex::protocol {
struct LoadingRankList;
}
namespace tarvex::ui {
class Image;
}

namespace tarvex::data {

class DropItemInfo;
class HeroConfig;
class HeroData;
class ModuleConfig;
class PropsConfig;
class RankConfig;
class RoleLevelUpConfig;

/// The player who is logged in: the server's record, the heroes and the skill points. It applies the server's pushes,
/// and tells screens and scripts of each change. There is a new one for each login. Frame thread only.
class RoleData final : public Object {
public:
    using Heroes = std::vector<Ref<HeroData>>;

    static void Describe();

    /// Loads the role's tables and makes its heroes. Set `roleView` and `extendData` first.
    void LoadAllConfig();
    /// `extendData`, which is made if the server sent none. Empty only while there is no Lua state.
    Ref<lua::LuaTable> ExtendData();

    // ---- Levels, ranks and modules. What the tables lack gives nothing, 0 or an empty text.

    Ref<RoleLevelUpConfig> GetRoleLevelUpConfig(int level) const;
    int GetLevelupNeedExp() const;
    bool IsAutoLevelUp() const;
    int GetMaxHeroLevel() const;
    std::string getRankName() const;
    int getRankMoney() const;
    Ref<ui::Image> getRankIcon() const;
    Ref<PropsConfig> getRankSalaryItem() const;
    Ref<DropItemInfo> getRankSalaryItem2() const;
    Ref<ModuleConfig> GetModuleConfigByStateName(const std::string& stateName) const;
    /// Those that open above `minLevel`, up to and including `maxLevel`.
    std::vector<Ref<ModuleConfig>> GetOpenedModules(int minLevel, int maxLevel) const;
    /// The two halves of the head setting, "image~frame".
    static std::pair<std::string, std::string> SplitHead(const std::string& headImg);

    // ---- Heroes

    Heroes& GetHeroList() { return heroList; }
    Ref<HeroData> GetHeroByID(const std::string& id) const;
    Ref<HeroData> GetHeroByTemplateId(int templateId) const;
    bool HasHeroIsWaking() const;
    Ref<HeroData> RandomHero() const;
    /// One on the field of the default formation, or else any.
    Ref<HeroData> RandomHeroInFormation() const;
    /// Those in no formation; none when there are no heroes at all.
    std::optional<Heroes> GetFormatableHeros() const;
    /// Those with no duty of any kind.
    Heroes getFreeHeroList() const;
    Heroes getOnlyFormationHeroList() const;
    Heroes getOnlySupportHeroList() const;
    Heroes getFormationHeroList() const;

    // ---- Pushes. Heroes that come before `LoadAllConfig` wait for it; one that the tables lack is logged and dropped.

    void heroAdd(const Ref<protocol::HeroView>& view);
    void heroChange(const Ref<protocol::HeroView>& view);
    void rolePropertyChange(const Ref<protocol::Property>& pro);
    /// `text` is a literal, which is read and never run.
    void strPropertyChange(const std::string& code, const std::string& text);
    void rankList(const Ref<protocol::LoadingRankList>& list) { showRankList(list); }

    void Rename(const std::string& newName);
    void showRenameUI();
    /// For scripts that call it: the board marks what has been read by itself.
    void SetActivityReaded(const Ref<protocol::ActivityAnnounceView>& /*activity*/) {}

    void InitSkillData(const Ref<protocol::HeroSkillPointView>& view);
    /// Adds the points that have grown back since then.
    void RefreshSkillData();

    Ref<protocol::RoleView> roleView;
    Ref<lua::LuaTable> extendData;  ///< The scripts' data about the role.
    bool isAtlas = false;           ///< The hero's page was opened from the catalogue.
    Heroes heroList;
    HashMap<std::string, Ref<HeroData>> heroIndexMap;
    HashMap<std::string, Ref<protocol::ItemView>> items;  ///< As they were at login.
    Ref<HeroSkillPointConfig> skillPointConfig;
    Ref<HeroSkillData> skillData;
    std::vector<Ref<protocol::HeroView>> pendingHeroChange;

    Multicast<> OnNameChange;
    Multicast<> OnRmbyChange;
    Multicast<> OnGoldChange;
    Multicast<> OnExpChange;
    Multicast<> OnRoleLevelChange;
    Multicast<> OnRoleVIPChange;
    Multicast<> OnRoleRankChange;
    Multicast<> OnHeroAdd;
    Multicast<> OnHeroChange;
    /// While the hero still has its old record.
    Multicast<Ref<protocol::HeroView>> OnCurrentHeroChangeFront;
    Multicast<Ref<protocol::HeroView>> OnCurrentHeroChange;
    Multicast<Ref<protocol::HeroView>> OnEquipeChange;
    Multicast<Ref<protocol::LoadingRankList>> showRankList;
    // With the code and the value, before and after a push takes effect.
    Ref<app::LuaEvent> LuaOnRoleChangeFirst = MakeRef<app::LuaEvent>();
    Ref<app::LuaEvent> LuaOnRoleChange = MakeRef<app::LuaEvent>();
    Ref<app::LuaEvent> LuaOnHeroChange = MakeRef<app::LuaEvent>();
    // Others subscribe to these, but nothing here raises them.
    Multicast<> OnRoleFirstCharge;
    Multicast<> eventHeroChange;
    Ref<app::LuaEvent> LuaOnExtendChange = MakeRef<app::LuaEvent>();

private:
    void LoadTables() const;
    void LoadHeroes();
    Ref<HeroData> Enlist(Ref<HeroConfig> row, const Ref<protocol::HeroView>& view);
    Ref<RankConfig> Rank() const;

    /// False when the push turns out to change nothing.
    bool ApplyProperty(const std::string& code, int value);
    void ChangeLevel(int level);
    void ChangeVitality(int vit);
    void ChangeFirstCharge(int kind);
    void SetExtendValue(const char* key, const Value& value);

    bool hasLoadedHeroes_ = false;
};

}  // namespace tarvex::data
