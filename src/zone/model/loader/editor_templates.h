#pragma once

#include <string>
#include <unordered_set>
#include <vector>

#include "core/reflection/property_util.h"
#include "core/util/atomics.h"
#include "core/util/bytes.h"
#include "zone/model/scene/scene_data.h"
#include "zone/model/template_manager.h"
#include "zone/model/templates/marks.h"

namespace tarvex {
class CsvTable;
class Logger;
}  // namespace tarvex

namespace tarvex::zone {

class EditorTemplatesData;

/// Reads one data root through `Resource`:
///
///     config.xml  config_ext.xml  ver.md5
///     units/  skills/  spells/  buffs/  items/  unit_triggers/  scenes/
///         .list          a line "anything;<name>" for each file
///         <name>.xml     the XML form
///         <name>.xml.bin the binary twin, which wins where it exists
///
/// Templates are read at once into a `TemplateManager`; scenes on demand. One thread at a time.
/// The static side also has what data tools need: twins, and the texts for translators.
class EditorTemplates : public Object {
public:
    using ResourceField = FieldAttributeValue<std::string, marks::ResourceID>;
    using ResourceMap = HashMap<std::string, ResourceField>;

    static inline bool DEFAULT_LOAD_FROM_BIN = true;

    /// Reads nothing yet. `factory` must outlive the loader.
    EditorTemplates(std::string dir, const IExternalizableFactory& factory);

    static void Describe();

    const std::string& DataRoot() const { return dir_; }
    const Ref<TemplateManager>& Templates() const { return templates_; }

    // Templates.

    /// Reads the constants, the version and every listed template. A listed file that is missing is skipped; any
    /// other fault throws, and leaves what was read before it.
    void LoadAllTemplates();
    void LoadCFG();
    /// The whole version file; its first line becomes the `ResourceVersion`.
    std::string LoadResVersion();
    /// The paths of the XML files that the list of a folder such as "/units" names.
    std::vector<std::string> LoadList(const std::string& subdir) const;

    /// Reads a file and registers its template. Null when there is no such file, or it holds another class.
    template <class T>
    Ref<T> LoadTemplate(const std::string& file) {
        return Cast<T>(LoadTemplate(file, TypeOf<T>()));
    }
    /// Only reads. A damaged twin is logged, and the XML file read instead.
    template <class T>
    Ref<T> LoadData(const std::string& file) {
        return Cast<T>(LoadData(file, TypeOf<T>()));
    }
    template <class T>
    static Ref<T> LoadTemplateFromBin(const std::string& file, const IExternalizableFactory& factory) {
        return Cast<T>(LoadTemplateFromBin(file, factory, TypeOf<T>()));
    }

    bool IsTemplateLoaded(const Type& type, int templateID, Ref<ITemplateData>& found) const;
    /// A loaded template, else the one read now from the file named by its id, else null.
    Ref<ITemplateData> TryLoad(int templateID, const Type& templateType);

    // Scenes. One that cannot be read is logged and gives null.

    std::vector<int> ListScenes() const;
    /// A private copy. With `clientData` and without `cache`, a twin is read only as far as a client needs.
    Ref<SceneData> LoadScene(int id, bool cache, bool clientData);
    /// With `cache`, the result is the cached object itself.
    Ref<SceneData> LoadScene(const std::string& file, bool cache, bool clientData);
    void CacheAllScenes();

    // The resources that a template or scene needs, with those of all the templates it leads to.

    std::vector<std::string> SelectTemplates(const Ref<Object>& data) { return SelectTemplatesAsMap(data).Keys(); }
    ResourceMap SelectTemplatesAsMap(const Ref<Object>& data);
    void SelectAllTemplates(const Ref<Object>& data, ResourceMap& resources, std::unordered_set<Ref<Object>>& exist);

    // Tools: twins.

    EditorTemplatesData AllTemplatesExcludeScenes() const;
    static Bytes TemplateToBin(const IExternalizable& data, const IExternalizableFactory& factory);
    /// `file` is on disk, not a resource.
    static Bytes SaveTmplateToBin(const std::string& file, const IExternalizable& data,
                                  const IExternalizableFactory& factory);
    /// On failure the text is the error's message.
    static std::string TemplateToXmlText(const Object& data);
    /// Whether the object's XML is the same before (`xml`) and after (`retxml`) a trip through the binary form.
    static bool ValidateBin(const IExternalizable& data, const IExternalizableFactory& factory, std::string& xml,
                            std::string& retxml);

    // Tools: translation. A row of the table is `"full class name",id,"path;to;field;","text"`.

    /// A text with a double quote or a line break cannot be stored in a cell: it is logged and left out.
    static std::string GenLocalizationCsv(const EditorTemplatesData& templates, AtomicFloat* percent = nullptr);
    static void GenLocalizationCsv(const ITemplateData& data, std::string& csv);
    /// A row that does not apply is logged and skipped. `progress` counts the rows.
    static void LoadLocalizationCsv(EditorTemplatesData& templates, std::string_view csv,
                                    AtomicInteger* progress = nullptr);
    static void LoadLocalizationCsv(EditorTemplatesData& templates, const CsvTable& table,
                                    AtomicInteger* progress = nullptr);

protected:
    virtual Ref<Object> LoadData(const std::string& file, const Type& type);

private:
    static Logger& Log();
    static Ref<Object> LoadTemplateFromBin(const std::string& file, const IExternalizableFactory& factory,
                                           const Type& type);
    Ref<ITemplateData> LoadTemplate(const std::string& file, const Type& type);
    Ref<SceneData> LoadSceneTwin(const std::string& file, bool clientPartOnly) const;

    std::string dir_;
    const IExternalizableFactory& factory_;
    Ref<TemplateManager> templates_ = MakeRef<TemplateManager>();
    HashMap<const Type*, HashMap<int, Ref<ITemplateData>>> loaded_;
    HashMap<int, Ref<SceneData>> scenes_;
};

}  // namespace tarvex::zone
