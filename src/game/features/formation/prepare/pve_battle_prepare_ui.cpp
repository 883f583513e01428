/*
 * Runs the screen where the player looks through three armies and confirms one. `OnInit` binds the
 * controls and fetches the formations if none are loaded; `OpenTab` then picks the first tab, and
 * `ShowTab` sets `army_` and redraws the heroes, the buff and the lord skills from it. Icons take
 * the place of the layout's pictures until `ResetUI` restores these for the next drawing. A
 * confirmed army goes to the handlers in the shared delegate, which outlives the screen.
 */
#include "game/features/formation/prepare/pve_battle_prepare_ui.h"

#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/formation_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/features/formation/army.h"
#include "game/features/formation/prepare/battle_prepare_delegate.h"
#include "game/features/formation/prepare/battle_prepare_hero_brief_ui.h"
#include "game/features/formation/prepare/prepare_guide.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/screen_names.h"
#include "game/session/services/formation_session.h"
#include "game/toolkit/forms/common_formation_buff_ui.h"
#include "game/toolkit/icons/hero_icons.h"
#include "game/toolkit/icons/item_icons.h"
#include "game/toolkit/player/buff_display.h"

namespace tarvex::game {
namespace {

using data::Formation;

// Army indices run from 0 to 2, the numbers in the control names from 1 to 3.
constexpr int kArmies = 3;
constexpr const char *kFieldPlace = "img_shangzhen", *kReservePlace = "img_yuanjun", *kBuffPlace = "img_tianjiaan";
constexpr float kBuffMargin = 5, kStarLift = -2;

std::string Numbered(const char* stem, int number) {
    return stem + ToText(number);
}

BattlePrepareDelegate& Errand() {
    return BattlePrepareDelegate::Instance();
}

}  // namespace

PvEBattlePrepareUI::PvEBattlePrepareUI(int fromType)
    : Form("zhandou/ui_zhandou_xuanzechuzhanbudui001"), fromType_(fromType) {}

void PvEBattlePrepareUI::OnInit() {
    CatchAndLog("Building the screen before a battle", [&] {
        BindButtons();
        BindSkillSlots();
        Get("tbn_kuang")->SetEnable(false);
        Get("cav_chuzhandi")->SetTouchPassHere(true);
        tabs_.Bind(*this, {"tbn_budui1", "tbn_budui2", "tbn_budui3"}, [this](int index) { ShowTab(index); });
        // Clears the screen at once, because the formations may arrive only with a later reply.
        ResetUI();
        ReqFormations();
    });
    // The tab is already current, so `ShowTab` does not go through the bar but looks the army up
    // again and redraws it.
    OnReload([this] { ShowTab(tabs_.Current()); });
    // The army may still be empty here if the formations were requested; the guide allows for
    // that.
    PrepareGuide(root, army_).OnOpened();
}

void PvEBattlePrepareUI::OnShow() {
    Form::OnShow();
    Follow(&data::FormationData::OnFormationChange, [this](const Ref<Formation>& changed, bool) {
        // Changes to the other armies can wait, since `ShowTab` looks an army up when its tab is
        // opened.
        if (changed && army_ && changed->id == army_->id) UpdateMasterSkill();
    });
}

// ---- The buttons ----

void PvEBattlePrepareUI::BindButtons() {
    const bool onlyChooses = fromType_ == FROM_TYPE_DEF;
    OnTap("btn_guanbi", [this] {
        // The delegate is shared, so without this the opener's handlers would still be set for the
        // next screen. The back button below does the same.
        Errand().Clear();
        Close();
        ScreenViewMgr::Instance().NavTo(kCityScreen);
    });
    OnTap("btn_fanhui", [this, onlyChooses] {
        Errand().Clear();
        // Over another screen it is enough to close this one. When opened for a battle, the screen
        // is left through the navigation instead.
        if (onlyChooses) Close();
        if (fromType_ == FROM_TYPE_BATTLE) ScreenViewMgr::Instance().NavBack();
    });
    OnTap({"btn_queding", "btn_zhandou"}, [this] { Confirm(); });
    OnTap("btn_budui", [this] { EditArmy(); });
    SetShown("btn_queding", onlyChooses);
    SetShown("btn_zhandou", !onlyChooses);
    if (onlyChooses) SetText("lbl_haoyouliebiao", Msg(PVE, "pve_title_0"));
}

void PvEBattlePrepareUI::Confirm() {
    // A copy, since a handler may close this screen or change its army while the army is still
    // being passed along.
    const Ref<Formation> army = army_;
    if (!army) return;
    // An army without heroes gets a message and does not reach the handlers. After a confirmation
    // the handlers stay set; whoever receives the army decides what comes next.
    army->IsNoneHeros() ? ui::Toast(FORMATION, "f_tip_1") : Errand().Confirm(army);
}

void PvEBattlePrepareUI::EditArmy() {
    if (!army_) return;
    Close();
    // Unlike the ways out above, this one does not clear the delegate. The handlers last through
    // the editing, and the next screen opens on the same army, because `OpenTab` reads this field.
    Errand().CurrSelectedFormation = army_;
    data::CurrentFormations().CurrFormationIndex = army_->index;
    ScreenViewMgr::Instance().NavTo("StateZhenfa");
}

// ---- The armies ----

void PvEBattlePrepareUI::ReqFormations() {
    // Formations that are already loaded are shown without asking the server.
    if (data::CurrentFormations().FormationList.Count() > 0) return OpenTab();
    rpc::FormationSession::GetFormationList(WhileOpen([this] { OpenTab(); }));
}

void PvEBattlePrepareUI::OpenTab() {
    for (int index = 0; index < kArmies; ++index) {
        // An army that the player does not have gets no tab.
        SetShown({Numbered("tbn_budui", index + 1), Numbered("img_buduitu", index + 1)},
                 data::CurrentFormations().GetFormationByIndex(index) != nullptr);
    }
    const Ref<Formation>& wanted = Errand().CurrSelectedFormation;
    ShowTab(wanted ? wanted->index : Formation::ARMY_TYPE_1);
}

void PvEBattlePrepareUI::ShowTab(int tabIndex) {
    // An index out of range keeps the present army and just redraws it.
    if (tabIndex >= 0 && tabIndex < kArmies) {
        // The bar calls back.
        if (tabs_.Current() != tabIndex) return tabs_.Select(tabIndex);
        // Reached on the second pass. With tab 0 open, `ShowTab(2)` selects tab 2, and the bar's
        // callback calls `ShowTab(2)` again, which now finds the tab current.
        army_ = data::CurrentFormations().GetFormationByIndex(tabIndex);
    }
    CatchAndLog("Showing an army", [&] {
        // Has to come first: the icons of the former army are still there, and the pictures they
        // replaced are hidden.
        ResetUI();
        UpdateZhenfa();
        UpdateHeroHeads();
        UpdateMasterSkill();
    });
}

void PvEBattlePrepareUI::ResetUI() {
    // Removes the icons before their pictures return, or both would be seen in one place.
    for (const auto& icon : std::exchange(icons_, {})) icon->RemoveFromParent(true);
    for (int place = 1; place <= Formation::kFieldHeroes; ++place) SetShown(Numbered(kFieldPlace, place), true);
    for (int place = 1; place <= kReserves; ++place) SetShown(Numbered(kReservePlace, place), true);
    SetShown(kBuffPlace, true);
    for (int number = 1; number <= kReserves + Formation::kFieldHeroes; ++number)
        SetText(Numbered("lbl_name", number), "");
    SetText("lbl_dianjixuanze", "");
    Get<ui::UEToggleButton>("tbn_kuang")->SetIsSelect(false);
    for (const ui::MasterSkillItem& slot : slots_) slot.BtnSkill->SetIsSelect(false);
}

void PvEBattlePrepareUI::PutInPlaceOf(const std::string& placeholder, const Ref<UICompment>& icon) {
    const auto place = Get(placeholder);
    icon->SetLocation(place->X(), place->Y());
    // The icon joins the picture's own parent, so the coordinates copied above mean the same
    // there.
    place->Parent()->AddChild(icon);
    place->SetVisible(false);
    icons_.push_back(icon);
}

void PvEBattlePrepareUI::UpdateZhenfa() {
    const auto buff = army_ ? army_->currFormationBuff : nullptr;
    // Without a buff the picture from the layout stays visible, as `ResetUI` left it.
    if (!buff || !buff->config) return;
    SetText("lbl_dianjixuanze", buff->config->Name, ui::BuffColor(*buff->config));
    const auto icon = MakeRef<ui::VxUIShadowIcon108>();
    icon->SetItem(buff);
    icon->SetExpectedSize(Get(kBuffPlace)->Width() - kBuffMargin, Get(kBuffPlace)->Height() - kBuffMargin);
    PutInPlaceOf(kBuffPlace, icon);
    OnTap(icon->ClickableNode(), [this, buff] { OpenChild<ui::CommonFormationBuffUI>(buff); });
    Get<ui::UEToggleButton>("tbn_kuang")->SetIsSelect(true);
}

void PvEBattlePrepareUI::UpdateHeroHeads() {
    if (!army_) return;
    // Both rows fill from their last place. The names of the field are numbered after those of the reserve.
    int field = 0, reserves = 0;
    for (const Formation::Position& entry : army_->GetFormationPosList()) {
        const auto hero = data::CurrentRole().GetHeroByID(entry->heroId);
        // A hero whom the player does not have is logged and left out of the counts as well as the
        // rows.
        if (!hero) {
            Debuger::Log(Msg(STATE, "state_578") + entry->heroId);
        } else if (entry->index >= Formation::kFieldPositions) {
            // The count goes up even when the row is full, so the label below gives the true
            // number. In a row of three the first hero takes place 3, the third place 1, and a
            // fourth gets place 0 and is not drawn.
            const int place = kReserves - reserves++;
            if (place > 0) ShowHead(hero, Numbered(kReservePlace, place), Numbered("lbl_name", place));
        } else if (const int place = Formation::kFieldHeroes - field++; place > 0) {
            ShowHead(hero, Numbered(kFieldPlace, place), Numbered("lbl_name", kReserves + place));
        }
    }
    SetText("lbl_zhenfadangqian", Msg(FORMATION, "f_hero_num", field, Formation::kFieldHeroes));
    SetText("lbl_yuanjun1", Msg(FORMATION, "f_hero_helper_num2", reserves, kReserves));
    SetText("lbl_zhandouli02", army_->CompositeCombat);
}

void PvEBattlePrepareUI::ShowHead(Hero hero, const std::string& place, const std::string& nameLabel) {
    const auto head = MakeRef<ui::VxUIHeroIcon>(hero);
    head->SetQuality(hero->Color());
    head->SetHeroImageName(ui::HeadImageOf(*hero));
    head->SetStarNum(hero->heroView->star);
    head->SetStarOffsetY(kStarLift);
    head->SetIsClickScale(true);
    // Fits the head to its picture: a place 90 wide and a clickable node 120 wide give a scale of
    // 0.75.
    head->setBaseScale(Get(place)->Width() / head->ClickableNode()->Width());
    PutInPlaceOf(place, head);
    OnTap(head->ClickableNode(), [this, hero] { ShowHeroBriefUI(hero); });
    SetText(nameLabel, hero->heroView->name,
            data::QualityMapConfigManager::Instance().GetQualityColorRGBA(protocol::QualityColor(hero->Color())));
}

void PvEBattlePrepareUI::ShowHeroBriefUI(Hero hero) {
    // Closes the earlier popup, so that one is open at a time.
    brief_.Close();
    brief_ = OpenChild<BattlePrepareHeroBriefUI>(hero);
}

}  // namespace tarvex::game
