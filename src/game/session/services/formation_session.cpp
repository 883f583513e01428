/*
 * Sends the player's changes of formation to the server and keeps two local records in step with
 * it: the role's record and the formation store. Requests leave through the facets set on the
 * session, while changes made by the server arrive as pushes at FormationCallbackI::dispatcher,
 * which hands them to ChangeFormation. Load replaces the store and has to close and reopen the 3D
 * editor around that. The replies to single changes go only to their callers.
 */
#include "game/session/services/formation_session.h"

#include "core/log/engine_log.h"
#include "game/data/formation/formation_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/session/services/service_call.h"

namespace tarvex::rpc {

using namespace protocol;

namespace {

/// The tab of the formation screen on which the heroes stand in 3D.
constexpr int kEditorTab = 1;

// Returns the manager's pointer by reference, so Load can exchange it and ChangeFormation can test
// whether a store exists yet.
Ref<data::FormationData>& Formations() {
    return data::GameDataManager::Instance().formationData;
}

// Each view has its own try block, so one that cannot be stored costs only itself. If the second
// of three throws, it is logged, and the first and third are still stored.
void TakeFormations(const Array<Ref<FormationView>>& views) {
    for (const Ref<FormationView>& view : views) {
        try {
            Formations()->Store(MakeRef<data::Formation>(), *view);
        } catch (const std::exception& error) {
            EngineLog::Error(error.what());
        }
    }
}

/// In the role's record too, from which the next store is made: a push may come before that is.
void ChangeFormation(const Ref<FormationView>& view) {
    const Ref<RoleView> role = data::CurrentRole().roleView;
    if (!role) return;  // It will be in the record that is still to come.
    // Matching by id keeps one entry for each formation. With a and b on record, a push for b
    // replaces the second entry and a push for c adds a third. Null entries are passed over, not
    // dereferenced.
    const auto known =
        std::ranges::find_if(role->formations, [&](const auto& other) { return other && other->id == view->id; });
    if (known == role->formations.end()) {
        role->formations.push_back(view);
    } else {
        *known = view;
    }
    // Before Load has run there is no store, and the record changed above is enough.
    if (Formations()) Formations()->UpdateFormation(view);
}

}  // namespace

bool FormationSession::InitSession(GameSession& gameSession) {
    gameSession.formation = gameSession.role->ice_facet("formation");
    gameSession.AddServantFacet("formationCallback", MakeRef<FormationCallbackI>(), gameSession.roleCallback);
    return true;
}

Routine FormationSession::Load(GameSession&, InitExceptionCallback) {
    // After a reconnection, the editor may be showing the formations that are about to be replaced.
    SessionHost& host = SessionHost::Instance();
    // The editor must be gone before the next line swaps the store. The result tells whether there
    // is anything to bring back.
    const bool editorWasUsed = host.DisposeFormation3D();
    const Ref<data::FormationData> former = std::exchange(Formations(), MakeRef<data::FormationData>());
    if (former) {
        // A reply that is still to come may change them.
        Formations()->FormationList = former->FormationList;
        Formations()->FormationBuffList = former->FormationBuffList;
        Formations()->CurrFormationIndex = former->CurrFormationIndex;
        Formations()->CurrTabIndex = former->CurrTabIndex;
    }
    Formations()->LoadConfig();

    // Without a former store there is no tab to go by, which counts as the editor's tab. Otherwise
    // the index must be 1: with 2, the editor stays closed even if it was in use before.
    const bool onEditorTab = !former || former->CurrTabIndex == kEditorTab;
    if (editorWasUsed && onEditorTab && host.CurrentScreen() == "StateZhenfa") host.ShowFormation3D();
    co_await NextStep();
}

void FormationSession::GetFormationList(OnFormationReturn callback) {
    ServiceCall(&GameSession::formation, "getFormationList")
        .Repeatable()
        .Send([callback](const Array<Ref<FormationView>>& views) {
            // Stored before the callback runs, so the caller can read the new formations from the
            // store.
            TakeFormations(views);
            if (callback) callback();
        });
}

void FormationSession::UpdateFormationBuff(const std::string& formationId, const std::string& formationBuffID,
                                           Callback_Formation_setFormationBuff callback) {
    ServiceCall(&GameSession::formation, "setFormationBuff", formationId, formationBuffID).Send(callback);
}

void FormationSession::UpdateHeroPos(const std::string& formationId, data::Constants::HeroPositionType postion,
                                     const std::string& heroId, Callback_Formation_setFormationPosition callback,
                                     Ice::ExceptionCallback expCallback) {
    // The position travels as one byte, so the values of the enum must lie within 0 to 255.
    ServiceCall(&GameSession::formation, "setFormationPosition", formationId, static_cast<uint8_t>(postion), heroId)
        .ReportingAllFailures(expCallback)
        .Send(callback);
}

void FormationSession::SetMasterSkill(const std::string& formationID, int pos, int skillID,
                                      Callback_Formation_setFormationSkill callback) {
    // `pos` is cut to one byte: 255 is sent as it is, but 256 would arrive as 0.
    ServiceCall(&GameSession::formation, "setFormationSkill", formationID, static_cast<uint8_t>(pos), skillID)
        .Send(callback);
}

void FormationSession::ClearFormation(const std::string& formationID, Callback_Formation_clearFormation callback,
                                      Ice::ExceptionCallback expCallback) {
    ServiceCall(&GameSession::formation, "clearFormation", formationID)
        .ReportingAllFailures(expCallback)
        .Send(callback);
}

// Goes through the session's `item` facet, not `formation`, so ItemSession::InitSession must have
// run as well. Only ids are sent. `currItem` and the selected items must not be null, because
// `info->id` is read from each.
void FormationSession::LevelUp(const Ref<data::FormationBuffItem>& currItem,
                               const std::vector<Ref<data::FormationBuffItem>>& selectedItems,
                               Callback_Item_levelUpFormationBuff callback) {
    std::vector<std::string> ids;
    for (const auto& item : selectedItems) ids.push_back(item->info->id);
    ServiceCall(&GameSession::item, "levelUpFormationBuff", currItem->info->id, ids).Send(callback);
}

// An operation with another name is ignored without reading the stream, and the result is 0 either
// way.
int FormationCallbackI::dispatcher(const std::string& operation, Ice::BasicStream& stream) {
    if (operation == "formationChange") ChangeFormation(stream.readObject<FormationView>());
    return 0;
}

}  // namespace tarvex::rpc
