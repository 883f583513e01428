#pragma once

#include "game/features/heroes/detail/attribute_list.h"
#include "game/features/heroes/detail/equip_slots.h"
#include "game/features/heroes/detail/hero_info_page.h"
#include "game/features/heroes/detail/relation_summary.h"
#include "game/toolkit/forms/equipment_card.h"
#include "game/toolkit/icons/hero_card.h"

namespace tarvex::game {

/// The attributes page of the hero detail form: attributes, relations and equipment at a glance, and a button for each
/// way to grow. Its popups send the requests; it plays the effects that follow.
class TabUIHeroValue final : public HeroInfoPage, public ui::StarUpPage {
public:
    static constexpr int maxAttendant = 2;
    static constexpr const char *kAdvanceButton = "btn_jinjiezi", *kSoulsButton = "btn_jiaxing";

    /// What scripts see as the page's statics.
    struct Statics {
        /// Which of the two growth popups is open, if any. The page's buttons do nothing meanwhile.
        int current_stat = 0;
        /// The advance items and the souls that the player had for the hero shown last.
        int numJunling = 0, numJianghun = 0;
    };
    static constexpr int tab_jingjie = 1, tab_shengxing = 2;

    static Statics& Shared();
    static void Describe();
    /// A black canvas over the screen, for scripts. It takes the touches.
    static Ref<ui::UECanvas> CreOpacityCanvas(int alpha);

    TabUIHeroValue(HeroInfoUI& form, Ref<data::HeroData> shown, bool atlas);
    bool HasWindow() const override { return card_.IsOpen() || HeroInfoPage::HasWindow(); }
    /// Its popups close with it.
    void Close() override;
    void Dispose() override;

    /// Shows the hero anew.
    void update() override;
    /// Only the marks and the gauge that depend on gold and items.
    void updateTx();

    // ---- Equipment. What is no slot throws. ----

    /// Opens the list of what the slot could take.
    void showEquipList(int slot);
    /// Opens the scripts' details of the piece that is worn there, if any.
    void ShowEquipInfo(int slot);
    /// How many worn pieces have that quality.
    int GetSuitableEquipNum(int colourId) const;

    // ---- After growing ----

    void showJinjieEffect(const Ref<protocol::HeroView>& view);
    /// `starNum` is how many the hero had before.
    void showStatUpEffect(int starNum);
    /// The last part of that: all stars fly onto the card.
    Routine StarImgFly();
    /// For the scripts to call when the gains have flown.
    void FinishTipShow() { ShowCover(false); }

    /// Health, power and magic around a star-up. The popup notes the first.
    std::array<int, 3> previousPropValues{}, currentPropValues{};

    /// The buttons for an advance and for a star-up. They rest while the effects play.
    Ref<ui::UICompment> btn_jinjiezi, btn_shengxingzi;
    /// What lies in each equipment slot, and where.
    std::array<Ref<ui::VxUIIcon88>, kSlotCount> equipIcons;
    std::array<Ref<ui::UICompment>, kSlotCount> equips;
    /// For scripts: the hero's slot for each of those, and for each place that the keys reach.
    std::array<int, kSlotCount> equipIdList = {0, 1, 2, 3, 4, 5}, equipTouchList = kSlotsInReadingOrder;

private:
    void ShowHero() override;
    bool KeepsOldFigures() const override;
    void OnPaging(int by) override;
    bool OnKey(Key key) override;
    std::array<int, 3> TakeGains() override;
    void ShowCover(bool show) override;

    void BindButtons();
    void BindKeys();
    void LeadKeysToArrows();
    void LockForAtlas();
    void equipChangeUpdate(const Ref<protocol::HeroView>& view);

    // Equipment
    void BindSlots();
    /// -1 focuses none.
    void initEquipData(int focusedSlot);
    void ShowSlot(int slot, bool focused);
    void FocusSlot(int slot, bool focused);
    int SlotOf(const Ref<DisplayNode>& sender) const;
    void OnEquipBlankClick(int slot);
    void OnEquipCavansClick(int slot);
    void LongTouchEquipCanvas(int slot);
    void TakeOff(int slot);
    void AddOpacity();
    void RemoveOpacity();
    void AddBehindSlots(const Ref<DisplayNode>& node);
    void OpenEquipPanel(int slot);
    void AfterEquipPanel();
    void equip_closeHandler(int slot);
    void showGenghuanEffect(int slot);
    void removeAllFocus();
    void OnBtnYiJianQiangHua();

    // Growing
    void JumpEatPillUI();
    void OpenAdvance();
    void OpenBreak();
    void OpenStarUp();
    void OpenWaysToGetSouls();
    void AfterGrowthPopup();
    void LandStars();
    void HideStarEffect() const;

    AttributeList attributes_{*this};
    RelationSummary relations_;

    ui::ChildWindow chooseList_, advancePopup_, starPopup_, strengthenPopup_, breakScreen_, pillScreen_;
    ui::EquipmentCard card_;
    /// Lies between the slots and the rest of the page while a panel is open.
    Ref<ui::UECanvas> alphaBg_;
    RoutineHandle advanceEffect_;
};

}  // namespace tarvex::game
