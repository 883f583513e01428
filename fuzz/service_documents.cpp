// What the login service, its notice board and the update site answer with.
#include "app/sdk/notice_manager.h"
#include "app/sdk/sdk_records.h"
#include "game/data/notice_data.h"
#include "game/session/server_info.h"
#include "game/shell/login/login_http_agent.h"
#include "net/download/update_job.h"
#include "platform/engine/engine.h"

using namespace tarvex;

namespace {

// Each reader gets a try of its own, so a document that one of them refuses still reaches the
// next.
template <class Read>
void Try(Read read) {
    try {
        read();
    } catch (const Exception&) {
    }
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    // Made on the first input and not deleted, so the same engine serves all later inputs.
    [[maybe_unused]] static const engine::Engine& textsNeedAScene = *new engine::Engine();
    const std::string_view document = AsText({data, size});
    Try([&] { game::LoginResponse::ParseFromJsonMini(document); });
    Try([&] { rpc::SelectResponse::ParseFromJsonMini(document); });
    Try([&] { data::NoticeData::ParseFromJsonMini(document); });
    Try([&] { app::NoticeManager::Instance().scheduleRemoteNotification(document); });
    // A document without the field is parsed as an empty text.
    Try([&] { app::Version::Parse(net::VersionField(document, "MinAppVersion").value_or("")); });
    // This call and the next run outside Try, so an exception from either ends the run: they have
    // to cope with whatever document comes.
    game::LoginHttpAgent::UseAddressDocument(document);
    game::LoginHttpAgent::MaskSecrets(std::string(document));
    return 0;
}
