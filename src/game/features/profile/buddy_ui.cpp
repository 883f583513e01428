/*
 * Shows the friends' window and its search popup, both filled with placeholder rows. BuddyUI puts
 * a fresh panel into its content area for the chosen tab, and the friends panel's add button opens
 * BuddySearchUI. The lists take plain numbers as data, and small adapters turn them into rows.
 */
#include "game/features/profile/buddy_ui.h"

#include <numeric>

#include "core/reflection/describe.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/toolkit/forms/form_panel.h"
#include "game/toolkit/icons/list_entries.h"
#include "game/toolkit/lists/grids.h"
#include "game/toolkit/lists/recycling_grids.h"
#include "ui/core/editor/elements.h"

namespace tarvex::game {
namespace {

using namespace ui;

constexpr int kRowsAPage = 10;

// Counts up from 0: a count of 3 gives 0, 1, 2.
std::vector<int> Placeholders(int count) {
    std::vector<int> rows(count);
    std::iota(rows.begin(), rows.end(), 0);
    return rows;
}

class BuddyReportItem final : public LayoutEntry {
public:
    BuddyReportItem() : LayoutEntry(LayoutPath("mengyou/ui_mengyou_zhanbao003")) {}
    void SetNumber(int number) {
        Controls(root_).SetText("lbl_wujiangming1", Msg(STATE, "state_462") + std::to_string(number));
    }
};

class BuddyReportAdapter final : public VxUICollectionAdapter<int> {
public:
    Ref<DisplayNode> CreateItem() override { return MakeRef<BuddyReportItem>(); }
    void ParseData(const Ref<DisplayNode>& item, const int& /*data*/, int dataIndex) override {
        // Numbers the row by its index and not by its value, since each further page brings the
        // values 0 to 9 again.
        Cast<BuddyReportItem>(item)->SetNumber(dataIndex);
    }
    Ref<DisplayNode> CreateMoreButton(Ref<DisplayNode>& clickableNode) override {
        const Controls more = Controls::Load("mengyou/ui_mengyou_zhanbao002");
        // Two results: the returned root is what the list shows, while clickableNode names the
        // part of it that takes the tap.
        clickableNode = more.Get("btn_gengduozhanbao");
        return more.Root();
    }
};

class BuddySearchItem final : public LayoutEntry {
public:
    BuddySearchItem() : LayoutEntry(LayoutPath("mengyou/ui_mengyou_haoyouliebiao_zhugong")) {}
};

class BuddySearchResultAdapter final : public VxUICollectionAdapter<int> {
public:
    Ref<DisplayNode> CreateItem() override { return MakeRef<BuddySearchItem>(); }
};

class TabUIBuddy final : public FormPanel {
public:
    explicit TabUIBuddy(const Action& onAdd) : FormPanel("mengyou/ui_mengyou_mengyoudandu") {
        constexpr float kEntryHeight = 132;
        constexpr float kPressedScale = 0.9f;
        const auto invitation = Get("cav_mengyou3");
        const auto entry = MakeRef<VxUIBuddyInfoItem>();
        entry->SetX(invitation->X());
        entry->SetY(invitation->Y());
        invitation->Parent()->AddChild(entry);
        // Moved only after the entry has taken its place: an invitation at 100 leaves the entry at
        // 100 and goes to 232 itself.
        invitation->SetY(invitation->Y() + kEntryHeight);

        Get<UETextButton>("btn_tianjia")->SetTouchScale(kPressedScale);
        OnTap("btn_tianjia", onAdd);
    }
};

class TabUIReport final : public FormPanel {
public:
    TabUIReport() : FormPanel("mengyou/ui_mengyou_zhanbao001") {
        const auto reports = MakeRef<VxUIVPageList<int>>();
        reports->HasMore = true;
        // Each tap appends ten more rows, and HasMore is not switched off here. The handler holds
        // the list by plain pointer, because a reference kept in the list's own event would form a
        // cycle.
        reports->OnMoreButtonClick.Add([list = reports.get()] { list->AddRange(Placeholders(kRowsAPage)); });
        reports->Init(Placeholders(kRowsAPage), MakeRef<BuddyReportAdapter>(), Get("scl_huadong"));
    }
};

}  // namespace

void BuddyUI::Describe() {
    Class<BuddyUI, VxUIFormBase>("BuddyUI");
}

BuddyUI::BuddyUI() : Form("mengyou/ui_mengyou_tongyong", kCentred) {}

void BuddyUI::OnInit() {
    OnTap({"btn_guanbi", "btn_fanhui"}, [this] { ScreenViewMgr::Instance().GoBackFrom(*this); });
    tabs_.Bind(*this, {"tbn_mengyou", "tbn_zhandou", "tbn_lueduozhanbao"},
               [this](int index) { ShowTab(TAB_BUDDY + index); });
    tabs_.Select(0);
}

void BuddyUI::ShowTab(int tabType) {
    // The old page is removed for good, not hidden: on coming back to the reports, the list starts
    // again with its first ten rows.
    Get("cav_neirong")->RemoveAllChildren(true);
    if (tabType == TAB_BUDDY)
        Put("cav_neirong", MakeRef<TabUIBuddy>(WhileOpen([this] { OpenChild<BuddySearchUI>(); })));
    if (tabType == TAB_REPORT) Put("cav_neirong", MakeRef<TabUIReport>());
}

BuddySearchUI::BuddySearchUI() : Form("mengyou/ui_mengyou_haoyoulibiao", kCentred | kDimmed | kClosesOnOutsideTap) {}

void BuddySearchUI::OnInit() {
    root->SetTouchPassHere(true);
    constexpr int kColumns = 2, kRowsInView = 4;
    const auto results = MakeRef<VxUIVCoolScrollGrid<int>>();
    results->SetColumnNum(kColumns);
    // Two columns of four rows make 8 visible places, so the 10 rows of the start already need
    // scrolling. A search replaces them with 20.
    results->VisibleItemNum = kColumns * kRowsInView;
    results->Init(Placeholders(kRowsAPage), MakeRef<BuddySearchResultAdapter>(), Get("scl_huadongquyu"));

    OnTap({"btn_guanbi", "btn_fanhui"}, [this] { Close(); });
    OnTap("btn_sousuoanniu", [list = results.get()] { list->ResetData(Placeholders(2 * kRowsAPage)); });
}

}  // namespace tarvex::game
