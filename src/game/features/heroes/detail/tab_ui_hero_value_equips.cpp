// The equipment slots of the attributes page, and the panels that they open.

#include "game/data/items/equip_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/equip_tables.h"
#include "game/features/heroes/detail/hero_equip_strenth_ui.h"
#include "game/features/heroes/detail/hero_guides.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/features/heroes/detail/tab_ui_hero_value.h"
#include "game/features/heroes/return_context.h"
#include "game/features/items/items.h"
#include "game/session/services/hero_session.h"
#include "game/toolkit/controls/skinning.h"
#include "game/toolkit/icons/item_icons.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::game {
namespace {

// The names of the controls that make up one slot in the layout. An entry's position in kSlots is
// its slot number: SlotOf relies on that to turn a control back into a slot, and hero->equips is
// read with the same number, so the entries must not be reordered.
struct SlotNames {
    const char *canvas, *placeholder, *button, *addMark, *frame, *suitEffect, *replaceEffect, *betterMark;
};

/// The names of the middle four tell of other kinds than their slots take.
constexpr std::array<SlotNames, kSlotCount> kSlots = {{
    {"cav_tou", "img_toubu", "btn_equip_tou", "cav_toubuc", "img_xuanzhong_tou", "img_taozhuangtx001",
     "img_genghuantx001", "img_toutx"},
    {"cav_yi", "img_yifu", "btn_equip_yifu", "cav_yifuc", "img_xuanzhong_yifu", "img_taozhuangtx002",
     "img_genghuantx002", "img_yitx"},
    {"cav_shi", "img_shipin", "btn_equip_shi", "cavshipinc", "img_xuanzhong_shi", "img_taozhuangtx003",
     "img_genghuantx003", "img_shitx"},
    {"cav_wu", "img_wuqi", "btn_equip_wuqi", "cav_wuqic", "img_xuanzhong_wuqi", "img_taozhuangtx004",
     "img_genghuantx004", "img_wutx"},
    {"cav_xie", "img_xiezi", "btn_equip_xie", "cav_xiezic", "img_xuanzhong_xie", "img_taozhuangtx005",
     "img_genghuantx005", "img_xietx"},
    {"cav_bao", "img_baowu", "btn_equip_ma", "cav_baoc", "img_xuanzhong_ma", "img_taozhuangtx006", "img_genghuantx006",
     "img_baotx"},
}};

constexpr const char* kSlotsCanvas = "cav_zhuangbeidi";
/// The shade's corner, seen from that of the page, and by how much it is larger than the stage.
constexpr ui::Point2D kShadeCorner{-300, -130};
constexpr float kShadeMargins = 20;
constexpr int kShadeAlpha = 200;
constexpr float kLongTouchSeconds = 0.6f;
constexpr float kChooseListShift = -250;
constexpr int kLastReplaceFrame = 43;

int Checked(int slot) {
    // Guards the array accesses that follow it: 0 to kSlotCount - 1 pass, while -1 or kSlotCount
    // throws.
    if (slot < 0 || slot >= kSlotCount) throw ArgumentException(FormatText("There is no equipment slot {0}", slot));
    return slot;
}

}  // namespace

// ---- The slots ----

void TabUIHeroValue::BindSlots() {
    Get(kSlotsCanvas)->SetTouchPassHere(true);
    for (int slot = 0; slot < kSlotCount; ++slot) {
        const SlotNames& names = kSlots[slot];
        equipIcons[slot] = Put(names.canvas, MakeRef<ui::VxUIIcon88>());
        equips[slot] = Get(names.canvas);
        equips[slot]->SetTouchPassHere(true);
        Get(names.addMark)->SetEnable(false);
        SetShown(names.suitEffect, false);
        // In the atlas an empty slot cannot be tapped. The keys do not go through this button and
        // test isAtlas for themselves.
        Get(names.button)->SetEnable(!isAtlas);
        OnTap(names.button, [this, slot] { OnEquipBlankClick(slot); });

        // The handlers keep the slot number and not the piece, so they need no new binding when
        // the piece or the hero changes.
        const Ref<ui::UECanvas> icon = equipIcons[slot]->ClickableNode();
        OnTap(icon, [this, slot] { OnEquipCavansClick(slot); });
        icon->SetLongTouchTime(kLongTouchSeconds);
        icon->OnLongTouch.Set(WhileOpen([this, slot] { LongTouchEquipCanvas(slot); }));
    }
}

