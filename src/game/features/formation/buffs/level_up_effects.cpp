/*
 * Plays two short notices on the level-up panel as chains of timed actions, in which the end of
 * one starts the next. Both first take off the actions of an earlier play and put back what those
 * may have changed, so that a notice can start over at any moment. The panel must have the named
 * controls.
 */
#include "game/features/formation/buffs/level_up_effects.h"

#include "game/toolkit/controls/skinning.h"
#include "ui/core/actions/timed_actions.h"

namespace tarvex::game {
namespace {

using ui::Transitions;

constexpr float kFirstScale = 0.1f, kGrowSeconds = 0.5f, kStaySeconds = 0.8f;
constexpr float kRise = 50, kRiseSeconds = 1, kFadeSeconds = 0.2f;
constexpr ui::Point2D kFlashAt{190, 140};
constexpr float kFlashScale = 2;

/// The node owns the action, so `then` may refer to the node and its children plainly.
template <class Action>
Ref<Action> Timed(float seconds, int curve, std::function<void()> then) {
    const auto action = MakeRef<Action>();
    action->SetDuration(seconds);
    action->SetTransitionsType(curve);
    action->ActionFinishCallBack.Add([then = std::move(then)](const auto&) { then(); });
    return action;
}

// Levels below 10 use one picture, and the others a pair: 7 shows a single 7, while 10 shows 1 and
// 0. Whichever set is not needed is hidden, since the last play may have left it visible.
void ShowDigits(const ui::Controls& panel, int level) {
    const auto show = [&](const char* image, int digit, bool shown) {
        panel.SetShown(image, shown);
        if (shown) panel.SetPicture(image, "/numtv/", FormatText("ui_bdxt_zfsj_sz{0}", digit));
    };
    show("img_yw", level, level < 10);
    show("img_lw001", level / 10, level >= 10);
    show("img_lw002", level % 10, level >= 10);
}

}  // namespace

void PlayNoneLevelUpEffect(const ui::Controls& panel) {
    ui::UICompment& notice = *panel.Get("cav_sfsjcg");
    // Without this, the stay of an earlier play could end in the middle of the new one and hide it
    // too soon.
    notice.RemoveAllAction(false);
    notice.SetVisible(true);
    ui::ScaleEvenly(notice, kFirstScale);
    const auto grow = Timed<ui::ScaleAction>(kGrowSeconds, Transitions::EASE_OUT, [&notice] {
        // The stay begins when the growth has ended, so the notice is seen for 0.5 + 0.8 = 1.3
        // seconds.
        notice.AddAction(
            Timed<ui::DelayAction>(kStaySeconds, Transitions::LINEAR, [&notice] { notice.SetVisible(false); }));
    });
    grow->SetScaleX(1);
    grow->SetScaleY(1);
    notice.AddAction(grow);
}

void PlayLevelEffect(const ui::Controls& panel, int currLevel, float startY) {
    ui::UICompment& notice = *panel.Get(kLevelNotice);
    notice.RemoveAllAction(false);
    // An earlier play leaves the notice faded out and raised, so both its alpha and its height are
    // set anew.
    notice.SetAlpha(1);
    notice.SetY(startY);
    notice.SetVisible(true);
    ShowDigits(panel, currLevel);

    const auto flash = panel.Get<ui::UEImageBox>("img_tx");
    ui::ScaleEvenly(*flash, kFlashScale);
    flash->SetLocation(kFlashAt.x, kFlashAt.y);
    flash->SetVisible(true);
    flash->PlayAnimate(0, 1);

    // The flash goes as soon as the rise is over, and the notice itself fades 0.2 seconds longer.
    const auto rise = Timed<ui::MoveAction>(kRiseSeconds, Transitions::EASE_OUT, [&notice, flash] {
        flash->SetVisible(false);
        const auto fade =
            Timed<ui::FadeAction>(kFadeSeconds, Transitions::LINEAR, [&notice] { notice.SetVisible(false); });
        fade->SetTargetAlpha(0);
        notice.AddAction(fade);
    });
    // The target is its own x, so it moves straight up.
    rise->SetTargetX(notice.X());
    rise->SetTargetY(startY - kRise);
    notice.AddAction(rise);
}

}  // namespace tarvex::game
