// The sample's generated art, against what its battle templates and the game ask of it.

#include <set>

#include "core/io/package/mpq_file_system.h"
#include "core/text/strings.h"
#include "platform/engine/audio/sound.h"
#include "platform/skeleton/skeleton.h"
#include "skirmish/battle_data.h"
#include "support/drawing/drawing_fixture.h"
#include "support/sample/sample_file.h"
#include "zone/model/loader/editor_templates.h"

namespace tarvex::test {
namespace {

using namespace engine;
using skeleton::Skeleton;

// Gives each test the sample's package, its battle templates and a screen of 1280 x 720. The
// package is opened in the constructor, after the templates have been loaded by the member
// initialisers.
class BattleArt : public DrawingTest {
protected:
    BattleArt() : DrawingTest(1280, 720) {
        // Comes before the first Load, so that the skeleton types are known when a bundle is read.
        skeleton::RegisterSkeletonTypes();
        package_.init(SampleFile("download/mpq"));
    }

    // The name is joined to the folder without a separator, so it must begin with a slash. An
    // absent bundle throws and so ends the test with the bundle's name, where a null would have to
    // be checked by each caller.
    Ref<Asset> Load(const std::string& name) {
        std::optional<Bytes> bytes = package_.getData("/StreamingAssets/Android" + name);
        if (!bytes) throw IOException("There is no bundle " + name);
        return Bundle::FromMemory(std::move(*bytes), name)->MainAsset();
    }

    Entity& Show(const std::string& name) { return Cast<Prefab>(Load(name))->Instantiate(); }

    /// Places a figure as a battle does.
    void Field(const zone::UnitInfo& unit, float x, float z, bool isEnemy) {
        // Both sides use the same art: a negative x scale mirrors an enemy so that it faces the
        // other way, while height and depth stay positive.
        const float size = 1.5f * unit.BodyScale;
        Entity& figure = Show(unit.FileName);
        figure.SetPosition({x, 0, z});
        figure.SetLocalAngles({-25, 180, 0});
        figure.SetLocalScale({isEnemy ? -size : size, size, size});
    }

