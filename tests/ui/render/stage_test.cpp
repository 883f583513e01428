// The stage and its host, the ways to resources, and the loading indicator.

#include "app/assets/loader_utils.h"
#include "core/io/packaged_only.h"
#include "platform/device/device.h"
#include "platform/engine/assets/resources.h"
#include "platform/engine/input/input_focus.h"
#include "support/screen/screen_test.h"
#include "ui/core/cell/cpj_resource.h"
#include "ui/core/components/ui_text_input.h"
#include "ui/core/graphics/image.h"
#include "ui/render/driver/default_ui_editor.h"
#include "ui/render/driver/kiln_driver.h"
#include "ui/render/stage/loading.h"
#include "ui/render/stage/scene_opening.h"
#include "ui/render/stage/screen_fit.h"
#include "ui/render/stage/tarvex_ui_editor.h"
#include "ui/render/stage/vx_ui_system.h"

namespace tarvex::ui {
namespace {

using testing::ElementsAre;

TEST(ScreenFit, CentresTheSurface) {
    // Centring halves what is left over: 1280 x 720 at 1.5 is 1920 wide, so 2400 leaves 240 on
    // each side, and unscaled in a width of 1000 it starts at -140. In the fourth case 600 / 300
    // gives scale 2, and the width stops at 800 units, or 1600 pixels. In the last, 700 / 400 is
    // 1.75 and 1000 / 1.75 is cut to 571 units, hence 1000 / 571.
    const struct {
        FittedSurface fit;
        Rectangle2D area;
        float scale;
    } cases[] = {
        {ScreenFit({1280, 720}, {2400, 1080}, "showAll"), {240, 0, 1920, 1080}, 1.5f},
        {ScreenFit({1280, 720}, {2560, 1600}, "showAll"), {0, 80, 2560, 1440}, 2},
        {ScreenFit({1280, 720}, {1000, 1000}, "none"), {-140, 140, 1280, 720}, 1},
        {ScreenFitRange({400, 300}, {800, 400}, {2400, 600}, 0, 0), {400, 0, 1600, 600}, 2},
        {ScreenFitRange({400, 300}, {800, 400}, {1000, 700}, 320, 160), {0, 0, 1000, 700}, 1000.0f / 571},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(c.fit.area, c.area) << c.fit.area.ToString();
        EXPECT_FLOAT_EQ(c.fit.scaleValue, c.scale);
    }
}

/// A quarter of the design size, with 160 units of margin on either side.
class Host : public test::ScreenTest {
protected:
    Host() : ScreenTest(400, 180) {}

    // Returns a node that writes its name and the kind of touch into heard. The handlers copy the
    // name but keep a pointer to the fixture.
    Ref<UICompment> Listening(const std::string& name, const Rectangle2D& area) {
        const auto node = MakeRef<UICompment>();
        node->SetLocation(area.x, area.y);
        node->setSize(area.width, area.height);
        node->OnTouchBegin.Add([=, this](const auto&) { heard.push_back(name + " begin"); });
        node->OnTouchEnd.Add([=, this](const auto&) { heard.push_back(name + " end"); });
        node->OnTouchClick.Add([=, this](const auto&) { heard.push_back(name + " click"); });
        return node;
    }

