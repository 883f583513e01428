/*
 * Checks the widget extensions from the outside: JSON templates build entity trees, taps, pointer
 * events and Lua snippets act on them, and the results are read from callbacks, components and
 * rendered pixels. Callback texts collect in heard in the order they arrive, so those lists also
 * fix the order of reports. Tests that provoke errors compare the log with the exact messages and
 * then clear it. The tooltip tests ship their own panel prefab first, because panels are loaded by
 * resource name, and use a larger screen to check placement near its edges.
 */
#include "extension_fixture.h"
#include "platform/engine/time.h"
#include "platform/lua/lua_state.h"
#include "ui/widgets/input.h"
#include "ui/widgets/lists.h"
#include "ui/widgets/tooltip.h"

namespace tarvex::ui {
namespace {

using enum engine::PointerEvent::Kind;

class Extensions : public ExtensionTest {
protected:
    // This is the shared instance, so a switch set on it affects controls that were created
    // earlier too.
    WgtExtraMan& manager = WgtExtraMan::Instance();
};

TEST_F(Extensions, ReportEachCallbackAndGateAllButTooltips) {
    auto& part = *Add(R"({"components": [{"type": "WgtExtraSubWidget"}], "children": [{"components": [
        {"type": "Widgets.Sprite", "Sheet": "skin", "SpriteName": "green"}, {"type": "Widgets.HitArea"},
        {"type": "WgtExtraButton", "sprBackground": "Ok", "disableAtlas": "skin", "disableSpriteName": "red"}],
        "name": "Ok"}]})")
                      .Get<WgtExtraSubWidget>();
    // The prefix "O" is enough to find the child named "Ok".
    auto& button = *part.getChildControl<WgtExtraButton>("O", MatchPattern::Prefix);
    // The manager hears of an event before the button's own handler runs, which is why "click buy"
    // precedes "bought". The suffix comes from the attribute's user data and is left out when a
    // handler has no attribute.
    manager.callbackAttributeCallbacks.Add([&](auto*, const std::string& event, const auto& attribute) {
        heard.push_back(event + (attribute ? " " + attribute->UserData.Text() : ""));
    });
    button.clickCallbacks.Add(Attributed<>{[&](auto*) { heard.push_back("bought"); }, {"buy"}});
    button.tooltipCallbacks.Add([](auto*, bool) {});
    Tap({0, 0});
    // While the manager is off, the click is swallowed but the tooltip still gets through.
    manager.isEnable = false;
    button.Click();
    button.OnTooltip(true);
    // Switched back on before the next tap, so that its silence can only come from the disabled
    // part.
    manager.isEnable = true;
    part.SetEnable(false);
    // Disabling twice guards the remembered sprite. If the second call stored the current red one
    // as normal, enabling would bring back red instead of green.
    part.SetEnable(false);
    Tap({0, 0});
    EXPECT_THAT(heard, ElementsAre("click buy", "bought", "tooltip"));
    EXPECT_THAT(PixelAt(0, 0), IsColor(kRed));
    part.SetEnable(true);
    EXPECT_THAT(PixelAt(0, 0), IsColor(kGreen));

    // The entity exists but carries no label, so the lookup returns null and logs an error.
    EXPECT_FALSE(part.getChildControl<widgets::Label>("Ok", MatchPattern::Path));
    EXPECT_THAT(log.Errors(), ElementsAre("Can't find \"Ok\" as Label."));
    log.Clear();
}

