/*
 * Pins down how scene content is stored and looked up: terrain as text and as a grid of cells,
 * scenes with null entries, start regions by force, and variables that hold arrays. The terrain
 * tests feed text or raw bytes to TerrainData and compare exact output, so a change of layout or
 * number format shows up at once. The scene tests build their content through ZoneContent and then
 * write it, read it back or query it. The last test sends one kind of array through a binary clone
 * and through XML.
 */
#include "zone/model/scene/scene_data.h"

#include <gmock/gmock.h>

#include "core/io/io_util.h"
#include "core/io/message_factory.h"
#include "core/reflection/containers.h"
#include "core/reflection/describe.h"
#include "core/text/xml_util.h"
#include "support/streams.h"
#include "support/zone/zone_content.h"

namespace tarvex::zone {

namespace {

using namespace test;
using testing::ElementsAre;

TerrainData ThreeByTwo(const std::string& text) {
    TerrainData terrain;
    terrain.XCount = 3;
    terrain.YCount = 2;
    terrain.GridCellH = 16;
    terrain.TerrainTextData = text;
    return terrain;
}

TEST(Terrain, GoesBetweenRowsOfTextAndColumnsOfCells) {
    // Cells are hexadecimal, blanks around them do not matter, and the fourth value of the first
    // row is dropped because XCount is 3. The bytes run column by column: 0 and 2, then 0 and
    // FFFFFFFF, then 1 and AB.
    const auto grid = ThreeByTwo("\r\n {0, 0 ,1,9},\r\n{2,ffffffff,Ab},\r\nignored").ZoneData();
    EXPECT_EQ(Written([&](auto& out) { grid->WriteExternal(out); }),
              ToHex(FromHex("00000000 03000000 02000000 20000000 10000000"
                            "00000000 02000000  00000000 FFFFFFFF  01000000 AB000000")));
    TerrainData terrain;
    EXPECT_EQ(terrain.ZoneData()->TotalWidth(), 3200);
    terrain.SetTerrain(*grid);
    EXPECT_EQ(terrain.GridCellH, 16);
    EXPECT_EQ(terrain.TerrainTextData, "\n{0,0,1},\n{2,FFFFFFFF,AB},\n");
}

TEST(Terrain, RefusesMalformedText) {
    // Each case stands as the second row after a good one. Too few cells are an error although
    // extra ones are not, and 100000000 needs 33 bits.
    for (const char* row : {"", "0,0,0}", "{0,0,0", "}0,0,0{", "{0,0}", "{0,,0}", "{0,0,G}", "{0,0,100000000}"}) {
        EXPECT_THROW(ThreeByTwo(std::string("{0,0,0},\n") + row).ZoneData(), FormatException) << row;
    }
}

TEST(Terrain, TakesItsSizeFromTheStoredGridUnlessThatIsImpossible) {
    const auto read = [](const std::string& grid) {
        TerrainData terrain;
        // The terrain's own header claims 10 by 10 cells, but the grid behind it says 1 by 1 and
        // wins, which gives a single row with one cell.
        HexInput("0A000000 0A000000 01000000 01000000" + grid).in.Get(terrain);
        return terrain.TerrainTextData;
    };
    const auto grid = [](const std::string& counts) {
        return "01400000 00000000" + counts + "01000000 01000000 05000000";
    };
    EXPECT_EQ(read(grid("01000000 01000000")), "\n{5},\n");
    EXPECT_THROW(read("00000000"), IOException);
    // Multiplying the counts is not enough to refuse these: -1 times -1 is 1, just the one cell
    // present, and 65536 times 65536 wraps to 0 in 32 bits. The last pair, 1024 by 1024, is
    // plausible but has only four bytes of cells behind it.
    for (const char* counts : {"FFFFFFFF FFFFFFFF", "00000100 00000100", "00000000 00FFFF00", "00040000 00040000"}) {
        EXPECT_THROW(read(grid(counts)), IOException) << counts;
    }
}

TEST(SceneData, KeepsNullObjectsDropsNullAbilitiesAndLetsAClientStopEarly) {
    ZoneContent content;
    SceneData& scene = *content.Scene();
    content.PlaceUnit("guard", 1, 2, 3).Abilities = {nullptr, MakeRef<PlayerStartAbilityData>()};
    scene.Units.push_back(nullptr);
    scene.Script = "s";
    MemoryStream bytes;
    OutputStream output(bytes, &TemplateManager::MessageCodec());
    scene.WriteExternal(output);

    bytes.SetPosition(0);
    InputStream input(bytes, output.Factory());
    SceneData client;
    client.ReadExternalByClient(input);
    ASSERT_THAT(client.Units, ElementsAre(testing::NotNull(), nullptr));
    EXPECT_EQ(client.Units[0]->Abilities.size(), 1u);
    // What the client leaves unread still holds the script: length 1 in two bytes, then 73 for
    // "s".
    EXPECT_EQ(ToHex(bytes.View().subspan(bytes.Position())), ToHex(FromHex("00000000 010073 00000000 00000000")));
}

TEST(SceneData, FindsTheStartRegionOfEachForce) {
    ZoneContent content;
    for (const int force : {1, 2, 1})
        ZoneContent::Ability<PlayerStartAbilityData>(content.Region("", 0, 0, 1, 1)).START_Force = force;
    // Copied before the null and the item region are added, so the list comparison below proves
    // that both are passed over. Forces 1, 2, 1 make the third region replace the first under
    // force 1 while keeping its place in front.
    const auto regions = content.Scene()->Regions;
    content.Scene()->Regions.push_back(nullptr);
    ZoneContent::Ability<SpawnItemAbilityData>(content.Region("", 0, 0, 1, 1));

    EXPECT_THAT(content.Scene()->GetStartRegions().Values(), ElementsAre(regions[2], regions[1]));
    EXPECT_EQ(content.Scene()->GetStartRegionsList(), regions);
    EXPECT_EQ(regions[1]->GetAbilityOf<PlayerStartAbilityData>()->ToString(), "玩家出生点: 2");
    EXPECT_EQ(regions[1]->GetAbilityOf<SpawnItemAbilityData>(), nullptr);
}

struct Word : IEditorValue {
    std::string Text;
    Value GetValueAs(IEditorValueAdapter&) const override { return Text; }
};

TEST(ZoneVar, ReadsArraysOfAnyKindOfValueInBothForms) {
    TestZoneFactory::Install();
    Class<Word, IEditorValue>("Test.Word").Field("Text", &Word::Text);
    const auto word = MakeRef<Word>();
    word->Text = "wei";
    ZoneVar variable;
    variable.Value = ToValue(Array<Ref<IEditorValue>>{MakeRef<Word>(), word});

    const auto values = IOUtil::CloneIExternalizable(nullptr, &variable)->Value.As<Array<Ref<IEditorValue>>>();
    ASSERT_EQ(values.size(), 2u);
    EXPECT_EQ(Cast<Word>(values[1])->Text, "wei");

    // The declared element type may be the interface, the class itself or the root type. The
    // element names its own class, and SequenceView reads it without knowing which array type was
    // built.
    for (const char* item : {"VizireVA.Zone.ZoneEditor.IEditorValue", "Test.Word", "System.Object"}) {
        const auto stored = XmlUtil::XmlToObject<ZoneVar>(XmlUtil::FromString(fmt::format(
            R"(<ZoneVar type="VizireVA.ZoneEditor.ZoneVar"><Value type="{0}[]" element_type="{0}" rank="1" ranges="1">)"
            R"(<element type="Test.Word"><Text>shu</Text></element></Value></ZoneVar>)",
            item)));
        ASSERT_TRUE(stored->Value.GetType().IsSequence()) << item;
        EXPECT_EQ(Require(SequenceView(stored->Value).At(0).To<Word>()).Text, "shu") << item;
    }
}

}  // namespace

}  // namespace tarvex::zone
