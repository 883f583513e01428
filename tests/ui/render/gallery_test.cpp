// The sample's layout with every kind of element, from its package through the real engine.

#include "platform/engine/input/text_entry.h"
#include "platform/engine/render/gpu.h"
#include "support/screen/screen_test.h"
#include "ui/core/editor/elements.h"
#include "ui/render/stage/tarvex_ui_editor.h"

namespace tarvex::ui {
namespace {

using test::IsColor;
using testing::Not;

// Colours here end with their alpha, whereas the markup below puts it first: FF2A211C there is the
// same ink as 0x2A211CFF here.
constexpr uint32_t kInk = 0x2A211CFF, kParchment = 0xEFE2C2FF, kVermilion = 0xB8352AFF, kRow = 0xF8F0DAFF;
constexpr const char* kStory =
    R"(<f size="22" color="FF2A211C" border="0"><a color="FF3276DC" link="hero:7">诸葛亮 Zhuge Liang</a>)"
    R"( waits in his hut. <i img="/tarvex/common/badge.png">#</i> 三顾茅庐，共图天下。<br/>)"
    R"(<b size="30" color="FFF2DB96" border="8" bcolor="FF7E2019">隆中对 The Plan</b></f>)";

// Loads the gallery layout on a display of the given size and fills in what the tests look for:
// the story's markup and a gauge at one half. The members are set up before the constructor's body
// runs, and the root must stay declared before the story, which is looked up in it.
class Gallery : public test::ScreenTest {
protected:
    explicit Gallery(int width = 1280, int height = 720) : ScreenTest(width, height) {
        story->SetHtmlText(kStory);
        root->GetUI<UEGauge>("morale")->SetPercent(0.5f);
    }

    /// How many points of an area have that colour.
    static int CountOf(const engine::Picture& screen, const Rectangle2D& area, uint32_t color) {
        // The tolerance is wide because smoothed glyph edges blend into the background. Sampling
        // goes by layout points and not by pixels, so a count means the same on displays of
        // different sizes.
        const auto matcher = IsColor(color, 24);
        int count = 0;
        for (float y = area.y; y < area.Bottom(); ++y) {
            for (float x = area.x; x < area.Right(); ++x) count += matcher.Matches(ColorAt(screen, {x, y}));
        }
        return count;
    }

