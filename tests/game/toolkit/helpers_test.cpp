/*
 * Checks the toolkit's small helpers one by one: a timer, back navigation, colours, marked-up
 * text, assignment by reflection, replaced elements, blocked touches, paused music and the blurred
 * background. The first three need no screen. The others run on the fixture's screen and look at
 * results from outside, through clicks counted, lines logged, a sound that plays or a pixel's
 * colour. Where a helper works over time, the test runs frames before it looks.
 */
#include "app/sound/music_mgr.h"
#include "core/reflection/describe.h"
#include "forms_fixture.h"
#include "game/toolkit/forms/nav_operation.h"
#include "game/toolkit/helpers/framework_hooks.h"
#include "game/toolkit/helpers/time_task.h"
#include "game/toolkit/helpers/ui_utils.h"
#include "game/toolkit/helpers/vx_ui_ext.h"
#include "game/toolkit/scene/backgrounds.h"
#include "game/toolkit/scene/scene_cameras.h"
#include "platform/engine/audio/sound.h"
#include "platform/engine/render/render_texture.h"
#include "platform/lua/lua_values.h"
#include "platform/widgets/element.h"
#include "platform/widgets/layout.h"
#include "platform/widgets/widget_camera.h"
#include "ui/core/editor/elements.h"

namespace tarvex::test {
namespace {

using namespace ui;
using engine::Entity;
using testing::HasSubstr;

// Each of the first three calls returns false, so all three run. 600 + 0 + 400 reaches 1000
// exactly, which shows that the -5 took nothing away. Once fired, the task ignores further time
// until Reset, and an overshoot of 1500 fires it once.
TEST(TimeTask, FiresOnceUntilItIsReset) {
    int fired = 0;
    TimeTask task(1000, [&] { ++fired; });
    EXPECT_FALSE(task.Update(600) || task.Update(0) || task.Pass(-5));
    EXPECT_TRUE(task.Update(400));
    EXPECT_FALSE(task.Pass(2000));
    task.Reset();
    EXPECT_TRUE(task.Pass(1500));
    EXPECT_EQ(fired, 2);
}

// Each entry holds what shows a view and what leaves it, and logging runs neither. Going back
// leaves C and shows B, then leaves B and shows A. With only A left there is nowhere to return to,
// so the fallback "!" runs instead, as often as it is asked.
TEST(BackNavigation, RetracesTheViewsAndThenLeaves) {
    std::string trail;
    const auto note = [&](const char* text) { return [&trail, text] { trail += text; }; };
    for (const char* view : {"A", "B", "C"})
        NavOperationFactory::Manager(NavOperationType::PvE).LogNav(note(view), note("-"));
    // Each type has its own trail: clearing this one must leave the other's entries alone.
    NavOperationFactory::Manager(NavOperationType::Zhenfa).Clear();
    for (int i = 0; i < 4; ++i) NavOperationFactory::Manager(NavOperationType::PvE).NavBack(note("!"));
    EXPECT_EQ(trail, "-B-A!!");
}

// The results are RGBA. A missing alpha becomes FF, digits past the sixth are dropped, and a text
// that is too short gives white, but a # with only five digits throws. The ARGB form trims blanks
// and moves the leading alpha to the end, so 80FF0000 becomes FF000080.
TEST(HtmlColors, AreReadInEachSpelling) {
    EXPECT_EQ(UIUtils::ParseColorRGBAFromHtml("#FF8000"), 0xFF8000FF);
    EXPECT_EQ(UIUtils::ParseColorRGBAFromHtml("1234567"), 0x123456FFu);
    EXPECT_EQ(UIUtils::ParseColorRGBAFromHtml("abc"), 0xFFFFFFFF);
    EXPECT_THROW(UIUtils::ParseColorRGBAFromHtml("#12345"), FormatException);
    EXPECT_EQ(UIUtils::ParseColorARGBFromHtml(" 80FF0000 "), 0xFF000080);
    EXPECT_EQ(UIUtils::ParseColorARGBFromHtml("red"), 0xFFFFFFFF);
}

using Helpers = FormsTest;

TEST_F(Helpers, MarkupIsFormattedOnlyWhenThereAreArguments) {
    StartLua();
    const auto text = [&](const std::string& arguments) {
        return Lua("return UIUtils.FormatHtmlText(" + arguments + ")").As<Ref<AttributedString>>();
    };
    // Without arguments a brace is plain text. The empty table in the next check does count as
    // arguments, so there the lone brace is a broken format and throws.
    EXPECT_EQ(text("' <f><a>{</a> <a>b</a></f> '")->ToString(), "{ b");
    EXPECT_THROW(text("'<f>{</f>', {}"), Exception);
    const auto link = text("[[<f link='x'>{0}{1}</f>]], {'a', 7}, true");
    EXPECT_EQ(link->ToString(), "a7");
    EXPECT_EQ(link->GetAttribute(0)->fontStyle, FontStyle::STYLE_UNDERLINED);
    EXPECT_EQ(text("' '")->Length(), 0);
    EXPECT_TRUE(log.Errors().empty());
    // Markup that can't be parsed gives an empty text and one logged error instead of an
    // exception, while the blank text before it is no error.
    EXPECT_EQ(text("'<f>'")->Length(), 0);
    EXPECT_EQ(log.Errors().size(), 1u);
    log.Clear();

    // The copy must keep its text when the original's is changed afterwards; 20 is the font size
    // that a new run starts with.
    EXPECT_EQ(Lua("local run = RichTextLabelData() run.text = 'x' local copy = RichTextLabelData(run) run.text = '' "
                  "return copy.text .. copy.attribute.fontSize")
                  .Text(),
              "x20");
    // Positions start at 0 and count characters, not UTF-8 bytes, of which each of these takes
    // three. Starting at 2 only one of the three characters remains, so asking for two throws.
    EXPECT_EQ(Lua("return UIUtils.SubStringLua('刘关张', 1, UIUtils.LengthLua('关张'))").Text(), "关张");
    EXPECT_THROW(Lua("UIUtils.SubStringLua('刘关张', 2, 2)"), Exception);
}

// The pointer owns nothing, which lets two brothers on the stack refer to each other.
struct Brother : Object {
    int age = 0;
    Brother* sworn = nullptr;
};

TEST_F(Helpers, PropertiesAreAssignedThroughObjectsThatReferToEachOther) {
    Class<Brother>("Test.Brother")
        .Property(
            "Age", [](Brother& b) { return b.age; }, [](Brother& b, int age) { b.age = age; })
        .Property("Sworn", [](Brother& b) { return b.sworn; });
    StartLua();
    Brother liu, guan;
    liu.sworn = &guan;
    guan.sworn = &liu;
    // The innermost table leads back to liu, who is already being filled in. The walk has to stop
    // there, or his age would end as 1 instead of 28.
    const auto table = lua::AsTable(Lua("return {Age = 28, Sworn = {Age = 27, Sworn = {Age = 1}}}"));
    // The report gives the value from before the assignment, hence 0.
    EXPECT_THAT(UIUtils::GetInfoPropertys(&liu, table), HasSubstr("\n属性名：Age，属性类型：Int32，属性值：0\n子类，"));
    EXPECT_EQ(liu.age, 28);
    EXPECT_EQ(guan.age, 27);
}

// Adds nothing: it only has to be another class than the pane in the layout, so that there is
// something to replace.
struct RicherPane : UEScrollPan {};

TEST_F(Helpers, AReplacementTakesTheElementsPlaceAndContentOnce) {
    const auto gallery = Show("gallery/gallery");
    const auto old = gallery->GetUI("list");
    // A canvas can't take the place of a scroll pane. The refusal has to come before anything is
    // moved, so the old pane still has its rows.
    EXPECT_THROW(VxUIExt::CustomReplaceUI<UECanvas>(old), InvalidCastException);
    EXPECT_TRUE(old->GetUI("rows"));

    // The new pane takes over the name, the content and the place on the screen, and the old one
    // stays behind, hidden and renamed. A second request finds the new pane under the name and
    // returns it instead of replacing it again.
    const auto pane = VxUIExt::GetUICustom<RicherPane>(gallery, "list");
    EXPECT_EQ(VxUIExt::GetUICustom<RicherPane>(gallery, "list"), pane);
    EXPECT_EQ(gallery->GetUI("list_origin"), old);
    EXPECT_EQ(CompareNodeDepth(*pane, *old), -1);
    EXPECT_EQ(pane->GetUI("rows")->Parent(), pane->GetmContainer());
    EXPECT_TRUE(pane->EnableScrollV() && !old->Visible());
    EXPECT_EQ(CentreOf(pane), Point2D(410, 303));
}

// Asking twice for an element as the wrong class logs one line, and a name that doesn't exist logs
// none.
TEST_F(Helpers, AnElementOfAnotherClassIsNamedOnce) {
    const auto gallery = Show("gallery/gallery");
    log.Clear();
    for (int i = 0; i < 2; ++i) EXPECT_FALSE(FindUI<UELabel>(*gallery, "list"));
    EXPECT_FALSE(FindUI<UELabel>(*gallery, "nowhere"));
    EXPECT_THAT(log.Lines(),
                testing::ElementsAre("The layout \"gallery\" has \"list\" as a UEScrollPan, not as a UELabel"));
}

TEST_F(Helpers, TouchesStopWhileTheBlockerRuns) {
    int clicks = 0;
    const auto button = Show("gallery/gallery")->GetUI("panel");
    button->OnTouchClick.Add([&](const auto&) { ++clicks; });
    const auto tap = [&] {
        RunSeconds(0.5f);  // No double tap.
        Tap(button);
    };
    // Without a maskArea the blocker stops touches everywhere for as long as it is enabled.
    auto& blocker = Entity::Create("Blocker").Add<StopVxUITouch>();
    tap();
    EXPECT_EQ(clicks, 0);
    blocker.SetEnabled(false);
    tap();
    EXPECT_EQ(clicks, 1);

    // Now only over a widget, which covers the button and then moves away.
    Entity& root = Entity::Create("UI Root");
    root.Add<widgets::Root>().SetDesignHeight(720);
    auto& view = Entity::Create("Camera", &root).Add<engine::Camera>();
    view.Orthographic = true;
    view.OrthographicSize = 1;
    view.Near = -1;
    view.GetEntity().Add<widgets::WidgetCamera>();
    Entity& area = Entity::Create("Area", &root);
    blocker.maskArea = area.Add<widgets::ColorBox>();
    const Point2D centre = CentreOf(button);
    // Turns a point measured from the top left with y down into one measured from the centre with
    // y up: (640, 360) becomes (0, 0).
    area.SetLocalPosition({centre.x - 640, 360 - centre.y, 0});
    blocker.SetEnabled(true);
    tap();
    EXPECT_EQ(clicks, 1);
    // An x of 2000 is far beyond the half width of 640, so the widget no longer covers the button.
    // The frames that follow let the move take effect before the tap.
    area.SetLocalPosition({2000, 0, 0});
    RunFrames();
    tap();
    EXPECT_EQ(clicks, 2);
}

TEST_F(Helpers, TheMusicPausesForAVoiceMessage) {
    StartLua();
    app::MusicMgr::Instance().PlayBackgroundMusic("music_zhucheng");
    RunFrames(6);
    const auto& music = *Entity::Find("MusicMgrInstance")->GetAll<engine::SoundSource>().front();
    // The steps build on one another, beginning with music that plays. After the last one the
    // music is still silent, although the message was stopped in the same chunk; it returns within
    // the next two frames.
    const std::pair<const char*, bool> steps[] = {{"", true},
                                                  {"UIUtils.StartRecordMedia('1')", false},
                                                  {"UIUtils.StopRecordMedia(false)", true},
                                                  {"UIUtils.PlayChatMedia('a') UIUtils.stopPlayVoice()", false}};
    for (const auto& [step, plays] : steps) {
        Lua(step);
        EXPECT_EQ(music.IsPlaying(), plays) << step;
    }
    RunFrames(2);
    EXPECT_TRUE(music.IsPlaying()) << "the message is over";
}

TEST_F(Helpers, ABlurredStillStandsInForTheScene) {
    // The test's own camera clears only depth and draws second, so what the main camera has drawn
    // stays visible.
    camera->Clear = engine::CameraClear::Depth;
    camera->Order = 1;
    auto& view = Entity::Create("Main").Add<engine::Camera>();
    view.GetEntity().SetTag("Main");
    view.Background = {1, 0, 0, 1};
    SceneCameras::EnableBlur(true);
    auto& blur = *view.GetEntity().Get<BlurBackground>();
    blur.Capture();
    EXPECT_EQ(blur.texBlur->Width(), 320);

    // The still was captured while the background was red. The frame must stay red although the
    // scene is now blue, until the blur is turned off. The still's width of 320 is a quarter of
    // the screen's 1280.
    view.Background = {0, 0, 1, 1};
    EXPECT_THAT(ColorAt(Frame(), {640, 360}), IsColor(kRed));
    SceneCameras::EnableBlur(false);
    EXPECT_THAT(ColorAt(Frame(), {640, 360}), IsColor(kBlue));
}

}  // namespace
}  // namespace tarvex::test
