/*
 * Runs the whole client against a local server, one frame at a time, and plays it through posted
 * input. Start builds the client; after that every wait, tap and key goes through RunFrames, which
 * steps the loop, records sound and film, and notes what was logged on which screen. Elements are
 * found by name in the UI's tree and turned into pixels for the input. TearDown ends the client
 * and fails the test for each complaint that is not allowed.
 */
#include "support/client/client_test.h"

#include <thread>

#include "app/lua/tarvex_lua_engine.h"
#include "app/sdk/vx_sdk_wrapper.h"
#include "core/reflection/convert.h"
#include "core/text/dict_param.h"
#include "game/devtools/battle/battle_debug_menu.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/game_session.h"
#include "platform/engine/engine.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/render/screen.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/services/web_request.h"
#include "platform/engine/time.h"
#include "platform/engine/window/window.h"
#include "support/sample/sample_file.h"
#include "ui/core/components/ui_label.h"
#include "ui/render/stage/loading.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::test {
namespace {

constexpr float kFrameSeconds = 1.0f / 20;
// Half a second of the game's time, at 20 frames to the second.
constexpr int kSettleFrames = 10;
/// Only a test that fails waits this long.
constexpr std::chrono::minutes kPatience{4};
constexpr int kPatienceMS = kPatience / std::chrono::milliseconds(1);
constexpr std::chrono::seconds kSilence{10};

// Looks through the last child first and through children before their parent, so of several
// elements with one name the latest in the tree is found. A node that is invisible or disposed
// hides all that is below it.
Ref<ui::UICompment> FindBelow(const Ref<ui::DisplayNode>& node, const std::string& name) {
    if (!node->Visible() || node->IsDispose()) return {};
    for (int i = node->NumChildren() - 1; i >= 0; --i) {
        if (auto found = FindBelow(node->GetChildAt(i), name)) return found;
    }
    const auto element = As<ui::UICompment>(node);
    return element && element->EditName() == name ? element : nullptr;
}

ui::Point2D CentreOf(ui::UICompment& element) {
    return element.LocalToGlobal(ui::Point2D(element.Width() / 2, element.Height() / 2)).value();
}

bool IsRunning(const std::string& screenName) {
    const game::ScreenView* screen = game::ScreenViewMgr::Instance().currentView();
    // The wait indicator takes touches, so a screen under it does not count as running yet.
    return screen && screen->name() == screenName && screen->isRunning() && !ui::Loading::IsRunning();
}

bool IsPastTheLogin() {
    const std::string screen = game::ScreenViewMgr::Instance().currentState();
    return screen != "StateLogin" && !screen.ends_with("Loading");
}

}  // namespace

/// What any thread has logged that a test fails on, with the screen on which the frame ended.
class ClientTest::Complaints {
public:
    // This body runs before the members are destroyed, so the handler is taken off the log while
    // the lock and the list still exist.
    ~Complaints() { EngineLog::RemoveHandler(handler_); }

    // Filled only by Place, on the test's own thread, which is why TearDown reads it without the
    // lock.
    std::vector<std::string> lines;

    void Place(const std::string& screen) {
        const std::lock_guard lock(mutex_);
        for (const std::string& line : std::exchange(fresh_, {})) lines.push_back(screen + ": " + line);
    }

private:
    // Runs on whichever thread logs, so it only stores the line; the screen is added later by
    // Place.
    void Hear(LogSeverity severity, std::string_view line) {
        if (severity < (failsOnWarnings ? LogSeverity::Warning : LogSeverity::Error)) return;
        const std::lock_guard lock(mutex_);
        fresh_.emplace_back(line);
    }

    std::mutex mutex_;
    std::vector<std::string> fresh_;
    // Must stay the last member: members are initialised in order, and another thread may log as
    // soon as the handler is added.
    const EngineLog::HandlerId handler_ = EngineLog::AddHandler(std::bind_front(&Complaints::Hear, this));
};

ClientTest::ClientTest(bool newRole)
    : server(SampleFile("site"), newRole), complaints_(std::make_shared<Complaints>()), newRole_(newRole) {
    // Has SDL play to no real device, and must be set before a client opens its audio.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    // An overloaded machine is no server that fails to answer.
    engine::WebRequest::patienceSeconds = kPatience / std::chrono::seconds(1);
    if (std::getenv("TARVEX_SOUNDS")) sound.emplace();
}

