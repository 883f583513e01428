/*
 * Loads templates and scenes from a data directory, and collects the resources that an object
 * refers to directly or through its templates. Templates pass from LoadTemplate through LoadData,
 * which prefers a binary twin over the XML, into both the template manager and loaded_, the index
 * by type and id that TryLoad consults before it reads a file. Scenes take a separate path with
 * their own cache, and callers who ask by id get a copy. LoadAllTemplates fills everything up
 * front, whereas SelectAllTemplates pulls in templates on demand through TryLoad.
 */
#include "zone/model/loader/editor_templates.h"

#include "core/io/io_util.h"
#include "core/io/resource.h"
#include "core/log/engine_log.h"
#include "core/log/logger.h"
#include "core/reflection/describe.h"
#include "core/text/format.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/text/xml_util.h"
#include "core/util/singleton.h"
#include "zone/model/plugin/formula.h"

namespace tarvex::zone {

namespace {

// Appended to the whole file name, so the twin of 5.xml is 5.xml.bin.
constexpr char kTwinSuffix[] = ".bin";
constexpr char kSceneFolder[] = "/scenes";

// One row of the table that ties a folder to its template type and to the matching Add of the
// manager. The type is held as a function, so it is looked up when used and the table can stay
// constexpr.
struct TemplateKind {
    const char* folder;
    const Type& (*type)();
    void (*add)(TemplateManager& templates, const Ref<ITemplateData>& data);
};

template <class T>
constexpr TemplateKind Kind(const char* folder) {
    // T decides both the reported type and the cast, so the two cannot disagree. The lambda
    // captures nothing, which lets it convert to a plain function pointer.
    return {folder, &TypeOf<T>,
            [](TemplateManager& templates, const Ref<ITemplateData>& data) { templates.Add(Cast<T>(data)); }};
}

/// In loading order.
constexpr TemplateKind kKinds[] = {
    Kind<UnitInfo>("/units"),     Kind<SkillTemplate>("/skills"), Kind<SpellTemplate>("/spells"),
    Kind<BuffTemplate>("/buffs"), Kind<ItemTemplate>("/items"),   Kind<UnitTriggerTemplate>("/unit_triggers"),
};

const TemplateKind* KindOf(const Type& type) {
    // Compares the addresses of the type objects, so just the exact types in the table match; a
    // derived type yields null.
    const auto* kind = std::ranges::find(kKinds, &type, [](const TemplateKind& each) { return &each.type(); });
    return kind == std::end(kKinds) ? nullptr : kind;
}

std::string RequireText(const std::string& path) {
    auto text = Resource::LoadAllText(path);
    // A missing file is an error here, so a folder without its .list stops LoadAllTemplates.
    if (!text) throw IOException("No such file : " + path);
    return std::move(*text);
}

bool HasTwin(const std::string& file) {
    return EditorTemplates::DEFAULT_LOAD_FROM_BIN && Resource::ExistData(file + kTwinSuffix);
}

/// Null unless there is such a file and it holds a `type`.
Ref<Object> LoadXmlObject(const std::string& file, const Type& type) {
    const auto document = XmlUtil::LoadXML(file);
    if (!document) return nullptr;
    const Value object = XmlUtil::XmlToObject(*document);
    // Types derived from the wanted one are accepted too.
    return !object.IsNull() && object.GetType().IsA(type) ? RefTo(object.ToObject()) : nullptr;
}

template <class T, class Mark>
std::vector<FieldAttributeValue<T, Mark>> MarkedFields(const Ref<Object>& data) {
    std::vector<FieldAttributeValue<T, Mark>> fields;
    PropertyUtil::CollectFieldAttributeValues(data, fields);
    return fields;
}

}  // namespace

EditorTemplates::EditorTemplates(std::string dir, const IExternalizableFactory& factory)
    : dir_(std::move(dir)), factory_(factory) {}

Logger& EditorTemplates::Log() {
    struct Holder {
        std::unique_ptr<Logger> logger = LoggerFactory::GetLogger("EditorTemplates");
    };
    return *Singleton<Holder>::Get().logger;
}

void EditorTemplates::LoadAllTemplates() {
    LoadCFG();
    LoadResVersion();
    for (const auto& kind : kKinds) {
        for (const auto& file : LoadList(kind.folder)) {
            const auto data = LoadTemplate(file, kind.type());
            // The file name must agree with the id inside: 12.xml has to hold template 12. The
            // slash in the pattern keeps id 2 from matching 12.xml. A mismatch is only a warning
            // and the template stays loaded under its own id, while an exception from LoadTemplate
            // ends the whole run.
            if (data && file.ends_with(FormatText("/{0}.xml", data->TemplateID()))) continue;
            EngineLog::Write(data ? LogSeverity::Warning : LogSeverity::Error,
                             FormatText("{0} holds no {1} of that id", file, kind.type().Name()));
        }
    }
    // The plugin receives this object once the listed templates are in place, and the rehash
    // follows after the plugin has had access to them.
    TemplateManager::Formula()->InitPluginsData(*this);
    templates_->RehashAll();
}

void EditorTemplates::LoadCFG() {
    Ref<Config> cfg;
    Ref<ICommonConfig> extCfg;
    TemplateManager::LoadCFG(dir_ + "/config.xml", dir_ + "/config_ext.xml", cfg, extCfg);
    templates_->SetCFG(cfg);
    templates_->SetExtConfig(extCfg);
}

std::string EditorTemplates::LoadResVersion() {
    std::string text = RequireText(dir_ + "/ver.md5");
    // Only the first line, trimmed, becomes the version; the caller gets the full text.
    templates_->SetResourceVersion(std::string(Trim(Split(text, '\n').front())));
    return text;
}

std::vector<std::string> EditorTemplates::LoadList(const std::string& subdir) const {
    std::vector<std::string> files;
    for (const auto& line : Split(RequireText(dir_ + subdir + "/.list"), '\n')) {
        const auto fields = Split(line, ';');
        const auto name = Trim(fields.back());
        // The name is the last field, and a line needs at least one semicolon to count. "a;b;12"
        // in /units yields the path ending in /units/12.xml, while blank lines and names with a
        // parent segment are skipped.
        if (fields.size() >= 2 && !HasParentSegment(name))
            files.push_back(FormatText("{0}{1}/{2}.xml", dir_, subdir, name));
    }
    return files;
}

Ref<Object> EditorTemplates::LoadData(const std::string& file, const Type& type) {
    if (!file.ends_with(".xml")) return nullptr;
    if (HasTwin(file)) {
        try {
            // A null result is returned as it is. Only an exception, including the type mismatch
            // thrown by LoadTemplateFromBin, is logged and leads on to the XML file.
            return LoadTemplateFromBin(file + kTwinSuffix, factory_, type);
        } catch (const Exception& error) {
            EngineLog::Error(FormatText("{0}{1} : {2}", file, kTwinSuffix, error.what()));
        }
    }
    return LoadXmlObject(file, type);
}

Ref<Object> EditorTemplates::LoadTemplateFromBin(const std::string& file, const IExternalizableFactory& factory,
                                                 const Type& type) {
    auto bytes = Resource::LoadData(file);
    if (!bytes) return nullptr;
    MemoryStream stream(std::move(*bytes));
    const Ref<Object> object = InputStream(stream, &factory).GetExtAny();
    // The stream itself names the type of its object, so it can be checked only after reading.
    if (object && !object->GetType().IsA(type)) {
        throw InvalidCastException(FormatText("{0} is not a {1}", object->GetType().FullName(), type.FullName()));
    }
    return object;
}

Ref<ITemplateData> EditorTemplates::LoadTemplate(const std::string& file, const Type& type) {
    try {
        const auto data = Cast<ITemplateData>(LoadData(file, type));
        if (!data) return nullptr;
        // Filed under the type the object really has, which may be derived from the requested one.
        // A type outside the table is kept in loaded_ but does not reach the template manager.
        const Type& own = data->GetType();
        if (const auto* kind = KindOf(own)) kind->add(*templates_, data);
        Log().Info(FormatText("LoadTemplate : {0} : {1}", own.FullName(), *data));
        // Comes after the add, so a template whose add throws is not indexed as loaded.
        loaded_[&own].Put(data->TemplateID(), data);
        return data;
    } catch (const Exception& error) {
        // Adds the file name to the message and keeps the original exception nested inside.
        std::throw_with_nested(IOException(FormatText("LoadTemplate : {0}\n{1}", file, error.what())));
    }
}

bool EditorTemplates::IsTemplateLoaded(const Type& type, int templateID, Ref<ITemplateData>& found) const {
    const auto* ofType = loaded_.Find(&type);
    // Assigned in either case, so a stale value from the caller does not survive a miss.
    found = ofType ? ofType->Get(templateID) : nullptr;
    return found != nullptr;
}

Ref<ITemplateData> EditorTemplates::TryLoad(int templateID, const Type& templateType) {
    // Id 0 stands for no template, so reference fields left at 0 cause no file access.
    if (templateID == 0) return nullptr;
    if (Ref<ITemplateData> found; IsTemplateLoaded(templateType, templateID, found)) return found;
    const auto* kind = KindOf(templateType);
    // For id 7 and UnitInfo this reads /units/7.xml below the data directory. A null result is not
    // remembered, so the next request tries the file again.
    return kind ? LoadTemplate(FormatText("{0}{1}/{2}.xml", dir_, kind->folder, templateID), templateType) : nullptr;
}

std::vector<int> EditorTemplates::ListScenes() const {
    std::vector<int> ids;
    for (const auto& file : LoadList(kSceneFolder)) {
        // Without a separator find_last_of gives npos, and adding 1 wraps it to 0, the start of
        // the name. Names that are not numbers, which TryParse rejects, are left out.
        const auto start = file.find_last_of("/\\") + 1;
        if (const auto id = TryParse<int>(file.substr(start, file.rfind('.') - start))) ids.push_back(*id);
    }
    return ids;
}

Ref<SceneData> EditorTemplates::LoadScene(int id, bool cache, bool clientData) {
    Ref<SceneData> scene = cache ? scenes_.Get(id) : nullptr;
    if (!scene) scene = LoadScene(FormatText("{0}{1}/{2}.xml", dir_, kSceneFolder, id), cache, clientData);
    // Callers get a copy, so their edits do not reach the cached scene. The overload that takes a
    // file returns the loaded object itself, which with `cache` set is also the cached one.
    return IOUtil::CloneIExternalizable(&factory_, scene.get());
}

Ref<SceneData> EditorTemplates::LoadScene(const std::string& file, bool cache, bool clientData) {
    try {
        // A scene bound for the cache is read in full even when client data is asked for, because
        // a later request may need the rest.
        auto scene = LoadSceneTwin(file, clientData && !cache);
        if (!scene) scene = Cast<SceneData>(LoadXmlObject(file, TypeOf<SceneData>()));
        if (!scene) return nullptr;
        // Faulty or missing terrain must fail here, not when the scene is copied or played.
        Require(scene->Terrain.get()).ZoneData();
        // Stored only after the terrain check, and under the id inside the scene rather than the
        // file name.
        if (cache) scenes_.Put(scene->ID, scene);
        return scene;
    } catch (const Exception& error) {
        EngineLog::Error(FormatText("LoadScene : {0} : {1}", file, error.what()));
        // Unlike LoadTemplate, failures end here as a log entry and null, so CacheAllScenes
        // carries on with the next scene.
        return nullptr;
    }
}

Ref<SceneData> EditorTemplates::LoadSceneTwin(const std::string& file, bool clientPartOnly) const {
    auto bytes = HasTwin(file) ? Resource::LoadData(file + kTwinSuffix) : std::nullopt;
    if (!bytes) return nullptr;
    MemoryStream stream(std::move(*bytes));
    InputStream input(stream, &factory_);
    // Reading the type id also moves the stream to the first field of the scene. Another type
    // gives null and LoadScene turns to the XML, but an exception while reading the fields makes
    // LoadScene return null without trying it.
    if (factory_.GetType(input.GetS32()) != &TypeOf<SceneData>()) return nullptr;

    auto scene = MakeRef<SceneData>();
    if (clientPartOnly) {
        scene->ReadExternalByClient(input);
    } else {
        scene->ReadExternal(input);
    }
    return scene;
}

void EditorTemplates::CacheAllScenes() {
    // The returned copies are dropped; the call is made for the entries it leaves in scenes_.
    for (const int id : ListScenes()) LoadScene(id, true, false);
}

EditorTemplates::ResourceMap EditorTemplates::SelectTemplatesAsMap(const Ref<Object>& data) {
    ResourceMap resources;
    std::unordered_set<Ref<Object>> visited;
    SelectAllTemplates(data, resources, visited);
    return resources;
}

void EditorTemplates::SelectAllTemplates(const Ref<Object>& data, ResourceMap& resources,
                                         std::unordered_set<Ref<Object>>& exist) {
    // Marked as visited before its references are followed, so templates that refer to each other
    // end the recursion: if A names B and B names A, the second visit to A returns at once. Null
    // from TryLoad also stops here.
    if (!data || !exist.insert(data).second) return;

    for (const auto& field : MarkedFields<int, marks::TemplateID>(data)) {
        SelectAllTemplates(TryLoad(field.FieldValue, field.Attribute->TemplateType), resources, exist);
    }
    for (const auto& field : MarkedFields<std::vector<int>, marks::TemplatesID>(data)) {
        for (const int id : field.FieldValue)
            SelectAllTemplates(TryLoad(id, field.Attribute->TemplateType), resources, exist);
    }
    for (const auto& field : MarkedFields<std::string, marks::ResourceID>(data)) {
        // Keyed by the resource text, so fields that name the same resource share one entry.
        if (!field.FieldValue.empty()) resources.Put(field.FieldValue, field);
    }
}

void EditorTemplates::Describe() {
    using T = EditorTemplates;
    // LoadScene is registered twice under one name; Overload picks the variant by its parameter
    // types, since the bare name would be ambiguous.
    Class<T>("VizireVA.Zone.ZoneEditor.EditorTemplates")
        .StaticField("DEFAULT_LOAD_FROM_BIN", &T::DEFAULT_LOAD_FROM_BIN)
        .Property("DataRoot", &T::DataRoot)
        .Property("Templates", &T::Templates)
        .Method("ListScenes", &T::ListScenes)
        .Method("LoadScene", Overload<int, bool, bool>(&T::LoadScene))
        .Method("LoadScene", Overload<const std::string&, bool, bool>(&T::LoadScene))
        .Method("CacheAllScenes", &T::CacheAllScenes)
        .Method("TryLoad", &T::TryLoad)
        .Method("SelectTemplates", &T::SelectTemplates);
}

}  // namespace tarvex::zone
