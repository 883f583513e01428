/*
 * Copies the packaged assets to the local folder and listens to what the loading view is told on
 * the way. The fixture lays out a small package with a version, a list and one file, and registers
 * a view whose methods record their texts. Export adds the exporter to an entity, which is enough
 * to start it, and waits for copyOver; NeedsExport asks whether the local version still matches
 * the package.
 */
#include "net/download/assets_exporter.h"

#include "app/project_system.h"
#include "core/reflection/describe.h"
#include "net/download/register.h"
#include "platform/device/device.h"
#include "platform/engine/scene/entity.h"
#include "support/app/app_test.h"

namespace tarvex::net {
namespace {

using testing::ElementsAre;

// Each export begins a new record with copyAllSize and closes it with copyOver, whose text is
// empty on success and otherwise the error.
struct LoadingView final : engine::Component {
    std::vector<std::string> heard;
    bool isOver = false;
};

class Exporter : public test::AppTest {
protected:
    Exporter() {
        RegisterDownloadTypes();
        using T = LoadingView;
        Class<T, engine::Component>("LoadingView")
            .Method("copyAllSize", [](T& self, std::string text) { self.heard = {"all " + text}; })
            .Method("copyProgress", [](T& self, std::string text) { self.heard.push_back(text); })
            .Method("copyOver", [](T& self, std::string text) { self.heard.push_back(text), self.isOver = true; });
        device::Device::Configure({.dataFolder = folder.Path(), .assetsFolder = folder.Path("my app")});
        folder.Write("my app/version.json", R"({"Version": 7})");
        folder.Write("my app/config.db", "table");
        // "table" has the 5 bytes that the list gives for config.db. mpq/a is listed below a
        // folder entry but not written, and the export succeeds without it.
        folder.Write("my app/filelist.txt", LocalListText({{"config.db", "m", 5}, {"mpq/", ""}, {"mpq/a", "m", 9}}));
    }

    bool NeedsExport() {
        const auto result = MakeRef<bool>(false);
        // A routine has no return value, so it leaves its answer in this shared bool, which is
        // valid only once the routine has ended.
        const RoutineHandle check = view.StartRoutine(AssetsExporter::checkNeedExport(result));
        while (check.IsRunning()) RunFrames();
        return *result;
    }

    std::vector<std::string> Export() {
        auto& exporter = engine::Entity::Create("StateLoading").Add<AssetsExporter>();
        for (view.isOver = false; !view.isOver;) RunFrames();
        exporter.GetEntity().Destroy();
        RunFrames();
        // Empties the record too, because an export that fails early never calls copyAllSize to
        // reset it.
        return std::exchange(view.heard, {});
    }

    static std::string Local(const std::string& name) { return app::ProjectSystem::AssetsRoot() + "/" + name; }

    LoadingView& view = engine::Entity::Create("ui_loading").Add<LoadingView>();
};

TEST_F(Exporter, ReplacesTheFolderOnceForEachPackagedVersion) {
    ASSERT_TRUE(NeedsExport());
    File::WriteAllText(Local("stale/file"), "");
    EXPECT_THAT(Export(), ElementsAre("all 5", "14", "5", ""));
    EXPECT_EQ(File::ReadAllText(Local("config.db")), "table");
    EXPECT_FALSE(File::Exists(Local("stale/file")));
    EXPECT_FALSE(NeedsExport());
    EXPECT_EQ(AssetsExporter::exportedAssetsVersion(), "7");
    folder.Write("my app/version.json", R"({"Version": 8})");
    EXPECT_TRUE(NeedsExport());
}

TEST_F(Exporter, EndsWithTheErrorAndLeavesNoVersionBehind) {
    for (const char* list : {R"(["missing","m",1])", "not a list", R"(["../out","m",1])"}) {
        folder.Write("my app/filelist.txt", list);
        ASSERT_TRUE(NeedsExport());
        EXPECT_NE(Export().back(), "") << list;
        // Without a version the next start exports again, and the next turn of this loop counts on
        // that.
        EXPECT_FALSE(File::Exists(Local("version.json")));
    }
    std::filesystem::remove(folder.Path("my app/filelist.txt"));
    EXPECT_THAT(Export(), ElementsAre("can't load filelist.txt"));
}

}  // namespace
}  // namespace tarvex::net
