/*
 * Keeps the process's zone factory and message codec, loads the files of constants, and indexes
 * the records inside a manager's templates. The static functions share one `Installed` object,
 * reached through `Process`. Templates are added first; `RehashAll` then walks them and fills
 * `records_`, which the lookups by serial number read. A template added later has no records in
 * that index until `RehashAll` runs again.
 */
#include "zone/model/template_manager.h"

#include <unordered_map>

#include "core/io/message_factory.h"
#include "core/reflection/describe.h"
#include "core/reflection/property_util.h"
#include "core/reflection/reflection_util.h"
#include "core/reflection/results.h"
#include "core/text/format.h"
#include "core/text/xml_util.h"
#include "core/util/singleton.h"
#include "zone/model/plugin/simple_plugin.h"
#include "zone/register.h"

namespace tarvex::zone {

namespace {

struct Installed {
    // Members are initialised before this body runs, so the default factory already exists when
    // the types are registered. `LoadFactory` and `LoadCFG` register them as well, so
    // `RegisterZoneTypes` has to tolerate repeated calls.
    Installed() { RegisterZoneTypes(); }

    Ref<InstanceZoneFactory> factory = MakeRef<SimpleInstanceZoneFactory>();
    MessageFactoryGenerator codec;
};

Installed& Process() {
    return Singleton<Installed>::Get();
}

template <class T>
Ref<T> LoadConfigFile(const std::string& path) {
    // The checks and the conversion sit inside the try, so their errors get the path in front as
    // well, just like those from the parser.
    try {
        const auto document = XmlUtil::LoadXML(path);
        if (!document) throw IOException("No such file");
        const Value object = XmlUtil::XmlToObject(*document);
        if (object.IsNull()) throw IOException("The file holds no object");
        return object.As<Ref<T>>();
    } catch (const Exception& error) {
        throw IOException(FormatText("LoadCFG : {0}\n{1}", path, error.what()));
    }
}

}  // namespace

Ref<InstanceZoneFactory> TemplateManager::Factory() {
    return Process().factory;
}

Ref<IFormula> TemplateManager::Formula() {
    // Needs no null test, because the factory starts out set and `setFactory` refuses null.
    return Factory()->Formula();
}

MessageFactoryGenerator& TemplateManager::MessageCodec() {
    return Process().codec;
}

void TemplateManager::setFactory(Ref<InstanceZoneFactory> factory) {
    if (!factory) throw ArgumentException("A zone factory is required");
    Process().factory = std::move(factory);
    MessageCodec().RegistAssembly();
}

Ref<InstanceZoneFactory> TemplateManager::LoadFactory(const std::string& plugin) {
    // Nothing has called `Process` at this point, so the types are registered here, before the
    // class is looked up by name.
    RegisterZoneTypes();
    auto factory = ReflectionUtil::CreateInterface<InstanceZoneFactory>(plugin);
    setFactory(factory);
    return factory;
}

void TemplateManager::LoadCFG(const std::string& cfgPath, const std::string& extPath, Ref<Config>& cfg,
                              Ref<ICommonConfig>& extCfg) {
    RegisterZoneTypes();
    // `cfg` is assigned before the second file is opened, so an error in `extPath` leaves the
    // caller with the new `cfg` and the old `extCfg`.
    cfg = LoadConfigFile<Config>(cfgPath);
    extCfg = LoadConfigFile<ICommonConfig>(extPath);
}

// The extended constants come from the factory installed at this moment. Installing another one
// later does not change managers that already exist, so set the factory first.
TemplateManager::TemplateManager() : cfg_(MakeRef<Config>()), extConfig_(Factory()->CreateCommonCFG()) {}

void TemplateManager::Check(const ITemplateData& data) {
    if (data.TemplateID() == 0) throw ArgumentException("ID=0不是一个有效的ID:" + data.ToString());
}

// `Add` picks this overload for units at compile time, from the static type of the template.
void TemplateManager::Check(const UnitInfo& unit) {
    constexpr int kMostSlots = 1000;
    // Without the cast this would call itself for ever.
    Check(static_cast<const ITemplateData&>(unit));
    // 1000 slots pass and 1001 throw.
    if (unit.InventorySize > kMostSlots)
        throw ArgumentException(FormatText("{0}: InventorySize may be {1} at the most", unit, kMostSlots));
}

void TemplateManager::RehashAll() {
    // Remembers which template each record was found in, so that a clash can name both places. The
    // raw pointers stay valid because the templates own the records throughout the call.
    std::unordered_map<const ISNData*, std::string> places;
    const auto index = [&](const ITemplateData& data) {
        const std::string place = FormatText("{0} {1}", data.GetType().Name(), data);
        std::vector<Ref<ISNData>> records;
        PropertyUtil::CollectFieldTypeValues(Value(&data), records);
        for (const auto& record : records) {
            // Numbers need to be unique only within one exact class: two `AttackProp` records
            // numbered 7 clash, but a record of another class may also be 7. A record object
            // shared by two templates clashes with itself.
            if (const auto first = FindSnData(typeid(*record), record->SerialNumber())) {
                throw InvalidOperationException(FormatText("SerialNumber {0} already in use ! {1} (in {2} and in {3})",
                                                           record->SerialNumber(), *record, places[first.get()],
                                                           place));
            }
            places.emplace(record.get(), place);
            Index(record);
        }
    };
    // Must come before the walk, or a second call would find each record left from the first and
    // report it as a duplicate. After a throw the index holds just the records reached so far.
    records_.Clear();
    const auto indexAll = [&](const auto& kind) {
        for (const auto& [id, data] : kind) index(*data);
    };
    // Visits the maps in the order of the tuple, units first, so in a clash between a unit and a
    // buff the unit is the first place named.
    std::apply([&](const auto&... kinds) { (indexAll(kinds), ...); }, templates_);
}

void TemplateManager::Index(const Ref<ISNData>& record) {
    const ISNData& data = *record;
    // `typeid` on a reference yields the record's most derived class, so a lookup by a base class
    // does not find it. `GetSnData` relies on this when it casts without a test.
    records_[typeid(data)].Put(data.SerialNumber(), record);
}

Ref<ISNData> TemplateManager::FindSnData(std::type_index type, std::uint32_t serialNumber) const {
    const auto* ofClass = records_.Find(type);
    return ofClass ? ofClass->Get(serialNumber) : nullptr;
}

void TemplateManager::Describe() {
    using T = TemplateManager;
    Class<T>("VizireVA.Zone.TemplateManager")
        .StaticField("IsEditor", &T::IsEditor)
        .StaticProperty("Factory", &T::Factory)
        .StaticProperty("Formula", &T::Formula)
        .StaticProperty("MessageCodec", &T::MessageCodec)
        .StaticMethod("setFactory", &T::setFactory)
        .StaticMethod("LoadFactory", &T::LoadFactory)
        .StaticMethod(
            "LoadCFG",
            [](const std::string& cfgPath, const std::string& extPath, Ref<Config> cfg, Ref<ICommonConfig> extCfg) {
                // The C++ function returns its results through references; here the two arrive by
                // value and go back together as `Results`.
                LoadCFG(cfgPath, extPath, cfg, extCfg);
                return Results{{cfg, extCfg}};
            })
        .Defaults(nullptr, nullptr)
        .Property("CFG", &T::CFG, &T::SetCFG)
        .Property("ExtConfig", &T::ExtConfig, &T::SetExtConfig)
        .Property("ResourceVersion", &T::ResourceVersion, &T::SetResourceVersion)
        .Method("addUnit", &T::addUnit)
        .Method("getUnit", &T::getUnit)
        .Method("getAllUnits", &T::getAllUnits)
        .Method("getUnits", &T::getUnits)
        .Method("addSkill", &T::addSkill)
        .Method("getSkill", &T::getSkill)
        .Method("getAllSkills", &T::getAllSkills)
        .Method("getSkills", &T::getSkills)
        .Method("addSpell", &T::addSpell)
        .Method("getSpell", &T::getSpell)
        .Method("getAllSpells", &T::getAllSpells)
        .Method("getSpells", &T::getSpells)
        .Method("addBuff", &T::addBuff)
        .Method("getBuff", &T::getBuff)
        .Method("getAllBuffs", &T::getAllBuffs)
        .Method("getBuffs", &T::getBuffs)
        .Method("addItem", &T::addItem)
        .Method("getItem", &T::getItem)
        .Method("getAllItems", &T::getAllItems)
        .Method("getItems", &T::getItems)
        .Method("addUnitTrigger", &T::addUnitTrigger)
        .Method("getUnitTrigger", &T::getUnitTrigger)
        .Method("getAllUnitTriggers", &T::getAllUnitTriggers)
        .Method("getUnitTriggers", &T::getUnitTriggers)
        .Method("GetSnData",
                [](T& self, const Type& type, std::uint32_t serialNumber) {
                    // The caller has a reflected `Type` and not the `type_index` that keys the
                    // map, so every class is asked for the number. Several may hold it, hence the
                    // comparison of types before returning.
                    for (const auto& [native, ofClass] : self.records_) {
                        const Ref<ISNData> record = ofClass.Get(serialNumber);
                        if (record && &record->GetType() == &type) return record;
                    }
                    return Ref<ISNData>();
                })
        .Method("RehashAll", &T::RehashAll);
}

}  // namespace tarvex::zone
