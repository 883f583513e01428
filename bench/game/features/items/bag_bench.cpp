/*
 * Measures how the bag screen copes with many stacks and with many changes. Scrolling through
 * 2,000 stacks is compared with scrolling through 100, and then 100 item changes within a frame
 * with a single one. Opening a bag replaces the shared player data, so the small bag is opened
 * last: its data is still current when the changes are pushed, after the large bag has been
 * closed.
 */
#include "game/data/player/role_data.h"
#include "game/features/items/common.h"
#include "game/features/items/items.h"
#include "game/toolkit/forms/form_base.h"
#include "support/bench.h"
#include "support/sample_screen.h"
#include "ui/core/scroll/ui_scroll_pan.h"

namespace tarvex::game {
namespace {

constexpr int kFewStacks = 100, kManyStacks = 2000;

Ref<protocol::ItemView> StackOfIron(int index) {
    const auto view = MakeRef<protocol::ItemView>();
    // The index is the stack's identity, so making a stack with the same index again names the
    // same one.
    view->id = std::to_string(index);
    view->templateId = "iron";
    view->num = 5;
    return view;
}

/// The open bag of a player who has that many stacks.
Ref<ui::VxUIFormBase> OpenBagWith(int stacks, engine::Engine& loop) {
    auto& player = data::GameDataManager::Instance();
    player.roleData = MakeRef<data::RoleData>();
    player.roleData->roleView = MakeRef<protocol::RoleView>();
    player.itemData = MakeRef<data::ItemData>();
    for (int i = 0; i < stacks; ++i) player.itemData->ItemChange(StackOfIron(i));
    const auto bag = MakeBag();
    bag->Show();
    // Two frames pass here, which keeps their share of the opening work out of the measured
    // scrolling.
    loop.Step();
    loop.Step();
    return bag;
}

}  // namespace

TARVEX_BENCH(Bag) {
    bench::SampleScreen screen;
    app::TarvexLuaEngine::Lua()->DoString(
        "GuideConstants = {GUIDE_INDEX_ITEM_USE = 0} GuideUtil = {need_guide = function() return false end}");

    const auto large = OpenBagWith(kManyStacks, screen.loop);
    const auto small = OpenBagWith(kFewStacks, screen.loop);
    const auto sweep = [&](ui::VxUIFormBase& shown, ui::VxUIFormBase& hidden) {
        constexpr int kRows = 20;
        shown.SetVisible(true);
        // Both bags stay open, so the other one is hidden to leave a single bag in the measured
        // frames.
        hidden.SetVisible(false);
        const auto grid = shown.root->GetUI<ui::UIScrollPan>("scl_wupin");
        for (int frame = -kRows; frame < kRows; ++frame) {
            // Moves up by 20 rows and back down. In a grid of 100 rows, the 40 frames start at row
            // 80, reach row 60 and end at row 79.
            grid->ShowAt(0, grid->GetRows() - 2 * kRows + std::abs(frame), false);
            screen.loop.Step();
        }
    };
    bench::Report("items: a frame of scrolling 2,000 items / 100",
                  bench::Ratio([&] { sweep(*large, *small); }, [&] { sweep(*small, *large); }), 1.2);

    large->Close();
    const auto push = [&](int pushes) {
        // The ids 0 to 99 are those the small bag was filled with, so the pushes aim at stacks
        // that exist.
        for (int i = 0; i < pushes; ++i) data::CurrentItems().ItemChange(StackOfIron(i));
        // One step follows all the pushes. If the form refreshed itself for each change and not
        // once a frame, the ratio would climb toward 100.
        screen.loop.Step();
    };
    bench::Report("items: 100 pushes in a frame / 1", bench::Ratio([&] { push(kFewStacks); }, [&] { push(1); }), 5);
    small->Close();
}

}  // namespace tarvex::game
