#pragma once

#include <array>

#include "game/features/duel/rules/duel_types.h"
#include "game/toolkit/helpers/lifetime.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/manager.h"

namespace tarvex::protocol {
struct DuelUnitView;
}

namespace tarvex::game {

class DuelShow;

enum VALUE_TYPE { VALUE_HP, VALUE_ANGER, VALUE_POWER };

/// The HUD of the full duel: both generals' heads and bars, the clock, and the player's buttons, whose presses it
/// records and plays back by that clock. Frame thread only.
class OneVsOneUI final : public ui::WgtExtraPanel<OneVsOneUI> {
public:
    using Button = engine::Handle<ui::WgtExtraButton>;
    using Part = engine::Handle<engine::Entity>;

    /// The code by which a report knows the big skill's button. Those of the stances are their skills' ids.
    static constexpr int kBigSkillCode = 4;

    // Texts, drawn as pictures.
    Button name_left_img, name_right_img, value_left_img, value_right_img, value_title_left_img, value_title_right_img;
    Button head_left, head_right;
    engine::Handle<ui::WgtExtraIconButton2> head_left_kuang, head_ritht_kuang;
    /// Each child is a row of as many stars as the last digit of its name.
    Part head_star_left, head_star_right;
    /// Bars, which are scaled along x.
    Part hp_left, hp_right, anger_left, anger_right;
    // A template may lack these: what shows together with a side's bubble, and bubbles of the panel's own, which stay
    // hidden, since the battle's HUD has some.
    Part obj_left, obj_right;
    Part talkLeft, talkRight, talkCenter;
    engine::Handle<widgets::Label> talkLeft_detail, talkRight_detail, talkCenter_detail;
    engine::Handle<widgets::Sprite> talkCenter_bg;
    engine::Handle<widgets::Label> timeCount;
    Button btnSkipDefy, btnSkip, btnAtt, btnDef, btnTrick, btnBigSkill;
    /// The group of the last four, and the marker of its resting place.
    Part btns, btnsPos;

    // As RGBA.
    uint32_t vulue_color = 0xEAE8C5FF, value_border_color = 0x000000FF, value_power_down_color = 0xD34141FF;
    float textsize = 24;

    static void Describe();
    /// Null when the template is missing.
    static OneVsOneUI* Show() { return CreateShow(true, "onevsone"); }

    /// Shows that duel until `OverUi`, which must come before it is gone. The buttons' effects go below `root`.
    void InitUi(DuelShow& show, engine::Entity& root);
    void OverUi();
    void ShowGeneral(POS_TYPE pos, const protocol::DuelUnitView& view, const std::string& headIcon);
    /// One fixed step, which comes before that of the duel.
    void Step(float seconds);

    /// `scale` is a share of a bar, or the power itself.
    void refreshHpAnger(float scale, POS_TYPE pos, VALUE_TYPE type);
    void showTalk(POS_TYPE pos, const std::string& content);
    void closeTalk(POS_TYPE pos);

    void ShowControlBtns();
    /// Ends their sliding in.
    void DoPosTweenOver();
    void HideControlBtns();
    void CheckBigSkillBtn(bool show);
    void HideBigSkillEffect();
    /// Marks the button of a stance, after a moment.
    void ShowBtnEffectDir(int btnSkill);
    /// Replaces the button that skips the defiance by the one that skips the duel.
    void ShowRealSkipBtn();

    /// Presses a button for the player. A trick pressed so is only shown: see `DuelShow::OnBattlePauseEvent`.
    void PlayBtn(int code);
    ui::WgtExtraButton& ButtonOf(int code) const;

    void starting() override;

private:
    static void ShowPart(const Part& part, bool show) {
        if (part) part->SetActive(show);
    }
    void OnLateUpdate() override;
    void setText(const Button& button, const std::string& text, uint32_t color) const;
    void ShowPower(POS_TYPE pos, int power);
    void ShowPlayRecSkipBtn();
    void LoadBtnEffect(const char* resName, const char* driver, engine::Entity& root, Part& effect);
    void ShowBtnEffect(int btnSkill);

    void onBtnSkipDefyClicked();
    void onBtnSkipClicked();
    void OnActionButton(int code);
    void Press(int code, bool takesEffect);
    void ReplayPresses();

    DuelShow* show_ = nullptr;
    float battle_time = 0;
    /// What the texts show, so that they are drawn anew only when that changes.
    int shownSeconds_ = 0;
    std::array<std::optional<int>, 2> shownPower_;
    Part btnEffect, btnEffectBig;
    /// The one that `btnEffect` marks.
    Button markedBtn_;
    ui::Lifetime loads_{this};
};

}  // namespace tarvex::game