// Redraws all slots and then the marks that depend on them. The number is only compared with each
// slot, which is why -1 focuses none.
void TabUIHeroValue::initEquipData(int focusedSlot) {
    // The scripts may report a change when the page has closed.
    if (!IsOpen()) return;
    // The empty array is all false, so the atlas marks no slot as having something better to wear.
    const auto better = isAtlas ? std::array<bool, kSlotCount>() : data::CurrentEquips().HasHighRelationEquip(hero);
    for (int slot = 0; slot < kSlotCount; ++slot) {
        ShowSlot(slot, slot == focusedSlot);
        SetShown(kSlots[slot].betterMark, better[slot]);
    }
    // Has to follow the loop, which sets the icon's visibility and has shown the usual
    // placeholder, img_baowu, in an empty last slot. For a hero who rides, that is replaced by
    // img_mapi here; a worn piece hides both.
    const bool lastIsEmpty = !equipIcons[kLastSlot]->Visible();
    SetShown("img_baowu", lastIsEmpty && !Rides(*hero));
    SetShown("img_mapi", lastIsEmpty && Rides(*hero));
    // The loop has cleared the highlight of the slot that the keys stand on, so moving the focus
    // to where it already is draws it again. While the shade lies there, the highlight belongs to
    // the open panel instead.
    if (!alphaBg_) Focus().MoveTo(Focus().Current());
}

void TabUIHeroValue::ShowSlot(int slot, bool focused) {
    const SlotNames& names = kSlots[slot];
    // In the atlas there is no piece, so every slot is drawn as empty whatever the hero holds.
    const Ref<data::EquipsItemData> piece = isAtlas ? nullptr : hero->equips[slot];
    ui::VxUIIcon88& icon = *equipIcons[slot];
    icon.SetVisible(piece != nullptr);
    if (piece) ShowPiece(icon, piece, *equips[slot]);
    // Comes after SetVisible, because FocusSlot goes by the icon's visibility to choose between
    // icon and button.
    FocusSlot(slot, focused);
    SetShown({names.placeholder, names.button}, !piece);
    SetShown(names.addMark, !piece && !isAtlas && HasFreePieceFor(*hero, slot));

    const auto suitEffect = Get<ui::UEImageBox>(names.suitEffect);
    const bool isSuitWorn = piece && CompletesSuit(*hero, *piece);
    // The animation is started only when it was hidden. Otherwise each redraw, and every change of
    // equipment causes one, would throw it back to its first frame.
    if (isSuitWorn && !suitEffect->Visible()) {
        LoadSprite(*suitEffect, "ui_zhuangbei_taozhuang03");
        suitEffect->PlayAnimate(0, -1);
    }
    suitEffect->SetVisible(isSuitWorn);
}

void TabUIHeroValue::FocusSlot(int slot, bool focused) {
    // A worn piece is highlighted on its icon, an empty slot on its button. Both are set each
    // time, so the highlight does not linger on one when the slot's content has changed.
    const bool worn = equipIcons[slot]->Visible();
    equipIcons[slot]->setFocus(focused && worn);
    Get<ui::UETextButton>(kSlots[slot].button)->setFocus(focused && !worn);
}

void TabUIHeroValue::removeAllFocus() {
    for (int slot = 0; slot < kSlotCount; ++slot) {
        FocusSlot(slot, false);
        SetShown(kSlots[slot].frame, false);
    }
}

int TabUIHeroValue::SlotOf(const Ref<DisplayNode>& sender) const {
    const auto holdsSender = [&](const SlotNames& names) {
        return sender == Get(names.button) || Get(names.canvas)->ContainsChild(sender);
    };
    // If no slot holds the sender, the search ends at kSlotCount and Checked throws. A node inside
    // "cav_shi", the third entry, gives 2.
    return Checked(static_cast<int>(std::ranges::find_if(kSlots, holdsSender) - kSlots.begin()));
}

int TabUIHeroValue::GetSuitableEquipNum(int colourId) const {
    return static_cast<int>(std::ranges::count_if(hero->equips, [&](const auto& piece) {
        // Empty slots and pieces without a configuration do not count.
        return piece && piece->equipsConfig && piece->equipsConfig->qColorId == colourId;
    }));
}

