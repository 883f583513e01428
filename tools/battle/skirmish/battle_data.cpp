#include "skirmish/battle_data.h"

#include <filesystem>

#include <fmt/format.h>

#include "../../template_list.h"
#include "app/scripts/quill_statics.h"
#include "core/io/message_factory.h"
#include "core/io/resource.h"
#include "core/log/engine_log.h"
#include "core/util/install_folder.h"
#include "platform/lua/script_cipher.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/loader/editor_templates_data.h"
#include "zone/rules/combat/tvx_formula_helper.h"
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
        if (path.ends_with("/.list") && files_.ExistData(path)) return ToBytes(TemplateList(path));
        std::optional<Bytes> data = files_.LoadData(path);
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
            if (Ref<ITemplateData> found; id != 0 && !data.IsTemplateLoaded(type, id, found)) {
                EngineLog::Warning(fmt::format("{} {} names {} {}, which is not there", each->GetType().Name(),
                                               each->TemplateID(), type.Name(), id));
            }
        }
    }
}

}  // namespace

BattleFolders BattleFolders::Sample() {
    const std::filesystem::path installed = InstallFolder() / "share/tarvex/battle";
    const std::filesystem::path package = exists(installed) ? installed : SAMPLE_PACKAGE;
    return {package / "GameEditor/data", package / "script/Battle"};
}

BattleFolders BattleFolders::OfDataRoot(const std::string& dataRoot) {
    const std::string beside = dataRoot + "/../../script/Battle";
    std::error_code unreadable;
    return {dataRoot, std::filesystem::is_directory(beside, unreadable) ? beside : Sample().scripts};
}

Ref<EditorTemplates> LoadBattleData(const BattleFolders& folders) {
    Resource::SetLoader(MakeRef<SourceLoader>());
    TemplateManager::setFactory(MakeRef<battle::TarvexZoneFactory>());
    battle::TVXLuaManager::GetInstance().SetTestPath(folders.scripts + "/");

    auto data = MakeRef<EditorTemplates>(folders.dataRoot, TemplateManager::MessageCodec());
    data->LoadAllTemplates();
    WarnOfLostReferences(*data);
    battle::TVXFormulaHelper::Init(data);
    return data;
}

}  // namespace tarvex::skirmish
