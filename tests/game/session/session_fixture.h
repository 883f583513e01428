#pragma once

#include <thread>

#include "game/session/servant.h"
#include "platform/engine/scene/entity.h"
#include "support/rpc/session_test.h"
#include "support/server/relay.h"

namespace tarvex::rpc {

/// Registers the servant "role" and takes a new token at each login, as the game's own stub does.
struct RoleHost : test::RecordingHost, SessionServices {
    struct TipsServant : ServantCallback {
        int dispatcher(const std::string& operation, Ice::BasicStream& stream) override {
            EXPECT_EQ(std::this_thread::get_id(), frameThread);
            pushes.push_back(operation + " " + stream.readString());
            return 0;
        }

        const std::thread::id frameThread = std::this_thread::get_id();
        std::vector<std::string> pushes;
    };

    static Routine LoadRole(GameSession& session, InitExceptionCallback expCallback) {
        const auto task = GameSession::CreateLoginTask("setRoleCallback", expCallback);
        task->prepare = [&session](Ice::OutputStream& out) {
            return out.writeProxy(session.roleCallback), session.role;
        };
        task->eventResponse = [&session](Ice::BasicStream& in) { session.token = in.readString(); };
        return AsyncTask::RunNow(task);
    }

    void InitServices(GameSession& session) override { session.roleCallback = session.AddServant(servant, "role"); }
    std::vector<Load> Loads() override { return {&LoadRole}; }
    bool HasRole() const override { return true; }

    const Ref<TipsServant> servant = MakeRef<TipsServant>();
};

/// Defines a script's function that sends a text to the server's probe.
inline constexpr const char* kAsk = R"(function Ask(operation, onReply, onError, text)
    local session = GameSession.Instance
    local function request()
        local stream = session:createOutStream()
        stream:writeString(text or 'NoteException')
        return session:Invoke(session:GetFacetProxy(session.role, 'probe'), operation, stream)
    end
    session:luaQueueCall(request, onReply, onError, false)
end)";

/// A session that has no player's data, for calls to the server's probe.
class Session : public test::SessionTest {
protected:
    Session() : SessionTest(MakeRef<RoleHost>()) { SessionServices::Install(std::static_pointer_cast<RoleHost>(host)); }
    /// Failures are the subject here, and each is logged as an error.
    ~Session() override { log.Clear(); }

    /// A call to the server's probe whose reply, if it is a text, goes to `replies`.
    Ref<AsyncTask> Probe(const std::string& operation, std::vector<std::string> arguments = {}) {
        const auto task = GameSession::CreateAsyncTask(operation, AsyncTask::kDefaultFlags);
        task->prepare = [this, arguments](Ice::OutputStream& out) {
            for (const std::string& argument : arguments) out.Put(argument);
            return session.role->ice_facet("probe");
        };
        task->eventResponse = [this, frameThread = std::this_thread::get_id()](Ice::BasicStream& in) {
            EXPECT_EQ(std::this_thread::get_id(), frameThread);
            if (in.pos() < in.size()) replies.push_back(in.readString());
        };
        return task;
    }
    Ref<AsyncTask> Queue(const Ref<AsyncTask>& task) { return session.queueAsyncTask(task), task; }
    void Finish(const Ref<AsyncTask>& task) {
        Queue(task);
        RunUntil([&] { return task->IsCompleted(); });
    }
    /// Also shows that the server has all earlier calls.
    std::vector<std::string> Notes() {
        std::vector<std::string> notes;
        const auto task = Probe("notes");
        task->eventResponse = [&](Ice::BasicStream& in) { notes = in.readStringSeq(); };
        Finish(task);
        return notes;
    }
    const ConfirmDialog& AwaitDialog() {
        RunUntil([&] { return host->OpenDialog() != nullptr; });
        return *host->OpenDialog();
    }
    void LogInThroughRelay() {
        session.server->Port = relay.emplace(server.RouterPort()).Port();
        LogIn();
    }
    void ExpectNothingLeft() {
        RunFrames(2);
        EXPECT_EQ(host->WaitIndicators(), 0);
        EXPECT_EQ(session.GetEntity().ChildCount(), 0);
    }

    std::optional<test::Relay> relay;
    std::vector<std::string> replies;
};

}  // namespace tarvex::rpc