void TabUIHeroValue::showGenghuanEffect(int slot) {
    const auto effect = Get<ui::UEImageBox>(kSlots[Checked(slot)].replaceEffect);
    // Works only on the image it is handed and captures nothing of the page. It is passed twice,
    // which does no harm, since hiding a hidden image changes nothing.
    const auto hide = [](const Ref<ui::UIImageBox>& played) { played->SetVisible(false); };
    LoadSprite(*effect, "ui_wujiang_genghuanzhuangbei01");
    effect->SetVisible(true);
    effect->PlayAnimate(0, 1, hide, kLastReplaceFrame, hide);
}

// ---- The choose list and the details, of which one is open at a time ----

Ref<ui::UECanvas> TabUIHeroValue::CreOpacityCanvas(int alpha) {
    // Starting at -100 with 120 more width, the canvas ends 20 beyond the screen's width; with 100
    // more height it ends level with the screen's height.
    constexpr float kCorner = -100, kExtraWidth = 120, kExtraHeight = 100;
    const auto canvas = MakeRef<ui::UECanvas>();
    canvas->SetLocation(kCorner, kCorner);
    canvas->setSize(static_cast<float>(ui::UIStage::SCREEN_WIDTH) + kExtraWidth,
                    static_cast<float>(ui::UIStage::SCREEN_HEIGHT) + kExtraHeight);
    canvas->Layout()->SetStyle(ui::SkinStyle::COLOR);
    // The alpha is the whole colour: it fills the lowest byte, and the zeros above it make the
    // black. 200 becomes 0x000000C8; a value above 255 would spill into the next byte.
    canvas->Layout()->SetColor(static_cast<uint32_t>(alpha));
    return canvas;
}

void TabUIHeroValue::AddOpacity() {
    const ui::UIStage& stage = ui::UIStage::Instance();
    // Keeps it to one shade. A second would darken the page twice, and the first would no longer
    // be held by the member through which it is removed.
    RemoveOpacity();
    alphaBg_ = CreOpacityCanvas(kShadeAlpha);
    // Replaces the place and size that CreOpacityCanvas gave. The stage's offset moves the corner
    // once but widens the shade twice, for both sides: with an offset of 40, x is -340 and the
    // width grows by 100.
    alphaBg_->SetLocation(kShadeCorner.x - stage.StageOffsetX(), kShadeCorner.y - stage.StageOffsetY());
    alphaBg_->setSize(static_cast<float>(ui::UIStage::SCREEN_WIDTH) + 2 * stage.StageOffsetX() + kShadeMargins,
                      static_cast<float>(ui::UIStage::SCREEN_HEIGHT) + 2 * stage.StageOffsetY() + kShadeMargins);
    AddBehindSlots(alphaBg_);
}

void TabUIHeroValue::RemoveOpacity() {
    // The member is emptied before the node goes. An empty member also tells initEquipData that no
    // panel is open.
    if (alphaBg_) std::exchange(alphaBg_, {})->RemoveFromParent(true);
}

/// Lays a node over all else that the page holds. Its place counts from the corner of the page.
void TabUIHeroValue::AddBehindSlots(const Ref<DisplayNode>& node) {
    ui::MoveBy(node, -root->X(), -root->Y());
    root->AddChild(node);
    const auto slots = Get(kSlotsCanvas);
    // Measured while the slots still hang where they were. Adding them to the root again puts them
    // above the new node, and setting the measured place keeps them from jumping.
    const ui::Point2D place = ui::PlaceIn(*root, *slots);
    root->AddChild(slots);
    slots->SetLocation(place.x, place.y);
}

void TabUIHeroValue::OnEquipBlankClick(int slot) {
    auto& errand = HeroSoulAcquireContext::Instance();
    // The flags may be left from an earlier errand, and a plain tap is none. showEquipList does
    // not clear them itself.
    errand.uiFromRelationEquip = errand.uiFromGenghuanRelationEquip = false;
    PlayTapSound();
    showEquipList(slot);
}

void TabUIHeroValue::OnEquipCavansClick(int slot) {
    auto& errand = HeroSoulAcquireContext::Instance();
    errand.uiFromGenghuanRelationEquip = errand.uiFromGenghuanOrangeCompound = false;
    PlayTapSound();
    ShowEquipInfo(slot);
}

void TabUIHeroValue::OpenEquipPanel(int slot) {
    // The check throws before anything is closed or changed.
    data::CurrentEquips().equipClickIndex = Checked(slot);
    card_.Close();
    // The list leaves chooseList_ before it is closed, so that AfterEquipPanel does not take it
    // for one that is still open.
    if (const auto list = std::exchange(chooseList_, {}).As<ui::SlidingPanel>()) list->Close(false);
    removeAllFocus();
    // Comes last, since the closing of an earlier panel may run AfterEquipPanel, which takes the
    // shade away.
    AddOpacity();
}

