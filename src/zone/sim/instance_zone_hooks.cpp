/*
 * Reports what happens to units, items and quests in a zone to the handlers that listen for it. A
 * callback that records a last unit or item does so before it raises its events, so handlers can
 * read the new value; where the unit has an event of its own, that comes before the zone's. Quest
 * requests leave through the quest adapter under the player's UUID. The answers come back through
 * the gs_ methods, which queue a task for the zone instead of touching the player directly.
 */
#include "zone/model/plugin/formula.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/kinds/instance_player.h"
#include "zone/sim/quest_adapter.h"
#include "zone/sim/support/veto.h"
#include "zone/sim/unit/buff_state.h"

namespace tarvex::zone {

// Reports a hit and leaves HP alone: reduceHP is just passed on. The attacker hears of it first,
// then the target, then the zone.
void InstanceZone::unitDamageCallBack(InstanceUnit& target, InstanceUnit* attacker, int reduceHP,
                                      AttackSource& source) {
    lastHittedUnit_ = &target;
    // Damage without an attacker leaves lastAttackUnit_ as it was, so it may name the unit of an
    // earlier hit while lastHittedUnit_ is already the new target.
    if (attacker) {
        lastAttackUnit_ = attacker;
        attacker->OnAttack(*attacker, target, reduceHP, source);
    }
    target.OnDamage(target, attacker, reduceHP, source);
    OnUnitDamage(*this, target, attacker, reduceHP, source);
}

void InstanceZone::unitDeadCallBack(InstanceUnit& obj, InstanceUnit* attacker) {
    // A death without an attacker counts as the unit's own kill. Handlers then get the same unit
    // twice and never a null killer.
    InstanceUnit& killer = attacker ? *attacker : obj;
    // Counted under the force of the dead unit, not that of the killer.
    ++forceTotalDead_[obj.Force()];
    lastHittedUnit_ = lastKilledUnit_ = &obj;
    lastAttackUnit_ = &killer;

    // The death, the drops and the money are settled before the formula and the handlers run, so
    // these see the final state.
    obj.doDead();
    obj.deadDropItems(killer.Force());
    // A killer with 50 money and a victim whose DropMoney is 20 ends with 70. When the unit is its
    // own killer, the sum goes to the dead unit itself.
    killer.SetCurrentMoney(killer.CurrentMoney() + obj.Info()->DropMoney);

    formula_->OnUnitDead(obj, killer);
    obj.OnDead(obj, killer);
    OnUnitDead(*this, obj, killer);
}

void InstanceZone::unitActivatedCallBack(InstanceUnit& obj) {
    nearChange(obj);
    lastActivatedUnit_ = &obj;
    obj.OnActivated(obj);
    OnUnitActivated(*this, obj);
}

void InstanceZone::unitRebirthCallBack(InstanceUnit& obj) {
    lastRebirthUnit_ = &obj;
    obj.OnRebirth(obj);
    OnUnitRebirth(*this, obj);
}

void InstanceZone::unitGotInventoryItemCallBack(InstanceUnit& obj, const Ref<ItemTemplate>& item, int count) {
    // A null item keeps the previous record, but both events are still raised with the null, so
    // handlers must allow for it. The count goes to the zone's event alone.
    if (item) lastUnitGotItem_ = item;
    obj.OnGotInventoryItem(obj, item);
    OnUnitGotInventoryItem(*this, obj, item, count);
}

void InstanceZone::unitLostInventoryItemCallBack(InstanceUnit& obj, const Ref<ItemTemplate>& item, int count) {
    if (item) lastUnitLostItem_ = item;
    obj.OnLostInventoryItem(obj, item);
    OnUnitLostInventoryItem(*this, obj, item, count);
}

void InstanceZone::unitGotInstanceItemCallBack(InstanceUnit& obj, InstanceItem& item) {
    // A plain pointer is enough, since the zone keeps its objects until it dies, even removed
    // ones.
    lastUnitGotInstanceItem_ = &item;
    obj.OnGotInstanceItem(obj, item);
    OnUnitGotInstanceItem(*this, obj, item);
}

void InstanceZone::unitUseItemCallBack(InstanceUnit& obj, const Ref<ItemTemplate>& item, InstanceUnit* item_creater) {
    if (item) lastUnitUseItem_ = item;
    obj.OnUseItem(obj, item, item_creater);
    OnUnitUseItem(*this, obj, item, item_creater);
}

void InstanceZone::unitGotBuffCallBack(InstanceUnit& obj, BuffState& buff) {
    // Records the buff's data, not its running state; the state itself goes to the handlers.
    lastUnitGotBuff_ = buff.Data();
    obj.OnGotBuff(obj, buff);
    OnUnitGotBuff(*this, obj, buff);
}

void InstanceZone::unitGotMoneyCallBack(InstanceUnit& obj, int add_money) {
    OnUnitGotMoney(obj, add_money);
}

bool InstanceZone::unitTryPickItem(InstanceUnit& unit, InstanceItem& item) {
    // Recorded before the vote, so a refused pickup also shows up as the last one tried.
    lastPickingItem_ = &item;
    lastPickingItemUnit_ = &unit;
    return AllAgree(OnTryPickItem, *this, unit, item);
}

// Sends the request on and changes nothing on the player. The quest is marked as accepted when
// gs_OnQuestAccepted reports it back.
void InstanceZone::doAcceptQuest(InstancePlayer& player, const std::string& quest, const std::string& args) {
    questAdapter_->DoAcceptQuest(player.PlayerUUID(), quest, args);
}

void InstanceZone::doCommitQuest(InstancePlayer& player, const std::string& quest, const std::string& args) {
    questAdapter_->DoCommitQuest(player.PlayerUUID(), quest, args);
}

void InstanceZone::doDropQuest(InstancePlayer& player, const std::string& quest, const std::string& args) {
    questAdapter_->DoDropQuest(player.PlayerUUID(), quest, args);
}

void InstanceZone::doUpdateQuestStatus(InstancePlayer& player, const std::string& quest, const std::string& key,
                                       const std::string& value) {
    questAdapter_->DoUpdateQuestStatus(player.PlayerUUID(), quest, key, value);
}

// The player is looked up when the task runs, not when it is queued, because they may have left
// the zone in between; the task is then dropped silently. Capturing the UUID instead of a pointer
// makes this possible.
void InstanceZone::queuePlayerTask(const std::string& playerUUID, std::function<void(InstancePlayer&)> task) {
    queueTask([playerUUID, task = std::move(task)](InstanceZone& zone) {
        if (InstancePlayer* player = zone.getPlayerByUUID(playerUUID)) task(*player);
    });
}

void InstanceZone::gs_OnQuestAccepted(const std::string& playerUUID, const std::string& quest) {
    // The strings are captured by copy, since the references passed in may be dead by the time the
    // task runs.
    queuePlayerTask(playerUUID, [=, this](InstancePlayer& player) {
        // The player's own quest state changes first, so handlers of the event already find it
        // updated.
        player.QuestAccepted(quest);
        OnQuestAccepted(player, quest);
    });
}

void InstanceZone::gs_OnQuestCommitted(const std::string& playerUUID, const std::string& quest) {
    queuePlayerTask(playerUUID, [=, this](InstancePlayer& player) {
        player.QuestCommitted(quest);
        OnQuestCommitted(player, quest);
    });
}

void InstanceZone::gs_OnQuestDropped(const std::string& playerUUID, const std::string& quest) {
    queuePlayerTask(playerUUID, [=, this](InstancePlayer& player) {
        player.QuestDropped(quest);
        OnQuestDropped(player, quest);
    });
}

void InstanceZone::gs_OnQuestStatusChanged(const std::string& playerUUID, const std::string& quest,
                                           const std::string& key, const std::string& value) {
    queuePlayerTask(playerUUID, [=, this](InstancePlayer& player) {
        player.QuestStatusChanged(quest, key, value);
        OnQuestStatusChanged(player, quest, key, value);
    });
}

}  // namespace tarvex::zone
