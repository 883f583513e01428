/*
 * Checks which pieces of an image a skin draws and where it puts them. A skin is given an image,
 * an atlas tile or a sprite, is rendered into a recording graphics object, and the recorded lines
 * are compared as source region followed by target area. The fixture keeps one skin, so settings
 * made early in a test stay in force for its later renderings.
 */
#include "camp_project.h"
#include "core/util/scope_exit.h"
#include "support/throws.h"

namespace tarvex::ui {
namespace {

using enum UILayoutStyle::Style;

class Skin : public CampProjectTest {
protected:
    Lines Render(float w, float h) {
        skin.Render(graphics, w, h);
        return graphics.Take();
    }

    const Ref<Image> image = MakeRef<FakeImage>("i", 64, 64);
    UILayout skin;
};

TEST_F(Skin, CutsItsRegionAlikeWithAndWithoutAVertexBuffer) {
    // Caps of 10 keep their size while the middle takes the rest: 100 - 20 = 80 across and 40 - 20
    // = 20 down.
    const Lines nine = {"i[2,4 10x10] 0,0 10x10",   "i[12,4 10x10] 10,0 80x10",   "i[22,4 10x10] 90,0 10x10",
                        "i[2,14 10x10] 0,10 10x20", "i[12,14 10x10] 10,10 80x20", "i[22,14 10x10] 90,10 10x20",
                        "i[2,24 10x10] 0,30 10x10", "i[12,24 10x10] 10,30 80x10", "i[22,24 10x10] 90,30 10x10"};
    const std::pair<const char*, Lines> styles[] = {
        {"IMAGE_STYLE_ALL_8", nine},
        {"IMAGE_STYLE_ALL_9", nine},
        {"IMAGE_STYLE_H_012", {"i[2,4 10x30] 0,0 10x40", "i[12,4 10x30] 10,0 80x40", "i[22,4 10x30] 90,0 10x40"}},
        {"IMAGE_STYLE_V_036", {"i[2,4 30x10] 0,0 100x10", "i[2,14 30x10] 0,10 100x20", "i[2,24 30x10] 0,30 100x10"}},
        {"IMAGE_STYLE_BACK_4", {"i[2,4 30x30] 0,0 100x40"}},
        {"IMAGE_STYLE_BACK_4_CENTER", {"i[2,4 30x30] 35,5 30x30"}},
        {"COLOR", {"fillRect 00000000 0,0 100x40"}},
        {"IMAGE_STYLE_HLM", {}},
        {"SPRITE", {}},
        {"color", {}},
    };
    // The flag is shared by all skins, so it has to be restored even if the test ends early.
    const ScopeExit restore([] { UILayout::IsVertexBuffer = true; });
    for (const bool buffered : {true, false}) {
        UILayout::IsVertexBuffer = buffered;
        for (const auto& [style, expected] : styles) {
            skin.SetImage(image, UILayoutStyle::FromString(style), 10, Rectangle2D(2, 4, 30, 30));
            EXPECT_EQ(Render(100, 40), expected) << style << (buffered ? ", buffered" : "");
        }
    }
}

TEST_F(Skin, KeepsItsBufferUntilTheSizeOrTileChanges) {
    skin.InitFromAtlas(IMAGE_STYLE_BACK_4, project->GetAtlas("sheet"), 0, 0);
    Render(5, 5);
    Render(5, 5);
    // Two renderings at the same size share one buffer.
    EXPECT_EQ(driver.vertexBuffersMade, 1);
    EXPECT_EQ(Render(6, 5), Lines{"sheet.png[0,0 10x16] 0,0 6x5"});
    skin.SetAtlasTile(1);
    EXPECT_EQ(Render(6, 5), Lines{"sheet.png[10,0 12x18] 0,0 6x5"});
    // No such tile exists, so nothing is drawn and the earlier tile does not linger.
    skin.SetAtlasTile(99);
    EXPECT_EQ(Render(6, 5), Lines{});
}

TEST_F(Skin, HalvesTheCapsOfANarrowBar) {
    skin.InitFromImage(IMAGE_STYLE_H_012, image, 20);
    // Two caps of 20 do not fit into 30, so each gets 15 in source and target alike. The right one
    // starts at 64 - 15 = 49, and no middle is left.
    skin.RenderRegion(graphics, {}, {100, 0, 30, 8});
    EXPECT_EQ(graphics.Take(), (Lines{"i[0,0 15x64] 100,0 15x8", "i[49,0 15x64] 115,0 15x8"}));
}

TEST_F(Skin, PlaysASpriteAroundTheCentreAtItsOwnPace) {
    EXPECT_EQ(test::ErrorOf([&] { skin.PlayAnimate(0); }), "UILayout mSprMeta can not be null");
    skin.InitFromSprite(SPRITE, project->GetSpriteMeta("flag"), 0);
    EXPECT_EQ(Render(100, 40), Lines{"sheet.png[0,0 10x16] 46.5,20 10x16"});

    skin.animDelay = 0.1f;
    std::string frames;
    // The sum passes 0.1 at the third update and 0.2 at the sixth; the last update wraps to frame
    // 0 although no time passes.
    for (const float time : {0.04f, 0.04f, 0.04f, 0.04f, 0.04f, 0.04f, 0.0f}) {
        skin.Update(time);
        frames += std::to_string(skin.GetCurrentFrame());
    }
    EXPECT_EQ(frames, "0011120");

    skin.PlayAnimate("empty");
    skin.Update(1);
    EXPECT_EQ(skin.GetCurrentFrame(), 0);
}

}  // namespace
}  // namespace tarvex::ui
