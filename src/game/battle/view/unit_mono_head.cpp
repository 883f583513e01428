/*
 * Shows what happens to a unit on the name panel above it: damage, healing, rage, buff words and
 * tips. AsyncCreateName obtains the panel one step after it is started, so the handlers have to
 * cope with events that arrive before it exists. Most of them then drop or log the event, while a
 * rage change waits for the panel in AsyncShowMP.
 */
#include "app/lang_manager.h"
#include "core/log/debuger.h"
#include "core/reflection/convert.h"
#include "game/battle/view/name_panel.h"
#include "game/battle/view/unit_mono.h"
#include "zone/model/messages/combat_events.h"
#include "zone/rules/records/battle_events.h"

namespace tarvex::battle {

Routine UnitMono::AsyncCreateName() {
    co_await NextStep();
    // A panel that is already there is kept and only set up again, so the routine can run more
    // than once.
    if (!namePanel_) namePanel_ = NamePanel::Show();
    if (namePanel_) namePanel_->setup(*this);
}

void UnitMono::OnHurt(const zone::UnitHitEvent& hit) {
    // A unit that ends its own life by a hit shows neither the number nor the hit effect.
    const bool tookItsOwnLife = hit.senderId == UnitID() && hit.hp > 0 && hit.isDead();
    if (tookItsOwnLife) return;
    if (namePanel_) namePanel_->showHurt(hit.hp, hit.isCritical());
    launchEffect(hit.effect());
}

void UnitMono::OnFlyWordTips(const TVXFlyWordTipsEvent& flyWordTips) {
    if (!namePanel_) return Debuger::Log("namePanel is null .");
    const std::string words = app::LangManager::GetMsg(app::LangMsgType::BATTLE, flyWordTips.tips);
    switch (flyWordTips.type) {
        case TVXFlyWordType::NORMAL: return namePanel_->showTips(words);
        case TVXFlyWordType::UP: return namePanel_->showBuffUp(words);
        case TVXFlyWordType::DOWN: return namePanel_->showBuffDown(words);
    }
}

void UnitMono::onTipsEvent(int unitID, TipsType type, const Value& content) {
    // The event names its unit, and those meant for others are ignored here.
    if (unitID != UnitID()) return;
    if (!namePanel_) return Debuger::Log("namePanel is null .");
    switch (type) {
        case TipsType::HP: return namePanel_->showAddHP(content.As<int>());
        case TipsType::MP: return namePanel_->showAddMP(content.As<int>());
        case TipsType::Words: return namePanel_->showTips(content.As<std::string>());
        case TipsType::BUFF_UP: return namePanel_->showBuffUp(content.As<std::string>());
        case TipsType::BUFF_DOWN: return namePanel_->showBuffDown(content.As<std::string>());
        case TipsType::BUFF_TIPS: return namePanel_->showBuffTips(content.As<std::string>());
        // Has nothing to show on the panel.
        case TipsType::ANIMATER_SPEED: return;
    }
}

void UnitMono::OnModifyHP(int hp) {
    if (namePanel_) namePanel_->showAddHP(hp);
}

void UnitMono::OnModifyMP(int mp) {
    if (namePanel_)
        namePanel_->showAddMP(mp);
    else
        StartRoutine(AsyncShowMP(mp));
}

Routine UnitMono::AsyncShowMP(int mp) {
    while (!namePanel_) co_await NextStep();
    // Leaves the panel one more step after it appears, then checks it again because it may have
    // gone in the meantime.
    co_await NextStep();
    if (namePanel_) namePanel_->showAddMP(mp);
}

void UnitMono::OnMPChange() {
    // The first change only fills in the rage that the unit starts with.
    if (std::exchange(isMp_, true) && namePanel_) namePanel_->freshHPMP();
}

}  // namespace tarvex::battle
