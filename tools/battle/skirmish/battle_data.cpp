/*
 * Sets up the process-wide state that a battle needs and loads the templates of a data root. A
 * BattleFolders names the data and the scripts; LoadBattleData then installs a resource loader and
 * the rules' factory, sets the script path, loads the templates and hands them to the formula
 * helper. In between, the templates are searched for mistakes, which are logged as warnings and
 * stop nothing. The setup is global, so a second call replaces what the first installed.
 */
#include "skirmish/battle_data.h"

#include <filesystem>
#include <set>

#include <fmt/format.h>

#include "../../template_list.h"
#include "app/scripts/quill_statics.h"
#include "core/io/message_factory.h"
#include "core/io/resource.h"
#include "core/log/engine_log.h"
#include "core/text/strings.h"
#include "core/util/install_folder.h"
#include "platform/lua/script_cipher.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/loader/editor_templates_data.h"
#include "zone/rules/combat/tvx_formula_helper.h"
#include "zone/rules/properties/unit_properties.h"
#include "zone/rules/scripts/tvx_lua_manager.h"
#include "zone/rules/tarvex_zone_factory.h"

namespace tarvex::skirmish {

using namespace zone;

namespace {

/// Hands out sources in the form in which they ship, which is the only one that the rules read. Any key serves for the
/// scripts, since the result never leaves the process.
class SourceLoader final : public IResourceLoader {
public:
    SourceLoader() { app::QuillStatics::SetKey(key_); }

    std::optional<Bytes> LoadData(const std::string& path) override {
        // The text of a list is made by TemplateList, not read from disk; the file loader only
        // tells whether the path exists.
        if (path.ends_with("/.list") && files_.ExistData(path)) return ToBytes(TemplateList(path));
        std::optional<Bytes> data = files_.LoadData(path);
        // The constructor gave the same key to QuillStatics, so the rules can decipher this again.
        // A missing script stays without a value.
        if (data && path.ends_with(".lua")) data = lua::ScriptCipher(key_).Encipher(*data, 0);
        return data;
    }
    bool ExistData(const std::string& path) override { return files_.ExistData(path); }

private:
    const std::string key_ = std::string(lua::ScriptCipher::kKeyPrefixSize, '-');
    DefaultResourceLoader files_;
};

/// A battle simply goes on without a skill, spell or buff that a template names but that does not exist.
void WarnOfLostReferences(EditorTemplates& data) {
    for (const Ref<ITemplateData>& each : data.AllTemplatesExcludeScenes().AllDatas()) {
        std::vector<FieldAttributeValue<int, marks::TemplateID>> references;
        PropertyUtil::CollectFieldAttributeValues(Value(each), references);
        for (const auto& reference : references) {
            const int id = reference.FieldValue;
            const Type& type = reference.Attribute->TemplateType;
            // An id of 0 stands for no reference. The template found is not used; the lookup just
            // needs somewhere to put it.
            if (Ref<ITemplateData> found; id != 0 && !data.IsTemplateLoaded(type, id, found)) {
                EngineLog::Warning(fmt::format("{} {} names {} {}, which is not there", each->GetType().Name(),
                                               each->TemplateID(), type.Name(), id));
            }
        }
    }
}

// Serves the key frames of spells and of skill actions alike. A frame right at the end is still in
// time: with an end of 1000 ms, one at 1000 passes and one at 1200 is reported.
template <class Frame>
void WarnOfLateFrames(const ITemplateData& holder, const std::vector<Ref<Frame>>& frames, int endMS) {
    for (const auto& frame : frames) {
        if (!frame || frame->FrameMS <= endMS) continue;
        EngineLog::Warning(fmt::format("{} {} is over before its key frame at {} ms", holder.GetType().Name(),
                                       holder.TemplateID(), frame->FrameMS));
    }
}

/// Its skill lists are texts, of which a battle takes what it understands.
void WarnOfStrangeSkills(const UnitInfo& unit) {
    const auto properties = As<battle::TarvexUnitProperties>(unit.Properties);
    if (!properties) return;
    // Ids are compared as text, after trimming. If the unit has skills 101 and 102, the list "101,
    // 205" gives a warning for 205 alone.
    std::set<std::string> own;
    if (unit.BaseSkillID) own.insert(std::to_string(unit.BaseSkillID->SkillID));
    for (const auto& skill : unit.Skills) {
        if (skill) own.insert(std::to_string(skill->SkillID));
    }
    for (const std::string& list : {properties->LaunchSkillActive, properties->LaunchSkillQueue}) {
        for (const std::string& piece : Split(list, ',', EmptyPieces::Drop)) {
            const std::string item(Trim(piece));
            if (own.contains(item)) continue;
            EngineLog::Warning(fmt::format("UnitInfo {} lists \"{}\", which is no skill of its own", unit.ID, item));
        }
    }
}

void WarnOfMistakes(EditorTemplates& data) {
    WarnOfLostReferences(data);
    const TemplateManager& templates = *data.Templates();
    for (const auto& unit : templates.getAllUnits()) WarnOfStrangeSkills(*unit);
    for (const auto& spell : templates.getAllSpells()) WarnOfLateFrames(*spell, spell->KeyFrames, spell->LifeTimeMS);
    for (const auto& skill : templates.getAllSkills()) {
        for (const auto& action : skill->ActionQueue) {
            if (action) WarnOfLateFrames(*skill, action->KeyFrames, action->TotalTimeMS);
        }
    }
}

}  // namespace

BattleFolders BattleFolders::Sample() {
    const std::filesystem::path installed = InstallFolder() / "share/tarvex/battle";
    // An installed copy wins over the package folder that was fixed at build time.
    const std::filesystem::path package = exists(installed) ? installed : SAMPLE_PACKAGE;
    return {package / "GameEditor/data", package / "script/Battle"};
}

BattleFolders BattleFolders::OfDataRoot(const std::string& dataRoot) {
    // For a data root of game/GameEditor/data this leads to game/script/Battle, the same layout
    // that Sample uses.
    const std::string beside = dataRoot + "/../../script/Battle";
    std::error_code unreadable;
    // The error code keeps an unreadable folder from throwing; it counts as missing, and the
    // sample's scripts are taken.
    return {dataRoot, std::filesystem::is_directory(beside, unreadable) ? beside : Sample().scripts};
}

Ref<EditorTemplates> LoadBattleData(const BattleFolders& folders) {
    // The order matters: the loader hands out the sources and the factory supplies the rules'
    // types, so both are in place before anything is loaded.
    Resource::SetLoader(MakeRef<SourceLoader>());
    TemplateManager::setFactory(MakeRef<battle::TarvexZoneFactory>());
    battle::TVXLuaManager::GetInstance().SetTestPath(folders.scripts + "/");

    auto data = MakeRef<EditorTemplates>(folders.dataRoot, TemplateManager::MessageCodec());
    data->LoadAllTemplates();
    WarnOfMistakes(*data);
    battle::TVXFormulaHelper::Init(data);
    return data;
}

}  // namespace tarvex::skirmish
