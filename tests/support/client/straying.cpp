// How a test is played again for each of its pictures: from there random input strays over a bad network, or the player
// makes round trips. Both must find back to the city.

#include "app/sdk/vx_sdk_wrapper.h"
#include "core/text/number_text.h"
#include "core/util/numbers.h"
#include "core/util/random.h"
#include "game/session/game_session.h"
#include "game/shell/login/login_session.h"
#include "platform/engine/render/screen.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/scene/scene.h"
#include "platform/engine/services/preferences.h"
#include "platform/widgets/window_parts.h"
#include "support/client/census.h"
#include "support/client/round_trips.h"
#include "support/server/relay.h"
#include "ui/render/stage/loading.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::test {
namespace {

using engine::Input;
using engine::Key;

int Setting(const char* name, int usual) {
    const char* text = std::getenv(name);
    return text ? Parse<int>(text) : usual;
}

void CollectButtons(const Ref<ui::DisplayNode>& node, std::vector<Ref<ui::UICompment>>& buttons) {
    if (!node->Visible()) return;
    if (const auto element = As<ui::UICompment>(node); element && element->OnTouchClick) buttons.push_back(element);
    for (int i = 0; i < node->NumChildren(); ++i) CollectButtons(node->GetChildAt(i), buttons);
}

/// An author's windows lie over the game's buttons.
void CloseTools() {
    for (const Ref<engine::Entity>& top : engine::Scene::Current().TopEntities()) {
        for (const auto& closer : top->GetAllInTree<widgets::Closer>(engine::Search::Active)) closer->OnClick();
    }
}

}  // namespace

struct ClientTest::Straying {
    Straying(int inputs, int steps) : inputs(inputs) {
        if (steps > 0) trips.emplace(steps);
    }

    /// How many there have been of something, and how often that has grown since the first login.
    struct Most {
        int count = 0;
        int growths = 0;
    };

    const int inputs;
    const int seed = Setting("TARVEX_SEED", 208);
    /// From this picture alone, which repeats what a failure names.
    const int only = Setting("TARVEX_PICTURE", -1);
    Random chance{seed};
    /// From which picture, and how many this round has reached.
    int from = std::max(only, 0);
    int reached = 0;
    bool hasStrayed = false;
    /// There is more to try from this picture.
    bool isUnfinished = false;
    bool isLost = false;
    std::optional<Relay> network;
    /// In place of random inputs.
    std::optional<RoundTrips> trips;
    std::map<std::string, Most> most;
};

std::shared_ptr<ClientTest::Straying> ClientTest::StrayingIfAsked() {
    const int inputs = Setting("TARVEX_STRAY", 0);
    const int steps = Setting("TARVEX_TRIPS", 0);
    return inputs > 0 || steps > 0 ? std::make_shared<Straying>(inputs, steps) : nullptr;
}

void ClientTest::Stray(const std::string& picture) {
    Straying& way = *straying_;
    if (way.reached++ < way.from) return;

    const std::string start =
        fmt::format("Straying from {} (TARVEX_PICTURE={} TARVEX_SEED={})", picture, way.from, way.seed);
    EngineLog::Info(start);
    SetDrawing(false);
    try {
        if (way.trips) {
            CloseTools();
            way.isUnfinished = !way.trips->MakeAll(*this, picture);
        } else {
            StrayAtRandom();
        }
        CloseTools();
        PlayIntoTheCity();
    } catch (const Exception& error) {
        ADD_FAILURE() << start << ": " << error.what();
        way.isLost = true;
    }
    way.hasStrayed = true;
    EndBody();
}

void ClientTest::StrayAtRandom() {
    constexpr int kLongestDelayMS = 40;
    Straying& way = *straying_;
    way.chance = Random(way.seed + way.from);
    way.network.emplace(server.RouterPort());
    for (int input = 0; input < way.inputs; ++input) {
        RouteThrough(*way.network);
        const int percent = way.chance.Next(100);
        if (percent < 4) way.network->SetDelay(std::chrono::milliseconds(way.chance.Next(kLongestDelayMS)));
        if (percent == 99) way.network->Cut();
        DoAnything();
        // Inputs spent on the wait indicator would try nothing.
        WaitFor("the server", [] { return !ui::Loading::IsRunning(); });
    }
    way.network->SetDelay({});
}