TEST_F(Extensions, BringBackTheMeantPartsOfAnIconWhenAnAncestorIsShown) {
    Entity& top = Add(R"({"components": [{"type": "WgtExtraWidget"}], "children": [
        {"name": "Item", "scale": [2, 2, 2], "components": [{"type": "WgtExtraIconButton"}], "children": [
            {"name": "Icon", "components": [{"type": "Widgets.Sprite"}]},
            {"name": "FrameAnim", "components": [{"type": "Widgets.Sprite"}, {"type": "Widgets.Flipbook"}]},
            {"name": "CountPoint", "children": [{"name": "Count", "components": [{"type": "Widgets.Label"}]}]}]},
        {"name": "Head", "components": [{"type": "WgtExtraIconButton2", "overLayers": [{"spr": "Dead", "isVisible": false}]}],
         "children": [{"name": "Dead", "components": [{"type": "Widgets.Sprite"}]}]}]})");
    lua::LuaState lua;
    lua.BindClasses();
    lua.DoString(R"(item = Engine.Entity.Find("Item"):Get("WgtExtraIconButton")
        item:setCount(7); item:showText(true); item:showFrame(true, nil, "glow", 12); item:setIcon(nil, "red"))");
    EXPECT_EQ(Entity::Find("Count")->Get<widgets::Label>()->Text, "7");
    // The item is scaled by 2, so the count's holder is scaled by 1 / 2 to keep the text at its
    // normal size.
    EXPECT_THAT(Entity::Find("CountPoint")->LocalScale(), IsNear(0.5f, 0.5f, 0.5f));
    EXPECT_EQ(Entity::Find("FrameAnim")->Get<widgets::Sprite>()->SpriteName, "glow001");

    // Turns the icon on behind the button's back. Hiding and showing the ancestor must restore
    // what each button was told: the icon and "Dead" off, the count on. Find passes over inactive
    // entities, so a null result means hidden.
    top.FindDescendant("Icon")->SetActive(true);
    top.Get<WgtExtraWidget>()->SetVisible(false);
    top.Get<WgtExtraWidget>()->SetVisible(true);
    RunFrames();
    EXPECT_FALSE(Entity::Find("Icon") || Entity::Find("Dead"));
    EXPECT_TRUE(Entity::Find("Count"));
    // There is one overlay layer, so -1 and 1 are out of range and must be ignored; only 0 shows
    // "Dead".
    for (const int index : {-1, 1, 0}) top.GetInTree<WgtExtraIconButton2>()->showOverlayer(index, true);
    EXPECT_TRUE(Entity::Find("Dead"));
}

TEST_F(Extensions, TakeTheirPartsAndEmptyLayersFromATemplate) {
    // The input has a field of its own called "type", so its component class is given under
    // "class" instead.
    const Entity& top = Add(R"({"components": [{"type": "Widgets.Sprite"},
        {"type": "WgtExtraIconButton", "sprOver": ""}, {"class": "WgtExtraInput", "type": "NumberPad"},
        {"type": "WgtExtraIconButton2", "overLayers": [null, {"spr": ""}], "txtLayers": [null]}]})");
    EXPECT_TRUE(top.Get<WgtExtraIconButton>()->sprOver);
    EXPECT_EQ(top.Get<WgtExtraInput>()->type, WgtExtraInput::KeyboardType::NumberPad);
    auto& head = *top.Get<WgtExtraIconButton2>();
    head.showTextlayer(0, true);
    // Layer 0 is null, so hiding it changes nothing. Layer 1 uses the sprite on this very entity,
    // so hiding it deactivates the entity itself.
    for (const int layer : {0, 1}) {
        head.showOverlayer(layer, false);
        EXPECT_EQ(top.ActiveSelf(), layer == 0);
    }
}

