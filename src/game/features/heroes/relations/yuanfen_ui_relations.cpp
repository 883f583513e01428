// The page as the list of a hero's relations.

#include "core/util/numbers.h"
#include "game/data/items/equip_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/fate_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/formation/formation.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/features/heroes/relations/yuanfen_content.h"
#include "game/features/heroes/relations/yuanfen_ui.h"
#include "game/features/heroes/return_context.h"
#include "game/navigation/tutorial_steps.h"
#include "game/toolkit/controls/layout_extensions.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::game {
namespace {

// The names go by place, not by relation, so a rebuilt list has the same names and KeepFocusAmong
// can hold the player's place.
std::string StopName(int entry) {
    return "relation" + NumberText(entry);
}

/// Where the tutorial's pointer finds the card that has this place in the list.
std::vector<float> PointerOffset(int order) {
    // The caller reads an x and a y, so each case must give two values. Cards 6 and 8 share the
    // offsets of 2 and 4 because ShowEquipmentHint scrolls to row 2 for orders above 5: card 6, in
    // row 3, then stands where card 2 does in an unscrolled list.
    switch (order) {
        case 0: return {-110, -25};
        case 2:
        case 6: return {-110, 150};
        case 4:
        case 8: return {-110, 320};
        case 9: return {190, 320};
        default: return {0, 0};
    }
}

bool HasSparePiece(const std::string& templateId) {
    // A heroID of 0 means that no hero wears the piece.
    return std::ranges::any_of(data::CurrentEquips().GetItemByTemplateId(templateId),
                               [](const auto& piece) { return piece->heroID == 0; });
}

/// Wearing a relation's piece is taught after all of these.
bool IsWearingDue() {
    constexpr const char* kEarlier[] = {"GUIDE_INDEX_SEE_HERO",   "GUIDE_INDEX_EQUIP_STRENGTH",
                                        "GUIDE_INDEX_EQUIP_FULL", "GUIDE_INDEX_PVE_3",
                                        "GUIDE_INDEX_HERO_SKILL", "GUIDE_INDEX_YUANFEN_ZB_UP"};
    // One earlier step that is still due is enough to hold this one back.
    return IsStepDue("GUIDE_INDEX_YUANFEN_EQUIP") && std::ranges::none_of(kEarlier, &IsStepDue);
}

}  // namespace

void YuanfenUI::ShowRelations() {
    HeroSoulAcquireContext::Instance().herodata = hero;
    const auto& table = data::GameConfigManager::Instance().yuanfenConfig;
    // A hero without relations in the table gets an empty list rather than the former one.
    relations_ =
        table->GetYuanfenByYuanfenIDOriginOrder(hero->heroConfig->YuanfenAll()).value_or(std::vector<Relation>());
    for (int i = 0; i < Count(relations_); ++i) {
        // entries_ and relations_ run in parallel, and the index in the callback serves both.
        // ShowHero has emptied entries_ before this; otherwise the new cards would be added behind
        // the old.
        entries_.push_back(
            MakeRef<YuanfenContent>(hero, relations_[i], isAtlas, WhileOpen([this, i] { OpenRelation(i); })));
    }
    if (!entries_.empty()) {
        const Ref<ui::Rectangle2D> cell = entries_.front()->Bounds();
        // The first card's size serves for all cells. The rows are rounded up: five cards take (5
        // + 1) / 2 = 3 rows, four take 2.
        list_->Initialize(cell->width, cell->height, (Count(entries_) + 1) / kColumns, kColumns);
    }
    LinkRelationFocus();
    if (!isAtlas) ShowEquipmentHint();
}

void YuanfenUI::LinkRelationFocus() {
    std::vector<std::string> all;
    for (int i = 0; i < Count(entries_); ++i) {
        const auto highlight = [this, i](bool focused) {
            // The focus may still report to a card of a list that has since been cleared or become
            // shorter.
            if (i >= Count(entries_)) return;
            entries_[i]->SetFocused(focused);
            if (!focused) return;
            // Brings the card's row into view: card 5 is in row 2.
            list_->ShowAt(0, i / kColumns, true);
            // Left from the arrows leads back to where the focus came from.
            if (i % kColumns == 1 || i + 1 == Count(entries_)) Focus().Row({StopName(i), kPreviousArrow});
        };
        const auto press = [this, i] {
            // Cards without the button, those of the other kinds, do not answer the key press.
            if (i < Count(entries_) && entries_[i]->IsShown(YuanfenContent::kUpgradeButton)) OpenRelation(i);
        };
        all.push_back(StopName(i));
        Focus().Add({{.name = all[i], .highlight = highlight, .press = press}});
        // Links are made backwards, to cards that already have their stop: card 3 is joined to 2
        // in its row and to 1 in its column.
        if (i % kColumns == 1) Focus().Row({all[i - 1], all[i]});
        if (i >= kColumns) Focus().Column({all[i - kColumns], all[i]});
    }
    // Until a card's highlight sets another link, the arrow is joined to the last card.
    if (!all.empty()) Focus().Row({all.back(), kPreviousArrow});
    KeepFocusAmong(all);
}

