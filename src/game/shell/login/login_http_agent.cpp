/*
 * Talks to the login server over HTTP: it finds the address, fetches the notices, logs in and
 * selects a game server. GetNotices normally comes first, because it settles the shared address to
 * which the requests for notices, login and selection go. Each request runs as a coroutine behind
 * a loading indicator and hands its reply to a callback, which ends in the caller's success or
 * failure handler. A missing or unreadable answer also marks the address as no longer good, while
 * a refusal by the server leaves that mark alone. Replies are logged with their session ids and
 * tokens masked.
 */
#include "game/shell/login/login_http_agent.h"

#include "app/app_config.h"
#include "app/kiln_singleton.h"
#include "app/sdk/sdk_callbacks.h"
#include "app/sdk/vx_sdk_wrapper.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/convert.h"
#include "core/text/json_value.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/cmd5.h"
#include "game/data/notice_data.h"
#include "game/data/texts.h"
#include "platform/engine/services/web_request.h"
#include "platform/engine/waits.h"
#include "ui/render/stage/loading.h"

namespace tarvex::game {
namespace {

using app::AppConfig;
using engine::WebRequest;
using Agent = LoginHttpAgent;

constexpr std::string_view kMask = "***";

// A failure clears isGood but keeps the url, so later requests still have somewhere to go until a
// new address document is accepted.
struct BaseAddress {
    std::string url;
    bool isGood = false;
};

BaseAddress& TheAddress() {
    return Singleton<BaseAddress>::Get();
}

// ---- Reading replies ----

template <class T>
const T& Expect(const Value& value) {
    const T* typed = value.To<T>();
    // Throws instead of skipping, so a single server entry of the wrong kind refuses the whole
    // reply.
    if (!typed) throw FormatException("A member of the reply is of the wrong kind");
    return *typed;
}

/// Leaves `field` as it is when the member is absent or null.
template <class T>
void ReadMember(const JsonMap& object, const std::string& key, T& field) {
    const Value member = object.Get(key);
    if (member.IsNull()) return;
    if constexpr (std::is_same_v<T, std::string>) {
        field = member.ToString();
    } else {
        // Going through the text accepts a port written as the number 8080 as well as one written
        // as the string "8080".
        field = Parse<T>(member.ToString());
    }
}

Ref<rpc::ServerInfo> parseServerInfo(const JsonMap& entry) {
    const auto server = MakeRef<rpc::ServerInfo>();
    ReadMember(entry, "id", server->ID);
    ReadMember(entry, "name", server->Name);
    ReadMember(entry, "ip", server->IP);
    ReadMember(entry, "port", server->Port);
    ReadMember(entry, "state", server->State);
    ReadMember(entry, "isNew", server->IsNew);
    ReadMember(entry, "showId", server->showId);
    return server;
}

ServerInfos ReadServers(const Value& list) {
    // An absent list stays distinct from an empty one: the first gives no value, the second an
    // empty vector.
    if (list.IsNull()) return std::nullopt;
    std::vector<Ref<rpc::ServerInfo>> servers;
    for (const Value& entry : Expect<JsonList>(list)) servers.push_back(parseServerInfo(Expect<JsonMap>(entry)));
    return servers;
}

/// None for a reply that the parser refuses.
template <class Response>
std::optional<Response> TryRead(const WebRequest& request) {
    try {
        return Response::ParseFromJsonMini(request.Text());
    } catch (const Exception&) {
        return std::nullopt;
    }
}

// ---- Requests ----

bool IsSecretHeader(const std::string& name) {
    // The case of the name does not matter, and a part of it is enough: Set-Cookie and
    // Authorization both match.
    const std::string lower = ToLower(name);
    return std::ranges::any_of(std::array{"cookie", "auth", "token", "session"},
                               [&](const char* word) { return Contains(lower, word); });
}

/// Logs why, also while the debug log is off.
bool HasFailed(const WebRequest& request) {
    if (!request.Error()) return false;
    EngineLog::Info("error:" + *request.Error());
    for (const auto& [name, value] : request.Headers()) {
        Debuger::Log(fmt::format("{}:{}", name, IsSecretHeader(name) ? kMask : value));
    }
    return true;
}

void LogReply(const std::string& remark, const WebRequest& request) {
    Debuger::Log(remark + Agent::MaskSecrets(request.Text()));
}

// The parameters are taken by value because the coroutine goes on after Send has returned, and
// references to the caller's objects could dangle by then.
Routine Await(Ref<WebRequest> request, std::function<void(const WebRequest&)> onDone) {
    const auto indicator = ui::Loading::StartLoading();
    co_await engine::WaitFor(request);
    // The indicator stops before the callback runs, since the callback may send the next request,
    // which starts an indicator of its own.
    if (indicator) indicator->Stop();
    onDone(*request);
}

void Send(Ref<WebRequest> request, std::function<void(const WebRequest&)> onDone) {
    Require(app::KilnSingleton::Instance()).StartRoutine(Await(std::move(request), std::move(onDone)));
}

/// For an answer that does not come or makes no sense, as at an address that was cut short.
void FailAtAddress(const Agent::ResponseFailHandler& onFail, const char* key) {
    TheAddress().isGood = false;
    onFail(Msg(NETWORK, key));
}

void reqNotices(const Agent::NoticeHandler& onSuc, const Agent::ResponseFailHandler& onFail) {
    // The handlers are captured by copy, as the reply comes after this function has returned.
    Send(WebRequest::Get(Agent::GetLoginUrl("announce")), [=](const WebRequest& reply) {
        if (HasFailed(reply)) return FailAtAddress(onFail, "network_14");
        LogReply("The notice content is ", reply);
        // The guard spans both the parsing and onSuc, so an exception from either ends in onFail.
        if (!CatchAndLog("The notices", [&] { onSuc(data::NoticeData::ParseFromJsonMini(reply.Text())); }))
            FailAtAddress(onFail, "network_18");
    });
}

std::string DescribeClient(const std::string& username) {
    const app::VxSDKWrapper& sdk = app::VxSDKWrapper::Instance();
    JsonMap client;
    client.Put("version", AppConfig::Instance().GetString("Version"));
    client.Put("channel", NumberText(sdk.Channel()));
    client.Put("mac", sdk.MacAddr());
    // The digest covers the same channel that is sent above, so the two have to come from the same
    // source.
    client.Put("xmamg", Agent::getChannelVerifyStr(username, sdk.Channel()));
    client.Put("subchannel", app::VoiceCallBack::getSubPlatformChannel());
    return ToJson(ToValue(std::move(client)));
}

void reqLogin(bool debug, const std::string& username, const std::string& sign, const std::string& time,
              const Agent::LoginSucHandler& onSuc, const Agent::ResponseFailHandler& onFail) {
    const WebRequest::Fields form = {{"sdk", debug ? "develop" : "vx"},
                                     {"userName", username},
                                     {"pwd", sign},
                                     {"time", time},
                                     {"client", DescribeClient(username)}};
    Send(WebRequest::PostForm(Agent::GetLoginUrl("login"), form), [=](const WebRequest& reply) {
        if (HasFailed(reply)) return FailAtAddress(onFail, "network_14");
        const auto response = TryRead<LoginResponse>(reply);
        // There are three outcomes. A reply without an error message succeeds; one with a message
        // passes that text to onFail and leaves the address alone; one that cannot be read counts
        // as a failure of the address.
        if (response && response->ErrorMsg.empty()) return onSuc(username, *response);
        LogReply(response ? "" : "Server List Parse Error.original text is : ", reply);
        response ? onFail(response->ErrorMsg) : FailAtAddress(onFail, "network_15");
    });
}

/// Where the value that starts at `begin` ends: at its closing quote, or else at the next separator.
size_t EndOfValue(const std::string& text, size_t begin, bool quoted) {
    size_t end = begin;
    for (; end < text.size(); ++end) {
        if (quoted ? text[end] == '"' : Contains(",}&;\n", std::string_view(&text[end], 1))) break;
        // Skips the character after a backslash, so the value in "ab\"c" ends at the last quote
        // and not at the escaped one.
        if (text[end] == '\\') ++end;
    }
    // A backslash at the very end moves the index one past the text, which this takes back.
    return std::min(end, text.size());
}

}  // namespace

LoginResponse LoginResponse::ParseFromJsonMini(std::string_view json) {
    // Text that is not JSON becomes a null value here, which the next line refuses by throwing.
    const Value document = ParseJson(json).value_or(Value());
    const JsonMap& reply = Expect<JsonMap>(document);
    LoginResponse response;
    if (const Value refusal = reply.Get("errorMsg"); !refusal.IsNull()) response.ErrorMsg = refusal.Text();
    // A refusal leaves the other members at their defaults, so callers have to look at ErrorMsg
    // before they use them.
    if (!response.ErrorMsg.empty()) return response;

    ReadMember(reply, "account", response.Account);
    ReadMember(reply, "sessionId", response.SessionId);
    ReadMember(reply, "announcement", response.Announcement);
    if (const Value lists = reply.Get("serverList"); !lists.IsNull()) {
        response.LastLoginedServers = ReadServers(Expect<JsonMap>(lists).Get("lastLogin"));
        response.TotalServerList = ReadServers(Expect<JsonMap>(lists).Get("totalList"));
    }
    return response;
}

std::string& LoginHttpAgent::LoginUrl() {
    return TheAddress().url;
}

bool LoginHttpAgent::HasGoodAddress() {
    return TheAddress().isGood;
}

std::string LoginHttpAgent::GetAddrUrl() {
    return AppConfig::Instance().GetString("LoginUrl");
}

std::string LoginHttpAgent::getChannelVerifyStr(const std::string& username, int channel) {
    return CMD5::CalculateMD5(AsBytes(username + NumberText(channel) + AppConfig::Instance().GetString("AppKey")));
}

// Accepts an address, optionally followed by '#' and a tag, which goes to the login session. A
// refused document changes nothing, and one without a tag leaves the session's earlier tag in
// place.
bool LoginHttpAgent::UseAddressDocument(std::string_view document) {
    while (document.ends_with('\n') || document.ends_with('\r')) document.remove_suffix(1);
    const bool isWeb = StartsWithIgnoreCase(document, "http://") || StartsWithIgnoreCase(document, "https://");
    // The line ends are stripped above because any control character left over refuses the
    // document, as a page of several lines would be. The unsigned type keeps bytes from 0x80 on
    // from counting as negative and so as control characters.
    if (!isWeb || std::ranges::any_of(document, [](unsigned char c) { return c < ' ' || c == 0x7F; })) return false;

    const std::vector<std::string> pieces = Split(document, '#');
    TheAddress() = {.url = pieces[0], .isGood = true};
    if (pieces.size() > 1) LoginSession::Instance().Tag = pieces[1];
    return true;
}

// Turns {"token":"abc","id":1} into {"token":"***","id":1}. Each key gets a pass of its own, and
// the second works on the result of the first. In a pass, taken marks how much of the reply has
// been copied or replaced, and the search goes on from there, so a key's name inside a masked
// value is not found again.
std::string LoginHttpAgent::MaskSecrets(std::string reply) {
    for (const std::string_view key : {"sessionId", "token"}) {
        std::string masked;
        size_t taken = 0;
        for (size_t at = reply.find(key); at != std::string::npos; at = reply.find(key, std::max(at + 1, taken))) {
            const size_t separator = reply.find_first_not_of("\" \t\r\n", at + key.size());
            // The word counts as a key only when ':' or '=' follows, after quotes and blanks. A
            // message that merely mentions a token stays readable.
            if (separator == std::string::npos || (reply[separator] != ':' && reply[separator] != '=')) continue;
            // If nothing follows the separator, begin becomes the text's size, where reading a
            // std::string still yields a null character.
            size_t begin = std::min(reply.find_first_not_of(" \t\r\n", separator + 1), reply.size());
            const bool quoted = reply[begin] == '"';
            if (quoted) ++begin;
            masked.append(reply, taken, begin - taken).append(kMask);
            taken = EndOfValue(reply, begin, quoted);
        }
        reply = masked.append(reply, taken);
    }
    return reply;
}

void LoginHttpAgent::GetNotices(NoticeHandler onSuc, ResponseFailHandler onFail) {
    // A failure at this stage does not reach onFail: the notices are requested anyway, from the
    // address known so far or, when there is none, from the configured one. That fallback sets the
    // url without marking it good.
    Send(WebRequest::Get(GetAddrUrl()), [=](const WebRequest& reply) {
        if (!HasFailed(reply) && !UseAddressDocument(reply.Text()))
            EngineLog::Info("error:The address document names no http or https address");
        // What an earlier document gave still holds.
        if (LoginUrl().empty()) LoginUrl() = GetAddrUrl();
        Debuger::Log("The curr login url is " + LoginUrl());
        reqNotices(onSuc, onFail);
    });
}

void LoginHttpAgent::Login(const std::string& username, const std::string& sign, const std::string& time,
                           LoginSucHandler onSuc, ResponseFailHandler onFail) {
    reqLogin(false, username, sign, time, onSuc, onFail);
}

void LoginHttpAgent::TestLogin(LoginSucHandler onSuc, ResponseFailHandler onFail) {
    const AppConfig& config = AppConfig::Instance();
    // Takes the same path as Login, but with the credentials from the configuration and "develop"
    // as the sdk.
    reqLogin(true, config.GetString("TestUserName"), config.GetString("TestSign"), config.GetString("TestTime"), onSuc,
             onFail);
}

void LoginHttpAgent::Select(int serverID, const std::string& sessionID, SelectSucHandler onSuc,
                            ResponseFailHandler onFail) {
    const WebRequest::Fields form = {{"serverId", NumberText(serverID)}, {"sessionId", sessionID}};
    Send(WebRequest::PostForm(GetLoginUrl("select"), form), [=](const WebRequest& reply) {
        if (HasFailed(reply)) return FailAtAddress(onFail, "network_14");
        const auto answer = TryRead<rpc::SelectResponse>(reply);
        // The answer is kept beside its default, so that an unreadable reply can still be told
        // from a refusal further down.
        const auto response = answer.value_or(rpc::SelectResponse());
        // After a refusal, this is its reason.
        const std::string token = response.Token.value_or("");
        if (response.Success) {
            // Logs a fixed sentence instead of the reply, which carries the token.
            Debuger::Log("The select reply was accepted");
            return onSuc(token);
        }
        LogReply("Select Response Parse Error.original text is : ", reply);
        if (!answer) return FailAtAddress(onFail, "network_17");
        if (token != "timeout") return onFail(Msg(NETWORK, "network_17") + token);
        onFail(Msg(NETWORK, "network_16"));
        // A timeout ends the session, but only after the handler has run, so the handler still
        // finds the session's data.
        LoginSession::Instance().Clear();
    });
}

}  // namespace tarvex::game
