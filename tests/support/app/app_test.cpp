/*
 * Sets up the application's services for a test: registered types, a device on temporary folders,
 * and a loader that serves what the test supplies. Scripts and bundles are built in memory and
 * stored through PutResource, so they share one map and one order of search. StartLua initialises
 * the engine before the first chunk runs.
 */
#include "support/app/app_test.h"

#include "app/lua/tarvex_lua_engine.h"
#include "app/register.h"
#include "core/io/package/mpq_file_system.h"
#include "core/io/resource.h"
#include "platform/device/device.h"
#include "platform/lua/script_cipher.h"

namespace tarvex::test {
namespace {

/// The sample game's, so that its scripts can be read too.
constexpr const char* kScriptKey = "peach-garden";

}  // namespace

class TestResources final : public IResourceLoader {
public:
    std::optional<Bytes> LoadData(const std::string& path) override {
        const std::string key = ReplaceAll(path, "mpq://", "");
        const Bytes* file = files.Find(key);
        if (file) return *file;
        // The loader behind gets the path as it was asked for, prefix included, while the packages
        // get the stripped key. Once a loader is set, the packages are not asked, even if it finds
        // nothing.
        return behind ? behind->LoadData(path) : packages.getData(key);
    }
    bool ExistData(const std::string& path) override { return LoadData(path).has_value(); }

    HashMap<std::string, Bytes> files;
    MPQFileSystem packages;
    IResourceLoader* behind = nullptr;
};

AppTest::AppTest() : resources_(MakeRef<TestResources>()) {
    app::RegisterAppTypes();
    // The doubled braces are fmt's escape for single ones. The file names the key that PutScript
    // enciphers with, and it is written before the device is told of it.
    const std::string config = folder.Write("config.json", fmt::format(R"({{"ScriptKey": "{}"}})", kScriptKey));
    device::Device::Configure({.dataFolder = folder.Path(), .assetsFolder = folder.Path("app"), .configFile = config});
    Resource::SetLoader(resources_);
}

AppTest::~AppTest() {
    // The loader is a global setting and would otherwise outlast this test.
    Resource::SetLoader(nullptr);
}

void AppTest::PutResource(const std::string& key, std::string_view content) {
    resources_->files.Put(key, ToBytes(content));
}

void AppTest::PutScript(const std::string& module, std::string_view text) {
    const Bytes file = lua::ScriptCipher(kScriptKey).Encipher(AsBytes(text), 1);
    // The module "a.b" is stored as "/a/b.lue".
    PutResource("/" + ReplaceAll(module, ".", "/") + ".lue", AsText(file));
}

void AppTest::PutBundle(const std::string& resName, std::initializer_list<std::pair<std::string, std::string>> files) {
    engine::BundleWriter writer;
    for (const auto& [path, content] : files) writer.Add(path, AsBytes(content));
    // No slash is put before resName, so it has to bring its own.
    PutResource("/StreamingAssets/Android" + resName, AsText(writer.Finish()));
}

void AppTest::Mount(const std::string& package) {
    resources_->packages.load(package);
}

void AppTest::LoadTheRestFrom(IResourceLoader& loader) {
    // Only the address is kept, so the loader must live as long as resources are asked for.
    resources_->behind = &loader;
    Resource::SetLoader(resources_);
}

void AppTest::StartLua() {
    app::TarvexLuaEngine::Instance().Init();
    PutScript("first", "");
    Lua("require 'first'");
    log.Clear();
}

Value AppTest::Lua(const std::string& chunk) {
    return app::TarvexLuaEngine::Lua()->DoString(chunk);
}

}  // namespace tarvex::test
