/*
 * Provides the common part of the result screens: drops with tips, the row of heroes, the
 * statistics and the stars of the winning layout. OnInit puts the loot in its final order, fills
 * the pane and binds the buttons; a derived form calls it first and then adds what it needs
 * through the protected helpers. The position of a drop in the loot is the key that ties list,
 * icon and tip together, so the loot must not be reordered once it is shown. Both ways of ending,
 * button and key, go through jiesuan, which each derived form supplies.
 */
#include "game/battle/results/result_form.h"

#include <fmt/format.h>

#include "core/log/engine_log.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/formation/formation.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/props_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/navigation/tutorial_steps.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/forms/script_windows.h"
#include "game/toolkit/helpers/scripts.h"
#include "game/toolkit/icons/item_icons.h"
#include "game/toolkit/icons/tip_cards.h"
#include "game/toolkit/lists/grids.h"
#include "game/toolkit/player/experience.h"

namespace tarvex::battle {
namespace {

using data::DropItemInfo;
using ui::DisplayNode;
using Drop = Ref<protocol::ItemView>;
using Hero = Ref<data::HeroData>;

// Applied to each icon whenever its data is set.
constexpr float kDropScale = 0.7f;
/// From the top of the drops' pane up to that of a tip.
constexpr float kTipRise = 180;
constexpr int kTipLevel = 1;
/// The layout numbers its stars from this.
constexpr int kFirstStarNumber = 4;

// The casts hold because CreateItem makes nothing but this kind of icon.
class ItemListAdapter final : public ui::VxUICollectionAdapter<Drop> {
    static Ref<ui::VxUIIcon88> IconOf(const Ref<DisplayNode>& item) { return Cast<ui::VxUIIcon88>(item); }

    Ref<DisplayNode> CreateItem() override { return MakeRef<ui::VxUIIcon88>(); }
    Ref<DisplayNode> GetClickableNode(const Ref<DisplayNode>& item) override { return IconOf(item)->ClickableNode(); }
    void ParseData(const Ref<DisplayNode>& item, const Drop& dropItem, int) override {
        ui::ScaleEvenly(*item, kDropScale);
        IconOf(item)->SetItem(DropItemInfo::Find(dropItem->templateId));
        IconOf(item)->SetNum(dropItem->num);
    }
};

// The form chooses the kind of row through makeRow, and the army supplies each hero's state from
// before the fight, looked up by the hero's id.
class HeroListAdapter final : public ui::VxUICollectionAdapter<Hero> {
public:
    HeroListAdapter(std::function<Ref<ui::HeroInfoContent>()> makeRow, Ref<data::Formation> army)
        : makeRow_(std::move(makeRow)), army_(std::move(army)) {}

private:
    Ref<DisplayNode> CreateItem() override { return makeRow_(); }
    void ParseData(const Ref<DisplayNode>& item, const Hero& hero, int) override {
        Cast<ui::HeroInfoContent>(item)->InitData(hero, army_->HerosBeforeFight.Get(hero->heroView->id));
    }

