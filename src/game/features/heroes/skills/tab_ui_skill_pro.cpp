/*
 * Draws a hero's skills as rows in a scrolling list, and wires the page's buttons, tip and key
 * focus. Showing a hero closes the old rows, builds new ones and then links the focus, which walks
 * `rows_`; a refresh keeps the rows and only redraws them. The points live in `pool_`: the role's
 * data fills it, frames count it down while the page is open outside the atlas, and the rows read
 * and change it through this page. The list and the focus stops both address a row by its number
 * in `rows_`, and check that number whenever they are called.
 */
#include "game/features/heroes/skills/tab_ui_skill_pro.h"

#include "core/util/numbers.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/battle_tables.h"
#include "game/data/tables/hero_tables.h"
#include "game/features/heroes/detail/hero_info_ui.h"
#include "game/features/heroes/skills/vx_ui_skill_item.h"
#include "game/navigation/tutorial_steps.h"
#include "game/session/game_session.h"
#include "game/toolkit/controls/skill_tip.h"

namespace tarvex::game {
namespace {

constexpr const char* kBuyButton = "btn_goumai";
constexpr const char* kTipCanvas = "cav_jineng4";
constexpr const char* kLevelUp = VxUISkillItem::kLevelUpButton;
constexpr const char* kSelect = VxUISkillItem::kSelectButton;

// The number keeps the stops of different rows apart: the level-up button of row 2 becomes
// `btn_jiajineng2`.
std::string StopName(int row, const char* button) {
    return button + NumberText(row);
}

}  // namespace

TabUISkillPro::TabUISkillPro(Ref<data::HeroData> shown, HeroInfoUI& form, bool atlas)
    : HeroInfoPage("wujiang/ui_wujiang_jineng", form, std::move(shown), atlas, {.card = "cav_wujiangkapai"}),
      list_(Get<ui::UEScrollPan>("scl_jineng4")) {
    root->SetLocation(0, 0);
    list_->SetEnableScrollH(false);
    list_->SetEnableScrollV(true);
    list_->SetEnableElasticity(false);
    // The list asks for a row as it comes into bounds and gets the one already built. A number
    // past the last row leaves `node` as it was.
    Follow(list_->OnChildEnterBounds, [this](int, int row, Ref<DisplayNode>& node) {
        if (row < Count(rows_)) node = rows_[row];
    });
    OnTap(kBuyButton, [this] { ShowBuyDialog(); });
    OnTap("btn_help", [] { HeroInfoUI::ShowHelp(",HeroSkill"); });
    SetUsable(kBuyButton, !isAtlas);
    Get(kTipCanvas)->SetTouchPassHere(true);
    SetShown(kTipCanvas, false);

    // The points are unknown until the server has told them once.
    SetText("lbl_jjdszhi", "");
    SetShown("lbl_cdtime", false);
    FindPlaceInList();
    ShowHero();
    // Comes last because data that is already loaded is shown at once: that may move the focus to
    // a row, which must exist, and may show the countdown that was hidden above.
    ReqSkillGlobalView();
    OnReload([this] { ReqSkillGlobalView(); });
    Follow(rpc::GameSession::Instance().OnNewDay, [this] { RenewOffer(); });
}

/// Whoever opened the form may not have said where the hero is.
void TabUISkillPro::FindPlaceInList() {
    const Ref<HeroInfoUI> form = HostForm();
    // Heroes are matched by their configured id, not by object, and empty entries in the list are
    // passed over.
    const auto isShown = [this](const auto& each) { return each && each->heroConfig->ID == hero->heroConfig->ID; };
    const auto place = std::ranges::find_if(form->heroList, isShown);
    // -1 stands for a hero who is not in the form's list.
    form->heroIndex = place == form->heroList.end() ? -1 : static_cast<int>(place - form->heroList.begin());
}

void TabUISkillPro::Close() {
    // The rows go while the page is still open, since ending a hold may send a last request
    // through it. The test keeps a second `Close` from doing this again.
    if (IsOpen()) CloseRows();
    HeroInfoPage::Close();
}

void TabUISkillPro::Update(float deltaTime) {
    HeroInfoPage::Update(deltaTime);
    if (IsOpen() && !isAtlas && pool_.Advance(deltaTime)) ShowPool();
}

void TabUISkillPro::ShowHero() {
    ShowHeader();
    SetText("tbx_wjjs1", hero->heroConfig->Depict);
    SetText("tbx_wjjs2", hero->heroConfig->Joke);
    ShowSoloInfo();
    ShowSkills();
}

void TabUISkillPro::Refresh() {
    ShowHeader();
    for (const auto& row : rows_) row->Refresh();
}

void TabUISkillPro::ShowSoloInfo() {
    using data::SoloSkillConfig;
    constexpr uint32_t kDuelBrown = 0x401911FF;
    const data::HeroConfig& row = *hero->heroConfig;
    const bool duels = row.IsSolo == 1;
    SetShown({"lbl_nengli01", "lbl_nengli02", "lbl_nengli03", "lbl_nengli04", "btn_help"}, duels);
    SetText("lbl_nengli02", NumberText(row.Valor));
    SetText("lbl_nengli04", NumberText(row.Sober));

    auto skill = SoloSkillConfig::GetSoloSkillConfig(row.SoloSkill);
    // A hero without a skill of his own falls back to row 0. If that is missing too, the line
    // stays empty.
    if (!skill) skill = SoloSkillConfig::GetSoloSkillConfig(0);
    const std::string skillLine = skill ? "(" + skill->Des1 + ")" : "";
    SetColor("tbx_shuoming", kDuelBrown);
    SetText("tbx_shuoming", duels ? row.SoloDesc : skillLine);
}

void TabUISkillPro::CloseRows() {
    if (rows_.empty()) return;
    HideSkillTip();
    list_->ClearGrid(false);
    // `rows_` is emptied before the rows close, so a handler that runs meanwhile finds no row
    // under its number.
    for (const auto& row : std::exchange(rows_, {})) {
        // Must come before `Close`, so that the levels a hold has counted are still asked for.
        row->FinishHold();
        row->Close();
    }
}

void TabUISkillPro::ShowSkills() {
    CloseRows();
    const int count = Count(hero->heroConfig->SkillParsed);
    for (int i = 0; i < count; ++i) rows_.push_back(MakeRef<VxUISkillItem>(*this, hero, i, isAtlas));
    // The first row's height serves for all. Without rows there is nothing to measure, and the
    // list's own height stands in.
    const float rowHeight = rows_.empty() ? list_->Height() : rows_.front()->Bounds()->height;
    list_->Initialize(list_->Width(), rowHeight, count, 1);
    LinkFocus();
}

void TabUISkillPro::UpdateUIFromServer() {
    constexpr const char* kStep = "GUIDE_INDEX_HERO_SKILL";
    UpdateUIFromServerNoRefresh();
    if (isAtlas || !IsStepDue(kStep)) return;

    const Ref<HeroInfoUI> form = HostForm();
    form->subViewBtnSelect(true);
    if (!rows_.empty()) Focus().MoveTo(StopName(0, kLevelUp));
    ShowStepIfDue(kStep, "pve_guide_hero_add_skill", form->Root());
}

// ---- The tip ----

void TabUISkillPro::ShowSkillTip(const DisplayNode& row, const std::string& markup) {
    constexpr int kLineWidth = 300;
    constexpr float kIndent = 280, kTextX = 9, kTextY = 5, kBottomMargin = 10;
    // The tip is put in before it is placed, because its height decides how low it may start.
    const auto tip = Put(kTipCanvas, MakeRef<ui::SkillTip>(markup, kLineWidth, 0.0f, 0.0f, kTextX, kTextY));
    // A row's position is relative to the scrolled container, so the container's own offset has to
    // be added.
    const float top = row.Y() + list_->GetmContainer()->Y();
    const float lowest = Get(kTipCanvas)->Height() - tip->Bounds()->height;
    tip->SetX(row.X() + kIndent);
    // Keeps a low tip inside the canvas. With a canvas of 400 and a tip of 150, `lowest` is 250: a
    // row at 200 keeps its tip at 200, and one at 300 gets it at 240.
    tip->SetY(top < lowest ? top : lowest - kBottomMargin);
    SetShown(kTipCanvas, true);
}

void TabUISkillPro::HideSkillTip() {
    Put(kTipCanvas, Ref<DisplayNode>());
    SetShown(kTipCanvas, false);
}

// ---- Keys ----

ui::KeyFocus::Stop TabUISkillPro::RowStop(int row, const char* button) {
    // Both handlers hold the row's number instead of the row, and test it on each call, since the
    // rows may have been replaced by then.
    const auto highlight = [=, this](bool focused) {
        if (row >= Count(rows_)) return;
        rows_[row]->Get<ui::UETextButton>(button)->setFocus(focused);
        // Scrolls to the row before the focused one, so focus on row 3 shows the list from row 2.
        // Row 0 has none before it and shows itself.
        if (focused) list_->ShowAt(0, std::max(row - 1, 0), true);
        // This compares addresses, not text, so callers must pass the constant `kSelect` itself.
        if (button == kSelect) rows_[row]->ShowTip(focused);
    };
    const auto press = [=, this] {
        if (row < Count(rows_) && !rows_[row]->Get(button)->Disable()) rows_[row]->Press(button);
    };
    return {.name = StopName(row, button),
            .up = kBuyButton,
            .right = kPreviousArrow,
            .highlight = highlight,
            .press = press};
}

/// The buy button heads two columns: the rows' icons, which show their tips, and their level-up buttons.
void TabUISkillPro::LinkFocus() {
    std::vector<std::string> icons, buttons = {kBuyButton};
    Focus().Add({{.name = kBuyButton}});
    for (int row = 0; row < Count(rows_); ++row) {
        Focus().Add({RowStop(row, kSelect)});
        icons.push_back(StopName(row, kSelect));
        // A locked skill hides its button, so its row joins the icons only. With three rows and
        // the second locked, the icons run 0, 1, 2 and the buttons run buy, 0, 2.
        if (!rows_[row]->IsShown(kLevelUp)) continue;
        buttons.push_back(StopName(row, kLevelUp));
        Focus().Add({RowStop(row, kLevelUp)}).Row({icons.back(), buttons.back()});
    }
    Focus().Column(icons).Column(buttons).Row({kBuyButton, kPreviousArrow});

    StartFocusAt(kBuyButton);
    // The focus may have been on a row that is gone, so it returns to the buy button. On an arrow
    // it stays, which lets a player with keys page on through the heroes.
    if (HasKeys() && !IsOnArrow()) Focus().MoveTo(kBuyButton);
}

}  // namespace tarvex::game
