/*
 * Runs the real updater against the local server until it finishes, then compares the downloaded
 * files with the built ones byte for byte. The config with the client's version must be written
 * before the updater starts.
 */
#include "core/util/cfiles.h"
#include "net/download/assets_updater.h"
#include "platform/engine/scene/entity.h"
#include "support/app/app_test.h"
#include "support/sample/sample_file.h"
#include "support/server/local_server.h"

namespace tarvex::net {
namespace {

using enum AssetsUpdater::State;
using SampleSite = test::AppTest;

TEST_F(SampleSite, DeliversTheBuiltContentThroughTheLocalServer) {
    folder.Write("config.json", R"({"Version": "1.0.0"})");
    const test::LocalServer server(test::SampleFile("site"));
    auto& updater = engine::Entity::Create("loading").Add<AssetsUpdater>();
    updater.Init(server.UpdateUrl(), folder.Path("local"));
    // States below StateFinished are still under way. A later state ends the loop as well and is
    // caught by the assertion.
    for (updater.CheckVersion(); updater.state() < StateFinished; RunFrames()) {
        if (updater.state() == StateAskUpdate) updater.StartUpdate();
        std::this_thread::yield();
    }
    ASSERT_EQ(updater.state(), StateFinished) << log.Text();
    const std::vector<CFiles::Path> files = CFiles::listAllFiles(test::SampleFile("download"));
    // Without files the loop below would prove nothing.
    ASSERT_FALSE(files.empty());
    for (const CFiles::Path& file : files) {
        const std::string name = file.lexically_relative(test::SampleFile("download"));
        // Compared inside EXPECT_TRUE so that a failure prints the name and not two whole files.
        EXPECT_TRUE(folder.Read("local/" + name) == File::ReadAllText(file)) << name;
    }
}

}  // namespace
}  // namespace tarvex::net
