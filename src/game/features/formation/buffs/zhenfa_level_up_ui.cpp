/*
 * Raises one buff by feeding it others, with a preview of the level, the effects and the price.
 * UpdateUI must come first: it sets the target and the table row that nearly all else reads. A
 * change of the selection recomputes preview_ and goldNeed_ at once from what the buff owns, while
 * the gauge counts towards the result over the following frames and the list is locked. OnLevelUp
 * sends the selection; its reply changes the data, after which the food is reloaded and a notice
 * played.
 */
#include "game/features/formation/buffs/zhenfa_level_up_ui.h"

#include "app/sound/music_mgr.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/formation_tables.h"
#include "game/data/tables/quality_map.h"
#include "game/features/formation/army.h"
#include "game/features/formation/buffs/level_up_effects.h"
#include "game/features/formation/window/zhenfa_list_adapters.h"
#include "game/features/formation/window/zhenfa_ui.h"
#include "game/navigation/tutorial_steps.h"
#include "game/session/services/formation_session.h"
#include "game/toolkit/forms/resting_button.h"
#include "game/toolkit/player/buff_display.h"

namespace tarvex::game {
namespace {

using data::FormationBuffView;
using protocol::QualityColor;
using Counting = GaugeCount::Kind;

constexpr const char* kGauge = "gag_jianghun";
constexpr const char* kAuto = "btn_zidong";
constexpr const char* kLevelUp = "btn_shengji";
constexpr const char* kLesson = "GUIDE_INDEX_FORMATION_UP";
constexpr int kTopLevel = FormationBuffView::kMaxLevel;
constexpr ui::Point2D kCursorOrigin{18, 60};
constexpr int kVisibleRows = 4, kGaugeFontSize = 20;

// A level without a row in the table gives empty lines. A row must have at least as many gains as
// there are lines.
ui::BuffEffectLines GainsAt(const Ref<data::FormationBuffConfig>& design, int level) {
    ui::BuffEffectLines lines;
    const auto gains = data::FormationConfigManager::Instance().GetFormationBuffEffect(design, level);
    for (size_t i = 0; gains && i < lines.size(); ++i) lines[i] = Msg(FORMATION, "f_effect_format_3", (*gains)[i]);
    return lines;
}

}  // namespace

// At the highest level of the violet quality, feeding has nothing more to give.
bool CanOnlyBeLinked(const data::FormationBuffItem& buff) {
    return buff.info->IsMaxLv() && buff.config->QualityType == QualityColor::Violet;
}

void ShowLevelUpStep(const ZhenfaUI& window, const std::string& function) {
    // With a single buff there would be nothing to feed it, so the lesson waits.
    if (data::CurrentFormations().FormationBuffList.size() > 1) ShowStepIfDue(kLesson, function, window.root, kLesson);
}

// ---- Its life ----

ZhenfaLevelUpUI::ZhenfaLevelUpUI(ZhenfaUI& window)
    : FormPanelOn("buzhen/ui_buzhen_zhenfashengji"),
      window_(window),
      cursor_(Controls(root), kCursorOrigin),
      noticeY_(Get(kLevelNotice)->Y()) {
    // The panel is built along with the tab but not shown, and the tab sends its keys here as soon
    // as it counts as open.
    uiOpen = false;
    SetTouchPassHere(true);
    root->SetTouchPassHere(true);
    const auto gauge = Get<ui::UIGauge>(kGauge);
    gauge->SetShowPercent(true);
    gauge->SetShowText(true);
    gauge->SetFontSize(kGaugeFontSize);
    OnTap(kLevelUp, [this] { OnLevelUp(); });
    OnTap(kAuto, [this] {
        // Taps are ignored while the quick count runs, or they would pick more food on top of it.
        if (!putting_) AutoPut2();
    });
    InitZhenfaList();
    Focus().Add({{.name = kListStop,
                  .highlight = [this](bool on) { on ? cursor_.Show(Count(list_->GetAll())) : cursor_.Hide(); },
                  .press = [this] { list_->Select(cursor_.row); }}});
    Focus().Row({kLevelUp, kAuto, kListStop});
    OnReload([this] {
        // The target is looked up again by its id. If it is gone, the panel stays as it was.
        const Buff again = target_ ? data::CurrentFormations().GetFormationBuff(target_->info->id) : nullptr;
        if (!again) return;
        target_ = again;
        totalGold_ = data::CurrentRole().roleView->jinbi;
        ReloadFood(list_->GetSelectedItems());
    });
}

void ZhenfaLevelUpUI::InitZhenfaList() {
    list_->VisibleItemNum = kVisibleRows;
    list_->IsMultiSelect = list_->IsToggleable = list_->IsSortable = true;
    // Selecting and unselecting share one handler, which differs only in the direction of the
    // count.
    Follow(list_->OnItemSelect, [this](const auto&, const Buff& buff, int) { UpdateFormationBuffLevel(buff, true); });
    Follow(list_->OnItemUnSelect,
           [this](const auto&, const Buff& buff, int) { UpdateFormationBuffLevel(buff, false); });
    Follow(list_->OnItemClick, PlayRowSound);
    const auto pane = Get<ui::UEScrollPan>("scl_zhenfaliebiao");
    list_->Init({}, MakeRef<ZhenfaListAdapter2>(), pane);
    pane->SetEnableElasticity(false);
}

void ZhenfaLevelUpUI::UpdateUI(const Buff& currZhenfa) {
    const int color = currZhenfa->config->qColorId;
    const auto steps = data::FormationConfigManager::Instance().GetFormationBuffLevelUpConfig(color);
    // Thrown before any member is changed, so the panel keeps its former target and row.
    if (!steps)
        throw ArgumentException(FormatText("The formation buff levelup config is not exists.qColorId:{0}", color));
    steps_ = steps;
    target_ = currZhenfa;
    alreadyAutoPut_ = false;
    totalGold_ = data::CurrentRole().roleView->jinbi;
    ReloadFood();
    // Replaces the gauge that ReloadFood has just drawn: at the highest level it stands full, at
    // what the buff itself would be worth as food.
    if (target_->info->IsMaxLv()) SetGauge(kGauge, target_->GetProvideExp(), target_->GetProvideExp());
}

void ZhenfaLevelUpUI::Show() {
    uiOpen = true;
    // The trail can call this again while the panel is still in place, so it is added only when it
    // has no parent.
    if (!Parent()) window_.mTabContainer->AddChild(Self());
    window_.img_mask->SetVisible(false);
    cursor_.row = 0;
    cursor_.Hide();
    Focus().MoveTo(kAuto);
}

void ZhenfaLevelUpUI::Withdraw() {
    uiOpen = false;
    RemoveFromParent(false);
}

void ZhenfaLevelUpUI::Close() {
    // Comes first, so that the keys go back to the tab by the time it is shown.
    Withdraw();
    window_.img_mask->SetVisible(false);
    window_.ShowTab(ZhenfaUI::TAB_ZHENFA);
    window_.selectTab(ZhenfaUI::TAB_ZHENFA);
}

// ---- The selection ----

BuffProgress ZhenfaLevelUpUI::Owned() const {
    return {target_->info->level, target_->info->exp};
}

int ZhenfaLevelUpUI::SelectedExp() const {
    int sum = 0;
    // Summed afresh from the selection rather than kept as a running total, so it cannot drift
    // from what the list shows.
    for (const Buff& buff : list_->GetSelectedItems()) sum += buff->GetProvideExp();
    return sum;
}

bool ZhenfaLevelUpUI::isBuffSelected(const Buff& buff) const {
    return list_->isSelect(list_->GetIndex(buff));
}

void ZhenfaLevelUpUI::ReloadFood(Buffs chosen) {
    list_->ResetData(data::CurrentFormations().GetFormationBuffNotUsed({target_->info->id}));
    // What was chosen before may have been fed or put to use since, and must not be selected
    // again.
    std::erase_if(chosen, [this](const Buff& buff) { return list_->GetIndex(buff) < 0; });
    list_->IsSelectable = true;  // Until `StopCount` settles it.
    list_->SelectMulti(chosen, false);
    // Moves by nothing, to bring the cursor back inside a list that has become shorter.
    cursor_.Move(0, Count(list_->GetAll()));
    // Has to precede StopCount, which reads the new preview_ to decide whether the list takes a
    // selection.
    UpdateLevelupUI();
    StopCount();
    // Above the highest level there is no further step, so that level's own size is used and the
    // gauge drawn full.
    const int size = steps_->LvExpParsed.At(std::min(preview_.level + 1, kTopLevel));
    SetGauge(kGauge, preview_.level < kTopLevel ? preview_.exp : size, size);
}

void ZhenfaLevelUpUI::UpdateFormationBuffLevel(const Buff& currItem, bool select) {
    // Kept before UpdateLevelupUI overwrites it, since the gauge must start from what it showed
    // until now.
    const BuffProgress before = preview_;
    UpdateLevelupUI();
    StartCount(select ? Counting::Up : Counting::Down, before, currItem->GetProvideExp());
}

ZhenfaLevelUpUI::Buffs ZhenfaLevelUpUI::PlainFood(int highestLevel) const {
    Buffs food = list_->GetAll();
    std::erase_if(food, [&](const Buff& buff) {
        // The missing config is tested first, because the next line reads through it.
        if (!buff->config || buff->info->level > highestLevel || isBuffSelected(buff)) return true;
        // Only green and orange buffs are picked automatically; the other qualities have to be
        // chosen by hand.
        return buff->config->QualityType != QualityColor::Green && buff->config->QualityType != QualityColor::Orange;
    });
    return food;
}

bool ZhenfaLevelUpUI::RefusesAutoPut() const {
    // An automatic pick that has already brought a level is not followed by another until the buff
    // is raised or the panel gets a new target. One that fell short for want of food may be
    // repeated.
    const bool hasGained = alreadyAutoPut_ && preview_.level > Owned().level;
    if (!hasGained && !target_->info->IsMaxLv()) return false;
    ui::Toast(FORMATION, hasGained ? "f_tip_9" : "f_tip_10");
    return true;
}

int ZhenfaLevelUpUI::SelectUpTo(const Buffs& food, int missing) {
    Buffs picks;
    int added = 0;
    // Takes the food in list order until there is enough, and may overshoot. If 100 are missing
    // and the food gives 60, 30 and 50, all three are taken and 140 is returned.
    for (auto next = food.begin(); next != food.end() && added < missing; ++next) {
        added += (*next)->GetProvideExp();
        picks.push_back(*next);
    }
    // The list takes no selection while the gauge counts.
    StopCount();
    list_->SelectMulti(picks, false);
    alreadyAutoPut_ = true;
    return added;
}

void ZhenfaLevelUpUI::AutoPut2() {
    if (!hasNeedAutoPutBuff()) return ui::Toast(FORMATION, "f_tip_14");
    if (RefusesAutoPut()) return;
    ShowLevelUpStep(window_, "guide_formation_sure_levelup");
    const BuffProgress before = preview_;
    // Measured from the preview, so food chosen by hand counts already. With 40 of 100 points
    // reached, 60 are missing.
    const int missing = steps_->LvExpParsed.Get(before.level + 1) - before.exp;
    if (missing < 1) return Debuger::Log("max exp .....");
    // Only buffs of level 1 are taken, so none that has been raised is used up unasked. If there
    // are none, the amount is 0 and the count ends at once.
    const int added = SelectUpTo(PlainFood(1), missing);
    UpdateLevelupUI();
    StartCount(Counting::QuicklyUp, before, added);
}

void ZhenfaLevelUpUI::AutoPut() {
    if (RefusesAutoPut()) return;
    ReloadFood();
    const int size = target_->GetNextLvNeedExp(), missing = size - Owned().exp;
    if (missing < 1) return EngineLog::Error(Msg(STATE, "state_550") + ToText(missing));
    const int added = SelectUpTo(PlainFood(kTopLevel), missing);
    if (added == 0) return ui::Toast(FORMATION, "f_tip_11");
    UpdateLevelupUI(false);
    SetGauge(kGauge, std::min(size, Owned().exp + added), size);
}

// ---- What it shows ----

void ZhenfaLevelUpUI::UpdateLevelupUI(bool showNextLevel) {
    const BuffProgress owned = Owned();
    // Both start from what the buff owns and not from the last preview, so the order in which food
    // was chosen makes no difference.
    preview_ = AfterFeeding(*steps_, owned, SelectedExp());
    goldNeed_ = FeedingCost(*steps_, owned, SelectedExp());

    const data::FormationBuffConfig& design = *target_->config;
    const std::string color = data::QualityMapConfigManager::Instance().GetQualityColorARGBHex(design.QualityType);
    SetText("lbl_zhenshengji_name", design.Name + Msg(STATE, "state_341"));
    SetMarkup("tbh_zhenshengji", Msg(FORMATION, "f_levelup_1", color, design.Name), ui::RichTextAnchor::taCENTER);
    SetText("lbl_dangqiandengji02", owned.level);
    ui::ShowBuffEffects(*this, "tbh_shengjiqian0",
                        ui::DescribeBuffEffects(target_->config, owned.level, "f_effect_format_6"));
    ShowNextLevel(showNextLevel);
    SetCost("lbl_xiaohao02", goldNeed_, totalGold_);
    SetText("lbl_yongyou02", totalGold_);
    SetText(kLevelUp, Msg(FORMATION, CanOnlyBeLinked(*target_) ? "quality_up" : "level_up"));
}

void ZhenfaLevelUpUI::ShowNextLevel(bool showNextLevel) {
    const bool isTop = preview_.level >= kTopLevel;
    // With a preview of level 4, this is 4 if the preview itself is to be shown and 5 if the one
    // after it is. It never passes the highest.
    const int level = isTop ? kTopLevel : preview_.level + (showNextLevel ? 0 : 1);
    SetShown("lbl_xiayidengji01", !isTop);
    SetText("lbl_xiayidengji02", isTop ? Msg(FORMATION, "f_levelup_2") : ToText(level));
    ui::ShowBuffEffects(*this, "tbh_shengjihou0",
                        target_->info->IsMaxLv() ? ui::BuffEffectLines() : GainsAt(target_->config, level));
}

// ---- The gauge ----

void ZhenfaLevelUpUI::StartCount(Counting kind, BuffProgress from, int amount) {
    // Must come before the next two lines, since it resets both the lock on the list and putting_.
    StopCount();
    list_->IsSelectable = false;
    putting_ = kind == Counting::QuicklyUp;
    count_ = Run(CountGauge(kind, from, amount));
}

Routine ZhenfaLevelUpUI::CountGauge(Counting kind, BuffProgress from, int amount) {
    // Held for as long as the count runs: GaugeCount keeps a mere reference, and UpdateUI may
    // replace steps_ in between.
    const Ref<BuffSteps> steps = steps_;
    for (GaugeCount count(*steps, kind, from, amount); !count.IsOver();) {
        count.CountFrame();
        // While points beyond the highest level are counted down there is no bar to show them in,
        // so the gauge is left as it is until they fit.
        if (count.FitsTheBar()) SetGauge(kGauge, count.Shown(), count.Size());
        co_await NextStep();
    }
    StopCount();
}

void ZhenfaLevelUpUI::StopCount() {
    count_.Stop();
    putting_ = false;
    // The list opens again, unless the chosen food already leads to the highest level.
    list_->IsSelectable = preview_.level < kTopLevel;
}

// ---- The request ----

void ZhenfaLevelUpUI::OnLevelUp() {
    alreadyAutoPut_ = putting_ = false;
    CompleteStepIfDue(kLesson);
    // A buff at the highest level costs 0, so this does not keep it from the linking tab below.
    if (totalGold_ < goldNeed_) return ui::Toast(FORMATION, "f_levelup_4");
    // Has to be asked before the plain test for the highest level, which is true of these buffs
    // too and would end in a notice.
    if (CanOnlyBeLinked(*target_)) return window_.ShowTab(ZhenfaUI::TAB_LIANZHEN);
    if (target_->info->IsMaxLv()) return ui::Toast(FORMATION, "f_tip_4");
    const Buffs food = list_->GetSelectedItems();
    if (food.empty()) return ui::Toast(FORMATION, "f_tip_3");

    // Holds the target and the food themselves, not the panel, so the right buffs are changed even
    // if the panel has a new target by then.
    const auto store = [target = target_, food](const Ref<protocol::ItemView>& raised) {
        data::CurrentFormations().RemoveFormationBuffs(food);
        target->info = MakeRef<FormationBuffView>(raised);
    };
    // The old level and the price are taken now, as `store` replaces the target's info and
    // ReloadFood works out a new price.
    const auto show = [this, oldLevel = Owned().level, cost = goldNeed_] { OnRaised(oldLevel, cost); };
    rpc::FormationSession::LevelUp(target_, food, OnReply(store, show));
}

void ZhenfaLevelUpUI::OnRaised(int oldLevel, int64_t cost) {
    // Taken off before ReloadFood, which writes the remaining gold on the panel.
    totalGold_ -= cost;
    ReloadFood();
    ui::LetRest(Get(kLevelUp));
    const int level = Owned().level;
    // The food may not have been enough for a level, so the level before the request decides which
    // notice is played.
    level == oldLevel ? PlayNoneLevelUpEffect(*this) : PlayLevelEffect(*this, level, noticeY_);
    app::MusicMgr::Instance().PlayUIEffectMusic("ui_zhenfashengji");
}

// ---- The keys ----

bool ZhenfaLevelUpUI::OnKey(Key key) {
    const bool moved = cursor_.Move((key == Key::Down) - (key == Key::Up), Count(list_->GetAll()));
    // The focus is set again to where it is, so that the frame follows the cursor to its new row.
    if (moved) Focus().MoveTo(Focus().Current());
    return moved;
}

void ZhenfaLevelUpUI::OnEscape() {
    window_.goBackScene();
}

}  // namespace tarvex::game
