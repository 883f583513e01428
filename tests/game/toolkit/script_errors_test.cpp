/*
 * Runs a table of faulty scripts one after another on one stage and checks that each failure stays
 * local. For each case a script named "faulty" is loaded, time passes, and the same touches are
 * made near the top left corner. Then the square and the counting task must still work, the case's
 * own condition must hold, and the log must have at most one line about it. Since all cases share
 * the Lua state, the stage and the log, each is cleared away before the next.
 */
#include "app/lua/tarvex_lua_engine.h"
#include "forms_fixture.h"
#include "game/toolkit/forms/form_manager.h"
#include "game/toolkit/lists/lua_lists.h"
#include "ui/core/editor/elements.h"

namespace tarvex::test {
namespace {

using namespace ui;
using testing::ElementsAre;
using testing::HasSubstr;

/// Beside each script that fails there is a green square that can be tapped, and a task that runs in each frame.
class ScriptErrors : public FormsTest {
protected:
    // Lua has to be started first, as the helpers below are defined in it. The square spans 1180
    // to 1280 and 620 to 720, far from the corner where the cases put their nodes, so they neither
    // cover it nor take its touches.
    ScriptErrors() {
        StartLua();
        square->SetLocation(1180, 620);
        square->setSize(100, 100);
        square->Layout()->SetStyle(SkinStyle::COLOR);
        square->Layout()->SetColor(0x00FF00FF);
        square->OnTouchClick.Add([this](const auto&) { ++taps; });
        UIStage::Instance().GetUILayer()->AddChild(square);
        // These helpers are globals because the cases are loaded later as separate chunks. `Cells`
        // looks up `Fail` only when a cell is filled, so it calls the one of the current case.
        // `Names` lists visible cells only, each followed by a space, which is why the expected
        // strings end in one.
        Lua(R"(
            ticks = 0
            function Box(width, height)
                local box = CommonUI.Editor.UI.UECanvas()
                box:setSize(width, height)
                return box
            end
            function Pane()
                local pane = CommonUI.Editor.UI.UEScrollPan()
                pane:setSize(100, 200)
                pane.BorderSize = 0
                VxUI.UIStage.Instance:UILayerAddChild(pane)
                return pane
            end
            -- Cells named after their item; the one called "bad" cannot be filled.
            function Cells()
                return {
                    CreateItem = function() return Box(100, 50) end,
                    ParseData = function(self, node, entry)
                        node.Name = entry.value
                        if entry.value == 'bad' then Fail() end
                    end,
                }
            end
            function Names(pane)
                local names = ''
                for _, node in Native.Items(pane:GetmContainer():GetChildren()) do
                    if node.Visible then names = names .. node.Name .. ' ' end
                end
                return names
            end)");
        // With zero for both numbers the task runs in each frame without end, so `ticks` grows by
        // one per frame.
        Lua("Scheduler.Instance:scheduleLua(function() ticks = ticks + 1 end, 0, 0)");
    }

    /// Without the lines that only count, and what the loader says of a missing layout.
    std::vector<std::string> Errors() {
        // Filters a copy, so the full log is still there to be printed when a check fails. A
        // script that fails in each frame would otherwise leave more than the one line that a case
        // allows.
        std::vector<std::string> errors = log.Errors();
        std::erase_if(
            errors, [](const auto& line) { return line.ends_with(" times)") || line.starts_with("Load xml failed"); });
        return errors;
    }