    std::function<Ref<ui::HeroInfoContent>()> makeRow_;
    Ref<data::Formation> army_;
};

// Shared by drops and heroes. The items come by value, so the list has its own vector and loot_
// keeps the one that ShowTip reads.
template <class T>
Ref<ui::VxUIHScrollList<T>> FillPane(const Ref<ui::UIScrollPan>& pane, std::vector<T> items,
                                     Ref<ui::VxUICollectionAdapter<T>> adapter) {
    const auto list = MakeRef<ui::VxUIHScrollList<T>>();
    list->IsSelectable = false;
    list->Init(std::move(items), std::move(adapter), pane);
    return list;
}

}  // namespace

// The flag selects one of two layouts. The star helpers look up controls by name and are meant for
// the winning one only.
ResultForm::ResultForm(bool isVictory, ResultLoot loot, Ref<data::Formation> formation, Units ours, Units theirs)
    : Form(isVictory ? "zhandou/ui_zhandou_shengjiesuan001" : "zhandou/ui_zhandou_baijiesuan", kPage | kDimmed),
      loot_(std::move(loot)),
      formation_(std::move(formation)),
      ourStatisticDic_(std::move(ours)),
      enemyStatisticDic_(std::move(theirs)) {}

void ResultForm::OnInit() {
    // Has to come before ShowDrops, since the indexes that the list reports are used directly on
    // loot_.list_items.
    SortDropsForTutorial();
    ShowDrops();
    OnTap(kStatisticsButton, [this] { ShowStatistics(); });
    OnTap(kEndButton, [this] { jiesuan(); });
    // It has the focus from the start, and is not to look pressed for that.
    Get<ui::UITextButton>(kEndButton)->SetSelectNoChange(true);
    Focus().Column({kStatisticsButton, kEndButton, kStatisticsButton}).MoveTo(kEndButton);
}

void ResultForm::ShowStatistics() {
    // A failure in the scripts is logged here and leaves the result screen usable.
    CatchAndLog("The battle's statistics",
                [this] { Adopt(Value(ui::showBattleCal(ToValue(ourStatisticDic_), ToValue(enemyStatisticDic_)))); });
}

// ---- Drops

void ResultForm::SortDropsForTutorial() {
    // The campaign's last stage decides: stage_9 brings formation buffs to the front and stage_2
    // head equipment. After other stages the order stays as it was.
    const int lastStage = data::CurrentCampaign().LastStageID;
    if (game::IsTutorialStage(lastStage, "stage_9")) {
        loot_.sortFormationBuffItems();
    } else if (game::IsTutorialStage(lastStage, "stage_2")) {
        loot_.sortEquipItems();
    }
}

void ResultForm::ShowDrops() {
    // The caption over the drops appears only if there is at least one.
    SetShown("lbl_rwenzi", !loot_.list_items.empty());
    const auto list =
        FillPane<Drop>(Get<ui::UIScrollPan>("scl_rewards2"), loot_.list_items, MakeRef<ItemListAdapter>());
    Follow(list->OnItemTouchBegin, [this](const Ref<DisplayNode>&, const Drop&, int index) { ShowTip(index); });
    Follow(list->OnItemTouchStop, [this] { HideTip(); });
    Follow(list->OnItemTouchOut, [this] { HideTip(); });
    // Kept in the order of the loot, so that AddDropsToFocus can use one index for icon and tip.
    dropIcons_ = list->GetAllChildren();
}

void ResultForm::ShowTip(int drop) {
    // Removes the previous tip first, so there is at most one at a time.
    HideTip();
    const auto pane = Get("scl_rewards2");
    tip_ = MakeRef<ui::PvEDropItemTip>(DropItemInfo::Find(At(loot_.list_items, drop)->templateId), kTipLevel);
    tip_->SetX(pane->X());
    // The tip becomes a child of the pane's parent and so shares the pane's coordinates: with the
    // pane at 600 it stands at 420.
    tip_->SetY(pane->Y() - kTipRise);
    pane->Parent()->AddChild(tip_);
}

void ResultForm::HideTip() {
    // Empties tip_ before removing the node, so a repeated call, such as a touch that stops after
    // moving out, does nothing.
    if (const auto tip = std::exchange(tip_, nullptr)) tip->RemoveFromParent(true);
}

// Needs ShowDrops to have filled dropIcons_. Three drops give the row "drop 0", "drop 1", "drop 2"
// and the end button.
void ResultForm::AddDropsToFocus() {
    std::vector<std::string> row;
    for (int i = 0; i < Count(dropIcons_); ++i) {
        const auto highlight = [this, i](bool focused) {
            Cast<ui::VxUIIcon88>(dropIcons_[i])->setFocus(focused);
            focused ? ShowTip(i) : HideTip();
        };
        row.push_back(fmt::format("drop {}", i));
        // The name must be known to the focus before the row below refers to it. Pressing a drop
        // does nothing, since focus alone shows its tip.
        Focus().Add({{.name = row.back(), .highlight = highlight, .press = [] {}}});
    }
    row.emplace_back(kEndButton);
    Focus().Row(row);
}

// Goes by entries and not by kinds: three pieces that ResultLoot listed separately are announced
// three times.
void ResultForm::ShowItemBubbleEffects() const {
    for (const Drop& drop : loot_.list_items) {
        ui::Script::Global("BubbleItemTips").Call("Show", drop->templateId, drop->num);
    }
}

// ---- Heroes

ResultForm::Heroes ResultForm::HeroesOfArmy(bool withReinforcements) const {
    // With reinforcements all places of the army count, otherwise only those on the field. A place
    // whose hero the role does not have is skipped, so the result can be shorter than the army, or
    // empty.
    Heroes heroes;
    for (const auto& place : withReinforcements ? formation_->PosInfo.Values() : formation_->FieldPositions()) {
        if (const Hero hero = data::CurrentRole().GetHeroByID(place->heroId)) heroes.push_back(hero);
    }
    return heroes;
}

// Returns the rows in the order of HeroesOfArmy(true), which lets a caller keep a list of its own
// beside them.
ResultForm::HeroRows ResultForm::ShowHeroes(std::function<Ref<ui::HeroInfoContent>()> makeRow) {
    const auto pane = Get<ui::UIScrollPan>("scl_wjtxdi");
    const auto list =
        FillPane<Hero>(pane, HeroesOfArmy(true), MakeRef<HeroListAdapter>(std::move(makeRow), formation_));
    HeroRows rows;
    // What the rows leave free: a pane 600 wide with three rows of 150 has 150 to spare and moves
    // 75 to the right. If the rows fill the pane or overflow it, it stays put. The move is
    // relative, so a second call would shift it again.
    float spare = pane->Width();
    for (const auto& node : list->GetAllChildren()) {
        rows.push_back(Cast<ui::HeroInfoContent>(node));
        spare -= node->Bounds()->width;
    }
    // A small army stands in the middle.
    if (spare > 0) ui::MoveBy(pane, spare / 2, 0);
    return rows;
}

// ---- Stars

Ref<ui::UICompment> ResultForm::Star(int index) const {
    // Indexes run from 0 to 4 and the layout's names from img_shengli4 to img_shengli8.
    return Get(fmt::format("img_shengli{}", kFirstStarNumber + index));
}

Ref<ui::UIImageBox> ResultForm::StarEffect(int index) const {
    // The effects are numbered from 1, unlike the stars, so index 0 is img_xingtx1.
    return Get<ui::UIImageBox>(fmt::format("img_xingtx{}", index + 1));
}

// Hides all five slots, so that ShowStars can reveal just those that were earned.
void ResultForm::HideStars() const {
    for (int i = 0; i < kStarSlots; ++i) {
        Star(i)->SetVisible(false);
        StarEffect(i)->SetVisible(false);
    }
}

}  // namespace tarvex::battle