void ClientTest::TearDown() {
    if (straying_) PlayAgain();
    if (film_) SavePicture("end");
    // The client goes before the last Place, so that what it logs while shutting down is reported
    // too.
    client.reset();
    complaints_->Place("the end");
    for (const std::string& complaint : complaints_->lines) {
        // The complaint begins with its screen, so an allowed part may name the screen as well as
        // the message.
        if (std::ranges::none_of(allowedErrors_, [&](const std::string& part) { return Contains(complaint, part); }))
            ADD_FAILURE() << "Logged on " << complaint;
    }
}

void ClientTest::Start(const std::string& settings) {
    // One that has strayed is at the login, and signs in when the player asks.
    if (straying_ && client && settings == settings_) return Tap("cav_qubeijing");
    settings_ = settings;
    client.reset();
    DictParam config(File::ReadAllText(SampleFile("app/config.json")));
    config.data.Put("LoginUrl", server.LoginUrl());
    config.data.Put("UpdateUrl", server.UpdateUrl());
    config.data.Put("PlayPrologue", false);
    // The settings stand before the last entry of an object, so they need a comma at their end:
    // "A": 1, becomes {"A": 1,"EnableLog": true}.
    const DictParam changes("{" + settings + R"("EnableLog": true})");
    // Put last, the test's settings win over the file and the lines above, such as "PlayPrologue":
    // true over false.
    for (const std::string& key : changes.data.Keys()) config.data.Put(key, changes.data.Get(key));

    // The data folder is the same at each Start of a test, so what one client saved is there for
    // the next.
    client.emplace(game::ApplicationOptions{.assets = SampleFile("app"),
                                            .data = folder.Path("data"),
                                            .config = folder.Write("config.json", config.ToString()),
                                            .offscreen = true});
    SetDrawing(!straying_);
    client->Loop().onRender.Add([this] {
        // Keeps the UI moving while nothing is drawn, since the waits and taps depend on it.
        if (!drawing_) ui::UIStage::Instance().OnUpdate(engine::Time::Delta());
    });
    RunFrames();
}

void ClientTest::SetDrawing(bool on) {
    // A running film needs its pictures, so drawing cannot be turned off until it ends.
    drawing_ = on || film_;
    client->GetWindow().SetDrawing(drawing_);
}

void ClientTest::RunFrames(int count) {
    while (count-- > 0) {
        // The server answers in real time. Frames at full speed would let the wait indicator time out first.
        if (ui::Loading::IsRunning()) std::this_thread::sleep_for(std::chrono::duration<float>(kFrameSeconds / 2));
        // Set before each step, because there is no Lua state until the game has made one, and a
        // new one would not have the value.
        if (const auto lua = app::TarvexLuaEngine::Lua()) lua->Set("SocketTimeout", kPatienceMS);
        client->Loop().Step(kFrameSeconds);
        if (sound) sound->Listen(kFrameSeconds);
        if (film_) film_->Add(engine::Screen::Capture());
        complaints_->Place(game::ScreenViewMgr::Instance().currentState());
    }
}

void ClientTest::Settle() {
    RunFrames(kSettleFrames);
}

void ClientTest::WaitFor(const std::string& what, const std::function<bool()>& condition) {
    const auto start = std::chrono::steady_clock::now();
    // The condition is asked before the first frame, so one that already holds costs none.
    // RunFrames is the loop's step, so the `continue` below runs a frame as well. Time is real,
    // not the game's.
    for (bool isSilent = true; !condition(); RunFrames()) {
        const auto waited = std::chrono::steady_clock::now() - start;
        if (waited > kSilence && std::exchange(isSilent, false)) fmt::print(stderr, "Still waiting for {}\n", what);
        if (waited < kPatience) continue;
        SavePicture("stuck");
        throw Exception("Waited in vain for " + what + "\n" + log.Text());
    }
}

void ClientTest::AwaitAnswers() {
    WaitFor("the server's answers", [] { return rpc::GameSession::Instance()._requestQueue->IsIdle(); });
}

void ClientTest::WaitForScreen(const std::string& name) {
    WaitFor(name, [&] { return IsRunning(name); });
}

void ClientTest::WaitForElement(const std::string& name) {
    WaitFor(name, [&] { return Find(name) && !ui::Loading::IsRunning(); });
}

Ref<ui::UICompment> ClientTest::Find(const std::string& name) {
    return FindBelow(RefTo(&ui::UIStage::Instance()), name);
}

std::string ClientTest::TextOf(const std::string& label) {
    return Cast<ui::UILabel>(Find(label))->Text();
}

