#pragma once

#include <cstdint>
#include <string>
#include <tuple>
#include <typeindex>
#include <vector>

#include "core/util/hash_map.h"
#include "zone/model/templates/buff_template.h"
#include "zone/model/templates/config.h"
#include "zone/model/templates/item_template.h"
#include "zone/model/templates/skill_template.h"
#include "zone/model/templates/spell_template.h"
#include "zone/model/templates/unit_info.h"
#include "zone/model/templates/unit_trigger_template.h"

namespace tarvex {
class MessageFactoryGenerator;
}  // namespace tarvex

namespace tarvex::zone {

class IFormula;
class InstanceZoneFactory;

/// The templates and constants of one data root, by id. `EditorTemplates` fills it; after that it is only read, by
/// any thread. The templates it hands out are shared: change a `Clone`.
///
/// Its static side holds the process's zone factory and type ids, which the frame thread sets up at start.
class TemplateManager : public Object {
public:
    template <class T>
    using ById = HashMap<int, Ref<T>>;

    static inline bool IsEditor = false;

    /// A `SimpleInstanceZoneFactory` until another is installed.
    static Ref<InstanceZoneFactory> Factory();
    static Ref<IFormula> Formula();
    /// Empty until a factory is installed.
    static MessageFactoryGenerator& MessageCodec();
    /// Installs the factory, and gives `MessageCodec` every class described so far.
    static void setFactory(Ref<InstanceZoneFactory> factory);
    /// Creates and installs the factory of that full class name.
    static Ref<InstanceZoneFactory> LoadFactory(const std::string& plugin);
    /// Replaces both sets of constants by those in the files, or throws an error that names the file.
    static void LoadCFG(const std::string& cfgPath, const std::string& extPath, Ref<Config>& cfg,
                        Ref<ICommonConfig>& extCfg);

    TemplateManager();

    const Ref<Config>& CFG() const { return cfg_; }
    void SetCFG(Ref<Config> cfg) { cfg_ = std::move(cfg); }
    const Ref<ICommonConfig>& ExtConfig() const { return extConfig_; }
    void SetExtConfig(Ref<ICommonConfig> config) { extConfig_ = std::move(config); }
    const std::string& ResourceVersion() const { return resourceVersion_; }
    void SetResourceVersion(std::string version) { resourceVersion_ = std::move(version); }

    /// Replaces a template of the same kind and id. Throws for id 0, and for a bag that would take all memory.
    template <class T>
    void Add(const Ref<T>& data) {
        Check(*data);
        std::get<ById<T>>(templates_).Put(data->ID, data);
    }
    /// Null when there is none.
    template <class T>
    Ref<T> Get(int id) const {
        return std::get<ById<T>>(templates_).Get(id);
    }
    template <class T>
    std::vector<Ref<T>> GetAll() const {
        return std::get<ById<T>>(templates_).Values();
    }
    /// Those of the ids that have a template.
    template <class T>
    ById<T> GetSome(const std::vector<int>& ids) const {
        ById<T> found;
        for (const int id : ids) {
            if (auto data = Get<T>(id)) found.Put(id, std::move(data));
        }
        return found;
    }

    // The same four for each kind, by the names that scripts know.
    void addUnit(const Ref<UnitInfo>& data) { Add(data); }
    Ref<UnitInfo> getUnit(int id) const { return Get<UnitInfo>(id); }
    std::vector<Ref<UnitInfo>> getAllUnits() const { return GetAll<UnitInfo>(); }
    ById<UnitInfo> getUnits(const std::vector<int>& ids) const { return GetSome<UnitInfo>(ids); }

    void addSkill(const Ref<SkillTemplate>& data) { Add(data); }
    Ref<SkillTemplate> getSkill(int id) const { return Get<SkillTemplate>(id); }
    std::vector<Ref<SkillTemplate>> getAllSkills() const { return GetAll<SkillTemplate>(); }
    ById<SkillTemplate> getSkills(const std::vector<int>& ids) const { return GetSome<SkillTemplate>(ids); }

    void addSpell(const Ref<SpellTemplate>& data) { Add(data); }
    Ref<SpellTemplate> getSpell(int id) const { return Get<SpellTemplate>(id); }
    std::vector<Ref<SpellTemplate>> getAllSpells() const { return GetAll<SpellTemplate>(); }
    ById<SpellTemplate> getSpells(const std::vector<int>& ids) const { return GetSome<SpellTemplate>(ids); }

    void addBuff(const Ref<BuffTemplate>& data) { Add(data); }
    Ref<BuffTemplate> getBuff(int id) const { return Get<BuffTemplate>(id); }
    std::vector<Ref<BuffTemplate>> getAllBuffs() const { return GetAll<BuffTemplate>(); }
    ById<BuffTemplate> getBuffs(const std::vector<int>& ids) const { return GetSome<BuffTemplate>(ids); }

    void addItem(const Ref<ItemTemplate>& data) { Add(data); }
    Ref<ItemTemplate> getItem(int id) const { return Get<ItemTemplate>(id); }
    std::vector<Ref<ItemTemplate>> getAllItems() const { return GetAll<ItemTemplate>(); }
    ById<ItemTemplate> getItems(const std::vector<int>& ids) const { return GetSome<ItemTemplate>(ids); }

    void addUnitTrigger(const Ref<UnitTriggerTemplate>& data) { Add(data); }
    Ref<UnitTriggerTemplate> getUnitTrigger(int id) const { return Get<UnitTriggerTemplate>(id); }
    std::vector<Ref<UnitTriggerTemplate>> getAllUnitTriggers() const { return GetAll<UnitTriggerTemplate>(); }
    ById<UnitTriggerTemplate> getUnitTriggers(const std::vector<int>& ids) const {
        return GetSome<UnitTriggerTemplate>(ids);
    }

    /// Indexes every serial-numbered record in the templates. Throws when two of one class share a number.
    void RehashAll();
    /// Null unless a record of exactly class `T` was indexed under the number.
    template <class T>
    Ref<T> GetSnData(std::uint32_t serialNumber) const {
        return std::static_pointer_cast<T>(FindSnData(typeid(T), serialNumber));
    }

    static void Describe();

private:
    static void Check(const ITemplateData& data);
    static void Check(const UnitInfo& unit);
    void Index(const Ref<ISNData>& record);
    Ref<ISNData> FindSnData(std::type_index type, std::uint32_t serialNumber) const;

    Ref<Config> cfg_;
    Ref<ICommonConfig> extConfig_;
    std::string resourceVersion_;
    std::tuple<ById<UnitInfo>, ById<SkillTemplate>, ById<SpellTemplate>, ById<BuffTemplate>, ById<ItemTemplate>,
               ById<UnitTriggerTemplate>>
        templates_;
    HashMap<std::type_index, HashMap<std::uint32_t, Ref<ISNData>>> records_;
};

}  // namespace tarvex::zone
