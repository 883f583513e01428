// What the duel's HUD shows. Its buttons are in one_vs_one_ui_buttons.cpp.

#include "game/features/duel/full/one_vs_one_ui.h"

#include "app/assets/loader_utils.h"
#include "core/log/debuger.h"
#include "core/reflection/describe_fields.h"
#include "core/util/numbers.h"
#include "game/battle/battle.h"
#include "game/data/tables/quality_map.h"
#include "game/features/duel/full/duel_show.h"
#include "game/toolkit/scene/scene_cameras.h"
#include "game/toolkit/scene/widget_pictures.h"
#include "platform/widgets/label.h"
#include "platform/widgets/sprite.h"

namespace tarvex::game {
namespace {

using engine::Entity;
using ui::SceneCameras;
using ui::WidgetPictures;

// Qualities 0 to 4 pick their own colour, and anything outside falls back to entry 0: both -1 and
// 5 give white.
uint32_t NameColor(int quality) {
    constexpr std::array<uint32_t, 5> kByQuality = {0xFFFFFFFF, 0x3CFF00FF, 0x01DEFFFF, 0xF601FFFF, 0xFFBB04FF};
    return kByQuality[quality >= 0 && quality < std::ssize(kByQuality) ? quality : 0];
}

// Shows the rows whose names end in the number of stars and hides the others: for 3 stars, a name
// ending in "3" stays. A number that no name ends in hides them all.
void setHeadStar(const Entity& rows, int stars) {
    for (Entity* row : rows.ChildList()) row->SetActive(row->Name().ends_with(std::to_string(stars)));
}

void setHeadIconKuang(ui::WgtExtraIconButton2& button, int color, int colorLevel, int breakLevel) {
    const auto& qualities = data::QualityMapConfigManager::Instance();
    WidgetPictures::SetWgtTexture(button.texIcon.Get(),
                                  qualities.GetImageByQuality(static_cast<protocol::QualityColor>(color)));
    WidgetPictures::SetWgtTexture(button.headFrame.Get(), qualities.GetPlusImage(color, colorLevel, breakLevel));
}

// An empty bar is hidden and keeps its last scale. The next value other than 0 shows it again and
// sets the width.
void ShowBar(Entity& bar, float scale) {
    bar.SetActive(scale != 0);
    if (scale != 0) bar.SetLocalScale({scale, 1, 1});
}

}  // namespace

void OneVsOneUI::Describe() {
    using T = OneVsOneUI;
    Class<T, WgtExtraWidget> panel("OneVsOneUI");
    TARVEX_WITH_FIELDS(panel, T, name_left_img, name_right_img, value_left_img, value_right_img, value_title_left_img,
                       value_title_right_img, head_left, head_right, head_left_kuang, head_ritht_kuang, head_star_left,
                       head_star_right, hp_left, hp_right, anger_left, anger_right, timeCount);
    TARVEX_WITH_FIELDS(panel, T, obj_left, obj_right, talkLeft, talkRight, talkCenter, talkLeft_detail,
                       talkRight_detail, talkCenter_detail, talkCenter_bg);
    TARVEX_WITH_FIELDS(panel, T, btnSkipDefy, btnSkip, btnAtt, btnDef, btnTrick, btnBigSkill, btns, btnsPos,
                       vulue_color, value_border_color, value_power_down_color, textsize);
}

void OneVsOneUI::InitUi(DuelShow& show, Entity& root) {
    // Set first, because ShowPower, called further down, reads the players through it.
    show_ = &show;
    GetEntity().SetActive(true);
    HideControlBtns();
    for (const Part& talk : {talkLeft, talkRight, talkCenter}) ShowPart(talk, false);
    btnSkipDefy->SetVisible(true);
    btnSkip->SetVisible(false);
    ShowPlayRecSkipBtn();

    battle_time = 0;
    // The clock's text is written by hand below, since Step writes it only when the whole number
    // changes, and 0 to 0 is no change.
    shownSeconds_ = 0;
    timeCount->Text = "0";
    // An empty entry equals no power, so the first ShowPower of each side draws its text even if
    // the last duel ended on the same number.
    shownPower_ = {};
    for (const POS_TYPE pos : {POS_LEFT, POS_RIGHT}) {
        const PlayerInfo& info = show.GetDuel().GetPlayerByPos(pos)->Info();
        // Anger starts at 0, which hides the bar until some has been gained.
        refreshHpAnger(0, pos, VALUE_ANGER);
        refreshHpAnger(info.HpScale(), pos, VALUE_HP);
        ShowPower(pos, info.Power());
    }
    LoadBtnEffect("/res/tarvex/effect/UI_dantiao_gongji_01.assetBundles", "qudong_a", root, btnEffect);
    LoadBtnEffect("/res/tarvex/effect/UI_dantiao_bisha01.assetBundles", "qudong_b", root, btnEffectBig);
    SceneCameras::ShowUIEffectCamera(true);
}

void OneVsOneUI::OverUi() {
    show_ = nullptr;
    CancelCalls();
    loads_.Restart();
    GetEntity().SetActive(false);
    // It may have gone already, if the game is quit during a duel.
    if (SceneCameras::UIEffectCamera()) SceneCameras::ShowUIEffectCamera(false);
}

void OneVsOneUI::ShowGeneral(POS_TYPE pos, const protocol::DuelUnitView& view, const std::string& headIcon) {
    const bool left = pos == POS_LEFT;
    // The view calls the colour `colorLevel`, and the level within that colour `quality`.
    const int color = view.colorLevel;
    setText(left ? name_left_img : name_right_img, view.name, NameColor(color));
    setText(left ? value_title_left_img : value_title_right_img, "武力", vulue_color);
    setHeadStar(left ? *head_star_left : *head_star_right, view.star);
    WidgetPictures::SetWgtTexture((left ? head_left : head_right)->texIcon.Get(),
                                  app::LoaderUtils::LoadImage("/icons/spicon/", headIcon));
    // A frame that cannot be found is only logged. The name, stars and head have been set by then
    // and stay.
    CatchAndLog("A duellist's frame", [&] {
        setHeadIconKuang(left ? *head_left_kuang : *head_ritht_kuang, color, view.quality, view.breakLevel);
    });
}

void OneVsOneUI::setText(const Button& button, const std::string& text, uint32_t color) const {
    WidgetPictures::SetWgtTextureForString(button->texIcon.Get(), text, textsize, color, value_border_color);
}

void OneVsOneUI::refreshHpAnger(float scale, POS_TYPE pos, VALUE_TYPE type) {
    const bool left = pos == POS_LEFT;
    switch (type) {
        case VALUE_HP: return ShowBar(left ? *hp_left : *hp_right, scale);
        case VALUE_ANGER: return ShowBar(left ? *anger_left : *anger_right, scale);
        // For the power `scale` is the number itself, turned into a whole one for the text.
        case VALUE_POWER: return ShowPower(pos, ToInt(scale));
    }
}

void OneVsOneUI::ShowPower(POS_TYPE pos, int power) {
    // Drawing a text as a picture is skipped when the number is the one already shown.
    if (std::exchange(shownPower_.at(pos), power) == power) return;
    // Compared with the general's own power, not with the last value shown: with 100 of his own,
    // 80 is drawn in the colour for a loss, and a return to 100 in the normal one.
    const bool isWeakened = power < show_->GetDuel().GetPlayerByPos(pos)->Info().Power();
    setText(pos == POS_LEFT ? value_left_img : value_right_img, std::to_string(power),
            isWeakened ? value_power_down_color : vulue_color);
}

void OneVsOneUI::showTalk(POS_TYPE pos, const std::string& content) {
    if (talkCenter_bg) talkCenter_bg->SpriteName = "accept_bg";
    battle::ShowDuelTalk(pos, content);
    // The centre belongs to neither general, so no side's part is shown for it.
    if (pos != POS_CENTER) ShowPart(pos == POS_LEFT ? obj_left : obj_right, true);
}

void OneVsOneUI::closeTalk(POS_TYPE pos) {
    battle::CloseDuelTalk(pos);
    ShowPart(pos == POS_LEFT ? obj_left : obj_right, true);
}

void OneVsOneUI::Step(float seconds) {
    // Presses are played back by battle_time, so this runs before the clock moves on. Below the
    // addition, it would see a time one step later.
    if (show_->GetDuel().IsPlayback()) ReplayPresses();
    battle_time += seconds;
    const int whole = ToInt(battle_time);
    // The text changes only with the whole number: at steps of 0.02 seconds, that is about one
    // step in 50.
    if (std::exchange(shownSeconds_, whole) != whole) timeCount->Text = std::to_string(whole);
}

}  // namespace tarvex::game
