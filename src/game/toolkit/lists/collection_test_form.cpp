/*
 * Fills a form's container with 99 generated items, passing them with a small adapter to a
 * vertical list that makes and fills the icons.
 */
#include "game/toolkit/lists/collection_test_form.h"

#include "app/lang_manager.h"
#include "game/data/tables/props_tables.h"
#include "game/toolkit/icons/item_icons.h"
#include "game/toolkit/lists/grids.h"

namespace tarvex::ui {
namespace {

using Drop = Ref<data::DropItemInfo>;

class TestAdapter final : public VxUICollectionAdapter<Drop> {
public:
    Ref<DisplayNode> CreateItem() override { return MakeRef<VxUIIcon58>(); }
    void ParseData(const Ref<DisplayNode>& item, const Drop& drop, int /*dataIndex*/) override {
        // The cast relies on `CreateItem` making this same icon class.
        Cast<VxUIIcon58>(item)->SetItem(drop);
    }
};

std::vector<Drop> MakeDrops() {
    constexpr int kDrops = 99, kQualities = 4;
    std::vector<Drop> drops;
    for (int i = 0; i < kDrops; ++i) {
        const Drop& drop = drops.emplace_back(MakeRef<data::DropItemInfo>());
        // IDs count from 1 but the numbers in the names from 0, so the first drop has ID 1 and a
        // name ending in 0.
        drop->ID = NumberText(i + 1);
        drop->name = app::LangManager::GetMsg(app::LangMsgType::COMMON, "common_37") + NumberText(i);
        // Runs 1, 2, 3, 0 and round again.
        drop->quality = (i + 1) % kQualities;
        drop->icon = "ui_guanka_daoju001";
    }
    return drops;
}

}  // namespace

void VxUICollectionTest::OnInit() {
    const Ref<UICompment> column = Get("cav_buzhen");
    column->SetTouchPassHere(true);
    // No reference is kept here: the container's `OnDisposed` handler holds the list.
    MakeRef<VxUIVList<Drop>>()->Init(MakeDrops(), MakeRef<TestAdapter>(), column);
}

}  // namespace tarvex::ui
