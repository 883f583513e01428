/*
 * Builds a row of enemies or of drops inside a given container. `ShowEnemies` and `ShowDrops` turn
 * ids into records, and `ShowRow` hands these to a list whose adapter dresses each icon. The
 * list's touch events drive one `RowTip` per row, which opens a card over the touched icon and
 * closes it on release. `PressDrop` raises the same events, so keys and touches take one path.
 */
#include "game/features/campaign/stage/icon_rows.h"

#include "game/data/data_host.h"
#include "game/data/tables/monster_tables.h"
#include "game/data/tables/props_tables.h"
#include "game/features/campaign/common.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/icons/hero_icons.h"
#include "game/toolkit/icons/item_icons.h"
#include "game/toolkit/icons/tip_cards.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::game::campaign {
namespace {

using data::DataHost;
using Drop = Ref<data::DropItemInfo>;
using Enemy = Ref<data::EnemyHero>;
using Node = Ref<ui::DisplayNode>;

constexpr float kEnemyScale = 0.6f, kBossScale = 0.75f, kDropScale = 0.5f;
/// Lifts the boss's larger head, so that all stand on one line.
constexpr int kBossRise = 20;
constexpr ui::Point2D kBossBadge{75, 55};
constexpr float kEnemyTop = 35;
constexpr float kFirstDrop = -62, kDropGap = -36;
constexpr float kCardShift = -100;

template <class Icon, class Item>
class IconAdapter : public ui::VxUICollectionAdapter<Item> {
    Node CreateItem() override { return MakeRef<Icon>(); }
    Node GetClickableNode(const Node& item) override { return Cast<Icon>(item)->ClickableNode(); }
};

class PvEStageDetailHeroListAdapter final : public IconAdapter<ui::VxUIHeroIcon, Enemy> {
    void ParseData(const Node& item, const Enemy& enemy, int) override {
        const auto icon = Cast<ui::VxUIHeroIcon>(item);
        const data::HeroMonsterConfig& monster = *enemy->config;
        icon->SetQuality(monster.Color);
        icon->SetHeadQualityImg(monster.Color, 0, 0);
        icon->SetHeroImageName(monster.icon());
        icon->SetStarNum(monster.Star);
        icon->SetNumText("Lv." + ToText(monster.LV));
        icon->setBaseScale(enemy->isBoss ? kBossScale : kEnemyScale);
        if (!enemy->isBoss) return;
        icon->SetIsShowBossIcon(true);
        icon->SetBossIconPosition(kBossBadge.x, kBossBadge.y);
        icon->setIconOffset(0, -kBossRise);
    }
};

class PvEStageDetailDropListAdapter final : public IconAdapter<ui::VxUIIcon88, Drop> {
    void ParseData(const Node& item, const Drop& drop, int) override {
        const auto icon = Cast<ui::VxUIIcon88>(item);
        icon->SetItem(drop);
        icon->SetHeadQualityImg(drop->quality, 0, 0);
        icon->setBaseScale(kDropScale);
    }
};

/// The stage in the coordinates of a node's children.
ui::Rectangle2D StageSeenFrom(const ui::DisplayNode& node) {
    // Goes by way of global coordinates: from the interface layer up, then down into the node. A
    // conversion without a result makes `value()` throw.
    const ui::Rectangle2D surface(ui::UIStage::SCREEN_WIDTH, ui::UIStage::SCREEN_HEIGHT);
    return node.GlobalToLocal(ui::UIStage::Instance().GetUILayer()->LocalToGlobal(surface).value()).value();
}

/// The one card of a row, and the icon that it belongs to.
class RowTip {
public:
    explicit RowTip(float lift) : lift_(lift) {}

