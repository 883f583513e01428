#pragma once

#include <gmock/gmock.h>

#include "game/shell/application.h"
#include "platform/engine/input/input.h"
#include "support/client/film.h"
#include "support/log_capture.h"
#include "support/server/local_server.h"
#include "support/setup/player_setup.h"
#include "support/sound/sound_recorder.h"
#include "support/temp_folder.h"
#include "ui/core/components/ui_compment.h"

namespace tarvex::test {

class Relay;

/// The whole client with the sample game, against a server of its own, in a window that needs no display. It is played
/// as a player would: by touches and keys. Elements are named as in their layouts, and of several the frontmost counts.
/// A wait that does not end throws, with the log. A test fails on any logged error that it has not allowed, and names
/// the screen.
class ClientTest : public testing::Test, public PlayerSetup {
public:
    /// The tour does, and so on each text, picture, sound, layout or control that is missing.
    static inline bool failsOnWarnings = false;

protected:
    explicit ClientTest(bool newRole = false);
    /// Declared again so that straying can run it again.
    void TestBody() override = 0;
    void TearDown() override;

    /// Starts the client, or starts it again with the same data folder. `settings` are members of the app
    /// configuration, each followed by a comma, that win over the sample's. The prologue is off unless they ask for it.
    void Start(const std::string& settings = {});
    /// Off makes a long run quick. The interface, which moves on only when it is painted, is then moved on by hand.
    void SetDrawing(bool on);
    void RunFrames(int count = 1);
    /// Long enough for a form to open or close.
    void Settle();
    void WaitFor(const std::string& what, const std::function<bool()>& condition);
    /// Until that screen runs and no wait indicator shows.
    void WaitForScreen(const std::string& name);
    void WaitForElement(const std::string& name);

    /// Empty unless it is on the stage and visible.
    static Ref<ui::UICompment> Find(const std::string& name);
    static std::string TextOf(const std::string& label);
    /// Whether a tap on its centre would reach it.
    static bool CanBeTapped(ui::UICompment& element);
    /// Waits for the element first.
    void Tap(const std::string& name);
    /// Where its centre shows.
    static engine::Vec2 PixelOf(ui::UICompment& element);
    /// In pixels from the bottom-left corner.
    void TapAt(engine::Vec2 pixel);
    void Drag(engine::Vec2 from, engine::Vec2 to);
    /// One finger rests while another one moves.
    void Pinch(engine::Vec2 resting, engine::Vec2 from, engine::Vec2 to);
    /// Where a building of the city shows, by its menu name.
    static engine::Vec2 PixelOfBuilding(const std::string& name);
    void PressKey(engine::Key key);
    void Type(const std::string& text);
    /// With TARVEX_PICTURES set to a folder, leaves the screen there as the next numbered PNG. With TARVEX_SOUNDS set
    /// to one, leaves all that was heard since the last picture there as a WAV of the same name. With TARVEX_STRAY set
    /// to a number, the test is played once for each of its pictures. Where that would be taken, so many random inputs
    /// follow instead, over a bad network, and then the way back to the city. TARVEX_TRIPS does the same with round
    /// trips of that many steps in place of the random inputs. TARVEX_FILM, set to the name of a picture, also films
    /// what lies between that and the next one, where the test then ends.
    void Shot(const std::string& name);
    /// Every connection that the client makes from now on goes through the relay.
    static void RouteThrough(const Relay& relay);
    /// Also the one that it has, for which it logs in again.
    void ReconnectThrough(const Relay& relay);
    void AllowError(std::string part) { allowedErrors_.push_back(std::move(part)); }

    // Stretches of the road.
    /// To the login form, with the announcement read.
    void ReachLogin();
    /// From there, consenting if need be.
    void EnterCity();
    void LogOut();
    /// From anywhere after the update, by taps on what shows and nothing else: it closes what is open, signs in and
    /// enters. Throws if that does not lead into the city with nothing left in the way.
    void PlayIntoTheCity();

    LogCapture log;
    TempFolder folder;
    LocalServer server;
    std::optional<game::Application> client;
    /// Made before `Start`, it hears every frame.
    std::optional<SoundRecorder> sound;

private:
    void AwaitAnswers() override;
    void SavePicture(const std::string& name);
    /// Leaves the test's body, from wherever it is.
    [[noreturn]] static void EndBody();

    // straying.cpp
    struct Straying;
    class RoundTrips;
    static std::shared_ptr<Straying> StrayingIfAsked();
    /// Does not return: it ends the test's body.
    void Stray(const std::string& picture);
    void StrayAtRandom();
    void DoAnything();
    void PlayAgain();
    void ExpectNoGrowth();

    /// A good run complains of these.
    std::vector<std::string> allowedErrors_ = {"bg no active", "version.json", "load icon image"};
    class Complaints;
    const std::shared_ptr<Complaints> complaints_;
    int shots_ = 0;
    std::optional<Film> film_;
    bool drawing_ = true;
    const bool newRole_;
    std::string settings_;
    /// Empty in an ordinary run.
    const std::shared_ptr<Straying> straying_ = StrayingIfAsked();
};

}  // namespace tarvex::test
