/*
 * Shows the player's formation buffs as a list with the details of the current one, and lets him
 * give it to an army or go on to raise it. Taps, keys and reloads all set current_ and then redraw
 * the details from it; it is empty when there are no buffs. The list is filled a step later than
 * it is asked for. Using a buff changes the local data when the reply comes, not before. For
 * raising, this tab leaves the window and the level-up panel, which it owns, takes over the keys.
 */
#include "game/features/formation/buffs/tab_ui_formation_buff.h"

#include "core/log/debuger.h"
#include "core/text/number_text.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/formation_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/features/formation/army.h"
#include "game/features/formation/buffs/zhenfa_level_up_ui.h"
#include "game/features/formation/window/zhenfa_list_adapters.h"
#include "game/features/formation/window/zhenfa_ui.h"
#include "game/navigation/tutorial_steps.h"
#include "game/session/services/formation_session.h"
#include "game/toolkit/icons/item_icons.h"
#include "game/toolkit/player/buff_display.h"

namespace tarvex::game {
namespace {

constexpr const char* kUse = "btn_shiyong";
constexpr const char* kLevelUp = "btn_shengji";
constexpr const char* kEffectStem = "tbh_zhenfaxiaoguo0";
constexpr ui::Point2D kCursorOrigin{17, 65};
constexpr int kVisibleRows = 5;
/// The level that the player is told a missing army needs.
constexpr int kArmyOpeningLevel = 30;

// An empty setting keeps the links closed at any level, and is never parsed.
bool AreLinksOpen() {
    const std::string level = data::GameConfigManager::Instance().GlobalConfigs.Get("Lianzhenkaiqi");
    return !level.empty() && data::CurrentRole().roleView->level >= Parse<int>(level);
}

}  // namespace

TabUIFormationBuff::TabUIFormationBuff(ZhenfaUI& window)
    : FormPanelOn("buzhen/ui_buzhen_zhenfaxiangqing"),
      window_(window),
      cursor_(Controls(root), kCursorOrigin),
      levelUp_(MakeRef<ZhenfaLevelUpUI>(window)) {
    SetTouchPassHere(true);
    root->SetTouchPassHere(true);
    OnTap(kUse, [this] { OnUseZhenfaItem(); });
    OnTap(kLevelUp, [this] { OnLevelUpClick(); });
    InitZhenfaList();
    Focus().Add({{.name = kListStop,
                  .highlight = [this](bool focused) { updateSelectImg(focused); },
                  .press = [this] { Focus().MoveTo(kUse); }}});
    Focus().Row({kListStop, kUse, kLevelUp});
    OnReload([this] {
        // The buff is looked up again by its id, so that the details come from the present data.
        // If it is gone, the update falls back on the first row.
        if (current_) current_ = data::CurrentFormations().GetFormationBuff(current_->info->id);
        UpdateUI();
    });
}

void TabUIFormationBuff::InitZhenfaList() {
    list_->VisibleItemNum = kVisibleRows;
    list_->IsSortable = true;
    Follow(list_->OnItemClick, [this](const auto&, const Buff& buff, int) { OnZhenfaListItemClick(buff); });
    list_->Init({}, MakeRef<ZhenfaListAdapter>(), Get("scl_zhenfaliebiao"));
}

void TabUIFormationBuff::RemoveSelf() {
    levelUp_->Withdraw();
    RemoveFromParent(false);
}

void TabUIFormationBuff::RemoveSelfDispose() {
    // The level-up panel hangs in the window's container and not under this tab, so closing the
    // tab would not dispose of it.
    levelUp_->Withdraw();
    levelUp_->Dispose();
    if (!IsDispose()) Close();
}

// ---- What it shows ----

Routine TabUIFormationBuff::UpdateUISync() {
    co_await NextStep();
    list_->ResetData(data::CurrentFormations().FormationLevelableList());
    // The window's wish is taken out as it is read. Left there, it would bring the player back to
    // the same buff at each later update.
    if (const Buff wanted = std::exchange(window_.CurrSelectedFormationBuff, nullptr)) {
        current_ = wanted;
    } else if (firstEnter_) {
        // On the first visit nothing is current yet, so the first row is chosen below.
        current_ = nullptr;
    }
    firstEnter_ = false;
    // It may have been fed to another.
    if (list_->GetIndex(current_) < 0) current_ = list_->Get(0);
    list_->ShowAt(current_);
    // An empty list leaves current_ empty too, and UpdateFormationBuff then clears the texts.
    list_->SelectItem(current_);
    UpdateFormationBuff();
}

void TabUIFormationBuff::OnZhenfaListItemClick(const Buff& buff) {
    current_ = buff;
    UpdateFormationBuff();
    PlayRowSound();
}

void TabUIFormationBuff::ShowPicture() {
    if (!Find("cav_tupian")) return;
    // Without a buff an empty icon is put there, so that the picture of the last one does not
    // stay.
    const auto icon = Put("cav_tupian", current_ ? MakeRef<ui::VxUIIcon88>() : nullptr);
    if (icon) icon->SetItem(current_);
}

void TabUIFormationBuff::UpdateFormationBuff() {
    ShowPicture();
    // This must return early, as everything after it reads through current_.
    if (!current_) {
        for (const char* text : {"lbl_zhenfaming", "lbl_pinzhi02", "lbl_dengji02", "tbx_zhenjianjie"})
            SetText(text, "");
        return ui::ShowBuffEffects(*this, kEffectStem, {});
    }
    const data::FormationBuffConfig& design = *current_->config;
    const int level = current_->info->level;
    // Being used by any army counts, not just by the one selected in the window.
    const bool isInUse = data::CurrentFormations().GetFormationByBuff(current_->info->id) != nullptr;
    SetText(kLevelUp, Msg(FORMATION, IsShowLianZhen() ? "quality_up" : "level_up"));
    SetText(kUse, Msg(STATE, isInUse ? "state_button_inuse" : "state_button_use"));
    SetText("lbl_zhenfaming", Msg(STATE, "state_549", design.Name), ui::BuffColor(design));
    SetText("lbl_pinzhi02", ui::BuffQualityName(design), ui::BuffColor(design));
    SetText("lbl_dengji02", level);
    SetText("tbx_zhenjianjie", design.Desc);
    ui::ShowBuffEffects(*this, kEffectStem, ui::DescribeBuffEffects(current_->config, level, "f_effect_format"));
}

// Reads through current_, so callers must have made sure that there is one.
bool TabUIFormationBuff::IsShowLianZhen() const {
    return CanOnlyBeLinked(*current_) && !AreLinksOpen();
}

// ---- The buttons ----

void TabUIFormationBuff::OnUseZhenfaItem() {
    if (!current_) return;
    // The order matters: the first step is completed even if the second turns out not to be due,
    // and the hint needs both.
    if (CompleteStepIfDue("GUIDE_INDEX_FORMATION") && IsStepDue("GUIDE_INDEX_PVE_5"))
        GuideUtil::drawBtnBackGuide(window_.root);
    if (const auto army = window_.CurrSelectedFormation()) OnSelectUsedArmy(army->index);
}

void TabUIFormationBuff::OnSelectUsedArmy(int currFormationIndex) {
    const auto army = data::CurrentFormations().GetFormationByIndex(currFormationIndex);
    // Indexes start at 0, but the player is told numbers from 1: index 2 is named as army 3.
    if (!army) return ui::Toast(FORMATION, "f_tip_0", kArmyOpeningLevel, currFormationIndex + 1);
    // The id and the buff are copied for the reply, since the player may have chosen another row
    // by then.
    const std::string id = current_->info->id;
    if (army->currFormationBuff && army->currFormationBuff->info->id == id) return;
    const auto handOver = [army, id, buff = current_] {
        // A buff serves one army at a time, so its former user loses it before the new one gets
        // it. In the other order the search by id could find the new army and empty it again.
        if (const auto user = data::CurrentFormations().GetFormationByBuff(id)) user->currFormationBuff = nullptr;
        army->currFormationBuff = buff;
    };
    // The change of user can alter the order of the rows, so the list is refreshed and the current
    // buff selected again. Unlike handOver, this touches the panel.
    const auto sortAgain = [this] {
        list_->Update();
        list_->SelectItem(current_);
        UpdateFormationBuff();
    };
    rpc::FormationSession::UpdateFormationBuff(army->id, id, OnReply(handOver, sortAgain));
}

void TabUIFormationBuff::OnLevelUpClick() {
    Debuger::Log("OnLevelUpClick");
    if (!current_) return;
    if (IsShowLianZhen()) return ui::Toast(ROLE, "menu_not_open");
    Focus().MoveTo("");
    // Gives the panel its target and level table before it is shown. It throws if the table has no
    // row for the buff, and then nothing has been opened.
    levelUp_->UpdateUI(current_);
    levelUp_->Show();
    // Going back and forth along the trail opens and closes the panel without passing through this
    // method.
    window_.Trail().LogNav(WhileOpen([this] { levelUp_->Show(); }), WhileOpen([this] { levelUp_->Close(); }));
    list_->UnSelectItem(current_);
    // The tab only leaves its parent. It still owns the panel that replaces it, and comes back
    // when that closes.
    RemoveFromParent(false);
    ShowLevelUpStep(window_, "guide_formation_levelup_choose_1");
}

// ---- The keys ----

void TabUIFormationBuff::initCurrentBtn() {
    // The row is reset and chosen before the list gets the focus, so that the frame appears on the
    // first row at once.
    cursor_.row = 0;
    ChooseRowOfCursor();
    Focus().MoveTo(kListStop);
}

void TabUIFormationBuff::ChooseRowOfCursor() {
    const Buff buff = list_->Get(cursor_.row);
    if (!buff) return;
    list_->Select(cursor_.row);
    // Goes through the handler of a tap, so the details and the sound follow the keys as well.
    OnZhenfaListItemClick(buff);
}

void TabUIFormationBuff::updateSelectImg(bool shown) {
    shown ? cursor_.Show(Count(list_->GetAll())) : cursor_.Hide();
}

void TabUIFormationBuff::OnEscape() {
    window_.currentState = FormationControl::Tabs;
    // Has to be asked before the focus is cleared, after which the list is no longer current.
    if (Focus().Current() == kListStop) list_->UnSelect(cursor_.row);
    Focus().MoveTo("");
}

bool TabUIFormationBuff::OnKey(Key key) {
    // An open level-up panel gets all keys, and none of them goes on to the list hidden behind it.
    if (levelUp_->IsOpen()) {
        levelUp_->RouteKeyUp(key);
        return true;
    }
    if (Focus().Current() != kListStop) return false;
    if (key == Key::Left) OnEscape();
    // Down gives 1, Up gives -1 and other keys give 0, which leaves a valid row where it is.
    if (cursor_.Move((key == Key::Down) - (key == Key::Up), Count(list_->GetAll()))) {
        ChooseRowOfCursor();
        updateSelectImg(true);
    }
    return false;
}

}  // namespace tarvex::game