    Ref<UICompment> root = Show("gallery/gallery");
    Ref<UETextBoxHtml> story = root->GetUI<UETextBoxHtml>("story");
};

// A display in pixels, with the part of it that the 1280x720 layout should cover.
struct Display {
    int width, height;
    engine::PixelRect surface;
};

class GalleryOnDisplay : public testing::WithParamInterface<Display>, public Gallery {
protected:
    GalleryOnDisplay() : Gallery(GetParam().width, GetParam().height) {}
};

TEST_P(GalleryOnDisplay, ShowsEveryElementInItsPlace) {
    const engine::Picture screen = Frame();
    // The layout fills its surface to the edges, so the bounds of what is not black show both the
    // scale and the margins.
    EXPECT_EQ(test::BoundsOf(screen, Not(test::kBlack)), GetParam().surface);

    const struct {
        const char* what;
        Point2D at;
        uint32_t color;
    } points[] = {
        {"the panel's middle", {645, 300}, kParchment},
        {"its frame, which is not stretched", {169, 300}, 0xD9C59AFF},
        {"the button's face", {440, 598}, kVermilion},
        {"the last row in view", {590, 420}, kRow},
        {"where that row is cut off", {590, 446}, kParchment},
        {"the atlas tile's cloth, from a container", {710, 358}, kVermilion},
        {"the sprite's cloth", {823, 358}, kVermilion},
        {"the gauge's filled half", {850, 456}, 0x5C9272FF},
        {"its empty half", {890, 456}, kInk},
        {"the embedded file", {870, 610}, 0x362D26FF},
    };
    for (const auto& p : points) EXPECT_THAT(ColorAt(screen, p.at), IsColor(p.color, 14)) << p.what;

    // Text is checked by counting points, since the exact place of a stroke depends on how glyphs
    // are rasterized.
    const Rectangle2D storyArea(670, 130, 400, 130);
    EXPECT_GT(CountOf(screen, {230, 200, 60, 50}, kInk), 20) << "Chinese in a label";
    EXPECT_GT(CountOf(screen, storyArea, 0x3276DCFF), 50) << "the link";
    EXPECT_GT(CountOf(screen, storyArea, 0xD8392BFF), 200) << "the inline image";
    EXPECT_GT(CountOf(screen, storyArea, 0x7E2019FF), 20) << "the outline";
}

// The smaller ratio sets the scale and the rest becomes margin. For 2340x1080 it is 1.5, so 1920
// are used and (2340 - 1920) / 2 = 210 stay free on either side. For 1024x768 it is 0.8, which
// leaves (768 - 576) / 2 = 96 above and below. The tests are named by width, so two displays must
// not share one.
INSTANTIATE_TEST_SUITE_P(Sizes, GalleryOnDisplay,
                         testing::Values(Display{1280, 720, {0, 0, 1280, 720}},
                                         Display{2340, 1080, {210, 0, 1920, 1080}},
                                         Display{1024, 768, {0, 96, 1024, 576}}),
                         [](const auto& test) { return std::to_string(test.param.width); });

/// Scaled and with margins, so that a touch that is not mapped misses.
class TouchedGallery : public Gallery {
protected:
    // Half size: 640x360 are used, with margins of 60 above and below.
    TouchedGallery() : Gallery(640, 480) {}
};

TEST_F(TouchedGallery, AButtonClicksAndMayDisposeItself) {
    const Ref<UICompment> button = root->GetUI("confirm");
    const Point2D at = CentreOf(button);
    int clicks = 0;
    button->OnTouchClick.Add([&](const Ref<DisplayNode>& self) {
        ++clicks;
        self->RemoveFromParent(true);
    });
    Tap(at);
    // The second tap meets only the panel, since the button removed itself during the first one's
    // click.
    Tap(at);
    EXPECT_EQ(clicks, 1);
    EXPECT_THAT(ColorAt(Frame(), at), IsColor(kParchment));
}

TEST_F(TouchedGallery, AHeldFingerRaisesOneLongTouch) {
    const Ref<UICompment> button = root->GetUI("cancel");
    int raised = 0;
    button->SetLongTouchTime(0.2f);
    button->OnLongTouch.Add([&](const auto&) { ++raised; });
    Press(CentreOf(button));
    RunSeconds(0.1f);
    EXPECT_EQ(raised, 0);
    // Half a second in all is more than twice the 0.2 s needed, so a long touch that repeated
    // itself would be counted twice.
    RunSeconds(0.4f);
    EXPECT_EQ(raised, 1);
}

TEST_F(TouchedGallery, AFlickedListGlidesOn) {
    const Ref<UICompment> row = root->GetUI("row0");
    const float atRest = CentreOf(row).y;
    Drag({400, 400}, {400, 250}, 5);
    const float released = CentreOf(row).y;
    RunSeconds(0.3f);
    EXPECT_LT(released, atRest - 50);
    // The finger is already up, so the further 20 can only come from the glide.
    EXPECT_LT(CentreOf(row).y, released - 20);
}

TEST_F(TouchedGallery, AFlickThatIsOverWithinAFrameMovesTheList) {
    using Kind = engine::PointerEvent::Kind;
    const Ref<UICompment> row = root->GetUI("row0");
    const float atRest = CentreOf(row).y;
    const auto post = [](Kind kind, float y) { engine::Input::Post(engine::PointerEvent{kind, {200, y}}); };
    post(Kind::Down, 220);
    // The events wait in the queue until a frame runs, so the whole flick is handled at once.
    // These are raw display coordinates that grow upward: going from 220 to 295 pulls the list up,
    // and 75 pixels are 150 in the layout.
    for (const float y : {226, 245, 265, 280, 295}) post(Kind::Move, y);
    post(Kind::Up, 295);
    RunSeconds(1);
    EXPECT_LT(CentreOf(row).y, atRest - 100);
}

TEST_F(TouchedGallery, AListOfPanelsHearsEachOfTwoQuickDrags) {
    const Ref<UICompment> row = root->GetUI("row0");
    for (const auto& panel : row->Parent()->GetChildren()) panel->uiOpen = true;
    Drag({400, 400}, {400, 270});
    // Taken right at the release, while the list is about to glide on upward.
    const float released = CentreOf(row).y;
    Drag({400, 400}, {400, 425});
    // If the second drag went unheard, the first one's glide would have carried the row above this
    // mark.
    EXPECT_GT(CentreOf(row).y, released);
}

TEST_F(TouchedGallery, AFingerThatRestsOnARowTapsItUnlessAnotherOnePinches) {
    using Kind = engine::PointerEvent::Kind;
    const Ref<UICompment> row = root->GetUI("row0");
    int clicks = 0;
    row->OnTouchClick.Add([&](const auto&) { ++clicks; });
    // The click total runs on through the rounds. A second finger that moves by 0 or 5 leaves the
    // tap alone; one that moves by 60 makes a pinch, so the total stays at 2.
    for (const auto& [way, expectedClicks] : {std::pair(0.0f, 1), {5, 2}, {60, 2}}) {
        RunSeconds(1);  // No double tap.
        Press(CentreOf(row));
        for (const auto& [kind, x] : {std::pair(Kind::Down, 300.0f), {Kind::Move, 300 + way}, {Kind::Up, 300 + way}}) {
            // The trailing 1 marks a second pointer, while the first still rests on the row.
            engine::Input::Post(engine::PointerEvent{kind, {x, 100}, 1});
            RunFrames();
        }
        Release();
        EXPECT_EQ(clicks, expectedClicks) << way;
    }
}

TEST_F(TouchedGallery, ATapFindsTheLinkUnderIt) {
    std::vector<std::string> links;
    // The box has to take touches for its click to be raised.
    story->SetEnable(true);
    story->OnTouchClick.Add([&](const Ref<DisplayNode>& box) {
        RichTextClickInfo info;
        const Point2D at = box->GetTouchPoint().value();
        // The layer is asked in the box's own coordinates. It also finds a region where the text
        // has no link, which is why the second tap yields an empty string.
        if (story->RichTextLayer()->Click(at.x, at.y, info)) links.push_back(info.mRegion->Attribute()->link);
    });
    Tap({700, 142});
    Tap({950, 142});
    EXPECT_THAT(links, testing::ElementsAre("hero:7", ""));
}

TEST_F(TouchedGallery, TypingEditsAnInputUntilReturnOrATouchElsewhere) {
    const auto input = root->GetUI<UETextInput>("input");
    std::vector<std::string> finished;
    input->SetMaxLength(5);
    // An answer of 0 drops the 7, so it does not use up any of the five characters allowed.
    input->OnValidator.Add(
        [](const std::string&, char16_t typed, char16_t& taken) { taken = typed == u'7' ? 0 : typed; });
    input->OnInputFinishCallBack.Add([&](const std::string& text) { finished.push_back(text); });

    Tap(input);
    Type("赵7云 Zilong");
    EXPECT_EQ(input->Text(), "赵云 Zi");
    // The backspace takes the i away, the line break finishes the entry, and what follows finds no
    // open input.
    Type("\b\nignored");
    Tap(input);
    Type("\b\b");
    Tap({645, 300});
    Type("ignored");
    EXPECT_THAT(finished, testing::ElementsAre("赵云 Z", "赵云"));
    EXPECT_EQ(input->Text(), "赵云");

    Tap(input);
    // The input is open while its text is replaced, so the backspaces must work on the new text
    // and not on what was typed before.
    input->SetText("Ma Su");  // A suggestion for the player to change.
    RunFrames();
    Type("\b\b");
    EXPECT_EQ(input->Text(), "Ma ");
    // Six characters are one more than the limit, which therefore applies to typing and not to
    // text set by the program.
    input->SetText("Lu Xun");
    Tap({645, 300});
    EXPECT_EQ(finished.back(), "Lu Xun");
    EXPECT_EQ(input->Text(), "Lu Xun");

    Tap(input);
    input->RemoveFromParent(true);
    // Disposing the input must close its entry, or later typing would go to a node that is gone.
    EXPECT_FALSE(engine::TextEntry::IsAnyOpen());
}

TEST_F(TouchedGallery, AnInputShowsWhatTheInputMethodIsPuttingTogether) {
    const auto input = root->GetUI<UETextInput>("input");
    // The inner field holds what is painted, including the unfinished composition, while the
    // input's own text holds what has been accepted.
    const auto shown = [&] { return Cast<UITextField>(input->GetChildAt(0))->Text(); };
    const std::string before = input->Text();
    Tap(input);
    engine::Input::Post(engine::CompositionEvent{"shu"});
    RunFrames();
    EXPECT_EQ(shown(), before + "shu");
    EXPECT_EQ(input->Text(), before);
    const Point2D below = input->LocalToGlobal(Point2D(0, input->Height())).value();
    // The candidate window belongs at the input's lower left corner. The two vertical axes run in
    // opposite directions, so the value is taken from the display's height of 480.
    EXPECT_EQ(engine::Input::CompositionPoint(), engine::Vec2(below.x, 480 - below.y));

    Type("蜀");
    EXPECT_EQ(shown(), before + "蜀");
    engine::Input::Post(engine::CompositionEvent{"ha"});
    // Leaving the input discards the unfinished syllables instead of accepting them.
    Tap({645, 300});
    EXPECT_EQ(shown(), before + "蜀");
    EXPECT_FALSE(engine::Input::CompositionPoint());
}

TEST_F(TouchedGallery, AnUnchangedScreenUploadsNothingAndOutlivesItsImages) {
    // This frame lets pending uploads finish, so that the count below starts from a settled
    // screen.
    RunFrames();
    const int64_t uploads = engine::Gpu::Current().Counters().textureUploads;
    RunFrames(3);
    EXPECT_EQ(engine::Gpu::Current().Counters().textureUploads, uploads);

    // The tree still stands and is painted without its images, so the panel's place shows black
    // and the frame completes.
    TarvexUIEditor::Instance().CleanMap();
    EXPECT_THAT(ColorAt(Frame(), {645, 300}), IsColor(test::kBlack));
}

TEST_F(TouchedGallery, BrokenContentIsReportedAndTheFrameGoesOn) {
    const auto layoutWith = [](std::string_view skin) {
        return fmt::format(R"(<a name="" x="0" y="0" width="9" height="9" visible="true" userData="" userTag="0" )"
                           R"(enable="true" enable_childs="true"><layout {}/></a>)",
                           skin);
    };
    PutResource("/ui_edit/res/bad.png", "no picture");
    // The report for none.png shows that a skin's png is looked up under the ending .etc.g3z, so
    // this entry answers for cut.png. Its data breaks off early.
    PutResource("/ui_edit/res/cut.etc.g3z", "12345678\x78\x9C");
    PutResource("/ui_edit/res/bad.xml", "<project>");
    const struct {
        std::string layout;
        const char* report;
    } cases[] = {
        {"<unclosed>", "Load xml failed /ui_edit/xml/tarvex/broken.gui.xml"},
        {layoutWith(R"(img="none.png")"), "Assert: Resource Read Error : mpq:///ui_edit/res/none.etc.g3z"},
        {layoutWith(R"(img="bad.png")"), "Resource Read Error : mpq:///ui_edit/res/bad.png"},
        {layoutWith(R"(img="cut.png")"), "EOF of stream"},
        {layoutWith(R"(atlas="#bad.xml|sheet|0")"), "Show: "},
        {layoutWith(R"(sprite="@none.xml||flag|0")"), "Show: "},
    };
    for (const auto& c : cases) {
        Ref<UICompment> tree;
        // The cases share one path, so a cached layout from an earlier round would hide the new
        // content.
        TarvexUIEditor::Instance().CleanXMLCache();
        PutResource("/ui_edit/xml/tarvex/broken.gui.xml", c.layout);
        CatchAndLog("Show", [&] { tree = Show("broken"); });
        EXPECT_FALSE(tree) << c.layout;
        EXPECT_TRUE(log.Contains(c.report)) << log.Text();
        // Cleared after every round, so that a report cannot satisfy a later case.
        log.Clear();
    }
    EXPECT_FALSE(Show("missing"));
    story->SetHtmlText("<f>unclosed");
    // One error comes from the missing layout and one from the unclosed markup.
    EXPECT_EQ(log.Errors().size(), 2u) << log.Text();
    log.Clear();
    EXPECT_GT(CountOf(Frame(), {670, 130, 400, 130}, 0xD8392BFF), 200) << "the old markup stays";
}

}  // namespace
}  // namespace tarvex::ui
