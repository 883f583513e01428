#include "core/reflection/describe.h"
#include "platform/engine/assets/resources.h"
#include "platform/engine/input/collider.h"
#include "platform/engine/waits.h"
#include "support/engine/engine_test.h"
#include "support/hex.h"
#include "support/temp_folder.h"

namespace tarvex::engine {
namespace {

using test::BundleOf;
using test::IsNear;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

enum class Mood { Calm, Fierce };

struct Tower : Component {
    void OnCreate() override { radiusAtCreate = range ? range->Radius : 0; }

    Mood mood = Mood::Calm;
    Color tint;
    std::vector<Vec2> route;
    Handle<Entity> flag;
    Handle<SphereCollider> range;
    Ref<DataAsset> motto;
    Ref<Prefab> arrow;
    float radiusAtCreate = 0;
};

class Assets : public test::EngineTest {
protected:
    Assets() {
        Enum<Mood>("Test.Mood", {{"Calm", Mood::Calm}, {"Fierce", Mood::Fierce}});
        Class<Tower, Component>("Test.Tower")
            .Field("mood", &Tower::mood)
            .Field("tint", &Tower::tint)
            .Field("route", &Tower::route)
            .Field("flag", &Tower::flag)
            .Field("range", &Tower::range)
            .Field("motto", &Tower::motto)
            .Field("arrow", &Tower::arrow);
    }