    void Show(const Node& icon, const Ref<ui::TipCard>& card) {
        // Closes the previous card first, so that a row has one card at most.
        Hide();
        const ui::Rectangle2D stage = StageSeenFrom(*icon->Parent());
        // Keeps the card on the stage. If the stage runs from -50 to 910 and the card is 300 wide,
        // an icon at 20 wants -80 and gets -50, and one at 800 wants 700 and gets 610. The card
        // must not be wider than the stage, because `std::clamp` needs its bounds in order.
        card->SetX(std::clamp(icon->X() + kCardShift, stage.x, stage.Right() - card->Bounds()->width));
        card->SetY(icon->Y() - card->Bounds()->height - lift_);
        icon->Parent()->AddChild(card);
        card_ = card;
        // Null for a hero icon, which is of another type, so enemies show a card without a focus
        // mark.
        focused_ = As<ui::VxUIIcon88>(icon);
        if (const auto drop = focused_.Lock()) drop->setFocus(true);
    }
    void Hide() {
        // The member is emptied before `Close` runs, so hiding twice does nothing more. The
        // references are weak because the display tree may drop the card or the icon first.
        if (const auto card = std::exchange(card_, {}).Lock()) card->Close();
        if (const auto drop = std::exchange(focused_, {}).Lock()) drop->setFocus(false);
    }

private:
    float lift_;
    Weak<ui::TipCard> card_;
    Weak<ui::VxUIIcon88> focused_;
};

struct Placing {
    /// Of the first icon in the container, where the row's own gap comes before it.
    ui::Point2D first;
    float gap, cardLift;
};

template <class Adapter, class Item, class MakeCard>
Ref<ui::VxUIHList<Item>> ShowRow(const Node& container, std::vector<Item> items, const Placing& placing,
                                 MakeCard makeCard) {
    const auto row = MakeRef<ui::VxUIHList<Item>>();
    // The handlers below share the tip, and so keep it alive as long as the row holds them.
    const auto tip = std::make_shared<RowTip>(placing.cardLift);
    row->ItemPaddingX = placing.gap;
    row->ItemPaddingY = placing.first.y;
    row->OnItemTouchBegin.Add(
        [tip, makeCard](const Node& icon, const Item& item, int) { tip->Show(icon, makeCard(item)); });
    for (auto* release : {&row->OnItemTouchOut, &row->OnItemTouchStop})
        release->Add([tip](const auto&...) { tip->Hide(); });
    // Takes back the gap that the list puts before its first icon. For drops the container moves
    // by -62 + 36 = -26, and the gap of -36 then brings the first icon to -62. The move is
    // relative, so a second row in the same container would shift it again.
    ui::MoveBy(container, placing.first.x - placing.gap, 0);
    row->Init(std::move(items), MakeRef<Adapter>(), container);
    return row;
}

}  // namespace

Ref<EnemyRow> ShowEnemies(const Node& container, int stageID, std::span<const int> monsterIDs, const RowStyle& style) {
    std::vector<Enemy> enemies;
    for (const int& id : monsterIDs) {
        const auto enemy = MakeRef<data::EnemyHero>();
        enemy->config = data::HeroMonsterConfig::QueryHeroMonsterByID(id);
        // Compares addresses, not values, so `id` has to be a reference: in {7, 9, 9} only the
        // last 9 is the boss. An empty span never reaches `back()`.
        enemy->isBoss = &id == &monsterIDs.back();
        // The adapter and the card both dereference `config`, so an enemy without one must not get
        // into the list.
        enemy->config ? enemies.push_back(enemy)
                      : DataHost::Instance().PopDebugError(Msg(STATE, style.missingKey, stageID, id));
    }
    return ShowRow<PvEStageDetailHeroListAdapter>(
        container, std::move(enemies), {{style.firstEnemy, kEnemyTop}, style.enemyGap, style.cardLift},
        [](const Enemy& enemy) { return MakeRef<ui::PvEHeroTip>(*enemy->config); });
}

Ref<DropRow> ShowDrops(const Node& container, std::span<const std::string> itemIDs, const RowStyle& style) {
    std::vector<Drop> drops;
    for (const std::string& id : itemIDs) {
        // Skipping an unknown id moves later drops forward, so an index into the row may differ
        // from one into `itemIDs`.
        if (const Drop drop = Tables().GetDropItemInfo(id)) drops.push_back(drop);
    }
    return ShowRow<PvEStageDetailDropListAdapter>(container, std::move(drops),
                                                  {{kFirstDrop, 0}, kDropGap, style.cardLift},
                                                  [](const Drop& drop) { return MakeRef<ui::PvEDropItemTip>(drop); });
}

// The index counts the icons in the row and must be within it. Each press needs its release, or
// the card stays open.
void PressDrop(DropRow& row, int index, bool pressed) {
    (pressed ? row.OnItemTouchBegin : row.OnItemTouchOut)(row.GetNodeAt(index), row.Get(index), index);
}

}  // namespace tarvex::game::campaign