TEST_F(Extensions, ReportToScriptsAndLetGoOfThemWhenDestroyed) {
    Entity& entity = Add(R"({"children": [{"name": "Holder", "components": [{"type": "WgtExtraPopupList"},
        {"type": "WgtExtraInput"}, {"type": "WgtExtraHyperText"}]}]})");
    lua::LuaState lua;
    lua.BindClasses();
    // Builds a reference cycle across both languages: the controls hold the closure, the closure
    // holds parts, and parts holds the controls. Since parts is local to the chunk, only the
    // callbacks and user data keep it alive afterwards.
    lua.DoString(R"(WgtExtraMan.Instance.callbackAttributeCallbacks = function(_, event) reported = event end
        local holder = Engine.Entity.Find("Holder")
        local parts = {holder:Get("WgtExtraPopupList"), holder:Get("WgtExtraInput"), holder:Get("WgtExtraHyperText")}
        local function holdsThemAll() return parts end
        parts[1].clickCallbacks, parts[1].selectionChangeCallbacks, parts[1].UserData = holdsThemAll, holdsThemAll, parts
        parts[2].submitCallbacks, parts[2].onSubmit, parts[2].validator = holdsThemAll, holdsThemAll, holdsThemAll
        parts[3].linkClickedCallbacks = holdsThemAll
        parts[1]:OnClick())");
    EXPECT_EQ(lua.Get("reported").Text(), "click");

    const Weak<WgtExtraControl> control = RefTo(entity.GetInTree<WgtExtraControl>());
    entity.DestroyNow();
    RunFrames();
    // Queued script references must be released before collecting, otherwise the closure still
    // counts as reachable and keeps the controls alive.
    lua.ReleaseQueued();
    lua.DoString("collectgarbage()");
    EXPECT_FALSE(control.Lock());
}

TEST_F(Extensions, StripLanguageMarkersFromAnOpenedList) {
    auto& list = AddWith<WgtExtraPopupList>(R"json({"type": "Widgets.Label", "Height": 20}, {"type": "Widgets.HitArea"},
        {"type": "Widgets.PopupList", "Items": ["_(\"a@_b@nc\\d\")", "_(\")", "_('x')"]}, {"type": "WgtExtraPopupList"})json");
    list.selectionChangeCallbacks.Add([&](auto*, const std::string& item) { heard.push_back(item); });
    Tap({0, 0});
    for (auto* label : Entity::Find("Drop-down List")->GetAllInTree<widgets::Label>()) heard.push_back(label->Text);
    // Lands on the third item. The callback passes on the raw item text with its marker, not the
    // stripped text in the label.
    Tap({0, -90});
    // In the first item @_ becomes a space, @n a line break and the backslash is dropped. The
    // second has no closing quote of its own, so it stays as written.
    EXPECT_THAT(heard, ElementsAre("a b\ncd", "_(\")", "x", "_('x')"));
}

TEST_F(Extensions, MoveAScrollBarWhileItsButtonIsHeld) {
    // Only btn_up has a collider, so the press at the origin can reach no other button.
    auto& control =
        *Add(R"({"components": [{"type": "Widgets.ScrollBar", "Value": 0.5}, {"type": "WgtExtraScrollBarControl"}],
        "children": [{"name": "btn_down", "components": [{"type": "WgtExtraButton"}]},
            {"name": "btn_up", "components": [{"type": "WgtExtraButton"}, {"type": "Engine.BoxCollider", "Size": [9, 9, 1]}]}]})")
             .Get<WgtExtraControl>();
    float value = 0;
    control.valueChangeCallbacks.Add([&](auto*, float changed) { value = changed; });
    Point(Down, {0, 0});
    // One frame worth ten fixed steps moves the value from 0.5 to 0.3, or 0.02 per fixed step, so
    // the speed doesn't depend on the frame rate.
    loop.Step(10 * engine::Time::FixedDelta());
    EXPECT_NEAR(value, 0.3f, 1e-4f);

    auto& bar = *control.GetEntity().Get<widgets::ScrollBar>();
    // A fully transparent bar hides its buttons as well, and they return with its alpha.
    bar.SetAlpha(0);
    RunFrames(2);
    EXPECT_FALSE(Entity::Find("btn_up"));
    bar.SetAlpha(1);
    RunFrames(2);
    EXPECT_TRUE(Entity::Find("btn_up"));
}

