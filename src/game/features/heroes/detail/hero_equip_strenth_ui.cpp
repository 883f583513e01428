/*
 * Strengthens all worn pieces from one tap and then shows the outcome piece by piece. The reply is
 * compared with the levels noted before the request, and those that rose are handed to a chain of
 * effects, each starting the next when its animation ends. From the reply until the end of that
 * chain the form can be neither closed by its controls nor asked again. Finish then unlocks it and
 * decides what the button and the player are told.
 */
#include "game/features/heroes/detail/hero_equip_strenth_ui.h"

#include "app/sound/music_mgr.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/features/heroes/detail/growth_gates.h"
#include "game/navigation/tutorial_steps.h"
#include "game/session/services/equip_session.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/forms/tip.h"
#include "game/toolkit/icons/item_icons.h"

namespace tarvex::game {
namespace {

constexpr const char* kButton = "btn_yjqz";
constexpr const char* kStep = "GUIDE_INDEX_EQUIP_STRENGTH";
constexpr uint32_t kEnoughColor = 0x24921AFF, kWhite = 0xFFFFFFFF;
constexpr int kTipFontSize = 26;

// Ties a slot to its icon's canvas and its effect's image. The slot is stored because the table
// has an order of its own: step 3 is slot 4 and step 4 is slot 3.
struct Place {
    int slot;
    const char *canvas, *effect;
};

/// In the order in which they sparkle.
constexpr std::array<Place, kSlotCount> kPlaces = {{{0, "cav_tou", "img_toutx"},
                                                    {1, "cav_shi", "img_shitx"},
                                                    {2, "cav_yi", "img_yitx"},
                                                    {4, "cav_wu", "img_wutx"},
                                                    {3, "cav_xie", "img_xietx"},
                                                    {5, "cav_bao", "img_baotx"}}};

}  // namespace

// The level cap is read once here; the cost and the marks on the icons go by that value for as
// long as the popup lives.
HeroEquipStrenthUI::HeroEquipStrenthUI(Ref<data::HeroData> hero)
    : Form("wujiang/ui_wujiang_yijianqiangzhuang", kPopup | kDimmed | kClosesOnOutsideTap),
      hero_(std::move(hero)),
      maxStrengthLevel_(StrengthCap()) {}

void HeroEquipStrenthUI::OnInit() {
    OnTap("btn_guanbi", [this] { Close(); });
    OnTap(kButton, [this] { OnButtonStrenthClick(); });
    Focus().MoveTo(kButton);

    // Just one of these two pictures shows, depending on whether the hero rides.
    SetShown("img_mapi", Rides(*hero_));
    SetShown("img_baowu", !Rides(*hero_));
    ShowPieces();
    Watch(&data::RoleData::OnGoldChange, [this] { UpdateGoldTxt(); });
    // A strengthening whose answer was lost may have been done.
    OnReload([this] { ShowPieces(); });
}

void HeroEquipStrenthUI::ShowPieces() {
    for (const Place& place : kPlaces) {
        const Ref<data::EquipsItemData> piece = hero_->equips[place.slot];
        // An empty slot gets no icon, and showEffect passes over slots without one.
        if (!piece) continue;
        icons_[place.slot] = Put(place.canvas, MakeRef<ui::VxUIIcon88>());
        ShowPiece(*icons_[place.slot], piece, *Get(place.canvas));
    }
}

void HeroEquipStrenthUI::OnShow() {
    Form::OnShow();
    if (HeldGold() >= GetStrenthMoney()) ShowStepIfDue(kStep, "guide_yijian_strength_click", root);
}

void HeroEquipStrenthUI::UpdateGoldTxt() const {
    const int64_t needed = GetStrenthMoney();
    SetText("lbl_tishi002", StrengthCap());
    // A cost of 500 with 300 held reads "500/300" in the lacking colour. Holding exactly the cost
    // counts as enough.
    SetText("lbl_tishi005", FormatText("{0}/{1}", needed, HeldGold()),
            HeldGold() < needed ? kLackingColor : kEnoughColor);
}

void HeroEquipStrenthUI::OnButtonStrenthClick() {
    // The tutorial step ends with the tap itself, even if there turns out to be nothing to pay
    // for.
    CompleteStepIfDue(kStep);
    if (GetStrenthMoney() == 0) {
        return ui::Tip::BubbleTips(Msg(EQUIP, "equip_hero_equip_level_max"), kTipFontSize, {}, kWhite);
    }

    // A push replaces a piece's view, so these keep the old levels.
    std::array<Ref<data::EquipView>, kSlotCount> before;
    // Positions stay those of the slots, and an empty slot leaves a null that the reply skips.
    std::ranges::transform(hero_->equips, before.begin(),
                           [](const auto& piece) { return piece ? piece->equipView : nullptr; });
    // The old views are captured by copy, since the local array is gone when the reply arrives.
    const auto onReply = [this, before](const Array<Ref<protocol::EquipLevelEntity>>& raised) {
        NewLevels levels{};
        for (const auto& entry : raised) {
            for (int slot = 0; slot < kSlotCount; ++slot) {
                const Ref<data::EquipView>& old = before[slot];
                // Pieces are matched by id and count only if they rose: going from 10 to 14 in
                // slot 2 stores 14 there, while an entry still at 10 leaves 0.
                if (old && old->id == entry->id && entry->level > old->level) levels[slot] = entry->level;
            }
        }
        SetBusy(true);
        showEffect(0, levels);
    };
    rpc::EquipSession::levelupAll(hero_->heroView->id, WhileOpen(onReply));
}

// Locks and unlocks the close button, the tap outside and the main button together. Unlocking also
// puts the button's usual text back.
void HeroEquipStrenthUI::SetBusy(bool busy) {
    Get("btn_guanbi")->SetEnable(!busy);
    SetIsClickClose(!busy);
    SetUsable(kButton, !busy);
    SetText(kButton, Msg(EQUIP, busy ? "equip_strengthing_btn_text" : "equip_strength_btn_text"));
}

void HeroEquipStrenthUI::showEffect(int step, const NewLevels& levels) {
    // Steps with nothing to show call the next one at once, so if no piece has risen the chain
    // runs straight through to Finish.
    if (step == kSlotCount) return Finish();
    const Place& place = kPlaces[step];
    const Ref<ui::VxUIIcon88> icon = icons_[place.slot];
    const int level = levels[place.slot];
    if (!icon || level == 0) return showEffect(step + 1, levels);

    app::MusicMgr::Instance().PlayUIEffectMusic("ui_wujiangshengji");
    SetShown(place.effect, true);
    // The levels are captured by value: the reference belongs to a caller that has returned long
    // before the animation ends.
    Get<ui::UEImageBox>(place.effect)->PlayAnimate(0, 1, WhileOpen([=, this] {
                                                       icon->ShowStrenthLvl(level);
                                                       // With a cap of 30, a piece now at 29 keeps the mark
                                                       // and one at 30 loses it.
                                                       icon->SetStrengthIdentify(level < maxStrengthLevel_);
                                                       SetShown(place.effect, false);
                                                       showEffect(step + 1, levels);
                                                   }));
}

void HeroEquipStrenthUI::Finish() {
    // This must come first, because it enables the button and resets its text, which the branch
    // below overrides when nothing is left to strengthen.
    SetBusy(false);
    UpdateGoldTxt();
    if (GetStrenthMoney() < 1) {
        SetUsable(kButton, false);
        return SetText(kButton, Msg(EQUIP, "equip_strength_all_text"));
    }
    // A cost is still left, so the player is asked about an exchange, and its form opens only on a
    // yes.
    const auto offerExchange = [this](bool ok) {
        if (ok) Adopt(ui::Script::Module("script.State.StateMain.GoldExchangeUI").CallOnNew("Show"));
    };
    Adopt(ui::ComfirmPop::Popup(Msg(NETTIPS, "nettips_exp_money"), Msg(ROLE, "r_ask_gold2money"),
                                WhileOpen(offerExchange)));
}

}  // namespace tarvex::game
