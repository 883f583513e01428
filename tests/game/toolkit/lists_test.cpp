/*
 * Exercises the lists, grids, pools and small controls that fill a scroll pane. The items are
 * numbers, and an adapter names every cell after its item, so the names of the nodes in the pane
 * tell which items are shown and in what order. Tests fill a list through Init, act by touch or by
 * call, and compare those names, the selection or the events. Cells are 50 high and the pane 200,
 * so four rows fit, and the y of a tap divided by 50 gives the row it hits.
 */
#include <numeric>

#include <gmock/gmock.h>

#include "core/text/xml_document.h"
#include "forms_fixture.h"
#include "game/toolkit/controls/drop_manager.h"
#include "game/toolkit/controls/scroll_bars.h"
#include "game/toolkit/controls/text_displays.h"
#include "game/toolkit/lists/cell_pool.h"
#include "game/toolkit/lists/hero_page_list.h"
#include "game/toolkit/lists/recycling_grids.h"
#include "game/toolkit/lists/scroll_table.h"
#include "platform/lua/lua_state.h"
#include "ui/core/text/attributed_string_decoder.h"
#include "ui/render/stage/vx_ui_system.h"

namespace tarvex::ui {
namespace {

using testing::ElementsAre;
using Node = Ref<DisplayNode>;

// Counts from 0, so an item equals its index until the list is changed.
std::vector<int> Numbers(int count) {
    std::vector<int> numbers(count);
    std::iota(numbers.begin(), numbers.end(), 0);
    return numbers;
}

/// Cells of 100 x 50 that are named after their item, and grey while selected.
struct Cells : VxUICollectionAdapter<int> {
    Node CreateItem() override {
        const auto cell = MakeRef<UECanvas>();
        cell->setSize(100, 50);
        return cell;
    }
    // Has to set the name each time, since a recycling list gives the same node to one item after
    // another.
    void ParseData(const Node& item, const int& data, int) override { item->SetName(NumberText(data)); }
    void OnSelect(const Node& item, int) override { item->SetDisable(true); }
    void OnUnSelect(const Node& item, int) override { item->SetDisable(false); }
    // The node returned and the node that takes the click may differ; here they are the same.
    Node CreateMoreButton(Node& clickable) override {
        clickable = CreateItem();
        clickable->SetName("more");
        return clickable;
    }
};

class Lists : public test::FormsTest {
protected:
    // The pane is without a border so that its content starts at 0. Points such as (850, 25) lie
    // beyond 320 by 180: they are given in the stage's units, not in pixels of the frame.
    Lists() : FormsTest(320, 180) {
        pane->setSize(300, 200);
        pane->SetBorderSize(0);
        screen->AddChild(pane);
        VxUISystem::AddToUILayer(screen);
    }

    /// The names of the nodes in the pane, in reading order.
    std::string InPane() const {
        // The container's order says nothing about positions in a list that recycles its nodes, so
        // a copy is sorted by y and then by x. A blank follows each name, also the last, as the
        // expected texts show.
        std::vector<Node> nodes = pane->GetmContainer()->GetChildren();
        std::ranges::stable_sort(nodes, {}, [](const Node& node) { return std::pair(node->Y(), node->X()); });
        std::string names;
        for (const Node& node : nodes) names += node->Name() + " ";
        return names;
    }

