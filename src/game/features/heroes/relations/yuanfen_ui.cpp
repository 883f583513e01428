/*
 * Runs the page that shows either a hero's relations or the hero's attendants, and fills the
 * attendants' half. The choice is copied from a shared setting when the page is made, so a later
 * SetCurrentType acts on the next page. ShowHero clears the old content, writes the header and
 * then fills the chosen half; the grid fetches relation cards by index as they enter its bounds.
 * Refresh rebuilds the relations but leaves the attendants' content standing.
 */
#include "game/features/heroes/relations/yuanfen_ui.h"

#include <ranges>

#include "core/util/numbers.h"
#include "core/util/singleton.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/heroes/attendants/sui_cong_content.h"
#include "game/features/heroes/detail/colour_tiers.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/features/heroes/relations/yuanfen_content.h"
#include "game/features/heroes/return_context.h"
#include "game/navigation/tutorial_steps.h"
#include "game/toolkit/controls/scroll_bars.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::game {
namespace {

// Kept in a singleton because it is set before the page exists and has to outlast each page.
struct Mode {
    YuanfenUI::ContentType currentType = YuanfenUI::TYPE_YUANFEN_CONTENT;
};

/// With fewer, none is likely to be free to attend.
constexpr int kHeroesForAttendantHint = 9;

}  // namespace

void YuanfenUI::SetCurrentType(ContentType type) {
    Singleton<Mode>::Get().currentType = type;
}

YuanfenUI::YuanfenUI(Ref<data::HeroData> shown, HeroInfoUI& form, bool atlas)
    : HeroInfoPage("wujiang/ui_wujiang_yuanfen", form, std::move(shown), atlas, {}),
      type_(Singleton<Mode>::Get().currentType),
      list_(ui::VxUIExt::GetUICustom<ui::UEScrollPanEx>(root, "scl_yuanfen")) {
    list_->SetEnableScrollH(false);
    list_->SetEnableScrollV(true);
    list_->SetEnableElasticity(true);
    ui::VxUIExt::GetUICustom<ui::ScrollBar>(root, "cav_bianxian")->Initialize(list_, {});
    // Column 1 of row 2 is index 5. With five cards that cell has none, and the node is left as it
    // came.
    Follow(list_->OnChildEnterBounds, [this](int column, int row, Ref<DisplayNode>& node) {
        if (const int index = column + kColumns * row; index < Count(entries_)) node = entries_[index];
    });
    // The cards do not follow the record by themselves, so they are built anew. Events for other
    // heroes are passed over.
    Follow(&data::RoleData::OnCurrentHeroChange, [this](const Ref<protocol::HeroView>& view) {
        if (type_ == TYPE_YUANFEN_CONTENT && !isAtlas && view->id == hero->heroView->id) ShowHero();
    });
    Get("cav_wujiangkapaidi")->RemoveAllChildren(true);
    SetShown("scl_yuanfen", type_ == TYPE_YUANFEN_CONTENT);
    SetShown("cav_yuanfenren", type_ == TYPE_SUICONG_CONTENT);
    ShowHero();
}

void YuanfenUI::Close() {
    // The content is closed before the base page, and not again if the page is already closed.
    if (IsOpen()) ClearContent();
    HeroInfoPage::Close();
}

void YuanfenUI::ClearContent() {
    // The member is emptied before Close runs, so a callback that arrives meanwhile finds no
    // content.
    if (suiCongContent_) std::exchange(suiCongContent_, {})->Close();
    list_->ClearGrid(false);
    // entries_ is likewise empty before the first card closes, which makes the index checks in the
    // grid and focus callbacks hold.
    for (const auto& entry : std::exchange(entries_, {})) entry->Close();
}

void YuanfenUI::ShowHero() {
    ClearContent();
    ShowHostHero();
    type_ == TYPE_SUICONG_CONTENT ? ShowAttendants() : ShowRelations();
}