void YuanfenUI::OpenRelation(int index) {
    // Goes through all the cards so that the one selected before loses its frame.
    for (int i = 0; i < Count(entries_); ++i) entries_[i]->SetSelected(i == index);
    const RelationKind kind = KindOf(*relations_[index]);
    if (kind == RelationKind::Equipment) return showYuanfenUpgrade(relations_[index]);

    // The other kinds are completed in the formation.
    Adopt(OpenFormationWindow(WhileOpen([this] { HostForm()->ShowTab(HeroInfoUI::TAB_DESTINY_MAIN); }),
                              kind == RelationKind::FormationBuff ? FormationTab::Buffs : FormationTab::Deployment));
}

void YuanfenUI::showYuanfenUpgrade(const Relation& relation) {
    auto& errand = HeroSoulAcquireContext::Instance();
    // Left standing from an earlier errand, either flag could make TabOfErrand choose the
    // relations tab.
    errand.uiFromRelationActive = errand.uiFromRelationListActive = false;
    data::GameDataManager::Instance().yuanfenScrollY = list_->GetRowIndexInView();
    // The rules are made anew from the hero's present record, as an instance does not follow a
    // change of record.
    const int level = RelationRules(*hero->heroView).GetRelationLevel(relation->ID);
    Adopt(ui::Script::Module("script.common.YuanfenUpgrade")
              .Call("Show", hero->heroView->id, relation, level, hero->heroConfig->ID, isAtlas));
    // ClearReturnContext keeps this hero when it resets the rest.
    HeroInfoContext::Instance().herodataRecord = hero;
}

/// Points at the first inactive relation for whose second level the player has a spare piece.
void YuanfenUI::ShowEquipmentHint() {
    constexpr int kLastOrderInView = 5, kRowOfTheRest = 2;
    constexpr float kWearShiftX = -120, kWearShiftY = -40;
    const RelationRules rules(*hero->heroView);
    for (const Relation& relation : relations_) {
        const std::vector<Relation> levels = LevelsOf(relation);
        // The size is checked before levels[1] is read, so the order of these conditions matters.
        if (KindOf(*relation) != RelationKind::Equipment || levels.size() < 2 || !HasSparePiece(levels[1]->Class1) ||
            rules.isActiveRelations(relation, relation->ClassNum1)) {
            continue;
        }

        const int level = rules.GetRelationLevel(relation->ID);
        std::vector<float> offset = PointerOffset(relation->Order);
        // Level 2 is pointed at for wearing the piece, level 1 for the upgrade, each if its step
        // is due; higher levels are skipped. For wearing, the offset of card 2 goes from -110, 150
        // to -230, 110.
        if (level == 2 && IsWearingDue()) {
            auto& tutorial = ui::UETutoialSystem::GetInstance();
            tutorial.GuidingIndex = ui::GuidingIndexType::GUIDING_YUANFEN;
            tutorial.tempData = levels[1]->Class1;
            offset = {offset[0] + kWearShiftX, offset[1] + kWearShiftY};
        } else if (level >= 2 || !IsStepDue("GUIDE_INDEX_YUANFEN_ZB_UP")) {
            continue;
        }
        // The offsets of these cards hold for the scrolled list, so it has to be moved along with
        // the hint.
        if (relation->Order > kLastOrderInView) list_->ShowAt(0, kRowOfTheRest, false);
        const Ref<ui::UICompment> formRoot = HostForm()->Root();
        ShowHint("yuanfen_equip_levelup", formRoot, formRoot, offset);
        // One hint at a time: the first relation that qualifies ends the search.
        return;
    }
}

}  // namespace tarvex::game