    const Ref<zone::EditorTemplates> data = skirmish::LoadBattleData(skirmish::BattleFolders::Sample());
    // Refers into the object above and is initialised from it, so the order of these two members
    // must stay.
    const zone::TemplateManager& templates = *data->Templates();

private:
    MPQFileSystem package_;
};

TEST_F(BattleArt, EveryEffectAndSoundThatATemplateNamesIsThere) {
    // A set, because templates share art and each bundle needs to be loaded only once.
    std::set<std::string> names;
    // Generic, since units, spells and buffs come in containers of different types.
    const auto collect = [&](const auto& all) {
        for (const auto& each : all) {
            const std::vector<std::string> own = data->SelectTemplates(each);
            names.insert(own.begin(), own.end());
        }
    };
    collect(templates.getAllUnits());
    collect(templates.getAllSpells());
    collect(templates.getAllBuffs());
    // Guards the loop below, which would pass without checking anything if no names were
    // collected.
    EXPECT_THAT(names, testing::Contains(testing::HasSubstr("green_dragon")));

    for (const std::string& name : names) {
        // The folder in the name tells what the bundle must hold: a sound clip, or an effect whose
        // skeleton has a clip called "animation". Names from other folders are not loaded here.
        if (Contains(name, "/sound/")) {
            EXPECT_TRUE(As<SoundClip>(Load(name))) << name;
        } else if (Contains(name, "/effect/")) {
            EXPECT_TRUE(Require(Show(name).Get<Skeleton>()).HasClip("animation")) << name;
        }
    }
}

TEST_F(BattleArt, EveryFigureHasItsClipsAndBonesAndActsAsLongAsItsSkills) {
    for (const auto& unit : templates.getAllUnits()) {
        if (unit->UType == zone::UnitInfo::UnitType::TYPE_PLAYER) continue;
        SCOPED_TRACE(unit->Name);
        Entity& model = Show(unit->FileName);
        const Skeleton& figure = Require(model.Get<Skeleton>());
        for (const char* clip : {"idle", "run", "hurt", "die", "win"}) EXPECT_TRUE(figure.HasClip(clip)) << clip;
        // Ending a buff destroys whatever hangs on these.
        for (const std::string bone : {"Name", "Head", "Chest", "L_Hand", "R_Hand", "Foot", "Extra"}) {
            EXPECT_THAT(Require(model.FindChild(bone + "_Buff")).Children(), testing::IsEmpty()) << bone;
        }
        // A copy, so that adding the basic skill leaves the shared template as it is.
        std::vector<Ref<zone::LaunchSkill>> skills = unit->Skills;
        skills.push_back(unit->BaseSkillID);
        for (const auto& skill : skills) {
            for (const auto& action : templates.getSkill(skill->SkillID)->ActionQueue) {
                // Clips are measured in seconds and actions in milliseconds: a clip of 0.8 s must
                // go with an action of 800, give or take 1.
                EXPECT_NEAR(figure.ClipLength(action->ActionName) * 1000, action->TotalTimeMS, 1) << skill->SkillID;
            }
        }
    }
}

TEST_F(BattleArt, EveryHeroHasAModelForTheirCard) {
    for (const auto& unit : templates.getAllUnits()) {
        // Integer division picks the ids from 1000 to 1099.
        if (unit->ID / 100 != 10) continue;
        // Turns "x.assetBundles" into "x_cardshow.assetbundles". The capital B is lost on purpose
        // of the lookup: the replacement is case-sensitive and the card's file is asked for in
        // lower case.
        const std::string card = ReplaceAll(unit->FileName, ".assetBundles", "_cardshow.assetbundles");
        EXPECT_TRUE(Require(Show(card).Get<Skeleton>()).HasClip("animation")) << card;
    }
}

// The parameter is the number of the scene to load.
class Battlefield : public BattleArt, public testing::WithParamInterface<int> {};

TEST_P(Battlefield, FillsTheScreenBehindTheArmies) {
    // The camera's background colour as a pixel. It stands for places where the scene draws
    // nothing, so none of it may be left in the picture.
    constexpr uint32_t kVoid = 0xFF00FFFF;
    Entity& eye = Entity::Create("Camera");
    eye.SetPosition({15, 32.50971f, -44.34703f});
    eye.SetLocalAngles({30, 0, 0});
    Camera& camera = eye.Add<Camera>();
    camera.FieldOfView = 10.3f;
    camera.Background = {1, 0, 1, 1};

    Show(data->LoadScene(GetParam(), /*cache=*/false, /*clientData=*/false)->FileName);
    // Taken before the figures are placed, as the picture to compare the full field with.
    const Picture empty = Frame();
    EXPECT_EQ(BoundsOf(empty, testing::Eq(kVoid)).width, 0);

    constexpr int kEnemies[] = {1201, 1202, 1203, 1204, 1205, 1301, 1302, 1303, 1304};
    // Scenes 1 and 3 start at 1002 and scene 2 at 1001, so between them the scenes show the heroes
    // from 1001 to 1010.
    const int firstHero = 1001 + GetParam() % 2;  // Nine of the ten fit.
    for (int slot = 0; slot < 9; ++slot) {
        // Slots fill one column after another. Slot 5 is column 1, row 2: its hero stands at x =
        // 10, z = 16 and its enemy at x = 20, z = 16. The armies mirror each other about x = 15,
        // where the camera stands.
        const auto column = static_cast<float>(slot / 3), row = static_cast<float>(slot % 3);
        Field(*templates.getUnit(firstHero + slot), 12 - 2 * column, 6 + 5 * row, false);
        Field(*templates.getUnit(kEnemies[slot]), 18 + 2 * column, 6 + 5 * row, true);
    }
    const Picture manned = Frame();
    EXPECT_NE(manned.At(456, 400), empty.At(456, 400)) << "the chest of the hero in the middle of the front column";
    // 640 is half of 1280 and so looks along x = 15. An unchanged pixel shows that no figure
    // reaches into the gap.
    EXPECT_EQ(manned.At(640, 400), empty.At(640, 400)) << "between the armies";
}

// One run for each scene, with the scene number in the name of the test.
INSTANTIATE_TEST_SUITE_P(Scenes, Battlefield, testing::Values(1, 2, 3));

}  // namespace
}  // namespace tarvex::test