void YuanfenUI::Refresh() {
    // The attendants follow the data by themselves, and the player may be choosing one.
    type_ == TYPE_SUICONG_CONTENT ? ShowHostHero() : ShowHero();
}

void YuanfenUI::ShowHostHero() {
    ShowHeader();
    SetText("lbl_wujiangname", GetExtraStr(hero->Color()) + hero->heroConfig->Name, GetColorByLevel(hero->Color()));
}

void YuanfenUI::KeepFocusAmong(const std::vector<std::string>& stops) {
    const std::string first = stops.empty() ? "" : stops.front();
    StartFocusAt(first);
    if (!HasKeys() || IsOnArrow()) return;
    // If the focus was on relation3 and the new list still has that name, it stays there;
    // otherwise it goes to the first stop, or to none when the list is empty.
    Focus().MoveTo(std::ranges::count(stops, Focus().Current()) > 0 ? Focus().Current() : first);
}

// ---- The attendants ----

void YuanfenUI::ShowAttendants() {
    // While this flag stands and a piece is noted, TabOfErrand picks the relations tab, which
    // would be wrong after a visit to the attendants.
    HeroSoulAcquireContext::Instance().uiFromRelationActive = false;
    const auto onUpdate = [this] {
        ShowRedDots();
        LinkAttendantFocus();
    };
    Get("cav_yuanfenren")->RemoveAllChildren(true);
    suiCongContent_ = Put("cav_yuanfenren", MakeRef<SuiCongContent>(*this, HostForm()->heroList, WhileOpen(onUpdate)));
    LinkAttendantFocus();

    constexpr const char* kStep = "GUIDE_INDEX_ATTENDANT";
    if (isAtlas || !IsStepDue(kStep)) return;
    // The index is set as soon as the step is due, even if the conditions below keep the pointer
    // from showing.
    ui::UETutoialSystem::GetInstance().GuidingIndex = ui::GuidingIndexType::GUIDING_ATTENDANT;
    const Ref<HeroInfoUI> form = HostForm();
    if (hero->heroView->state != protocol::HeroState::Attendant &&
        Count(data::CurrentRole().heroList) >= kHeroesForAttendantHint && form->isAvailableAttendant()) {
        ShowStepIfDue(kStep, "yuanfen_hero_attendant", form->Root(), kStep);
    }
}

/// Up and down lead through all the buttons. Right leads from a slot to its other buttons, and from those to the
/// arrows.
void YuanfenUI::LinkAttendantFocus() {
    if (!suiCongContent_) return;
    // The callbacks keep the button's name and look the button up when they run, since the content
    // can be replaced in between.
    const auto stopOf = [this](const std::string& name, const std::string& left, const std::string& right) {
        const auto highlight = [this, name](bool focused) {
            if (suiCongContent_) suiCongContent_->Get<ui::UETextButton>(name)->setFocus(focused);
        };
        const auto press = [this, name] {
            if (!suiCongContent_->Get(name)->Disable()) suiCongContent_->Press(name);
        };
        return ui::KeyFocus::Stop{.name = name, .left = left, .right = right, .highlight = highlight, .press = press};
    };

    std::vector<std::string> all;
    for (const std::vector<std::string>& slot : suiCongContent_->ButtonsBySlot()) {
        // Each slot must have at least two names. For a slot of a, b and c, right from a leads to
        // b, and left from b or c leads back to a.
        Focus().Add({stopOf(slot[0], "", slot[1])});
        for (const std::string& name : slot | std::views::drop(1)) Focus().Add({stopOf(name, slot[0], kPreviousArrow)});
        all.insert(all.end(), slot.begin(), slot.end());
    }
    Focus().Column(all);
    // This also gives the arrow a way back to the last button. The check matters because back()
    // needs a filled list.
    if (!all.empty()) Focus().Row({all.back(), kPreviousArrow});
    KeepFocusAmong(all);
}

}  // namespace tarvex::game