    Ref<UECanvas> square = MakeRef<UECanvas>();
    int taps = 0;
};

TEST_F(ScriptErrors, CostOnlyTheThingThatFailed) {
    // In the list of 40 items the pane is 200 high and shows 4 rows, so rows are 50 high. Index
    // 27, counted from 0, is item 28; rows 28 to 31 come into view, and 30 is "bad", which leaves
    // '28 29 31 '. In the list made anew, the first refresh only fills the pane; the node counts
    // of the next two must match, or old cells are being kept alive.
    const struct {
        // Also becomes the message of the error. It is pasted between single quotes in Lua, so it
        // must not contain one.
        const char* what;
        // What the condition below needs must be left in globals, since that is evaluated in a
        // chunk of its own, where locals of this script cannot be seen.
        const char* script;
        /// Holds when only that thing is missing or closed.
        const char* remains;
        /// What the one line in the log tells. Empty if there is none.
        const char* error = "faulty:[0-9]+:";
    } cases[] = {
        {"a click handler", R"(
            box, clicks, holds = Box(100, 100), 0, 0
            box.OnTouchClick:Add(Fail)
            box.OnTouchClick:Add(function() clicks = clicks + 1 end)
            box.LongTouchTime = 0.2
            box.OnLongTouch:Add(function() holds = holds + 1 end)
            VxUI.UIStage.Instance:UILayerAddChild(box))",
         "clicks == 2 and holds == 1"},
        {"a button whose face passes touches up", R"(
            button, clicks = CommonUI.Editor.UI.UETextButton(), 0
            button:setSize(100, 100)
            button:GetBaseButton().PopUp = true
            button.OnTouchClick:Add(function() clicks = clicks + 1 Fail() end)
            VxUI.UIStage.Instance:UILayerAddChild(button))",
         "clicks == 2"},
        {"the animation of a gauge on a box", R"(
            box, action = Box(100, 100), CommonUI.Action.ProgressAction()
            action.Duration = 1
            box:AddAction(action)
            VxUI.UIStage.Instance:UILayerAddChild(box))",
         "box.Visible and not box:HasAction('ProgressAction')", "ProgressAction.*only on a gauge"},
        {"a gauge without a text", R"(
            gauge, action = CommonUI.Editor.UI.UEGauge(), CommonUI.Action.ProgressAction()
            action.Duration, action.TargetPercent = 1, 0.5
            gauge:AddAction(action)
            VxUI.UIStage.Instance:UILayerAddChild(gauge))",
         "gauge.Percent == 0.5", ""},
        {"a handler in each frame", "Scheduler.Instance.eventUpdate:Add(Fail)", "true"},
        {"a scheduled task", "Scheduler.Instance:scheduleLua(Fail, 0, 0)", "true"},
        {"a timer", "timer = Timers.Every(0, Fail)", "true"},
        {"a wait of a routine", "Routines.Start(function() Routines.Wait('x') end)", "true"},
        {"a cell of a grid", R"(
            box, grid = Box(400, 100), VxUIGridLua()
            VxUI.UIStage.Instance:UILayerAddChild(box)
            grid:InitGridLua(Cells(), {'a', 'bad', 'c'}, box))",
         "grid:GetNodeAt(0).Visible and not grid:GetNodeAt(1).Visible and grid:GetNodeAt(2).Visible"},
        {"a cell that a list comes to rest on", R"(
            pane, grid = Pane(), VxUIVScrollGridLua()
            local items = {}
            for i = 1, 40 do items[i] = i == 30 and 'bad' or i end
            grid.VisibleItemNum = 4
            grid:InitGridLua(Cells(), items, pane)
            pane:ShowAt(0, 27, true))",
         "Names(pane) == '28 29 31 ' and pane.EnableChildren"},
        {"a list that is made anew at each refresh", R"(
            pane = Pane()
            function refresh()
                local grid = VxUIVScrollGridLua()
                grid.VisibleItemNum = 4
                grid:InitGridLua(Cells(), {1, 2, 3}, pane)
                collectgarbage()
                return CommonUI.Node.DisplayNode.GetDisplayNodeReferenceCount()
            end
            refresh()
            before, after = refresh(), refresh())",
         "after == before", ""},
        {"a list that takes a table for native data", R"(
            pane = Pane()
            VxUIVScrollGridLua():InitGrid(Cells(), {'a'}, pane))",
         "Names(pane) == ''", ":[0-9]+: .*InitGridLua a table"},
        {"a picture in a text", R"(
            text = CommonUI.Editor.UI.UETextBoxHtml()
            text:SetHtmlText('<f>Ask<i image="/none.png">#</i> him</f>'))",
         "text.RichTextLayer:GetText():ToString() == 'Ask# him'", ":[0-9]+: Resource Read Error.*none"},
        {"an icon for an item that is not there", "icon = VxUIIcon88() icon:SetItem(nil)", "not icon.IsDispose",
         "faulty:[0-9]+: The Item is Not exits"},
        {"a form that has nothing to show", "form = VxUIFormBase() form:Show() form:Close()", "form.IsDispose",
         "faulty:[0-9]+: not initialized"},
        {"the answer to a question",
         "ComfirmPopSpecial.PopupLua('Buy', 'Buy it?', Fail) ComfirmPopSpecial.OnSelfKeyUp(32)",
         "not ComfirmPopSpecial.isSelfOpening()"},
        {"a dialog that the tutorial cannot point at", R"(
            GuideUtil = {}
            dialog = ComfirmPopSpecial.PopupLuaCustom4Guide('Buy', 'Buy it?', 'Yes', 'No', Fail, true, '')
            dialog:Close())",
         "dialog.IsDispose", "guide_comfirmpop"},
        {"the closing of a popup", R"(
            form = VxUIFormBase()
            form.layer = 1
            form.eventClose = Fail
            form:LoadFromFile('/ui_edit/xml/tarvex/gallery/note.gui.xml', true)
            form:Show()
            form:Close())",
         "form.IsDispose"},
        {"a form without its layout", R"(
            form = VxUIFormBase()
            form.layer = 1
            form:SetLuaListener({Init = function() form:LoadFromFile('/missing.gui.xml', true) end})
            form:Show())",
         "form.IsDispose"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        taps = 0;
        log.Clear();
        // `Fail` is defined anew for each case, in front of the case's script and in the same
        // chunk, so its errors begin with "faulty:" and a line number. Braces in the script are
        // harmless, as it is an argument and not the format string.
        PutScript("faulty", fmt::format("function Fail() error('{}') end {}", c.what, c.script));
        // `require` runs a module only once, so the entry from the case before has to be dropped
        // first.
        Lua("package.loaded.faulty = nil require 'faulty'");
        // Longer than the one second that the gauges' actions take, and time for a scrolled list
        // to come to rest.
        RunSeconds(2);
        Tap(Point2D(50, 50));
        // Held for a second, well over the `LongTouchTime` of 0.2, so it counts as one long touch.
        // Its release is a click too, and with the tap before it that makes the 2 clicks and 1
        // hold that the first case expects.
        Press({50, 50});
        RunSeconds(1);
        Release();
        const auto ticks = Lua("return ticks").Integer();
        RunFrames(3);

        // Exactly three more: a task list that was cut short by the error would give fewer.
        EXPECT_EQ(Lua("return ticks").Integer(), ticks + 3);
        Tap(square);
        EXPECT_EQ(taps, 1);
        // The middle of the square: 1180 + 50 and 620 + 50. It shows that drawing goes on as well.
        EXPECT_THAT(ColorAt(Frame(), {1230, 670}), IsColor(kGreen));
        EXPECT_TRUE(Lua(std::string("return ") + c.remains).Boolean());
        // An empty pattern stands for a case that must log nothing. The match below then has no
        // lines to look at and passes.
        EXPECT_EQ(Errors().size(), *c.error ? 1u : 0u) << log.Text();
        EXPECT_THAT(Errors(), testing::Each(testing::ContainsRegex(c.error)));

        // Must come before the next case replaces `Fail`, because the scheduler and the event find
        // their entry by that function. `timer` is nil until the timer case has run, hence the 0.
        Lua("Scheduler.Instance:unschedule(Fail) Scheduler.Instance.eventUpdate:Remove(Fail) Timers.Cancel(timer or "
            "0)");
        VxUIFormManager::Instance().Dispose(true);
        for (const auto& node : UIStage::Instance().GetUILayer()->GetChildren()) {
            // The square stays, as it is the same witness for all cases.
            if (node != square) node->RemoveFromParent(true);
        }
    }
    log.Clear();
}

}  // namespace
}  // namespace tarvex::test
