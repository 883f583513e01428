/*
 * Lists a hero's relations in a two-column grid and counts the active ones. EntriesOf joins the
 * table rows with the hero's view: the level reached decides which id counts as active and may
 * raise the colour of the name. Show feeds those entries to the label and the grid, whose adapter
 * draws each row. Touches are handled by the pane as a whole, which shows a highlight and reports
 * a tap only if the scroll bar saw no scrolling.
 */
#include "game/features/heroes/detail/relation_summary.h"

#include "core/util/numbers.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/data/texts.h"
#include "game/features/heroes/detail/hero_info_page.h"
#include "game/features/heroes/relations/relation_rules.h"
#include "game/toolkit/controls/scroll_bars.h"

namespace tarvex::game {

using data::YuanfenBuffConfig;
using Entry = RelationSummary::Entry;

namespace {

constexpr const char *kPane = "scl_yuanfen", *kHighlight = "img_xuanzhongkuang";
constexpr int kColumns = 2;
constexpr uint32_t kInactiveColor = 0x646564FF;

data::YuanfenConfigManager& Table() {
    return *data::GameConfigManager::Instance().yuanfenConfig;
}

/// 0 for one that has never been raised.
int GetRelationLevel(const protocol::HeroView& view, int relationId) {
    for (const auto& raised : view.levelupRelations) {
        // The stored level counts from zero, so a relation raised to 0 is at level 1 and one at 2
        // is at level 3. This keeps 0 free for relations without an entry.
        if (raised && raised->first == relationId) return raised->second + 1;
    }
    return 0;
}

bool isActiveRelations(const protocol::HeroView& view, const Ref<YuanfenBuffConfig>& relation, int level) {
    const auto levels = LevelsOf(relation);
    // Level 2 picks the second row's id. A level of 0, or one beyond the table, falls back to the
    // relation's own id, which keeps the index in range.
    const int reachedId = level >= 1 && level <= Count(levels) ? levels[level - 1]->ID : relation->ID;
    return std::ranges::any_of(view.activeRelations, [&](const auto& active) {
        // Either id is enough: that of the first level, or that of the level reached.
        return active && (active->first == relation->ID || active->first == reachedId);
    });
}

class EntryAdapter final : public ui::VxUICollectionAdapter<Entry> {
public:
    Ref<ui::DisplayNode> CreateItem() override {
        return ui::Controls::Load("wujiang/ui_wujiang_xinxi_neirong005").Root();
    }

    void ParseData(const Ref<ui::DisplayNode>& item, const Entry& entry, int /*dataIndex*/) override {
        const ui::Controls row(Cast<ui::UICompment>(item));
        const bool ofHeroes = KindOf(*entry.relation) == RelationKind::Heroes;
        // The row takes no touches itself; the handlers sit on the pane.
        item->SetEnable(false);
        row.SetText("lbl_yuanfen", entry.relation->Name);
        row.SetPicture("img_yuanfen", "/common/", ofHeroes ? "ui_common_rwyf001" : "ui_common_zbyf001");
        row.Get("img_yuanfen")->SetDisable(!entry.active);
        if (!entry.active) {
            row.SetColor("lbl_yuanfen", kInactiveColor);
        } else if (entry.quality > 0) {
            const auto quality = protocol::QualityColor(entry.quality);
            row.SetColor("lbl_yuanfen", data::QualityMapConfigManager::Instance().GetQualityColorRGBA(quality));
        }
    }
};

}  // namespace

data::Rows<YuanfenBuffConfig> RelationsOf(const data::HeroData& hero) {
    return Table()
        .GetYuanfenByYuanfenIDOriginOrder(hero.heroConfig->YuanfenAll())
        .value_or(data::Rows<YuanfenBuffConfig>());
}

std::vector<Entry> RelationSummary::EntriesOf(const data::HeroData& hero) {
    std::vector<Entry> entries;
    for (const Ref<YuanfenBuffConfig>& relation : RelationsOf(hero)) {
        const int level = GetRelationLevel(*hero.heroView, relation->ID);
        // The higher of the two wins: colour 2 at level 4 gives 4, while colour 3 at level 0 stays
        // 3.
        entries.push_back(
            {relation, isActiveRelations(*hero.heroView, relation, level), std::max(relation->Color, level)});
    }
    return entries;
}

RelationSummary::RelationSummary(const ui::Controls& page, std::function<void()> onTap) : page_(page.Root()) {
    const auto pane = ui::VxUIExt::GetUICustom<ui::UEScrollPanEx>(page.Root(), kPane);
    const auto bar = ui::VxUIExt::GetUICustom<ui::ScrollBar>(page.Root(), "cav_bianxian");
    bar->Initialize(pane, {});
    grid_->SetColumnNum(kColumns);
    grid_->Init({}, MakeRef<EntryAdapter>(), pane);

    const Ref<ui::UICompment> highlight = page.Get(kHighlight);
    const auto dim = [highlight](const Ref<ui::DisplayNode>&) { highlight->SetVisible(false); };
    pane->OnTouchBegin.Add([highlight](const Ref<ui::DisplayNode>&) {
        highlight->SetVisible(true);
        PlayTapSound();
    });
    // Any movement ends the highlight, as the touch may be turning into a scroll.
    pane->OnTouchMove.Add(dim);
    pane->OnTouchEnd.Add(dim);
    pane->OnTouchOut.Add(dim);
    pane->OnTouchClick.Add([bar, onTap = std::move(onTap)](const Ref<ui::DisplayNode>&) {
        if (!bar->hasScroll) onTap();
    });
}

void RelationSummary::Show(const data::HeroData& hero) {
    std::vector<Entry> entries = EntriesOf(hero);
    // Counted before the entries are moved into the grid, after which the vector must not be read.
    const auto active = std::ranges::count(entries, true, &Entry::active);
    page_.SetText("lbl_sgyf", FormatText("{0}{1}/{2})", Msg(STATE, "state_488"), active, Count(entries)));
    grid_->ResetData(std::move(entries));
}

void RelationSummary::Freeze() const {
    // Nothing in this class enables the pane again.
    page_.Get(kPane)->SetEnable(false);
}

}  // namespace tarvex::game
