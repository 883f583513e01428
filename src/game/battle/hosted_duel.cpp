// What a duel asks of the battle that hosts it.

#include "game/battle/battle.h"
#include "game/battle/hud/base_battle_ui.h"
#include "game/battle/hud/guide_release_skill.h"
#include "game/battle/hud/panel_base_battle.h"
#include "game/battle/modes/pvp/pvp_kinds.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/toolkit/scene/widget_layer.h"
#include "platform/engine/render/screen.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {
namespace {

// A battle that still waits for its story counts as none, so the duel's calls that come through
// here pass it by.
Ref<KilnBaseBattle> RunningBattle() {
    const BattleMgr& battles = BattleMgr::Instance();
    return battles.IsWaitingForStory() ? nullptr : battles.clientBattle;
}

// Null without a running battle or without its panel, so callers need just one check.
Ref<BaseBattleUI> Bubbles() {
    const PanelBaseBattle* hud = RunningBattle() ? PanelBaseBattle::Get() : nullptr;
    return hud ? hud->getBattleUI() : nullptr;
}

}  // namespace

void RestControls(bool rest) {
    // Ending the rest gives the controls back only while the battle is undecided: with `rest`
    // false, a battle that is over still gets false.
    if (const auto battle = RunningBattle()) battle->isCanControlUI = !rest && !battle->IsOver();
}

bool PauseForDuel() {
    const auto battle = RunningBattle();
    if (battle) battle->OnOneVsOneStart();
    return battle != nullptr;
}

bool ResumeAfterDuel(const Ref<protocol::SceneDuelView>& record, int resultType, bool isOurWin) {
    const auto battle = RunningBattle();
    // The winner's last words would stay over the fight.
    for (const auto pos : {POS_TYPE::POS_LEFT, POS_TYPE::POS_RIGHT}) CloseDuelTalk(static_cast<int>(pos));
    if (battle) battle->OnOneVsOneOver(record, resultType, isOurWin);
    // Tells whether there was a battle when the call began, since the reference taken above
    // outlasts whatever `OnOneVsOneOver` does.
    return battle != nullptr;
}

// Asks `BattleMgr` directly and not `RunningBattle`, so a battle that still waits for its story is
// judged too.
bool IsBattleBetweenPlayers() {
    return BattleMgr::Instance().isPVP() || BattleMgr::Instance().BattleAs<MonthPvPBattle>();
}

engine::Entity* ModelOfUnit(int templateID, bool isOurs) {
    const auto battle = RunningBattle();
    const auto unit =
        battle ? battle->getXUnitDimicByOriTemplateID(templateID, isOurs ? kOurForce : kEnemyForce) : nullptr;
    // Null can mean no battle, no such unit on that side, or a model that is not there yet.
    return unit ? unit->kilnGameObject.Get() : nullptr;
}

std::vector<engine::Entity*> ModelsOfAllUnits() {
    std::vector<engine::Entity*> models;
    if (const auto battle = RunningBattle()) {
        // Units without a model keep their place as null, so the list has one entry for each unit
        // and callers must test every one.
        for (const auto& unit : battle->getAllUnits()) models.push_back(unit->kilnGameObject.Get());
    }
    return models;
}

void ShowDuelTalk(int pos, const std::string& text) {
    if (const auto bubbles = Bubbles()) bubbles->showOvOTalk(text, static_cast<POS_TYPE>(pos));
}

void CloseDuelTalk(int pos) {
    const auto bubbles = Bubbles();
    if (!bubbles) return;
    bubbles->CloseOvOTalk(static_cast<POS_TYPE>(pos));
    // Because of this, the loop in `ResumeAfterDuel` over left and right clears all three bubbles.
    // A `pos` of 2 merely hides the middle one twice.
    bubbles->CloseOvOTalk(POS_TYPE::POS_CENTER);
}

void ShowDuelHint(const engine::Entity& widget, int guideIndex, int word) {
    // The hint wants its height counted from the opposite edge: on a screen 720 high, a y of 100
    // becomes 620.
    const engine::Vec3 pixel = ui::WidgetLayer::GetWgtScreen(widget);
    MakeRef<GuideReleaseSkill>(guideIndex, pixel.x, engine::Screen::Size().y - pixel.y, /*force=*/true,
                               /*onevsone=*/true, GuideReleaseSkill::TipOf(word))
        ->Show();
}

}  // namespace tarvex::battle
