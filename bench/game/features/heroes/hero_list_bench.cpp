#include "core/text/number_text.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/register.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/heroes/heroes.h"
#include "game/toolkit/forms/form_base.h"
#include "support/bench.h"
#include "support/sample_screen.h"
#include "ui/core/scroll/ui_scroll_pan.h"

namespace tarvex {
namespace {

using data::GameConfigManager;

// Any guide constant reads as 0, and no guide is ever needed. Marking the module as loaded makes a
// later require return at once instead of running the script, which could replace the table.
constexpr const char* kNoTutorial = R"(
    GuideConstants = setmetatable({}, {__index = function() return 0 end})
    package.loaded['script.State.StateGuide.GuideConstants'] = true
    GuideUtil = {need_guide = function() return false end})";

/// A hero table of that many rows, and a player who has them all on the field.
class Army {
public:
    explicit Army(int size) {
        // The models are fetched before the table's opened rows are cleared and refilled.
        const auto models = table_->QueryHeros();
        table_->openedHeroConfigs.Clear();
        role_->roleView = MakeRef<protocol::RoleView>();
        for (int i = 0; i < size; ++i) {
            // A large army goes through the models again and again, so each row gets a new ID to
            // keep the keys distinct. With 60 models, i = 60 uses the first model again but gets
            // ID 61.
            const auto row = table_->QueryHeroFromDB(models[i % models.size()]->ID);
            row->ID = i + 1;
            table_->openedHeroConfigs.Put(row->ID, row);
            const auto view = MakeRef<protocol::HeroView>();
            // Counts from 0, while the row's ID counts from 1: the first hero has the id "0" and
            // row 1.
            view->id = NumberText(i);
            view->name = row->Name;
            view->star = static_cast<uint8_t>(row->Star);
            view->qColor = row->QColor;
            view->level = 10;
            view->compositeCombat = 1234;
            // The map's entry is taken from the element just added to the list, so both refer to
            // the same hero.
            role_->heroIndexMap.Put(view->id, role_->heroList.emplace_back(MakeRef<data::HeroData>(row, view)));
        }
    }

    Ref<ui::VxUIFormBase> OpenList() const {
        GameConfigManager::Instance().heroConfig = table_;
        data::GameDataManager::Instance().roleData = role_;
        const Ref<ui::VxUIFormBase> list = game::MakeHeroList();
        list->Show();
        return list;
    }

private:
    // Built once with the army and used again by each opening, so a timed opening does not pay for
    // making the heroes.
    Ref<data::HeroConfigManager> table_ = MakeRef<data::HeroConfigManager>();
    Ref<data::RoleData> role_ = MakeRef<data::RoleData>();
};

/// Frames in which only that list shows, and scrolls up and down through its last rows.
void Scroll(engine::Engine& loop, ui::VxUIFormBase& list) {
    constexpr int kRows = 6, kRowsInView = 2;
    const auto grid = list.root->GetUI<ui::UIScrollPan>("scl_wujiang");
    list.SetVisible(true);
    for (int frame = -kRows; frame < kRows; ++frame) {
        // The distance from the last rows shrinks to zero and grows again. In a grid of 20 rows,
        // the 12 frames start at row 12, reach row 18 and end at row 13.
        grid->ShowAt(0, grid->GetRows() - kRowsInView - std::abs(frame), false);
        loop.Step();
    }
    list.SetVisible(false);
}

}  // namespace

TARVEX_BENCH(HeroList) {
    data::RegisterDataTypes();
    game::RegisterHeroes();
    bench::SampleScreen screen;
    app::TarvexLuaEngine::Lua()->DoString(kNoTutorial);

    const Army large(200), small(20);
    bench::Report("heroes: opening the list of 200 heroes / 20",
                  bench::Ratio([&] { large.OpenList()->Close(); }, [&] { small.OpenList()->Close(); }), 12);

    const auto longList = large.OpenList(), shortList = small.OpenList();
    // Scroll hides just the list it was given. Left visible, this one would be drawn along with
    // the long list.
    shortList->SetVisible(false);
    bench::Report("heroes: a frame of scrolling 200 heroes / 20",
                  bench::Ratio([&] { Scroll(screen.loop, *longList); }, [&] { Scroll(screen.loop, *shortList); }), 2);
    longList->Close();
    shortList->Close();
}

}  // namespace tarvex