    test::TempFolder folder;
};

TEST_F(Assets, APrefabSetsFieldsAndReferencesAndOutlivesItsBundle) {
    folder.Write("shots/arrow.prefab", "{}");
    Resources::Instance().SetFolder(folder.Path());
    const Ref<Bundle> bundle = BundleOf({{"city/tower.txt", "Stand fast"}, {"city/tower.prefab", R"({
        "position": [1, 2, 3], "layer": 12,
        "components": [{"type": "Test.Tower", "mood": "Fierce", "tint": "#FF000033", "route": [[1, 2], {"y": 4}],
                        "flag": "Roof/Flag", "range": "Flag", "motto": "tower", "arrow": "shots/arrow"}],
        "children": [{"name": "Roof", "children": [
            {"name": "Flag", "active": false, "components": [{"type": "Engine.SphereCollider", "Radius": 7}]}]}]
    })"}});
    const Ref<Prefab> prefab = bundle->Load<Prefab>("Tower");
    EXPECT_EQ(bundle->Load("city/tower.prefab"), prefab);
    bundle->Unload();
    EXPECT_EQ(bundle->Load("tower"), nullptr);

    prefab->Instantiate();
    Entity& second = prefab->Instantiate();
    const Tower& tower = *second.Get<Tower>();
    EXPECT_EQ(second.Name(), "tower");
    EXPECT_EQ(second.Layer(), 12);
    EXPECT_THAT(tower.flag->Position(), IsNear(1, 2, 3));
    EXPECT_EQ(tower.flag.Get(), second.FindChild("Roof/Flag"));
    EXPECT_EQ(tower.radiusAtCreate, 7);
    EXPECT_EQ(tower.mood, Mood::Fierce);
    EXPECT_EQ(tower.tint, (Color{1, 0, 0, 0.2f}));
    EXPECT_THAT(tower.route, ElementsAre(Vec2(1, 2), Vec2(0, 4)));
    EXPECT_EQ(tower.motto->Text(), "Stand fast");
    EXPECT_EQ(tower.arrow->Name(), "arrow");
}

TEST_F(Assets, ABrokenPrefabIsNamedWithItsFaultAndLeavesNothingBehind) {
    const auto tower = [](const std::string& member) {
        return R"({"components": [{"type": "Test.Tower", )" + member + "}]}";
    };
    const std::pair<std::string, const char*> cases[] = {
        {"{", "parse error"},
        {std::string(100000, '['), "nested too deeply"},
        {R"({"postion": [0, 0, 0]})", "postion"},
        {R"({"scale": [1, 1]})", "three numbers"},
        {R"({"layer": 32})", "layer 32"},
        {R"({"components": [{"type": "Test.Castle"}]})", "Test.Castle"},
        {R"({"components": [{"type": "Engine.Entity"}]})", "no component"},
        {tower(R"("height": 1)"), "height"},
        {tower(R"("mood": "Sad")"), "Sad"},
        {tower(R"("tint": 5)"), "tint"},
        {tower(R"("flag": "Nowhere")"), "Nowhere"},
        {tower(R"("range": "")"), "SphereCollider"},
        {tower(R"("motto": "lost")"), "lost"},
        {tower(R"("arrow": "test")"), "depends on itself"},
    };
    for (const auto& [json, fault] : cases) {
        EXPECT_THAT(
            [&json = json] { test::PrefabOf(json); },
            ThrowsMessage<IOException>(AllOf(HasSubstr("test.prefab"), HasSubstr("test.bundle"), HasSubstr(fault))));
    }
    EXPECT_TRUE(Scene::Current().TopEntities().empty());
}

TEST_F(Assets, ABundleHasAFixedLayoutAndEveryCutOfItIsRefusedByName) {
    const Bytes bytes = BundleWriter().Add("a.x", AsBytes("hi")).Finish();
    EXPECT_EQ(test::ToHex(bytes), "54 56 58 42 01 00 00 00 01 00 00 00 03 00 61 2E 78 02 00 00 00 68 69");
    for (size_t size = 0; size < bytes.size(); ++size) {
        EXPECT_THAT([&] { Bundle::FromMemory({bytes.begin(), bytes.begin() + size}, "hero.bundle"); },
                    ThrowsMessage<IOException>(HasSubstr("hero.bundle")));
    }
}

struct Host : Component {};

Routine Fetch(std::string path, std::string* outcome) {
    const auto opening = Bundle::FromFileLater(path);
    co_await WaitFor(opening);
    if (opening->Error()) {
        *outcome = *opening->Error();
        co_return;
    }
    const auto loading = opening->Result()->LoadLater("note");
    co_await WaitFor(loading);
    *outcome = Cast<DataAsset>(loading->Result())->Text();
}

TEST_F(Assets, LoadOverFrames) {
    std::string good, bad;
    Host& host = Entity::Create("host").Add<Host>();
    host.StartRoutine(Fetch(folder.Write("good", BundleWriter().Add("note.txt", AsBytes("hi")).Finish()), &good));
    host.StartRoutine(Fetch(folder.Write("bad", "rubbish"), &bad));
    RunFrames();
    EXPECT_EQ(good, "");
    EXPECT_THAT(bad, HasSubstr(folder.Path("bad")));
    RunFrames();
    EXPECT_EQ(good, "hi");
}

TEST_F(Assets, ASceneReplacesWhatIsNotKeptUnlessItIsAdded) {
    folder.Write("inner/scenes/Main.scene", R"({"children": [{"name": "Boot"}, {"name": "UI"}]})");
    folder.Write("inner/scenes/Extra.scene", R"({"children": [{"name": "Movie"}]})");
    folder.Write("secret.txt", "");
    Resources::Instance().SetFolder(folder.Path("inner"));
    EXPECT_EQ(Resources::Instance().Load("../secret"), nullptr);

    Scene& scene = Scene::Current();
    const auto namesAfterAFrame = [&] {
        RunFrames();
        std::vector<std::string> names;
        for (const Ref<Entity>& top : scene.TopEntities()) names.push_back(top->Name());
        return names;
    };
    scene.Load("Main");
    scene.LoadAdditive("Extra");
    EXPECT_THAT(namesAfterAFrame(), ElementsAre("Boot", "UI", "Movie"));
    Entity::Find("Boot")->KeepAcrossScenes();
    EXPECT_THROW(scene.Load("Missing"), IOException);
    scene.Reload();
    EXPECT_THAT(namesAfterAFrame(), ElementsAre("Boot", "Boot", "UI"));
}

}  // namespace
}  // namespace tarvex::engine