// Takes the node that a touch at the element's centre would hit and climbs from it. The element
// passes if it or something inside it is hit, and fails if another lies over it.
bool ClientTest::CanBeTapped(ui::UICompment& element) {
    const ui::Point2D centre = CentreOf(element);
    Ref<ui::DisplayNode> hit =
        ui::UIStage::Instance().PushEvent({centre.x, centre.y, ui::TouchEvent::TouchEnum::eTouchBegin}, true);
    while (hit && hit.get() != &element) hit = hit->Parent();
    return hit != nullptr;
}

void ClientTest::Tap(const std::string& name) {
    WaitForElement(name);
    Settle();
    // While things settled, the element may have gone or the wait indicator may have come, so both
    // are checked again right before the tap.
    WaitForElement(name);
    TapAt(PixelOf(*Find(name)));
}

engine::Vec2 ClientTest::PixelOf(ui::UICompment& element) {
    const ui::Point2D centre = CentreOf(element);
    // The stage counts y from the top and the input from the bottom: on a screen 720 high, a
    // centre at y 100 becomes 620.
    return {centre.x, engine::Screen::Size().y - centre.y};
}

void ClientTest::TapAt(engine::Vec2 pixel) {
    engine::Input::PostTap(pixel);
    RunFrames(3);
}

void ClientTest::Drag(engine::Vec2 from, engine::Vec2 to) {
    using Kind = engine::PointerEvent::Kind;
    // Goes through the midpoint, so a drag from x 100 to 300 is seen at 200 on its way, with two
    // frames after each event.
    for (const auto& [kind, at] :
         {std::pair(Kind::Down, from), {Kind::Move, (from + to) / 2.0f}, {Kind::Move, to}, {Kind::Up, to}}) {
        engine::Input::Post(engine::PointerEvent{kind, at});
        RunFrames(2);
    }
}

void ClientTest::Pinch(engine::Vec2 resting, engine::Vec2 from, engine::Vec2 to) {
    using Kind = engine::PointerEvent::Kind;
    // Finger 0 stays where it is while finger 1 moves, and finger 1 is lifted first.
    for (const auto& [kind, at, finger] : {std::tuple(Kind::Down, resting, 0),
                                           {Kind::Down, from, 1},
                                           {Kind::Move, to, 1},
                                           {Kind::Up, to, 1},
                                           {Kind::Up, resting, 0}}) {
        engine::Input::Post(engine::PointerEvent{kind, at, finger});
        RunFrames(2);
    }
    Settle();
}

engine::Vec2 ClientTest::PixelOfBuilding(const std::string& name) {
    const engine::Entity& building = Require(engine::Entity::Find("citynew_" + name));
    // Aims two units above the building's origin. The camera's result already counts from the
    // bottom, so it is not turned over as in PixelOf.
    return Require(engine::Camera::Main()).WorldToScreen(building.Position() + 2.0f * engine::kUp);
}

void ClientTest::PressKey(engine::Key key) {
    engine::Input::PostKeyStroke(key);
    // The device passes it on a few frames later.
    RunFrames(5);
}

void ClientTest::Type(const std::string& text) {
    engine::Input::Post(engine::TextEvent{text});
    RunFrames(2);
}

void ClientTest::Shot(const std::string& name) {
    if (straying_) Stray(name);
    // Asked beforehand, because SavePicture drops the film. A film thus runs from the shot it was
    // named for to the next, where the test's body ends.
    const bool endsFilm = film_.has_value();
    SavePicture(name);
    if (endsFilm) EndBody();
}

void ClientTest::EndBody() {
    // Not a failure, but what the test framework catches behind a body.
    throw testing::AssertionException(testing::TestPartResult(testing::TestPartResult::kSuccess, nullptr, 0, ""));
}

void ClientTest::SavePicture(const std::string& name) {
    // The count goes up even when no picture is wanted, so a shot keeps its number in every kind
    // of run: the third, "map", is "/03-map".
    const std::string file = fmt::format("/{:02}-{}", ++shots_, name);
    if (const char* sounds = std::getenv("TARVEX_SOUNDS"))
        SoundRecorder::SaveWav((film_ ? film_->Path() : sounds + file) + ".wav", sound->Take());
    // Only now, since the sound of a film is saved under the film's path.
    film_.reset();
    const char* pictures = std::getenv("TARVEX_PICTURES");
    if (!pictures) return;
    if (!drawing_) {
        // Without drawing there is no current picture, so one frame is drawn for it.
        SetDrawing(true);
        RunFrames();
        SetDrawing(false);
    }
    engine::Screen::SavePng(pictures + file + ".png");
    if (const char* filmed = std::getenv("TARVEX_FILM"); filmed && name == filmed) {
        film_.emplace(pictures + file + "-film");
        SetDrawing(true);
    }
}

