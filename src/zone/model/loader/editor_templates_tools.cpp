/*
 * Turns templates into their binary and XML forms, and carries their translatable texts out to CSV
 * and back. Export walks the node tree of a template and writes a row for a marked text, naming it
 * by class, id and path. Import finds the object by the same class and id, follows the path and
 * sets the text in place. The two directions share the column order and the path format, so a
 * change to one needs the same change in the other.
 */
#include "core/io/file.h"
#include "core/io/io_util.h"
#include "core/log/engine_log.h"
#include "core/reflection/member_tree.h"
#include "core/reflection/reflection_util.h"
#include "core/text/csv_table.h"
#include "core/text/format.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/text/xml_util.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/loader/editor_templates_data.h"

namespace tarvex::zone {

namespace {

// The order must match the format strings in GenLocalizationCsv. As the last enumerator,
// kColumnCount is 4, the least number of cells a usable row has.
enum Column { kClass, kID, kPath, kText, kColumnCount };

std::string XmlText(const Object& data) {
    return XmlUtil::ObjectToXml(&data).ToString();
}

bool IsTranslatable(const UmlValueNode& node) {
    // The order of the tests matters: the owner field is checked before its mark is read, and the
    // kind and null checks come before Text().
    return node.OwnerField() && node.OwnerField()->FindMark<marks::LocalizationText>() &&
           node.ValueType().Kind() == TypeKind::Text && !node.GetValue().IsNull() && !node.GetValue().Text().empty();
}

std::string PathOf(const UmlValueNode& node) {
    // The root adds nothing and each step below it adds its name and a semicolon, so a node c
    // inside b gives "b;c;".
    return node.IsRoot() ? "" : PathOf(*node.ParentValueNode()) + node.Name() + ";";
}

/// Stops at the first leaf on the path; a path that reaches none changes nothing.
void SetAtPath(const ITemplateData& data, const std::string& path, const std::string& text) {
    const UmlDocument document(&data);
    Ref<UmlValueNode> node = document.DocumentElement();
    // PathOf ends a path with a semicolon; dropping empty pieces turns "b;c;" into b and c, with
    // no nameless third step.
    for (const auto& name : Split(path, ';', EmptyPieces::Drop)) {
        node = As<UmlValueNode>(node->GetChild(name));
        // The cast gives null for a missing child as well as for one that is not a value node, so
        // both are reported here.
        if (!node) throw OutOfRangeException(FormatText("{0} has no member {1}", data, path));
        if (node->IsLeaf()) return node->SetValue(text);
    }
}

void ApplyRow(const EditorTemplatesData& templates, const std::vector<std::string>& row) {
    const Type* type = ReflectionUtil::GetType(row[kClass]);
    if (!type) throw ArgumentException("Unknown class : " + row[kClass]);
    // An id that is not held throws from the lookup; the row loop catches that and goes on.
    if (Ref<ITemplateData> data; templates.GetObjectByType(*type, Parse<int>(row[kID]), data))
        SetAtPath(*data, row[kPath], row[kText]);
}

}  // namespace

EditorTemplatesData EditorTemplates::AllTemplatesExcludeScenes() const {
    const TemplateManager& all = *templates_;
    return {all.getAllUnits(),
            all.getAllSkills(),
            all.getAllSpells(),
            all.getAllBuffs(),
            all.getAllItems(),
            all.getAllUnitTriggers(),
            {}};
}

Bytes EditorTemplates::TemplateToBin(const IExternalizable& data, const IExternalizableFactory& factory) {
    return IOUtil::ObjectToBin(&factory, &data);
}

Bytes EditorTemplates::SaveTmplateToBin(const std::string& file, const IExternalizable& data,
                                        const IExternalizableFactory& factory) {
    // The bytes are made before the file is opened, so an object that cannot be encoded leaves an
    // existing file as it was.
    Bytes bytes = TemplateToBin(data, factory);
    File::WriteAllBytes(file, bytes);
    return bytes;
}

std::string EditorTemplates::TemplateToXmlText(const Object& data) {
    try {
        return XmlText(data);
    } catch (const Exception& error) {
        return error.what();
    }
}

bool EditorTemplates::ValidateBin(const IExternalizable& data, const IExternalizableFactory& factory, std::string& xml,
                                  std::string& retxml) {
    try {
        xml = XmlText(data);
        retxml = XmlText(*IOUtil::Clone(&factory, &data));
        return xml == retxml;
    } catch (const Exception& error) {
        // Both texts now hold the same message although the result is false, so callers must go by
        // the result and not compare the texts.
        xml = retxml = error.what();
        return false;
    }
}

std::string EditorTemplates::GenLocalizationCsv(const EditorTemplatesData& templates, AtomicFloat* percent) {
    std::string csv;
    const auto all = templates.AllDatas();
    for (std::size_t i = 0; i < all.size(); ++i) {
        GenLocalizationCsv(*all[i], csv);
        // The casts avoid an integer division, which would give 0 for every index. With four
        // templates, i = 1 reports 0.25.
        if (percent) percent->SetValue(static_cast<float>(i) / static_cast<float>(all.size()));
    }
    return csv;
}

void EditorTemplates::GenLocalizationCsv(const ITemplateData& data, std::string& csv) {
    const UmlDocument document(&data);
    for (const auto& element : UmlUtils::ListElements(document)) {
        const auto node = As<UmlValueNode>(element);
        if (!node || !IsTranslatable(*node)) continue;

        const auto place =
            FormatText(R"("{0}",{1},"{2}")", data.GetType().FullName(), data.TemplateID(), PathOf(*node));
        const std::string& text = node->GetValue().Text();
        // Cells are put between quotes without escaping. A quote would end the cell early and a
        // line break would split the row, while a comma does no harm.
        if (text.find_first_of("\"\r\n") == text.npos) {
            csv += FormatText("{0},\"{1}\"\n", place, text);
        } else {
            EngineLog::Error("A text with a double quote or a line break is not exported : " + place);
        }
    }
}

void EditorTemplates::LoadLocalizationCsv(EditorTemplatesData& templates, std::string_view csv,
                                          AtomicInteger* progress) {
    CsvTable table;
    table.LoadFromText(csv);
    LoadLocalizationCsv(templates, table, progress);
}

void EditorTemplates::LoadLocalizationCsv(EditorTemplatesData& templates, const CsvTable& table,
                                          AtomicInteger* progress) {
    for (const auto& row : table.Cells()) {
        try {
            // A shorter row is passed over, because reading its text cell would run past the end.
            if (row.size() >= kColumnCount) ApplyRow(templates, row);
        } catch (const Exception& error) {
            EngineLog::Error(error.what());
        }
        // Outside the try block, so failed and short rows count too and the counter advances by
        // the full number of rows.
        if (progress) progress->IncrementAndGet();
    }
}

}  // namespace tarvex::zone