TEST_F(Extensions, LayCellsOutByColumnAndReplaceThem) {
    auto& grid = *Add(R"({"children": [{"name": "cell"}, {"components": [{"type": "WgtExtraHyperList", "cell": "cell",
        "fillDirection": "VERTICAL", "rowCount": 2, "columnCount": 3, "cellWidth": 10, "cellHeight": 20}]}]})")
                      .GetInTree<WgtExtraHyperList>();
    grid.createCells();
    RunFrames();
    // Two rows by three columns leave six cells; cells from an earlier call must not pile up
    // beside them.
    EXPECT_EQ(grid.GetEntity().ChildCount(), 6);
    // Cells are numbered from 0 down each column. With two rows, cell 3 is in column 3 / 2 = 1 and
    // row 3 % 2 = 1, hence x 10 and y -20. Filling by row would put it at x 0.
    EXPECT_THAT(Entity::Find("cell_3")->LocalPosition(), IsNear(10, -20, 0));
}

TEST_F(Extensions, CarryAPictureAndReportADropElsewhere) {
    Entity& slot = Add(R"({"components": [{"type": "Widgets.Sprite", "Sheet": "skin"}, {"type": "Widgets.HitArea"}]})");
    auto& cursor = AddWith<WgtExtraCursor>(R"({"type": "Widgets.Sprite"}, {"type": "WgtExtraCursor", "sprIcon": ""})");
    // Only the release at 80 reports a drop. A release 20 away from the press is too near, and a
    // cancelled drag reports nothing, though the picture disappears in all three cases.
    for (const auto& [end, how] : {std::pair(Vec2(20, 0), Up), {Vec2(80, 0), Up}, {Vec2(80, 0), Cancel}}) {
        Point(Down, {0, 0});
        cursor.setup(slot.Get<widgets::Sprite>()->Sheet, "red", "sword", true,
                     [&](const Value& data) { heard.push_back(data.Text()); });
        Point(Move, end);
        EXPECT_THAT(PixelAt(static_cast<int>(end.x), 0), IsColor(kRed));
        Point(how, end);
        RunFrames(2);
        EXPECT_EQ(PixelAt(static_cast<int>(end.x), 0), kBlack);
    }
    EXPECT_THAT(heard, ElementsAre("sword"));
}

class Tooltips : public ExtensionTest {
protected:
    Tooltips() : ExtensionTest(1280, 720) {
        // The panel is anchored at the bottom left, so board positions in these tests count from
        // that corner. The null second board must be tolerated.
        Ship("Wgt/panel_tooltip.prefab", R"({"components": [
                {"type": "Widgets.Anchor", "Side": "BottomLeft"}, {"type": "WgtExtraCursor"},
                {"type": "WgtExtraTooltip", "cursor": "", "tooltipBoards": [
                    {"cmp": "Board", "labText": "Text", "sprBG": "Board"}, null]}],
            "children": [
                {"name": "spr_sender_frame_template", "active": false, "components": [{"type": "Widgets.Sprite"}]},
                {"name": "Board", "components": [{"type": "WgtExtraComponent"},
                    {"type": "Widgets.Sprite", "Sheet": "skin", "SpriteName": "blue", "Pivot": "TopLeft", "Width": 200}],
                 "children": [{"name": "Text", "components": [{"type": "Widgets.Label", "Depth": 1}]}]}]})");
    }
};

