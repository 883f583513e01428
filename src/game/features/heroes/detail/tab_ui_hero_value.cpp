/*
 * Builds the attributes page of the hero form and keeps it in step with the player's data. The
 * constructor binds buttons, slots, keys and listeners and then draws once; after that, news of
 * gold or items refreshes the marks, news of heroes redraws the page, and news of equipment
 * redraws the slots. While a growth popup is open or the advance effect runs, news of the first
 * three is dropped, and the popup's closing or the effect's end brings the page up to date.
 * Closing takes the popups, the star effect and the cover along, and disposing then lets go of the
 * parts and the script windows.
 */
#include "game/features/heroes/detail/tab_ui_hero_value.h"

#include "game/data/items/equip_data.h"
#include "game/data/items/item_data.h"
#include "game/data/login_scope.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/navigation/tutorial_steps.h"

namespace tarvex::game {

using data::RoleData;

namespace {

constexpr const char *kDetailsButton = "btn_xiangqing", *kCard = "cav_zhangliao";
constexpr int kHeroLevelsPerRoleLevel = 2;
constexpr ui::Point2D kAwakeningPlace{15, 83};
constexpr float kAwakeningScale = 2;

/// "StateHeroInfo" shows one hero by itself, from where there is no way on to the campaign.
bool WasOpenedAsScreen() {
    const Value args = data::CurrentRole().ExtendData()->Get("NavToArgs");
    // The null test comes first, so no list is read when no arguments are stored. Exactly two
    // entries count; a list of one or three does not.
    return !args.IsNull() && args.As<Array<Value>>().size() == 2;
}

}  // namespace

TabUIHeroValue::Statics& TabUIHeroValue::Shared() {
    return data::PerLogin<Statics>();
}

TabUIHeroValue::TabUIHeroValue(HeroInfoUI& form, Ref<data::HeroData> shown, bool atlas)
    : HeroInfoPage("wujiang/ui_wujiang_xinxi_neirong003", form, std::move(shown), atlas,
                   {.card = kCard, .name = "lbl_wujiangshuxing_ming", .tipArea = nullptr}),
      relations_(*this, WhileOpen([this] { Press(kDetailsButton); })) {
    // No growth popup belongs to the new page yet, so current_stat has to be 0 again, or the
    // buttons bound below would ignore every tap.
    Shared() = {};
    if (const auto place = Find(kCard)) place->RemoveAllChildren(true);
    BindButtons();
    BindSlots();
    BindKeys();
    if (!isAtlas && IsStepDue("GUIDE_INDEX_HERO_SKILL")) relations_.Freeze();

    const auto refreshMarks = [this] {
        // News that comes while the old figures are kept is dropped, not queued. Nothing is lost
        // by that, since the later update() reads the present counts for itself.
        if (!KeepsOldFigures()) updateTx();
    };
    Follow(&RoleData::OnGoldChange, refreshMarks);
    Follow(&data::ItemData::itemChanged, refreshMarks);
    Follow(&RoleData::OnHeroChange, [this] {
        if (!KeepsOldFigures()) update();
    });
    // These two are not held back by an open growth popup, because initEquipData touches the slots
    // and leaves the attributes and the gauge as they are.
    Follow(&data::EquipData::eventItemChanged, [this] { initEquipData(-1); });
    Follow(&data::EquipData::OnEquipChange, [this] { initEquipData(-1); });
    // The store has new pieces now, and the card shows what an old one was like.
    OnReload([this] { card_.Close(); });
    update();
}

void TabUIHeroValue::BindButtons() {
    btn_jinjiezi = Get(kAdvanceButton);
    btn_shengxingzi = Get("btn_shengxingzi");
    const auto bind = [this](Controls::Name button, void (TabUIHeroValue::*open)()) {
        OnTap(button, [this, open] {
            // Tested at the tap and not when binding: with current_stat at 1 or 2 the tap is
            // ignored, and AfterGrowthPopup brings it back to 0.
            if (Shared().current_stat == 0) (this->*open)();
        });
    };
    bind("btn_jiajineng", &TabUIHeroValue::JumpEatPillUI);
    bind(kAdvanceButton, &TabUIHeroValue::OpenAdvance);
    bind("btn_yijianqiang", &TabUIHeroValue::OnBtnYiJianQiangHua);
    bind("btn_shengxingzi", &TabUIHeroValue::OpenStarUp);
    bind(kSoulsButton, &TabUIHeroValue::OpenWaysToGetSouls);
    OnTap(kDetailsButton, [this] { HostForm()->ShowTab(HeroInfoUI::TAB_DESTINY_MAIN); });
    OnPress(kDetailsButton, [this](bool pressed) { SetShown("img_xuanzhongkuang", pressed); });
    OnTap("btn_bangzhuwjsx", [] { HeroInfoUI::ShowHelp(",HeroProperty"); });
    PlaceHidden(Find("img_juexingtx"), kAwakeningPlace, kAwakeningScale);
    for (const char* name : {"cav_yfnrdi", "cav_wujiangming"}) {
        if (const auto area = Find(name)) area->SetTouchPassHere(true);
    }

    // The plate with the level is a second way to the pills.
    OnTap("cav_shuxinglan", [this] {
        PlayTapSound();
        JumpEatPillUI();
    });
    OnPress("cav_shuxinglan", [this](bool pressed) { Get<ui::UETextButton>("btn_jiajineng")->SetBtnSelect(pressed); });
}

// ---- Showing ----

void TabUIHeroValue::update() {
    if (!IsOpen()) return;
    // A layout without the card gets its red dots and nothing else.
    if (!Find(kCard)) return ShowRedDots();
    const protocol::HeroView& view = *hero->heroView;
    ShowHeader();
    LeadKeysToArrows();
    attributes_.Show(view);
    relations_.Show(*hero);
    SetText("lbl_zhandouli2", view.level);
    // The mark shows while the hero is below twice the role's level. For a role of level 30 the
    // limit is 60, so a hero at 59 has the mark and one at 60 has not.
    SetShown("img_shengji_p", !isAtlas && view.level < kHeroLevelsPerRoleLevel * data::CurrentRole().roleView->level);
    updateTx();
    initEquipData(-1);
    if (isAtlas) LockForAtlas();
}

/// They change after the effect, or as the popup closes without one. A star-up's popup is hidden, but stays open until
/// the stars have landed.
bool TabUIHeroValue::KeepsOldFigures() const {
    return advancePopup_ || starPopup_ || advanceEffect_.IsRunning();
}

void TabUIHeroValue::equipChangeUpdate(const Ref<protocol::HeroView>& view) {
    // News of a hero who is not on show is ignored, as the page would only redraw the same
    // figures.
    if (Require(view.get()).id == hero->heroView->id) update();
}

void TabUIHeroValue::LockForAtlas() {
    for (const char* button : {"btn_shengxingzi", kAdvanceButton, "btn_yijianqiang", "btn_jiajineng"}) {
        SetUsable(button, false);
    }
    // The souls button otherwise stays usable in the atlas, unlike the four above.
    if (WasOpenedAsScreen()) SetUsable(kSoulsButton, false);
}

void TabUIHeroValue::OnPaging(int by) {
    // In the atlas only paging forward completes the step; elsewhere either direction does.
    if (by > 0 || !isAtlas) CompleteStepIfDue("GUIDE_INDEX_HERO_PAGE");
}

// ---- Keys ----

void TabUIHeroValue::BindKeys() {
    std::vector<std::string> slots;
    for (const int slot : kSlotsInReadingOrder) {
        slots.push_back(FormatText("slot{0}", slot));
        const auto press = [this, slot] {
            // Keys lead where taps lead: a worn piece opens its details, an empty slot the list.
            // The hero is read at the press, so the binding holds for whichever hero is shown
            // then.
            if (!isAtlas) hero->equips[slot] ? OnEquipCavansClick(slot) : OnEquipBlankClick(slot);
        };
        Focus().Add({{.name = slots.back(),
                      .highlight = std::bind_front(&TabUIHeroValue::FocusSlot, this, slot),
                      .press = press}});
    }
    Focus().Row({slots.begin(), slots.begin() + kSlotsPerRow}).Row({slots.begin() + kSlotsPerRow, slots.end()});
    // From right to left, so that the ways into the slots end at the first.
    for (int column = kSlotsPerRow - 1; column >= 0; --column) {
        // Each column joins a slot with the one a row further on, slots[column] with slots[column
        // + kSlotsPerRow], so the reading order must hold two full rows.
        Focus().Column({kDetailsButton, slots[column], slots[column + kSlotsPerRow], "btn_yijianqiang"});
    }
    Focus().Add({{.name = "btn_yijianqiang", .up = slots.front()}});
    Focus().Row({"btn_jiajineng", kAdvanceButton, "btn_yijianqiang", "btn_shengxingzi", kSoulsButton});
    StartFocusAt("btn_jiajineng");
}

void TabUIHeroValue::LeadKeysToArrows() {
    // With the previous arrow hidden, the next arrow stands in for it and all three columns start
    // there. This is asked on every update, so the keys follow the arrow that is on show.
    const char* first = IsShown(kPreviousArrow) ? kPreviousArrow : kNextArrow;
    Focus().Column({first, kSoulsButton}).Column({kNextArrow, "btn_shengxingzi"}).Column({first, "btn_shengxingzi"});
}

bool TabUIHeroValue::OnKey(Key key) {
    if (card_.OnKeyUp(key)) return true;
    // An open card has had its chance at the key by now. Left on the details button is swallowed
    // here and does not reach the base page.
    return (key == Key::Left && Focus().Current() == kDetailsButton) || HeroInfoPage::OnKey(key);
}

// ---- Closing ----

void TabUIHeroValue::Close() {
    // The calls below may drop the last other reference to the page, while its members are still
    // needed after them.
    const auto keepAlive = Self();
    card_.Close();
    StopListening();
    for (const ui::ChildWindow& child : {advancePopup_, starPopup_, strengthenPopup_, breakScreen_, pillScreen_}) {
        child.Close();
    }
    // The stars, the sparkle and the cover belong to the form, so they would stay on the screen if
    // only the page went.
    HideStarEffect();
    ShowCover(false);
    HeroInfoPage::Close();
}

void TabUIHeroValue::Dispose() {
    if (IsDispose()) return;
    const auto keepAlive = Self();
    attributes_.Dispose();
    relations_.Dispose();
    // The scripts' windows hold the page.
    breakScreen_ = pillScreen_ = {};
    card_.module = card_.card = {};
    HeroInfoPage::Dispose();
}

}  // namespace tarvex::game
