#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/reflection/array.h"
#include "core/reflection/value.h"
#include "core/util/bytes.h"
#include "core/util/routine.h"
#include "core/util/singleton.h"

namespace tarvex::protocol {
struct BuyMilitaryOrderView;
struct MajorUIRedPointNote;
struct SceneDuelView;
}  // namespace tarvex::protocol

namespace tarvex::rpc {

class GameSession;

/// Takes a number from 0 to 1 and a text for the player.
using InitProgressCallback = std::function<void(float progress, const std::string& tips)>;
using InitExceptionCallback = std::function<void(const std::string& tips)>;

/// A wait indicator or a dialog that the session has put on the screen.
class Overlay {
public:
    virtual ~Overlay() = default;

    /// False also when somebody else has taken it away.
    virtual bool IsShown() const { return false; }
    /// Takes it away; a dialog gives no answer. A second call does nothing.
    virtual void Close() {}
};

struct ConfirmDialog {
    std::string title;
    std::string text;
    /// Empty labels stand for the usual ones.
    std::string confirmLabel;
    std::string cancelLabel;
    bool hasCancelButton = true;
    /// The cross counts as cancelling.
    bool hasCloseCross = true;
    /// Called once the dialog has closed.
    std::function<void(bool confirmed)> onAnswer;
};

/// A recorded battle to play back, without a dialog before it.
struct BattleReplay {
    Bytes fightMovie;
    Array<Ref<protocol::SceneDuelView>> soloMovie;
    bool isWin = false;
    bool isCompressed = false;
    bool isServerReport = false;
    /// A script's function, or none. When the replay ends it gets the outcome, and then `arguments`.
    Ref<Callable> callback;
    Array<Value> arguments;
};

/// The screen that shows how the login goes.
class LoadingProgress {
public:
    virtual ~LoadingProgress() = default;

    virtual void UpdateProgress(float progress, const std::string& tips) = 0;
    virtual void OnException(const std::string& tips) = 0;
};

/// What the session asks of the rest of the game. The shell installs the real one; the defaults
/// here are those of a game with no screens. Frame thread only.
class SessionHost {
public:
    virtual ~SessionHost() = default;

    static SessionHost& Instance() { return Singleton<SessionHost>::Get(); }
    static void Install(Ref<SessionHost> host) { Singleton<SessionHost>::Set(std::move(host)); }

    // The UI toolkit
    /// A modal one, with no fade and no time limit.
    virtual Ref<Overlay> StartWaitIndicator() { return MakeRef<Overlay>(); }
    /// All of the game's, not only the session's.
    virtual void StopWaitIndicators() {}
    virtual Ref<Overlay> Popup(ConfirmDialog /*dialog*/) { return MakeRef<Overlay>(); }
    virtual void Toast(const std::string& /*text*/) {}
    virtual void EndTutorial() {}
    /// Opens the form that sells vitality.
    virtual void OfferVitality(const protocol::BuyMilitaryOrderView& /*offer*/, std::function<void()> /*onConfirm*/) {}
    virtual void UpdateRedDots(const Array<Ref<protocol::MajorUIRedPointNote>>& /*notes*/) {}

    // The screens
    virtual std::string CurrentScreen() const { return {}; }
    virtual void NavigateTo(const std::string& /*screen*/) {}
    virtual void ReplaceScreens(const std::string& /*screen*/) {}
    virtual void SetFormationClickable(bool /*clickable*/) {}
    /// Takes down the formation editor's 3D heroes. False when it has never been used.
    virtual bool DisposeFormation3D() { return false; }
    virtual void ShowFormation3D() {}
    virtual void ReplayBattle(BattleReplay /*replay*/) {}
    /// Repeats a login that the login screen has begun, and that could not connect.
    virtual void LogInAgain() {}
    /// Forgets who is logged in to the login service.
    virtual void ClearLogin() {}
};

}  // namespace tarvex::rpc