    Ref<Cells> cells = MakeRef<Cells>();
    Ref<UECanvas> screen = MakeRef<UECanvas>();
    Ref<UEScrollPanEx> pane = MakeRef<UEScrollPanEx>();
};

// Touches slots 1, 3 and 3 again under each set of flags. By default the second touch on 3 takes
// the selection back and gives it again; a toggling grid leaves it empty; a multi-selecting one
// reports it again but holds 3 only once; one that isn't selectable just clicks.
TEST_F(Lists, TouchesSelectAsTheFlagsSay) {
    const struct {
        bool selectable, toggles, multi;
        const char* events;
        std::vector<int> selection;
    } cases[] = {{true, false, false, "+1 c1 -1 +3 c3 -3 +3 c3 ", {3}},
                 {true, true, false, "+1 c1 -1 +3 c3 -3 c3 ", {}},
                 {true, false, true, "+1 c1 +3 c3 +3 c3 ", {1, 3}},
                 {false, false, false, "c1 c3 c3 ", {}}};
    for (const auto& c : cases) {
        const auto grid = MakeRef<VxUIGrid<int>>();
        grid->IsSelectable = c.selectable;
        grid->IsToggleable = c.toggles;
        grid->IsMultiSelect = c.multi;
        grid->ItemPaddingX = 10;
        grid->ItemPaddingY = 6;
        std::string events;
        const auto note = [&](std::string mark) {
            return [&events, mark](const Node&, int item, int) { events += mark + NumberText(item) + " "; };
        };
        grid->OnItemSelect.Add(note("+"));
        grid->OnItemUnSelect.Add(note("-"));
        grid->OnItemClick.Add(note("c"));
        grid->Init(Numbers(8), cells, screen);
        // Item 7 sits in column 2 of row 1, as there are five columns. The padding also comes
        // before the first cell: 10 + 2 * 110 = 230 and 6 + 56 = 62.
        EXPECT_EQ(Point2D(grid->GetNodeAt(7)->X(), grid->GetNodeAt(7)->Y()), Point2D(230, 62));

        for (const int slot : {1, 3, 3}) Tap(grid->GetNodeAt(slot));
        EXPECT_EQ(events, c.events);
        EXPECT_EQ(grid->GetSelectedItems(), c.selection);
        // Empties the screen for the next case, whose grid uses the same one.
        grid->Clear();
    }
}

// Handlers change the list, and even dispose of the whole screen, in the middle of the touch that
// called them.
TEST_F(Lists, ACellMayRebuildItsListOrCloseItsScreen) {
    auto list = MakeRef<VxUIVScrollList<int>>();
    const Weak<VxUIVScrollList<int>> weak = list;
    // A strong reference here would make the list own itself through its handler, and it would
    // never go away.
    list->OnItemSelect.Add([weak](const Node&, int item, int) { weak.Lock()->Remove(item); });
    list->OnItemClick.Add([&](const Node&, int, int) { screen->RemoveFromParent(true); });
    // Gives up the test's only reference, so from here on the list lives only as long as its pane
    // needs it.
    std::exchange(list, {})->Init(Numbers(3), cells, pane);

    // This falls into the third row, item 2, which its own selection removes.
    Tap(Point2D(50, 125));
    EXPECT_EQ(InPane(), "0 1 ");
    Tap(Point2D(50, 25));
    EXPECT_TRUE(pane->IsDispose());
    EXPECT_TRUE(weak.expired());
}

// Ten nodes serve a hundred items, so the node in slot 3 shows items 3, 13, 23 and so on in turn.
// The selection must belong to the item and not to the node.
TEST_F(Lists, ARecyclingListKeepsItsRowsAndSelectionThroughJumps) {
    const auto list = MakeRef<VxUIVCoolScrollList<int>>();
    list->VisibleItemNum = 6;
    list->Init(Numbers(100), cells, pane);
    EXPECT_EQ(list->GetAllChildren().size(), 10u);
    EXPECT_EQ(pane->ContentHeight(), 100 * 50);

    // Item 23 isn't in view when it is selected. Its slot, 23 % 10 = 3, still shows item 3 and
    // must not turn grey.
    list->Select(23);
    EXPECT_THAT(list->GetSelectedItems(), ElementsAre(23));
    EXPECT_FALSE(list->GetNodeAt(3)->Disable()) << "that slot shows item 3";
    list->ShowAt(97);
    EXPECT_EQ(InPane(), "95 96 97 98 ");
    list->ShowAt(24);
    EXPECT_EQ(InPane(), "23 24 25 26 ");
    // Item 23 is back in view, and its node has to be grey again although it has shown other items
    // meanwhile.
    EXPECT_TRUE(list->GetNodeAt(3)->Disable());

    pane->ShowAt(0, 12, false);  // As a fast glide does.
    // Slot 3 now shows item 13, which isn't selected, so the grey must be taken off again. The tap
    // at 75 hits the second row, and 13 replaces 23 as the selection.
    EXPECT_EQ(InPane(), "12 13 14 15 ");
    EXPECT_FALSE(list->GetNodeAt(3)->Disable());
    Tap(Point2D(50, 75));
    EXPECT_THAT(list->GetSelectedItems(), ElementsAre(13));
}

// A wrong or missing holder gives a warning that names it, rather than a crash, so that the layout
// at fault can be found.
TEST_F(Lists, AListInAnythingButAPaneNamesIt) {
    const auto button = MakeRef<UETextButton>();
    button->SetEditName("btn_ok");
    MakeRef<VxUIVCoolScrollList<int>>()->Init(Numbers(5), cells, button);
    MakeRef<VxUIVScrollGrid<int>>()->Init(Numbers(5), cells, nullptr);
    EXPECT_THAT(log.Warnings(),
                ElementsAre(testing::EndsWith("It is UETextButton \"btn_ok\""), testing::EndsWith("It is missing")));
}

TEST_F(Lists, ARecyclingListTooSmallForItsPaneNamesIt) {
    pane->SetEditName("sp_friends");
    const auto grid = MakeRef<VxUIVCoolScrollGrid<int>>();
    grid->SetColumnNum(3);
    grid->VisibleItemNum = 2;
    grid->Init(Numbers(14), cells, pane);
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
    // Four rows of three make the 12 items of the message. With 14 items the small VisibleItemNum
    // goes unnoticed; with 50 there would be blank rows, and it is reported.
    grid->ResetData(Numbers(50));
    EXPECT_THAT(log.Errors(),
                ElementsAre("The list in \"sp_friends\" has blank rows: its VisibleItemNum is 2, but 12 items fit "
                            "into the view"));
    log.Clear();
}

TEST_F(Lists, MoreItemsTakeThePlaceOfTheMoreCell) {
    const auto grid = MakeRef<VxUIVPageGrid<int>>();
    grid->SetColumnNum(3);
    grid->HasMore = true;
    grid->OnMoreButtonClick.Add([&] { grid->AddRange({6, 7}); });
    grid->Init(Numbers(6), cells, pane);
    EXPECT_EQ(InPane(), "0 1 2 3 4 5 more ");
    // Six items fill two rows of three, so the extra cell begins the third row. It answers to the
    // press alone. The items added take its place, and it moves behind them.
    Press({50, 125});
    EXPECT_EQ(InPane(), "6 7 more ");
}

// Nodes come one at a time, frame by frame. Resetting halfway drops the old filling, which
// therefore never reports its end: finished counts only the second one.
TEST_F(Lists, AnAsynchronousGridMakesOneNodeAFrameAndStartsOverWhenReset) {
    const auto grid = MakeRef<VxUIAsyncScrollGrid<int>>();
    int finished = 0;
    grid->OnAllChildEnterBounds.Add([&] { ++finished; });
    grid->Init(Numbers(4), cells, pane);
    RunFrames();
    EXPECT_EQ(grid->GetAllChildren().size(), 2u);
    grid->ResetData({7, 8, 9});
    RunFrames(3);
    EXPECT_EQ(InPane(), "7 8 9 ");
    EXPECT_EQ(finished, 1);
    Tap(Point2D(50, 75));
    EXPECT_THAT(grid->GetSelectedItems(), ElementsAre(8));
}

// Three of seven cells are in view, so the first visible index runs from 0 to 4. Steps of three
// are cut off at both ends: 0, 3, 4, 1, 0. A button is hidden when there is nothing left on its
// side.
TEST_F(Lists, ButtonsMoveARowAndHideAtItsEnds) {
    const auto row = MakeRef<VxUIHScrollList<int>>();
    const Node left = MakeRef<DisplayNode>(), right = MakeRef<DisplayNode>();
    row->InitNav(left, right, 3, true);
    row->Init(Numbers(7), cells, pane);
    for (const auto& [button, begin] : {std::pair(right, 3), {right, 4}, {left, 1}, {left, 0}}) {
        // Raises the event directly, as the buttons aren't on the stage; the wait lets the
        // scrolling end.
        button->OnTouchClick(button);
        RunSeconds(1.2f);
        EXPECT_EQ(row->CurrBeginIndex(), begin);
        EXPECT_EQ(left->Visible(), begin > 0);
        EXPECT_EQ(right->Visible(), begin < 4);
    }
}

// Nine cells of 100 make a page, and the first stands at 800. Item 19 is the second on the third
// page and so at 700, while 17 belongs to the page before. With 12 items that page is gone, and
// the rightmost cell is item 9, the first of the second page.
TEST_F(Lists, PagesOfHeroesRunFromTheRight) {
    const auto pages = MakeRef<HeroPageList<int>>(screen, Numbers(20), cells, 9);
    int clicked = -1;
    pages->OnItemClick.Add([&](const Node&, int item) { clicked = item; });
    pages->Show();
    for (int i = 0; i < 3; ++i) pages->ShowLastPage();
    EXPECT_EQ(pages->GetDisplayNode(19)->X(), 700);
    EXPECT_FALSE(pages->GetDisplayNode(17));

    pages->Refresh(Numbers(12));
    EXPECT_EQ(pages->GetDisplayNode(3)->X(), 500);
    Tap(Point2D(850, 25));
    EXPECT_EQ(clicked, 9);
}

TEST_F(Lists, AScriptDrivesAGridWhateverItsComparisonSays) {
    StartLua();
    // The script sees each item as an entry with a key and a value. Compare goes through the
    // global order, which the test swaps later; the first version sorts by falling key and so
    // turns a, b, c around. The index given to a click is the place after sorting, which makes the
    // last row "a2".
    const Value fill = Lua(R"(return function(pane)
        local adapter = {}
        function adapter:CreateItem() local n = CommonUI.Editor.UI.UECanvas() n:setSize(100, 50) return n end
        function adapter:ParseData(node, entry) node.Name = entry.value end
        function adapter:Compare(a, b) return order(a.key, b.key) end
        order = function(a, b) return b - a end
        grid = VxUIVScrollGridLua()
        grid.IsSortable, grid.VisibleItemNum = true, 4
        grid.OnItemClick = function(node, entry, index) clicked = entry.value .. index end
        grid:InitGridLua(adapter, {'a', 'b', 'c'}, pane)
    end)");
    lua::AsFunction(fill)->Call({pane});
    Lua("grid:UpdateList() grid:UpateChildrenEvent()");
    EXPECT_EQ(InPane(), "c b a ");
    Tap(Point2D(50, 125));
    EXPECT_EQ(Lua("return clicked").Text(), "a2");

    // A comparison that gives no number throws, and the list keeps the order it had.
    EXPECT_THROW(Lua("order = function() return 'x' end grid:Update()"), Exception);
    EXPECT_EQ(InPane(), "c b a ");
    // This comparison claims that every item comes before every other, which no order satisfies.
    // Sorting must still end and lose nothing: 99 items and one selected make 100.
    EXPECT_EQ(Lua(R"(order = function() return -1 end
                     local many = {} for i = 1, 99 do many[i] = 'x' end
                     grid:ResetDataLua(many) grid:Select(50)
                     return #grid:GetAll() + #grid:GetSelectedItems())")
                  .Integer(),
              100);
    // Both a plain value and an entry are accepted where an item is meant. After x is removed, y
    // has index 0 and z index 1, since indexes start at 0 here, unlike in Lua tables.
    EXPECT_EQ(Lua(R"(grid.IsSortable = false
                     grid:ResetData({'x', 'y'})
                     grid:Add('z')
                     grid:Remove('x')
                     return grid:Get(1).value .. grid:GetIndex('y') .. grid:GetIndex(grid:Get(1)))")
                  .Text(),
              "z01");
    EXPECT_EQ(InPane(), "y z ");
    // The numbers come from a native list instead of a table, and the adapter has no ParseData.
    // Without 5, the 7 stands at index 1.
    EXPECT_EQ(Lua(R"(local function Node() local n = CommonUI.UI.UICanvas() n:setSize(9, 9) return n end
                     local numbers = VxUIGridLua()
                     numbers:InitGrid({CreateItem = Node}, StringUtils.ParseIntList('5,6,7'), Node())
                     numbers:Remove(5)
                     return numbers:GetIndex(7))")
                  .Integer(),
              1);
}

TEST_F(Lists, ANewListTakesThePaneAndTheOldOneLetsItsNodesGo) {
    // Hands back only a weak reference, so the pane alone decides how long the list lives.
    const auto fill = [&] {
        const auto list = MakeRef<VxUIVCoolScrollList<int>>();
        list->VisibleItemNum = 4;
        list->Init(Numbers(9), cells, pane);
        return Weak<VxUIVCoolScrollList<int>>(list);
    };
    const auto first = fill();
    const int nodes = DisplayNode::GetDisplayNodeReferenceCount();
    fill();
    // The second list has as many nodes as the first, so an equal count means that the first has
    // released all of its own.
    EXPECT_EQ(DisplayNode::GetDisplayNodeReferenceCount(), nodes);
    EXPECT_TRUE(first.expired());
    EXPECT_EQ(InPane(), "0 1 2 3 ");

    const auto other = MakeRef<UEScrollPanEx>();
    other->setSize(300, 200);
    other->SetBorderSize(0);
    screen->AddChild(other);
    const auto moved = MakeRef<VxUIVScrollList<int>>();
    // Having moved to the other pane, this list no longer belongs to the first one. A new list
    // there must not clear its cells.
    for (const auto& place : {pane, other}) moved->Init(Numbers(3), cells, place);
    fill();
    EXPECT_EQ(moved->GetAllChildren().size(), 3u);
}

// The pool keeps the selection by index, and cells are handed out again for other rows. The star
// in a name therefore has to follow row 1, not the cell that first showed it.
TEST_F(Lists, APoolReusesCellsAndRemembersTheSelection) {
    struct Cell : CellNode {
        void OnSelected(bool selected) override { SetName((selected ? "*" : "") + NumberText(index)); }
    };
    const auto pool = MakeRef<CellPool>(pane);
    pane->SetEnableScrollV(true);
    pane->OnChildEnterBounds.Add([&](int, int row, Node& node) { node = pool->Get<Cell>(row); });
    pane->Initialize(300, 100, 50, 1);
    const int nodes = DisplayNode::GetDisplayNodeReferenceCount();

    // Two rows of 100 fit into the view. Jumping to row 20 must neither make new nodes nor carry
    // the star along, and back at the top row 1 has it again.
    pool->GetCellAt(1)->SetSelected(true);
    pane->ShowAt(0, 20, false);
    EXPECT_EQ(InPane(), "20 21 ");
    EXPECT_EQ(DisplayNode::GetDisplayNodeReferenceCount(), nodes);
    pane->ShowAt(0, 0, false);
    EXPECT_EQ(InPane(), "0 *1 ");
}

TEST_F(Lists, IndicatorsFollowThePane) {
    const auto top = MakeRef<UEImageBox>(), bottom = MakeRef<UEImageBox>();
    // Nothing here holds on to this object, so the pane has to keep it alive.
    MakeRef<ScrollEdgeBar>()->Initialize(pane, top, bottom);
    pane->SetEnableScrollV(true);
    const Ref<ScrollBar> bar = ScrollBar::Create(pane);
    pane->Initialize(300, 50, 10, 1);
    EXPECT_TRUE(!top->Visible() && bottom->Visible() && !bar->Visible());

    // Row 6 begins at 300, the furthest that 500 of content scrolls in a view of 200. The thumb's
    // height is 200 * 200 / 500 = 80 and its place 300 * 200 / 500 = 120.
    pane->ShowAt(0, 6, false);
    EXPECT_TRUE(top->Visible() && !bottom->Visible() && bar->Visible());
    EXPECT_EQ(bar->GetChildAt(0)->Y(), 120);
    EXPECT_EQ(bar->GetChildAt(0)->Bounds()->height, 80);
    RunSeconds(0.6f);
    // Once faded, the bar is hidden with its alpha back at 1, ready to be shown again.
    EXPECT_TRUE(!bar->Visible() && bar->Alpha() == 1);

    pane->OnMove(pane);
    EXPECT_TRUE(bar->Visible());
    pane->TouchOut({});
    RunSeconds(0.6f);
    EXPECT_FALSE(bar->Visible());
}

// The first drag ends inside the pane, the second beside it, which gives an empty node.
TEST_F(Lists, ADragEndsOnTheTargetUnderTheFinger) {
    struct Piece : UICompment {
        Piece() { setSize(100, 100); }
        Node Clone() override { return MakeRef<Piece>(); }
    };
    struct Field : VxUIIDrop {
        Node GetStage() override { return stage; }
        Rectangle2D GetBounds() override { return {1280, 720}; }
        std::vector<Node> GetGridList() override { return {target}; }
        void ChildDrop(const Node& on, const std::optional<Point2D>&) override { drops.push_back(on); }
        Node stage, target;
        std::vector<Node> drops;
    };
    const auto field = MakeRef<Field>();
    field->stage = screen;
    field->target = pane;
    const auto piece = MakeRef<Piece>();
    piece->SetLocation(600, 400);
    piece->OnTouchBegin.Add([&](const Node& node) { VxUIDropManager::GetInstance().BeginDrop(field, node); });
    screen->AddChild(piece);

    Drag({650, 450}, {100, 100});
    Drag({650, 450}, {900, 100});
    EXPECT_THAT(field->drops, ElementsAre(Node(pane), Node()));
    Press({650, 450});
    MoveTo({100, 100});
    // The touch is cancelled while the finger is over the pane. That still ends the drag, but
    // without a target.
    engine::Input::Post(engine::PointerEvent{engine::PointerEvent::Kind::Cancel});
    RunFrames();
    EXPECT_THAT(field->drops, ElementsAre(Node(pane), Node(), Node())) << "when it is taken away";
    // Only the pane and the piece remain, so no dragged copy is left behind.
    EXPECT_EQ(screen->NumChildren(), 2);
}

// Messages wait in a queue, and each starts when the one before it has ended. The empty one has
// nothing to run across the strip and must not hold up the third.
TEST_F(Lists, AnnouncementsTakeTurnsEvenWhenOneEndsAtOnce) {
    const Ref<VxUISclAnnounce> bar = VxUISclAnnounce::getInstance();
    const auto text = bar->GetUI<UETextBoxHtml>("tbh_zoumadeng");
    for (const char* message : {"first", "", "second"}) {
        bar->Show(MakeRef<AttributedString>(message, MakeRef<TextAttribute>(0xFFFFFFFF, 20)));
    }
    RunFrames();
    // Cuts the first message's run short, so that its end comes now.
    text->RemoveAllAction(true);
    RunFrames(7);
    EXPECT_EQ(text->RichTextLayer()->GetText()->ToString(), "second");
    EXPECT_EQ(bar->Alpha(), 1);
    RunSeconds(11.5f);
    EXPECT_EQ(bar->Alpha(), 0);
}

// Breaks at the end or inside nested markup must not push the first piece of text off the top, so
// its y stays 0.
TEST_F(Lists, AnAnnouncementStaysInItsStripThoughItHasLineBreaks) {
    const auto text = VxUISclAnnounce::getInstance()->GetUI<UETextBoxHtml>("tbh_zoumadeng")->RichTextLayer();
    for (const char* message :
         {"<z>Server closes at six<br/></z>", "<z><f color='ffff0000'>Server closes</f> at<br/>six<br/></z>"}) {
        text->SetString(AttributedStringDecoder().CreateFromXML(XmlDocument::Parse(message)));
        EXPECT_EQ(text->GetRegion(0)->Bounds().y, 0) << message;
    }
}

TEST_F(Lists, ANumberedTextReplacesItsLines) {
    const auto entry = MakeRef<VxUIDotTextLine>(100, 2, "a long first text");
    entry->Init();
    entry->SetText("桃园结义了");
    // Were the first text's lines still there, there would be more children. The last one holds 了,
    // the character that no longer fits into the line before. The assertion stops the test before
    // a child that isn't there is read.
    ASSERT_EQ(entry->NumChildren(), 4);
    EXPECT_EQ(Cast<UELabel>(entry->GetChildAt(3))->Text(), "了");
    EXPECT_EQ(entry->Bounds()->height, 85);
}

// A template size of -1 leaves the size to the table: 300 / 3 by 200 / 2 gives cells of 100 by
// 100. Cell 5 is in row 1 and column 2, at (200, -100), as y runs upwards.
TEST_F(Lists, ATableSharesItsContentAmongItsCells) {
    engine::Entity& entity = engine::Entity::Create("Table");
    engine::Entity& content = engine::Entity::Create("Content", &entity);
    content.Add<RectArea>().size = {300, 200};
    entity.Add<ScrollArea>().content = content;
    ScrollTable& table = entity.Add<ScrollTable>();
    table.cellTemplate = engine::Entity::Create("Cell");
    table.Row = 2;
    table.Column = 3;
    table.templateSize = {-1, -1};
    RunFrames(2);
    EXPECT_EQ(content.ChildCount(), 6);
    EXPECT_EQ(table.cells.Get(5)->LocalPosition(), engine::Vec3(200, -100, 0));

    // Without a template there is nothing to copy, and the exception names the field that has to
    // be set.
    table.cellTemplate = {};
    EXPECT_THAT([&] { table.UpdateContent(); }, testing::ThrowsMessage<Exception>(testing::HasSubstr("cellTemplate")));
}

}  // namespace
}  // namespace tarvex::ui