void ClientTest::ReachLogin() {
    WaitForScreen("StateLogin");
    Tap("btn_ok");
    Settle();
}

void ClientTest::EnterCity() {
    // The mark shows that the terms are already accepted, and then the button is left alone.
    if (!Find("img_agree")) Tap("btn_agree");
    Tap("btn_jinru");
    WaitForScreen("StateMainMenu");
    Settle();
    if (straying_) ExpectNoGrowth();
}

void ClientTest::LogOut() {
    app::VxSDKWrapper::Instance().Logout();
    WaitForScreen("StateLogin");
    // After a logout the form offers another account, and signs in when the player asks.
    Tap("cav_qubeijing");
    ReachLogin();
}

// Finds its way from whatever screen a test left behind. Each round waits for the city, a known
// button or a long idle spell, lets things settle, and then takes one step. The steps are listed
// for the message, and after 60 of them it gives up.
void ClientTest::PlayIntoTheCity() {
    constexpr int kMostTaps = 60, kFramesBeforeTheBackKey = 100;
    const auto nextButton = []() -> Ref<ui::UICompment> {
        // Questions are declined where they can be, since one of them is whether to quit.
        for (const char* name :
             {"btn_quxiao", "btn_close", "btn_guanbi", "btn_guanbi2", "btn_queding", "btn_fanhui", "btn_tui",
              "btn_tuichu", "btn_leave", "btn_jieshu2", "cav_jieshu1", Find("img_agree") ? "btn_jinru" : "btn_agree"}) {
            // The first name in the list that can be tapped wins, so the order above decides. At
            // the login that means accepting first, and entering in a later round.
            if (const auto button = Find(name); button && CanBeTapped(*button)) return button;
        }
        return {};
    };
    const auto hasArrived = [] {
        const auto menu = Find("menu_leave");
        // The menu must also be within reach, as a dialog may still lie over the city.
        return IsRunning("StateMainMenu") && menu && CanBeTapped(*menu);
    };

    std::vector<std::string> tapped;
    while (std::ssize(tapped) < kMostTaps) {
        int idleFrames = 0;
        WaitFor("anything to tap after " + Join(tapped, ", "), [&] {
            // Counts idle frames in a row; a login or a wait sets it back to 0. Beyond 100, a
            // little over five seconds of the game's time, the back key is tried.
            idleFrames = IsPastTheLogin() && !ui::Loading::IsRunning() ? idleFrames + 1 : 0;
            return hasArrived() || nextButton() || idleFrames > kFramesBeforeTheBackKey;
        });
        // What the last input has set going may still change the screen.
        Settle();
        if (hasArrived()) return;
        // Everything is asked anew after settling. If nothing fits any more, the round ends
        // without a step and the next one waits again.
        if (const auto button = nextButton()) {
            tapped.push_back(button->EditName());
            TapAt(PixelOf(*button));
        } else if (IsRunning("StateEmpty")) {
            // The lobby of the battle tests, where no player gets.
            tapped.emplace_back("(out of the lobby)");
            game::ScreenViewMgr::Instance().NavTo("StateMainMenu");
        } else if (IsRunning("StateRunTime")) {
            // An author's test battles, which are left through the developers' menu.
            tapped.emplace_back("(the developers' menu)");
            game::BattleDebugMenu::ToggleTestBattles();
        } else if (idleFrames > kFramesBeforeTheBackKey) {
            // Stories and tips go with a touch anywhere, and a battle is left through its pause dialog.
            tapped.emplace_back("(the sky and the back key)");
            // Pixels count from the bottom, so 0.85 is near the top: (512, 612) on a screen of
            // 1280 by 720.
            TapAt(engine::Screen::Size() * engine::Vec2(0.4f, 0.85f));
            PressKey(engine::Key::Escape);
        }
    }
    SetDrawing(true);
    RunFrames(2);
    SavePicture("stuck");
    throw Exception("On " + game::ScreenViewMgr::Instance().currentState() +
                    " these taps do not lead into the city: " + Join(tapped, ", ") + "\n" + log.Text());
}

}  // namespace tarvex::test