void ClientTest::RouteThrough(const Relay& relay) {
    const game::LoginSession& login = game::LoginSession::Instance();
    for (const game::ServerInfos& servers : {login.ServerList, login.LastLoginedServers}) {
        if (!servers) continue;
        for (const Ref<rpc::ServerInfo>& server : *servers) server->Port = relay.Port();
    }
    if (const auto& server = rpc::GameSession::Instance().server) server->Port = relay.Port();
}

void ClientTest::ReconnectThrough(const Relay& relay) {
    RouteThrough(relay);
    rpc::GameSession& session = rpc::GameSession::Instance();
    session.reconnector.reconnect();
    WaitFor("the game through the relay", [&] {
        return session.state() == rpc::GameSession::State::Loaded &&
               session.reconnector.state() == rpc::Reconnector::State::Idle;
    });
}

/// A tap, a drag, a pinch or a key, with no regard for what the last one has set going.
void ClientTest::DoAnything() {
    constexpr std::array kKeys = {Key::Escape, Key::Space, Key::Return, Key::Up, Key::Down, Key::Left, Key::Right};
    using Kind = engine::PointerEvent::Kind;
    Random& chance = straying_->chance;
    const auto anyPixel = [&] {
        const int x = chance.Next(engine::Screen::Width());
        return engine::Vec2(x, chance.Next(engine::Screen::Height()));
    };
    const int percent = chance.Next(100);
    if (percent < 35) {
        // Blind taps alone would seldom get past a dialog.
        std::vector<Ref<ui::UICompment>> buttons;
        CollectButtons(RefTo(&ui::UIStage::Instance()), buttons);
        Input::PostTap(buttons.empty() ? anyPixel() : PixelOf(*buttons[chance.Next(Count(buttons))]));
    } else if (percent < 60) {
        Input::PostTap(anyPixel());
    } else if (percent < 65) {
        const int fingers = 1 + chance.Next(2);
        for (const Kind kind : {Kind::Down, Kind::Move, Kind::Up}) {
            for (int i = 0; i < fingers; ++i) Input::Post(engine::PointerEvent{kind, anyPixel(), i});
        }
    } else {
        Input::PostKeyStroke(kKeys[chance.Next(Count(kKeys))]);
    }
    RunFrames(2);
}

/// Until the test has come to its end without straying.
void ClientTest::PlayAgain() {
    // A bad network, refusals of the server, and what an author's windows ask for.
    for (const char* usual :
         {"connection to the router was lost", "ConnectionLostException", "onException", "IceException",
          "NoteException", "heroList.Count=0", "camera is null", "Now don't allow to trigger 3d events", "Replaying "})
        AllowError(usual);
    // The load tests of reports ask for any file there.
    AllowError("Can not open " + std::filesystem::current_path().string());
    Straying& way = *straying_;
    while (std::exchange(way.hasStrayed, false) && (way.isUnfinished || way.only < 0)) {
        if (!std::exchange(way.isUnfinished, false)) ++way.from;
        way.reached = 0;
        // An author's windows would still lie over the login.
        if (std::exchange(way.isLost, false) || newRole_ || Contains(settings_, "DevTools")) {
            client.reset();
            std::filesystem::remove_all(folder.Path("data"));
        } else {
            // Before the login reads them.
            engine::Preferences::Clear();
            app::VxSDKWrapper::Instance().Logout();
            WaitForScreen("StateLogin");
        }
        // The player has done nothing yet.
        server.Restart();
        log.Clear();
        try {
            TestBody();
        } catch (const testing::AssertionException&) {
        }
    }
}

void ClientTest::ExpectNoGrowth() {
    // Until the mask has faded and the greetings are over.
    constexpr int kFramesToRest = 100;
    // What is made on its first use may add to a count now and then, but not from round to round.
    constexpr int kFirstUses = 2;
    RunFrames(kFramesToRest);
    SetDrawing(true);
    RunFrames();
    SetDrawing(false);
    for (const auto& [what, count] : TakeCensus()) {
        Straying::Most& most = straying_->most[what];
        if (count <= most.count) continue;
        if (most.count > 0 && ++most.growths > kFirstUses)
            ADD_FAILURE() << "There were " << most.count << " " << what << ", and now " << count;
        most.count = count;
    }
}

}  // namespace tarvex::test
