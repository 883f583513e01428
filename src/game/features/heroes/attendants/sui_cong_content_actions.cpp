// What the buttons of the attendants page do.

#include "core/util/numbers.h"
#include "game/data/formation/formation_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/props_tables.h"
#include "game/features/heroes/attendants/sui_cong_content.h"
#include "game/features/heroes/detail/hero_info_page.h"
#include "game/features/heroes/list/hero_view_ui.h"
#include "game/features/heroes/return_context.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/navigation/tutorial_steps.h"
#include "game/session/services/hero_session.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/forms/resting_button.h"

namespace tarvex::game {
namespace {

using Hero = Ref<data::HeroData>;
using protocol::HeroState;
using rpc::HeroSession;

constexpr const char* kStep = "GUIDE_INDEX_ATTENDANT";

/// The tutorial must not take a hero out of the army.
bool IsHiddenByTutorial(const Hero& hero) {
    // Outside this tutorial step nobody is hidden. During it a hero without a view is hidden as
    // well, which also guards the reads of `state` after it.
    if (!IsStepDue(kStep)) return false;
    return !hero->heroView || hero->heroView->state == HeroState::InTheFormation ||
           hero->heroView->state == HeroState::InTheSupport;
}

// The id is cleared last because the removal from the formation still needs it. If the player
// lacks the attendant, there is no state or formation to mend and only the id goes.
void Dismiss(const AttendantSlot& slot) {
    if (slot.attendant) {
        slot.attendant->heroView->state = HeroState::Default;
        data::CurrentFormations().RemoveFormationPosByHero(slot.view->attendantId);
    }
    slot.view->attendantId.clear();
}

/// Also leaves word for the scripts, of which host and of which item.
void GoToMall(const Hero& host, const std::string& itemId) {
    // All three notes are left before the navigation, so that they are in place when the mall
    // opens.
    HeroSoulAcquireContext::Instance().herodata = host;
    data::CurrentRole().ExtendData()->Set("intoAttendant", true);
    ui::Script::Global("DataManager.shop").Set("targetID", itemId);
    ScreenViewMgr::Instance().NavTo("StateMall");
}

}  // namespace

void SuiCongContent::BindSlot(const AttendantSlot& slot) {
    // The handlers capture the index and not the slot: the slot is a snapshot that dies with the
    // constructor's loop, and each action builds a new one when tapped.
    const int index = slot.index;
    OnTap(slot.Control(kSlotButton), [this, index] { Choose(index); });
    OnTap(slot.Control(kCancelButton), [this, index] { doCancel(index); });
    OnTap(slot.Control(kResetButton), [this, index] { AskReset(index); });
    // The reset button is left out here because updateResetTBH sets its usability on each refresh.
    SetUsable(slot.Control(kSlotButton), !page_.isAtlas);
    SetUsable(slot.Control(kCancelButton), !page_.isAtlas);
}

// Searches the attendants of every hero in the list for this host's id and returns the first match
// in quotes. If no hero there has it, a general text stands in for the name.
std::string SuiCongContent::getHeroName() const {
    const auto isHost = [this](const auto& view) { return view && view->attendantId == hero_->heroView->id; };
    for (const Hero& other : heroList_) {
        if (other && other->heroView && std::ranges::any_of(other->heroView->attendants, isHost)) {
            return '"' + other->heroConfig->Name + '"';
        }
    }
    return Msg(STATE, "state_507");
}

bool SuiCongContent::RefusesAsAttendant() const {
    if (hero_->heroView->state != HeroState::Attendant) return false;
    ui::Toast(HERO, "hero_attenandant_2", getHeroName());
    return true;
}

// Both refusals come before the list is made, so a host that is an attendant itself, or a closed
// slot, only brings up a toast.
void SuiCongContent::Choose(int index) {
    if (RefusesAsAttendant()) return;
    const AttendantSlot slot(*hero_, index);
    if (!slot.isOpen) return ui::Toast(HERO, "attendant_open", slot.openLevel, index + 1);

    const auto onPick = [this, index](const Hero& chosen) {
        // The tutorial step is completed at the pick, before the server has answered.
        CompleteNotedStepIfDue(kStep);
        Appoint(index, chosen->heroView->id);
    };
    const auto list = MakeRef<HeroViewUI>();
    list->ShowSelectWithJudge(hero_->heroView->templateId, WhileOpen(onPick), &IsHiddenByTutorial);
    list->initForYuanfenUI();
    page_.Adopt(list);
}

void SuiCongContent::Appoint(int index, const std::string& attendantId) {
    // The slot itself is filled by the server's push.
    const auto leaveOtherSlot = [host = hero_, index, attendantId] {
        // `1 - index` turns 0 into 1 and 1 into 0, which works only while there are two slots. If
        // a hero moves from slot 0 to slot 1, its id is cleared from slot 0 here, so that it does
        // not stand in both.
        const AttendantSlot other(*host, 1 - index);
        if (other.view->attendantId == attendantId) other.view->attendantId.clear();
        ui::Toast(STATE, "state_509");
    };
    HeroSession::setHeroAttendant(hero_->heroView->id, static_cast<uint8_t>(index), attendantId,
                                  OnReply(leaveOtherSlot, [this] { update(); }));
}

void SuiCongContent::doCancel(int index) {
    if (RefusesAsAttendant()) return;
    // Holds the host by reference count and does not capture the panel, so the data can be mended
    // without it; only the second callback touches controls.
    const auto dismiss = [host = hero_, index] {
        Dismiss(AttendantSlot(*host, index));
        ui::Toast(STATE, "state_510");
    };
    // The empty id is what asks the server for a dismissal. Unlike in Appoint, this slot is
    // emptied locally on the reply.
    HeroSession::setHeroAttendant(hero_->heroView->id, static_cast<uint8_t>(index), "",
                                  OnReply(dismiss, [this] { update(); }));
}

// Has three outcomes: too few items offer the way to the mall, a special attendant in the slot
// asks for confirmation, and anything else resets at once.
void SuiCongContent::AskReset(int index) {
    const AttendantSlot slot(*hero_, index);
    const AttendantSlot::Cost cost = slot.ResetCost();
    if (!cost.item) return;

    // With a cost of 5 and 2 held, 3 are lacking and the message names 3. Holding exactly the cost
    // gives 0 and goes on to the reset.
    if (const int lacking = cost.count - cost.getHasNum(); lacking > 0) {
        page_.Ask("", Msg(EQUIP, "item_not_enough_csharp", lacking, cost.InItsColour(cost.item->name)),
                  [host = hero_, itemId = cost.item->ID] { GoToMall(host, itemId); });
    } else if (slot.view->special) {
        const auto onAnswer = [this, index](bool ok) {
            if (ok) resetAttendant(index);
        };
        page_.Adopt(ui::ComfirmPop::Popup(Msg(EQUIP, "reset_title"), Msg(HERO, "reset_content"), WhileOpen(onAnswer)));
    } else {
        resetAttendant(index);
    }
}

void SuiCongContent::resetAttendant(int index) {
    const auto store = [host = hero_, index](const Ref<protocol::AttendantView>& view) {
        // The reply replaces the whole view. The index is checked against the list as it is now,
        // because writing past its end would be undefined behaviour.
        if (auto& views = host->heroView->attendants; index < Count(views)) views[index] = view;
        ui::Toast(HERO, "reset_success");
    };
    const auto show = [this, index] {
        // The refresh sets the usability of this same button, so the rest is applied after it.
        update();
        ui::LetRest(Get(AttendantSlot(*hero_, index).Control(kResetButton)));
    };
    HeroSession::resetAttendant(hero_->heroView->id, static_cast<uint8_t>(index), OnReply(store, show));
}

}  // namespace tarvex::game