TEST_F(Tooltips, AreOnePanelUntilHiddenOrDestroyed) {
    using Panel = WgtExtraTooltip;
    const Handle<Panel> first = Panel::Show(true, true);
    // A shared panel already exists, so the name is not even looked up and the same panel comes
    // back.
    EXPECT_EQ(Panel::CreateShow(true, "ignored"), first.Get());
    // Passing false makes a separate panel, which leaves the shared one as it was.
    const Handle<Panel> extra = Panel::CreateShow(false, "panel_tooltip", true, "tips");
    EXPECT_TRUE(extra && Panel::Get() == first.Get());
    Panel::Hide(0.01f);
    // Hiding with a delay gives up the shared instance at once, while the panel itself lives on
    // until the delay has passed.
    EXPECT_TRUE(first && !Panel::IsInstance());
    WgtExtraMan::Instance().closeAllWidgetsByGroup("tips");
    RunFrames(2);
    EXPECT_FALSE(first || extra);
    // Destroying the entity directly must clear the shared instance too, or later calls would
    // return a dead panel.
    Panel::Show(true, true)->GetEntity().DestroyNow();
    EXPECT_FALSE(Panel::IsInstance());

    Ship("Wgt/plain.prefab", "{}");
    Ship("Wgt/broken.prefab", "{");
    for (const char* name : {"missing", "broken", "plain"}) EXPECT_FALSE(Panel::CreateShow(true, name));
    // Three names give four messages, because the broken file reports both its parse error and the
    // failed load.
    EXPECT_THAT(log.Errors(),
                ElementsAre("Can't load resource \"Wgt/missing\".", testing::HasSubstr("parse error"),
                            "Can't load resource \"Wgt/broken\".", "The template isn't \"WgtExtraWidget\"."));
    log.Clear();
}

TEST_F(Tooltips, StayOnTheScreenAndCloseOnALaterRelease) {
    WgtExtraTooltip& tooltip = *WgtExtraTooltip::Show(true, true);
    const Entity& board = tooltip.getTooltipBoard(0).cmp->GetEntity();
    const struct {
        Vec2 pointer;
        float requireWidth;
        Vec2 corner;
    } cases[] = {{{100, 600}, 0, {110, 675}}, {{700, 300}, 700, {580, 375}}, {{1000, 100}, 0, {790, 205}}};
    for (const auto& c : cases) {
        // Hover counts from the screen centre, while the cases count from the bottom left, so half
        // the screen size is subtracted.
        Hover(c.pointer - Vec2(640, 360));
        tooltip.show(true, false, 10, 5, 0, c.requireWidth);
        EXPECT_EQ(Vec2(board.LocalPosition()), c.corner);
    }
    EXPECT_EQ(BoundsOf(Frame(), kBlue), (engine::PixelRect{790, 105, 200, 100}));

    auto& sender = AddWith<WgtExtraIconButton2>(R"({"type": "WgtExtraIconButton2"})");
    tooltip.showFrameOfSender(true, &sender, 0, 0, 0.5f);
    // A release straight after showing must not close the board. The same tap 0.6 s later closes
    // it together with the sender's frame.
    Tap({0, 0});
    EXPECT_TRUE(board.IsActive());
    EXPECT_EQ(sender.GetEntity().GetInTree<widgets::Sprite>()->Width, 50);
    loop.Step(0.3f);
    loop.Step(0.3f);
    Tap({0, 0});
    EXPECT_FALSE(board.IsActive() || sender.GetEntity().GetInTree<widgets::Sprite>());

    tooltip.showAt(true, 1270, 10, 0);
    // A board 200 wide doesn't fit right of 1270, so it ends there instead: 1270 - 200 = 1070. Its
    // top is 10 + 100 = 110.
    EXPECT_EQ(Vec2(board.LocalPosition()), Vec2(1070, 110));
    engine::Input::Post(engine::SideButtonEvent{false});
    RunFrames();
    EXPECT_FALSE(board.IsActive());

    // The text holds a backslash and an n, not a real line break. It is still laid out as two
    // lines, and the height adds 20 around them.
    tooltip.setText("a\\nb", widgets::TextEffect::Outline, 0);
    EXPECT_EQ(tooltip.GetBGWidth(0), 194);
    EXPECT_NEAR(tooltip.GetBGHeight(0), 2 * tooltip.getTooltipBoard(0).labText->LineHeight() + 20, 1);
}

}  // namespace
}  // namespace tarvex::ui