    UIStage& stage = UIStage::Instance();
    TarvexUIEditor& editor = TarvexUIEditor::Instance();
    KilnDriver& driver = KilnDriver::KilnInstance();
    std::vector<std::string> heard;
};

TEST_F(Host, KeepsTheDesignSizeOnAnyScreen) {
    // The scale is 180 / 720 = 0.25, so 400 pixels are 1600 units, 320 more than the design width,
    // split between both sides.
    EXPECT_EQ(stage.ScreenArea(), Rectangle2D(-160, 0, 1600, 720));
    window.Resize(1100, 580);
    // The new size is checked on a stage fetched anew from Instance, and the old reference is not
    // used again. The smaller ratio wins: 580 / 720 is about 0.81, 1100 / 1280 about 0.86.
    stage.Dispose();
    EXPECT_FLOAT_EQ(UIStage::Instance().StageScale(), 580.0f / 720);
    EXPECT_EQ(UIStage::SCREEN_WIDTH, 1280);
}

TEST_F(Host, TheTopLayerTakesATouchAndTheFilterWhatFallsThrough) {
    VxUISystem::AddToAlertLayer(Listening("alert", {0, 0, 100, 100}));
    VxUISystem::AddToUILayer(Listening("form", {0, 0, 200, 200}));
    stage.SetHUDFilter(Listening("filter", {}));
    Tap({50, 50});
    // Lies in the left margin, outside both nodes, so the filter gets the whole touch although its
    // own area is empty. It also hears the end of the first touch, which the alert had taken, and
    // hears it before the alert's click.
    Tap({-100, 500});
    EXPECT_THAT(heard, ElementsAre("alert begin", "alert end", "filter end", "alert click",  //
                                   "filter begin", "filter end", "filter click"));
}

TEST_F(Host, ATapPostedWithinOneFrameClicksAndADisabledUIHearsNothing) {
    VxUISystem::AddToHUDLayer(Listening("hud", {0, 0, 1280, 720}));
    for (const bool enabled : {false, true}) {
        VxUISystem::SetEnable(enabled);
        RunSeconds(1);  // No double tap.
        // Given in window pixels: the middle of 400 x 180, which is (640, 360) in design units.
        // Press and release arrive together and must still make a click.
        engine::Input::PostTap({200, 90});
        RunFrames(3);
    }
    EXPECT_THAT(heard, ElementsAre("hud begin", "hud end", "hud click"));
}

TEST_F(Host, TheSceneGetsThePressesThatTheInterfaceLeavesToIt) {
    const auto form = Listening("form", {0, 0, 100, 100});
    const auto opening = MakeRef<SceneOpening>();
    const auto picture = MakeRef<UICanvas>();
    const auto input = MakeRef<UITextInput>();
    picture->setSize(1280, 720);
    input->setSize(1280, 720);
    const Point2D onForm(50, 50), beside(500, 50);
    // The rows build on one another: each change acts on the stage that the rows before it left,
    // so their order matters. Under the wait indicator the press belongs to neither side.
    const struct {
        const char* what;
        std::function<void()> change;
        Point2D at;
        bool isOnScene, isOnInterface;
    } cases[] = {
        {"an empty stage", [] {}, onForm, true, false},
        {"a form", [&] { VxUISystem::AddToUILayer(form); }, onForm, false, true},
        {"a picture in front of it", [&] { VxUISystem::AddToAlertLayer(picture); }, onForm, false, true},
        {"the picture alone", [] {}, beside, true, false},
        {"a text input", [&] { picture->AddChild(input); }, beside, false, true},
        {"the picture without it", [&] { input->RemoveFromParent(true); }, beside, true, false},
        {"a picture that hands touches on", [&] { picture->SetPopUp(true); }, beside, false, true},
        {"beside them", [&] { picture->RemoveFromParent(true); }, beside, true, false},
        {"beside a modal one", [&] { form->SetTouchStopHere(true); }, beside, false, true},
        {"a hidden one", [&] { form->SetVisible(false); }, onForm, true, false},
        {"an opening in a form",
         [&] {
             // The form is still modal from an earlier row, and the opening stops touches as well,
             // yet the press must go to the scene.
             form->SetVisible(true);
             opening->SetTouchStopHere(true);
             VxUISystem::AddToAlertLayer(opening);
         },
         onForm, true, false},
        {"the wait indicator", [] { Loading::StartLoading(); }, onForm, false, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        RunSeconds(1);  // No double tap.
        c.change();
        Press(c.at);
        EXPECT_EQ(engine::InputFocus::IsOnScene(), c.isOnScene);
        EXPECT_EQ(engine::InputFocus::IsOnInterface(), c.isOnInterface);
        Release();
    }
    Loading::StopLoading({});
    RunSeconds(1);
    // The owner of a press is settled when it begins. Neither removing the opening nor moving onto
    // the form may change it before the release.
    Press(beside);
    opening->RemoveFromParent(true);
    MoveTo(onForm);
    EXPECT_TRUE(engine::InputFocus::IsOnScene()) << "until the release";
    Release();
    RunFrames();
    EXPECT_FALSE(engine::InputFocus::IsOnScene() || engine::InputFocus::IsOnInterface());
}

TEST_F(Host, AQueuedTaskRunsOnceInTheNextFrameEvenAfterOneThatFails) {
    KilnDriver::QueueTask([] { throw IOException("broken"); });
    KilnDriver::QueueTask([this] { heard.push_back("task"); });
    EXPECT_THAT(heard, testing::IsEmpty());
    // The second frame shows that the task is not run again.
    RunFrames(2);
    EXPECT_THAT(heard, ElementsAre("task"));
    EXPECT_THAT(log.Errors(), ElementsAre("UI task: broken"));
    log.Clear();
}

TEST_F(Host, PathsLeadToTheirStores) {
    const std::string packed = "/lang/main_cn.txt";
    const auto text = [&](const std::string& path) {
        // Turns a path without data into "none", so that the table can compare plain text. A
        // thrown exception still gets through.
        const std::optional<Bytes> data = driver.LoadData(path);
        return data ? std::string(AsText(*data)) : "none";
    };
    const std::string disk = folder.Write("disk.txt", "disk");
    File::WriteAllText(device::Device::LocalPath("/sdcard/test") + packed, "test");
    folder.Write("built_in/texts/hello.txt", "built in");
    engine::Resources::Instance().SetFolder(folder.Path("built_in"));

    const std::string content = text("mpq://" + packed);
    EXPECT_NE(content, "none");
    EXPECT_EQ(text(packed), content);
    KilnDriver::SetTestDataPath("/sdcard/test");
    const std::pair<std::string, std::string> cases[] = {
        {packed, "test"},
        {"mpq://" + packed, content},
        {"mpq://" + disk, "none"},
        {disk, "disk"},
        {"file:///sdcard/test" + packed, "test"},
        {"/../test" + packed, "none"},
        {"res://texts/hello.any", "built in"},
        {"//texts/hello.txt", "built in"},
        {"texts/hello", "none"},
    };
    for (const auto& [path, expected] : cases) EXPECT_EQ(text(path), expected) << path;
    EXPECT_TRUE(driver.ExistData("file://" + disk));
    EXPECT_FALSE(driver.ExistData("texts/hello.txt"));
    // Naming a missing file outright is an error, unlike a bare path that leads nowhere.
    EXPECT_THROW(driver.LoadData("file://" + disk + "x"), IOException);
    {
        // While this object lives, files outside the packages and the test folder read as absent.
        // The second path starts in the test folder but climbs out of it, so comparing the
        // beginning of the text would not be enough.
        const PackagedOnly packagedOnly;
        EXPECT_EQ(text("file:///sdcard/test" + packed), "test");
        for (const std::string& path : {disk, std::string("/sdcard/test/../../disk.txt")})
            EXPECT_EQ(text("file://" + path), "none") << path;
    }

    EXPECT_TRUE(driver.LoadAssetBundleImmediate(
        "mpq:///StreamingAssets/Android/res/tarvex/sound/common/ui_anniu.assetBundles"));
    EXPECT_EQ(DefaultUIEditor::RedirectImage("/ui_edit/res/tarvex/gallery/sheet.png"),
              "/ui_edit/res/tarvex/gallery/sheet.etc.g3z");
}

TEST_F(Host, ALayoutIsParsedOnceAndSharesItsImages) {
    const std::string path = "/ui_edit/xml/tarvex/gallery/note.gui.xml";
    const Ref<UICompment> first = editor.CreateFromFile(path);
    // The changed text is no layout. The second creation works because the parsed form is kept,
    // and the one after CleanXMLCache fails because it is read again.
    PutResource(path, "changed");
    const Ref<UICompment> second = editor.CreateFromFile(path);
    EXPECT_NE(first, second);
    EXPECT_EQ(second->Layout()->SourceImage(), app::LoaderUtils::LoadImage("/common/", "panel_dark"));

    editor.CleanXMLCache();
    EXPECT_FALSE(editor.CreateFromFile(path));
    log.Clear();
}

TEST_F(Host, ReleasingSparesStaticHeldAndExcludedResources) {
    for (const char* name : {"tarvex/common/a", "tarvex/held/a", "tarvex/asked/a", "tarvex/icons/hero/dia/a", "b"}) {
        editor.AddImage(name);
    }
    editor.XmlPathEmotion = "tarvex/gallery/banner.xml";
    const Ref<CPJResource> emoticons = editor.CpjEmotion();
    editor.HoldonRes("held");
    editor.HoldonRes("held");
    // Holds are counted: after two holds and one release the resource is still held.
    editor.UnHoldRes("held");
    editor.CleanStoryMap();
    EXPECT_EQ(editor.GetMapCount(true, false), 4);

    StartLua();
    // Lua is asked during the clean and may add names to keep.
    Lua("TarvexUIEditor.Instance.onCleanRes = function(keep) keep:Add('tarvex/asked/a') end");
    editor.CleanResourceMap(false, false);
    // Detached so that the full clean at the end runs without it.
    editor.onCleanRes = nullptr;
    log.Clear();
    editor.DumpDynamicMapInfo();
    editor.DumpStaticMapInfo();
    // One survives because it is held, one because Lua asked for it, and the common one because it
    // is static. The dynamic map is dumped first.
    EXPECT_THAT(log.Lines(), ElementsAre("tarvex/held/a", "tarvex/asked/a", "tarvex/common/a"));
    // The resource fetched before the clean has lost its atlas, while asking the editor again
    // gives one that has it.
    EXPECT_FALSE(emoticons->GetAtlas("sheet"));
    EXPECT_TRUE(editor.CpjEmotion()->GetAtlas("sheet"));

    // With both flags set, static and held resources go too, and the holds are forgotten.
    editor.CleanResourceMap(true, true);
    EXPECT_EQ(editor.GetMapCount(true, true), 0);
    EXPECT_TRUE(editor.mHoldonRes.empty());
}

TEST_F(Host, OverlappingWaitsShareOneOverlayThatSwallowsTouches) {
    VxUISystem::AddToUILayer(Listening("form", {0, 0, 1280, 720}));
    // A time of 0 sets no limit, so this wait lasts until it is stopped.
    const auto endless = Loading::StartLoading(0);
    const auto brief = Loading::StartLoading(0.2f, true);
    Tap({50, 50});
    EXPECT_EQ(stage.GetUIAlertLayer()->NumChildren(), 1);
    EXPECT_FALSE(VxUISystem::CanTouchPass());
    EXPECT_THAT(ColorAt(Frame(), {640, 360}), test::IsColor(0x241C18FF, 6)) << "not faded by the second start";

    RunSeconds(0.3f);
    // The reference turns null once its wait has timed out. The overlay stays, because the other
    // wait still runs.
    EXPECT_FALSE(brief);
    EXPECT_TRUE(Loading::IsRunning());
    endless->Stop();
    EXPECT_TRUE(VxUISystem::CanTouchPass());
    EXPECT_THAT(heard, testing::IsEmpty());
}

TEST_F(Host, StoppingAnEndedWaitStopsAllAndTheirTimeOuts) {
    StartLua();
    Lua("ended = VxUI.Loading.StartLoading(); ended:Stop(); VxUI.Loading.StartLoading(0.1, false)");
    RunFrames();
    // The wait passed in is over already, and stopping it ends the one started after it too.
    Lua("VxUI.Loading.StopLoading(ended)");
    EXPECT_FALSE(Loading::IsRunning());
    Lua("timedOut = VxUI.Loading.StartLoading(0.1); VxUI.Loading.StartLoading()");
    RunSeconds(0.3f);
    // The same holds for a wait that ended by its time limit: stopping it also ends the wait
    // without a limit.
    Lua("timedOut:Stop()");
    EXPECT_FALSE(Loading::IsRunning());
    // A negative time does not end the wait at once, and no limit left over from the stopped waits
    // may end it either.
    Loading::StartLoading(-1);
    RunSeconds(0.2f);
    EXPECT_TRUE(Loading::IsRunning());
}

TEST_F(Host, AChangeOfSceneTakesTheOverlayWithIt) {
    folder.Write("built_in/scenes/city.scene", "{}");
    engine::Resources::Instance().SetFolder(folder.Path("built_in"));
    Loading::StartLoading();
    loop.GetScene().Load("city");
    RunFrames(2);
    EXPECT_FALSE(Loading::IsRunning());
    EXPECT_EQ(stage.GetUIAlertLayer()->NumChildren(), 0);
}

}  // namespace
}  // namespace tarvex::ui