void TabUIHeroValue::AfterEquipPanel() {
    // A list that has slid away may report so when the next panel is open already.
    if (chooseList_ || card_.IsOpen()) return;
    if (!IsLeftToReturn()) HeroSoulAcquireContext::Instance().ForgetEquipment();
    // The shade has to go before initEquipData, which gives the highlight back to the keys only
    // when there is none.
    RemoveOpacity();
    removeAllFocus();
    initEquipData(-1);
}

void TabUIHeroValue::showEquipList(int slot) {
    OpenEquipPanel(slot);
    // Only after OpenEquipPanel, which hides the frames of all slots.
    SetShown(kSlots[slot].frame, true);

    const protocol::EquipType type = getETByPos(*hero, slot);
    const auto onWorn = [this, slot, type] {
        showGenghuanEffect(slot);
        if (!isAtlas) GuideAfterWearing(*HostForm(), type);
    };
    const auto list =
        MakeEquipChooseList(true, WhileOpen([this] { AfterEquipPanel(); }), WhileOpen(onWorn), type, hero, true);
    list->SetX(list->X() + kChooseListShift);
    // The shade is there already, so the list comes to lie over it, and the slots are raised above
    // both.
    AddBehindSlots(list);
    list->Show(true);
    chooseList_ = Adopt(list, [this] { AfterEquipPanel(); });
    if (!isAtlas) GuideInEquipList(*HostForm(), type);
}

void TabUIHeroValue::ShowEquipInfo(int slot) {
    const Ref<data::EquipsItemData> piece = hero->equips[Checked(slot)];
    // An empty slot leaves a panel that is open already untouched.
    if (!piece) return;
    // Has to be asked before OpenEquipPanel, which closes the card that this one would replace.
    const bool replaces = card_.IsOpen();
    OpenEquipPanel(slot);

    const auto onClosed = [this, slot] {
        // With a list open, the shade and the focus are the list's, so a card that closes then
        // must leave them alone.
        if (chooseList_) return;
        AfterEquipPanel();
        if (!isAtlas) showNextEquipMore(*HostForm(), getETByPos(*hero, slot));
    };
    card_.Open(*this, HostForm()->root, hero, piece, slot, !replaces, WhileOpen(onClosed));
    FocusSlot(slot, true);
}

void TabUIHeroValue::equip_closeHandler(int /*slot*/) {
    // The card hears of it first, because AfterEquipPanel does nothing as long as the card counts
    // as open.
    card_.OnReport();
    if (IsOpen()) AfterEquipPanel();
}

// ---- Taking off and strengthening ----

void TabUIHeroValue::LongTouchEquipCanvas(int slot) {
    Ask({}, Msg(EQUIP, "equip_takeoff"), [this, slot] { TakeOff(slot); });
}

void TabUIHeroValue::TakeOff(int slot) {
    // Looked up only after the player's answer, as the slot may have been emptied while the
    // question stood.
    const Ref<data::EquipsItemData> piece = hero->equips[slot];
    if (!piece) return;
    // Holds the wearer and the piece instead of the page, so the right hero is changed even if
    // another is on show when the reply comes. A different piece put on in the meantime stays in
    // the slot.
    const auto undress = [wearer = hero, piece, slot] {
        if (wearer->equips[slot] == piece) wearer->equips[slot] = {};
        piece->heroID = 0;
    };
    rpc::HeroSession::removeHeroEquip(hero->heroView->id, piece->equipView->id, OnReply(undress, [this] {
                                          card_.Close();
                                          AfterEquipPanel();
                                      }));
}

void TabUIHeroValue::OnBtnYiJianQiangHua() {
    const auto isWorn = [](const auto& piece) { return piece != nullptr; };
    const auto canRise = [cap = StrengthCap()](const auto& piece) { return piece && piece->equipView->level < cap; };
    // Has to be the first test: with nothing worn, no piece can rise either, and the player would
    // read that everything is at its highest level. One piece below the cap is enough to open the
    // popup.
    if (std::ranges::none_of(hero->equips, isWorn)) return ui::Toast(EQUIP, "equip_hero_empty");
    if (std::ranges::none_of(hero->equips, canRise)) return ui::Toast(EQUIP, "equip_hero_equip_level_max");
    strengthenPopup_ = OpenChild<HeroEquipStrenthUI>(hero);
}

}  // namespace tarvex::game
