/*
 * Drives the UI classes from Lua as a game script would and checks the result through assertions
 * in the script, globals read back, or painted output. The fixture binds the classes first and
 * then publishes the stage, the project and short names for the namespaces. Callbacks written in
 * Lua are called by C++ widgets, so these cases also cover how values, nil and tables cross
 * between the two.
 */
#include "camp_project.h"
#include "core/reflection/convert.h"
#include "platform/lua/lua_state.h"
#include "support/log_capture.h"
#include "ui/core/register.h"

namespace tarvex::ui {
namespace {

class UIScripts : public CampProjectTest {
protected:
    UIScripts() {
        RegisterUICoreTypes();
        lua.BindClasses();
        lua.Set("stage", stage);
        lua.Set("project", project);
        // These are globals on purpose: a local would end with this chunk and be unknown to the
        // scripts that the tests run later.
        lua.DoString("UI, Action, Gemo, Layout = CommonUI.UI, CommonUI.Action, CommonUI.Gemo, CommonUI.Layout");
    }

    lua::LuaState lua;
};

TEST_F(UIScripts, BuildAButtonThatMovesAndDisposesItselfWhenClicked) {
    lua.DoString(R"(
        local Anchor = CommonUI.Display.Anchor
        local button = UI.UITextButton()
        button:setSize(100, 40)
        button:SetButtonText("Go")
        button:SetButtonTextAnchor(Anchor.ANCHOR_RIGHT + Anchor.ANCHOR_BOTTOM)
        button:SetFontColor(0xD34141FF)
        button.Bounds.width = 300
        button.UserData = {distance = 50}
        button.OnTouchClick = function(sender)
            local move = Action.MoveAction()
            move.TargetX, move.Duration = sender.UserData.distance, 0.2
            move.TransitionsType = Action.Transitions.LINEAR
            move.ActionFinishCallBack = function(node) node:RemoveFromParent(true) end
            sender:AddAction(move)
        end
        stage:AddChild(button))");
    // The tap at 250 lies outside the width of 100 set first. It hits because Bounds is the
    // button's own rectangle, so writing 300 to its width takes effect.
    Tap(250, 5);
    // The text ends at 113 + 12 = 125, which puts the button at x 25, half of its way to 50. The
    // next paint ends the move, and its callback takes the button off the stage.
    EXPECT_EQ(Paint(), Lines{"\"Go\" D34141FF 113,28 12x12"});
    Paint();
    EXPECT_EQ(stage->NumChildren(), 0);
}

TEST_F(UIScripts, ReachGeometrySkinsAndPanes) {
    // The union spans 0 to 25, which becomes the box's width through SetImage. LocalToGlobal gives
    // nil while the box is not on the stage. Eight rows of 50 make the content height of 400, and
    // a Percent of 2 raises a Lua error.
    lua.DoString(R"(
        local rect = Gemo.Rectangle2D(10, 10):union(Gemo.Rectangle2D(20, 0, 5, 5))
        assert(rect.Right == 25 and rect:contains(1, 1, 2, 2) and not rect:Equals(nil))

        local box = UI.UIImageBox()
        assert(box:LocalToGlobal(Gemo.Point2D(1, 1)) == nil)
        box.Layout:InitFromSprite(Layout.UILayoutStyle.Style.SPRITE, project:GetSpriteMeta("flag"), 0)
        box:PlayAnimate("fade", 1, function(sender) finished = sender == box end)
        box:SetImage(nil, rect)
        box:TouchClick(nil)
        box.EditName = "box"

        local pane = UI.UIScrollPan()
        pane:setSize(100, 100)
        pane.BorderSize = 0
        pane:Initialize(50, 50, 8, 2)
        pane:AddChild(box)
        stage:AddChild(pane)
        assert(pane.ContentHeight == 400 and pane:GetUI("box").Width == 25)
        assert(not pcall(function() UI.UIGauge().Percent = 2 end)))");
    Paint();
    EXPECT_TRUE(lua.Get("finished").Boolean());
}

TEST_F(UIScripts, HearInWhichLineAMissingElementWasLookedFor) {
    const test::LogCapture log;
    lua.DoString("local page = UI.UICanvas() page.EditName = 'page'\npage:GetUI('btn_nope')", "records");
    EXPECT_EQ(log.Warnings(), (std::vector<std::string>{R"(records:2: "page" has no element "btn_nope")"}));
}

TEST_F(UIScripts, AskAboutImagesAndCellProjects) {
    const std::pair<const char*, const char*> answers[] = {
        {"project.Loader.DefaultWorldName", "camp"},
        {"project:GetSetImages('sheet'):getClipKey(2)", "万"},
        {"flag:getAnimateName(flag:getAnimateIndex('fade'))", "fade"},
        {"flag.Data:getPartX(0, 1, 1)", "-3.5"},
        {"flag:getFrameImageTransform(0, 2, 0)", "1"},
        {"flag:getFrameCD(0, 1, flag.CD_TYPE_ATK, 0).MedianX", "25"},
        {"flag:getFrameCD(0, 1, 9, 0)", "nil"},
        {"flag:getVisibleBounds(1).Width", "20.5"},
        {"CommonUI.Display.Image.GetImageReference() > 0", "true"},
        {"CommonUI.Cell.Game.CCD.CreateCDLine(0, 1, 2, 3, 4).Y2", "4"},
    };
    lua.DoString("flag = project:GetSpriteMeta('flag')");
    for (const auto& [question, answer] : answers) {
        // Passing through tostring lets numbers, booleans and nil be compared as text in one
        // table.
        lua.DoString(fmt::format("answer = tostring({})", question));
        EXPECT_EQ(lua.Get("answer").ToString(), answer) << question;
    }
}

TEST_F(UIScripts, SupplyTheCellsOfAGrid) {
    // The callback is set before Initialize because the cells are expected right after it. It
    // receives column, then row, while GetGridAt takes row, then column. Two rows of 50 fit into
    // 100, and column 1 returns nil, so two children remain. LocalToGlobal_S changes the point
    // itself, 4 + 50 = 54, and leaves it alone when it returns false.
    lua.DoString(R"(
        local pane = UI.UIScrollPan()
        pane:setSize(100, 100)
        pane.OnChildEnterBounds = function(column, row)
            if column == 1 then return nil end
            local label = UI.UILabel()
            label.Text = "row " .. row
            label.Text = nil
            return label
        end
        stage:AddChild(pane)
        pane:Initialize(50, 50, 8, 2)
        assert(pane:GetmContainer().NumChildren == 2 and pane:GetGridAt(1, 0).Text == "row 1")

        local point = Gemo.Point2D(3, 4)
        assert(pane:GetGridAt(1, 0):LocalToGlobal_S(point) and point.y == 54)
        assert(not UI.UILabel():LocalToGlobal_S(point) and point.y == 54))");
}

TEST_F(UIScripts, OfferKeysToASubWindowThatIsATable) {
    // OnKeyUp is found through the metatable, as for a class instance. Key 0 gives 0; 13 leaves
    // the window open and gives 2; 27 closes it and gives 3; the last 13 meets a closed window and
    // gives 1.
    const Value outcomes = lua.DoString(R"(
        local class = {OnKeyUp = function(self, key) self.uiOpen = key ~= 27 end}
        local window = setmetatable({uiOpen = true}, {__index = class})
        local outcomes = ""
        for _, key in ipairs({0, 13, 27, 13}) do outcomes = outcomes .. stage:checkSubWindowsKeyUpLua(window, key) end
        return outcomes)");
    EXPECT_EQ(outcomes.Text(), "0231");
}

}  // namespace
}  // namespace tarvex::ui
