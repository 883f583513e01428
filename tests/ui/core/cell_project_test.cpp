/*
 * Reads a small cell project and checks the whole way from text to picture: the length-prefixed
 * lists, the sets built from them, the atlases that cut images into tiles, and the sprites that
 * place those tiles by animation and frame. The fixture loads the project anew for each test from
 * the same XML, which the test for malformed files damages one spot at a time. Drawing goes to a
 * recording surface, and its lines are compared in the order they were drawn.
 */
#include "camp_project.h"
#include "core/text/strings.h"
#include "support/temp_folder.h"
#include "ui/core/cell/cell_sprite_node.h"
#include "ui/core/cell/cpj_atlas.h"
#include "ui/core/cell/sprite_meta.h"

namespace tarvex::ui {
namespace {

using CellProject = CampProjectTest;
using testing::ElementsAre;

// Used as animation indexes, so the order must match that of the project. The last has no frames
// at all, which the cursor test relies on.
enum FlagAnimation { kWave, kFade, kBroken, kEmpty };

TEST(CellLists, CountUtf16UnitsAndStopAtTheFirstEmptyItem) {
    // Each item is preceded by its length, which lets "a,b" hold a comma. The character 𠮷 takes
    // two UTF-16 units and so has length 2. The length 0 then ends the list, and "x" is not
    // reached.
    EXPECT_THAT(CPJLoader::GetArray1D("3,a,b,2,𠮷,0,,1,x,"), ElementsAre("a,b", "𠮷"));
    // With the number of items given, an empty one is kept and the reading goes on.
    EXPECT_THAT(CPJLoader::GetArray1D("0,,1,x,", 2), ElementsAre("", "x"));
    // A length beyond the end of the text is cut to what is left.
    EXPECT_THAT(CPJLoader::GetArray1D("2000000000,ab"), ElementsAre("ab"));
    // An item ends with a brace and a comma, so without the last comma the closing brace stays in
    // the text.
    EXPECT_THAT(CPJLoader::GetArray2D("{1,2},{3,4}"), ElementsAre("1,2", "3,4}"));
}

TEST_F(CellProject, ReadsEveryKindOfSet) {
    const CPJLoader& sets = *project->Loader();
    EXPECT_EQ(sets.DefaultSpriteName(), "flag");
    EXPECT_EQ(project->GetSetImages("sheet")->AppendData, "one\n二三\n");

    const SpriteSet& flag = *sets.SprTable.At("flag");
    EXPECT_EQ(flag.getPartX(kWave, 1, 1), -3.5f);
    EXPECT_THAT(flag.PartAnchorY, ElementsAre(0, 0, 3, 0));
    EXPECT_THAT(flag.FrameDatas[kWave], ElementsAre("", "hit", ""));

    const MapSet& field = *sets.MapTable.At("field");
    EXPECT_THAT(field.TerrainTile[0], ElementsAre(ElementsAre(1, 2), ElementsAre(3, 4)));
    EXPECT_EQ(field.TerrainFlip[0][1][1], 5);
    EXPECT_EQ(field.TerrainFlag[0][1][0], 6);
    EXPECT_THAT(field.BlocksType, ElementsAre(BlockType::CD_TYPE_LINE));

    const WorldSet& camp = *sets.WorldTable.At("camp");
    EXPECT_EQ(camp.getTerrainCell(0, 2), 3);
    EXPECT_EQ(camp.getTerrainCell(1, 0), 4);
    // Links between way points run one way: 1 leads to 2, but 2 leads nowhere.
    EXPECT_THAT(camp.WayPoints.At(1)->Nexts.Keys(), ElementsAre(2));
    EXPECT_TRUE(camp.WayPoints.At(2)->Nexts.empty());
    EXPECT_EQ(camp.Maps.At(0).Priority, 3);
    EXPECT_EQ(camp.Imgs.At(0).Priority, 0);
    EXPECT_EQ(camp.Imgs.At(0).ImgAnchor, ImageAnchor::R_B);
    EXPECT_EQ(camp.Imgs.At(0).ImgTrans, ImageTrans::MR_90);
    EXPECT_EQ(camp.Sprs.At(0).Data, "hi\n");
    EXPECT_EQ(camp.Events.At(0).Data, "2,hi,");
}

TEST_F(CellProject, RefusesAMalformedFile) {
    // Each pair turns one spot of the good file into a fault: lost text, wrong or repeated indexes
    // and names, or sizes that can't be true. 65536 times 65536 is 2 to the 32nd, which wraps to 0
    // in 32 bits, so a check of the wrapped product would let it through.
    const std::pair<const char*, const char*> damages[] = {
        {"</project>", ""},
        {" output_type=\"group\"", ""},
        {"<clip index=\"2\"", "<clip index=\"4\""},
        {"x=\"-3.5\"", "x=\"left\""},
        {"name=\"wheel\"", "name=\"flag\""},
        {"waypoint index=\"2\"", "waypoint index=\"1\""},
        {"5,empty,", ""},
        {"{1,2},{3,4},", "{1,2},{3,4}"},
        {"counts=\"3,", "counts=\"2000000000,"},
        {"size=\"4\"", "size=\"-1\""},
        {"size=\"4\"", "size=\"2000000000\""},
        {"xcount=\"2\" ycount=\"2\"", "xcount=\"65536\" ycount=\"65536\""},
        {"all_width=\"1000\"", "all_width=\"2000000000\""},
    };
    for (const auto& [from, to] : damages) {
        // A pattern that doesn't occur would leave the file intact, and the test would fail for
        // want of an exception. The table must therefore follow changes to the project file.
        EXPECT_THROW(CPJResource(Read(ReplaceAll(xml, from, to))), Exception) << from << " -> " << to;
    }
}

TEST_F(CellProject, LoadsFromAResourceWithItsImagesBesideIt) {
    const test::TempFolder folder;
    // The fixture has already loaded the project once, so the list is emptied to show this load
    // alone.
    driver.loadedImages.clear();
    CPJResource::CreateResourceFromXML(folder.Write("camp.xml", xml));
    EXPECT_THAT(driver.loadedImages, ElementsAre(folder.Path("sheet.png"), folder.Path("wide_0_0.jpg"),
                                                 folder.Path("wide_1_0.jpg"), folder.Path("loose/1.png")));
    EXPECT_THROW(CPJResource::CreateResourceFromXML(folder.Path("missing.xml")), IOException);
}

TEST_F(CellProject, DrawsTheTilesOfEachKindOfAtlasAndSkipsBadOnes) {
    for (const char* name : {"sheet", "wide", "loose"}) {
        // Runs past both ends of each atlas. An index without a picture must draw nothing, so 21
        // calls leave just five lines.
        for (int tile = -1; tile < 6; ++tile) project->GetAtlas(name)->render(graphics, tile, 1, 2, Trans::TRANS_NONE);
    }
    project->GetAtlas("loose")->render(graphics, "gem", 3, 4, Trans::TRANS_NONE);
    project->GetAtlas("sheet")->render(graphics, "unknown", 3, 4, Trans::TRANS_NONE);
    EXPECT_EQ(graphics.Take(), (Lines{"sheet.png[0,0 10x16] 1,2 10x16", "sheet.png[10,0 12x18] 1,2 12x18",
                                      "sheet.png[22,0 10x20] 1,2 10x20", "wide_1_0.jpg[88,10 8x8] 1,2 8x8",
                                      "1.png[0,0 6x7] 1,2 6x7", "1.png[0,0 6x7] 3,4 6x7"}));
    // This atlas is spread over several images, so it can't be begun as one.
    EXPECT_THROW(project->GetAtlas("wide")->begin(graphics), NotSupportedException);
}

TEST_F(CellProject, DrawsAFramesFirstPartOnTopWithBothAlphas) {
    const auto flag = project->GetSpriteMeta("flag");
    flag->render(graphics, kFade, 0, 100, 0);
    // The log is in drawing order, so a later line lies on top. The part offsets are added to the
    // position: -3.5 and 5 become 96.5 and 105 at x 100.
    project->GetSpriteMeta("wheel")->render(graphics, 0, 0, 100, 0);
    const auto batch = driver.createVertexBuffer(0);
    flag->addVertex(*batch, kFade, 0, 0, 10);
    // The vertices carry positions within the image but not the image, so it has to be bound
    // before they are drawn.
    flag->beginImage(graphics);
    graphics.drawVertexSequence(*batch, VertexTopology::QUADS);
    EXPECT_EQ(graphics.Take(),
              (Lines{"sheet.png[0,0 10x16] 96.5,0 10x16 alpha=0.5", "sheet.png[10,0 12x18] 105,5 12x18 alpha=0.25",
                     "sheet.png[0,0 10x16] 95,0 20x16 turn=90", "sheet.png[0,0 10x16] -3.5,10 10x16",
                     "sheet.png[10,0 12x18] 5,15 12x18"}));
}

TEST_F(CellProject, MeasuresSprites) {
    const auto flag = project->GetSpriteMeta("flag");
    EXPECT_EQ(flag, project->GetSpriteMeta("flag"));
    EXPECT_EQ(flag->getVisibleBounds(kWave, 2), CCD::CreateCDRect(0, 0, 0, 20, 10));
    EXPECT_EQ(flag->getVisibleBounds(kWave), CCD::CreateCDRect_2Point(0, -3.5f, 0, 20, 23));
    // The bounds over all animations come in whole numbers: the -3.5 of the wave is -3 here.
    EXPECT_EQ(flag->getVisibleBounds(), CCD::CreateCDRect_2Point(0, -3, 0, 20, 23));
    EXPECT_EQ(flag->getFrameCD(kWave, 1, CSpriteMeta::CD_TYPE_ATK, 0).value().Height(), 41);
    EXPECT_EQ(flag->getFrameCDCount(kWave, 1, CSpriteMeta::CD_TYPE_DEF), 0);
    // A known kind without any boxes counts 0, while an unknown kind gives -1.
    EXPECT_EQ(flag->getFrameCDCount(kWave, 1, 4), -1);
}

TEST_F(CellProject, DrawsAndMeasuresNothingForBadIndexesOrOnceDisposed) {
    const auto flag = project->GetSpriteMeta("flag");
    // Covers animations whose frames show nothing, one without frames, and indexes beyond either
    // end.
    const std::pair<int, int> frames[] = {{kBroken, 0}, {kBroken, 1}, {kEmpty, 0}, {-1, 0}, {9, 0}, {kWave, -1}};
    for (const auto& [anim, frame] : frames) {
        flag->render(graphics, anim, frame, 0, 0);
        EXPECT_EQ(flag->getVisibleBounds(anim, frame).value_or(CCD()).Width(), 0);
        EXPECT_EQ(flag->getFrameImageWidth(anim, frame, 1), 0);
        EXPECT_FALSE(flag->getFrameCD(anim, frame, CSpriteMeta::CD_TYPE_ATK, 0));
    }
    // Taken before the disposal, to show that it reaches the images even while someone still holds
    // them. The second Dispose must be harmless.
    const Ref<Image> sheet = flag->Atlas()->GetTile(0);
    project->Dispose();
    project->Dispose();
    flag->render(graphics, kWave, 0, 0, 0);
    EXPECT_EQ(graphics.Take(), Lines{});
    EXPECT_TRUE(sheet->IsDisposed());
    EXPECT_FALSE(project->GetSpriteMeta("flag"));
}

TEST_F(CellProject, StepsFramesWithinTheirAnimation) {
    SpriteCursor cursor(project->GetSpriteMeta("flag"));
    // Animation 4 of 4 wraps to the first, which has three frames, and frame 5 comes out as 2.
    cursor.SetCurrentFrame(4, 5);
    EXPECT_EQ(cursor.CurrentFrame(), 2);
    // Returns true on stepping past the last frame, and goes back to 0. Four more steps among
    // three frames then lead to 1.
    EXPECT_TRUE(cursor.NextFrame());
    cursor.NextCycFrame(4);
    EXPECT_EQ(cursor.CurrentFrame(), 1);
    EXPECT_FALSE(cursor.PrewFrame());
    cursor.PrewCycFrame();
    EXPECT_EQ(cursor.CurrentFrame(), 2);

    cursor.SetCurrentAnimate(-1);
    EXPECT_EQ(cursor.CurrentAnimate(), kEmpty);
    // There are no frames to take a remainder by, so the cursor must stay at 0 instead of dividing
    // by zero.
    cursor.NextCycFrame();
    cursor.PrewCycFrame(3);
    EXPECT_EQ(cursor.CurrentFrame(), 0);
}

TEST_F(CellProject, PlaysASpriteNodeAndLetsItsCallbackPlayTheNextAnimation) {
    const auto node = MakeRef<CellSpriteNode>(project->GetSpriteMeta("flag"));
    stage->AddChild(node);
    // The callback sets a new animation and a new callback during its own call. If the node
    // cleared its callback afterwards, "faded" would not be noted.
    node->PlayAnimate("wave", 2, [&](const Ref<CellSpriteNode>& self) { self->PlayAnimate(kFade, 3, Note("faded")); });
    Paint(4);
    EXPECT_EQ(node->CurrentAnimate(), kWave);
    // Two rounds of three frames end on the fifth step, as the first frame is there from the
    // start.
    Paint();
    EXPECT_EQ(node->CurrentAnimate(), kFade);
    Paint(2);
    EXPECT_EQ(TakeLog(), Lines{});
    Paint(5);
    EXPECT_EQ(TakeLog(), Lines{"faded"});
}

}  // namespace
}  // namespace tarvex::ui
