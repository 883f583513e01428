/*
 * Shows one of three armies on a board of positions and turns taps, drags and the clear button
 * into requests to the server. UpdateUI makes sure that the armies are loaded, then OpenTab and
 * ShowTab choose army_ and Redraw rebuilds the board from it. An edit runs the other way: Request
 * sends it, and only the reply lets Record change the store and redraw. heads_ maps a position to
 * the head standing there and is rebuilt at each redraw, so a head must not be kept across one.
 */
#include "game/features/formation/editors/tab_ui_formation.h"

#include "core/log/engine_log.h"
#include "core/util/numbers.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/quality_map.h"
#include "game/features/formation/army.h"
#include "game/features/formation/deployment/buff_summary.h"
#include "game/features/formation/deployment/formation_hero_brief_ui.h"
#include "game/features/formation/deployment/tab_parts.h"
#include "game/features/formation/window/zhenfa_ui.h"
#include "game/session/services/formation_session.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/icons/list_entries.h"

namespace tarvex::game {
namespace {

using data::Formation;
using protocol::HeroState;
using ui::DisplayNode;

// Positions below this are on the field; those from here on are reserves, whose labels are found
// by the distance from it.
constexpr int kFirstReserve = Formation::kFieldPositions;
constexpr std::array kReserveNames = {"lbl_mingzi", "lbl_dianjixuanze", "lbl_xianzhi"};
constexpr uint32_t kVacantColor = 0xEEEB9EFF;
constexpr ui::Point2D kReserveHeadAt{-14, 12};
constexpr float kHoldSeconds = 0.15f, kPressedScale = 0.9f;

// Positions count from 0 but the layout's names from 1: position 0 is "btn_1", and its container
// "cav_1".
std::string ButtonOf(int pos) {
    return "btn_" + ToText(pos + 1);
}

// Tells the picker whom to leave out. A hero without a view counts as engaged, since Request needs
// the id in that view.
bool IsEngaged(TabUIFormation::Hero hero) {
    if (!hero || !hero->heroView) return true;
    return hero->heroView->state != HeroState::Default && hero->heroView->state != HeroState::PartnerShip;
}

}  // namespace

TabUIFormation::TabUIFormation(ZhenfaUI& window, HeroPicker pickHero)
    : FormPanelOn("buzhen/ui_buzhen_buzhenxiangqing"), window_(window), pickHero_(std::move(pickHero)) {
    SetShown({"cav_beijing", "cav_buzhen", "img_shiqi", "cav_wj"}, false);
    SetShown("cav_wujiangbuzhen", true);
    SetTouchPassHere(true);
    root->SetTouchPassHere(true);
    Get("cav_genhuan")->SetEnable(false);
    OnTap("btn_zhenfa", [this] { OpenBuffTab(window_, army_); });
    OnTap("btn_qingkong", [this] { ReqClearFormation(); });
    tabs_.Bind(*this, {"tbn_budui1", "tbn_budui2", "tbn_budui3"}, [this](int index) { ShowTab(index); });
    InitHeroPosArea();
    // The current hero's change can alter the army's power, so that figure alone is refreshed,
    // without rebuilding the heads.
    Follow(&data::RoleData::OnCurrentHeroChange, [this] {
        if (army_) ShowArmyPower(*this, army_->CompositeCombat);
    });
    OnReload([this] { Redraw(); });
}

void TabUIFormation::InitHeroPosArea() {
    for (int pos = 0; pos < Formation::kPositions; ++pos) {
        Get<ui::UETextButton>(ButtonOf(pos))->SetTouchScale(kPressedScale);
        OnTap(ButtonOf(pos), [this, pos] { ShowHeroUI(pos); });
        // ChildDrop reads this back to learn which position a head was dropped on.
        ContainerOf(pos)->SetUserData(pos);
    }
}

Ref<ui::UECanvas> TabUIFormation::ContainerOf(int pos) const {
    return Get<ui::UECanvas>("cav_" + ToText(pos + 1));
}

// ---- What it shows ----

void TabUIFormation::UpdateUI() {
    // The list may arrive after the player has closed the form, hence the WhileOpen around the
    // step that follows.
    const auto open = WhileOpen([this] { OpenTab(); });
    data::CurrentFormations().FormationList.Count() > 0 ? open() : rpc::FormationSession::GetFormationList(open);
}

void TabUIFormation::OpenTab() {
    for (int index = Formation::ARMY_TYPE_1; index <= Formation::ARMY_TYPE_3; ++index)
        SetShown("cav_budui" + ToText(index + 1), data::CurrentFormations().GetFormationByIndex(index) != nullptr);
    // The index is kept in the window and may come from elsewhere, so it is brought into the range
    // of the three tabs.
    const int index = std::clamp(window_.CurrFormationTabIndex, Formation::ARMY_TYPE_1, Formation::ARMY_TYPE_3);
    // When the tab is already the current one, ShowTab is called directly, so the board is
    // refreshed without relying on a change of tab.
    tabs_.Current() == index ? ShowTab(index) : tabs_.Select(index);
}

void TabUIFormation::ShowTab(int tabIndex) {
    window_.CurrFormationTabIndex = tabIndex;
    army_ = data::CurrentFormations().GetFormationByIndex(tabIndex);
    Redraw();
    // Comes after Redraw, because the hint looks in heads_ for an empty position.
    ShowDueHint();
}

void TabUIFormation::Redraw() {
    // A reconnection has brought new objects for the armies.
    if (army_) army_ = data::CurrentFormations().GetFormationByID(army_->id);
    // Each part is caught on its own, so a failure in the buffs does not keep the heroes from
    // being drawn.
    CatchAndLog("Showing an army's buff", [&] { ShowBuffSummary(*this, army_ ? army_->currFormationBuff : nullptr); });
    CatchAndLog("Showing an army's heroes", [&] { UpdateHeroHeads(); });
}

void TabUIFormation::UpdateHeroHeads() {
    for (const auto& [pos, head] : std::exchange(heads_, {})) head->RemoveFromParent(true);
    // The reserve labels go back to the vacant text first; UpdateHeroPos then writes a name over
    // those that are taken. Without an army the board stays cleared.
    for (const char* label : kReserveNames) SetText(label, Msg(FORMATION, "f_default_0"), kVacantColor);
    if (!army_) return;
    UpdateHeroPosContainer();
    for (const Formation::Position& entry : army_->GetFormationPosList()) {
        if (const auto hero = data::CurrentRole().GetHeroByID(entry->heroId)) UpdateHeroPos(hero, entry->index);
    }
    const Headcount heads = getHeroNum(army_);
    SetText("lbl_shangzhenbudui", Msg(FORMATION, "f_hero_num", heads.field, Formation::kFieldHeroes));
    SetText("lbl_xuanzeyuanjun", Msg(FORMATION, "f_hero_helper_num", heads.reinforcements, Count(kReserveNames)));
    ShowArmyPower(*this, army_->CompositeCombat);
    // Checked at each redraw, so a full army ends the lesson whether it was filled just now or
    // earlier.
    FinishFullSteps(heads.field, heads.reinforcements);
}

// An empty position offers its button only while a hero may still join. Once the field has its
// full number of heroes, its remaining empty positions lose theirs, but the reserves' stay.
void TabUIFormation::UpdateHeroPosContainer() {
    const bool fieldHasRoom = Count(army_->FieldPositions()) < Formation::kFieldHeroes;
    for (int pos = 0; pos < Formation::kPositions; ++pos)
        SetShown(ButtonOf(pos), !army_->GetFormationPos(pos) && (fieldHasRoom || pos >= kFirstReserve));
}

void TabUIFormation::UpdateHeroPos(Hero hero, int pos) {
    const Head head = heads_[pos] = MakeRef<ui::VxUIFormationPosHeroIcon>(hero);
    head->ClickableNode()->SetLongTouchTime(kHoldSeconds);
    head->ClickableNode()->OnLongTouch.Add(WhileOpen([this, pos] { OnDropHeroHead(pos); }));
    // `hero` is a reference parameter, but the capture copies the Ref, so the handler keeps the
    // hero alive by itself.
    head->ClickableNode()->OnTouchClick.Add(WhileOpen([this, pos, hero] { ShowHeroBriefUI(pos, hero); }));
    ContainerOf(pos)->AddChild(head);
    // From here on for reserves only: the head hides its name and the label of that position shows
    // it in the hero's quality colour. The second reserve, kFirstReserve + 1, uses entry 1 of
    // kReserveNames.
    if (pos < kFirstReserve) return;
    head->HideName();
    head->SetX(kReserveHeadAt.x);
    head->SetY(kReserveHeadAt.y);
    const auto quality = protocol::QualityColor(hero->Color());
    SetText(kReserveNames.at(pos - kFirstReserve), hero->heroView->name,
            data::QualityMapConfigManager::Instance().GetQualityColorRGBA(quality));
}

// ---- Placing ----

void TabUIFormation::ShowHeroUI(int pos) {
    const auto place = [this, pos](Hero hero) {
        ReqSetHeroPos(pos, hero);
        // The tutorial step ends with the choice itself and does not wait for the server's reply.
        FinishPickingStep();
    };
    if (army_) pickHero_(WhileOpen(place), IsEngaged);
}

void TabUIFormation::ShowHeroBriefUI(int pos, Hero hero) {
    // Closes the previous brief, so that at most one is open.
    brief_.Close();
    const auto brief = MakeRef<FormationHeroBriefUI>(hero);
    brief->ShowUI(WhileOpen([this, pos](Hero chosen) { ReqSetHeroPos(pos, chosen); }), {}, {});
    brief_ = Adopt(brief);
}

void TabUIFormation::ReqSetHeroPos(int pos, Hero hero) {
    Request(pos, hero, [this, pos, hero] {
        Record(pos, hero);
        PlayHeroVoice(*hero);
    });
}

// Sends a placement without touching the store; what should change locally belongs in `onReply`.
// The hero must have a view, as its id is sent.
void TabUIFormation::Request(int pos, Hero hero, Action onReply) {
    if (!army_) return;
    // What the reply goes on to do is about this army, and no other that the player has turned to.
    const auto ifStillShown = [this, id = army_->id, onReply = std::move(onReply)] {
        if (army_ && army_->id == id) onReply();
    };
    rpc::FormationSession::UpdateHeroPos(army_->id, data::Constants::HeroPositionType(pos), hero->heroView->id,
                                         WhileOpen(ifStillShown), {});
}

// The store is changed first because Redraw reads the positions back from it.
void TabUIFormation::Record(int pos, Hero hero) {
    data::CurrentFormations().UpdateHeroPos(army_, hero->heroView->id, pos);
    Redraw();
}

// ---- Dragging ----

std::vector<Ref<DisplayNode>> TabUIFormation::GetGridList() {
    std::vector<Ref<DisplayNode>> containers;
    for (int pos = 0; pos < Formation::kPositions; ++pos) containers.push_back(ContainerOf(pos));
    return containers;
}

void TabUIFormation::OnDropHeroHead(int pos) {
    // A second long press is ignored until ChildDrop has cleared draggedPos_.
    if (draggedPos_) return;
    const Head head = heads_.at(pos);
    head->ResetScale();
    ui::VxUIDropManager::GetInstance().BeginDrop(RefTo(this), head);
    draggedPos_ = pos;
}

// Ends a drag by moving the head to an empty position or by swapping it with the hero who stands
// there. A drop outside the containers, or back on its own position, changes nothing.
void TabUIFormation::ChildDrop(const Ref<DisplayNode>& target, const std::optional<ui::Point2D>&) {
    // The drag is over whatever the outcome, so it is cleared before the checks. The -1 for no
    // drag is not a position on the board and fails the lookup below.
    const int from = std::exchange(draggedPos_, {}).value_or(-1);
    const auto container = As<ui::UECanvas>(target);
    if (!container || !heads_.contains(from)) return;
    const int to = container->UserData().As<int>();
    // Both heroes are copied out now, since the requests outlast heads_, which a redraw replaces.
    const Ref<data::HeroData> moved = heads_.at(from)->Hero();
    const Ref<data::HeroData> displaced = heads_.contains(to) ? heads_.at(to)->Hero() : nullptr;
    // Only a reserve moving to an empty field position adds to the field. A swap or a move within
    // the field keeps the count, so a full army still allows those.
    const bool joinsField = from >= kFirstReserve && to < kFirstReserve && !displaced;
    if (to == from || (joinsField && army_->IsFullHeros())) return;
    Request(to, moved, [=, this] {
        if (!displaced) return Record(to, moved);
        // A swap takes two requests in turn. Dragging A from 0 onto B at 4 first sends A to 4;
        // after that reply B is sent to 0, and only the second reply records both.
        Request(from, displaced, [=, this] {
            Record(to, moved);
            Record(from, displaced);
        });
    });
}

void TabUIFormation::ReqClearFormation() {
    const auto answered = [this](bool confirmed) {
        if (!confirmed || !army_) return;
        // Drops the wait of an earlier clearing, then subscribes before the request goes out, so
        // that the change it brings cannot be missed.
        awaitingClear_.Restart();
        awaitingClear_.Follow(&data::FormationData::OnFormationChange, [this](const Ref<Formation>& changed, bool) {
            if (IsOpen() && army_ && changed->id == army_->id) Redraw();
            // Last, because it ends the subscription that is running this handler.
            awaitingClear_.End();
        });
        // The reply only shows the toast; the redraw comes from the store's change above.
        rpc::FormationSession::ClearFormation(army_->id, [] { ui::Toast(FORMATION, "f_tip_7"); }, {});
    };
    Adopt(ui::ComfirmPop::Popup(Msg(FORMATION, "f_tip_5"), Msg(FORMATION, "f_tip_6"), WhileOpen(answered)));
}

}  // namespace tarvex::game
