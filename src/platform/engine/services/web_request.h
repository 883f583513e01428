#pragma once

#include <atomic>
#include <future>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include "core/util/bytes.h"
#include "platform/engine/request.h"

namespace tarvex::engine {

/// One request to an http, https or file address. It runs on a thread of its own from the moment it is made, follows
/// redirects (but none from https to http) and verifies certificates; letting go of it cancels it. Silence for
/// `patienceSeconds` is an error, as are a body of more than `mostBytes` and a status from 400 up.
class WebRequest final : public Request {
public:
    /// Names and values, in order.
    using Fields = std::vector<std::pair<std::string, std::string>>;

    struct Upload {
        std::string contentType;
        Bytes body;
    };

    struct Reply {
        int status = 0;
        Fields headers;
        Bytes body;
        std::optional<std::string> error;
    };

    /// Shorter than the wait indicator lasts, or a player would never hear that nobody answers.
    static inline std::atomic<long> patienceSeconds = 30;
    /// The longest body that it takes from a server, since the body is held in memory.
    static inline std::atomic<size_t> mostBytes = 256 << 20;

    static Ref<WebRequest> Get(std::string url);
    static Ref<WebRequest> PostForm(std::string url, const Fields& form);
    static Ref<WebRequest> Post(std::string url, Bytes body);

    WebRequest(std::string url, std::optional<Upload> upload);

    const std::string& Url() const { return url_; }
    bool IsDone() override;

    // Empty until `IsDone` has said so.
    int Status() const { return reply_.status; }
    const Fields& Headers() const { return reply_.headers; }
    const Bytes& Body() const { return reply_.body; }
    /// The body without a byte-order mark.
    std::string Text() const;

private:
    std::string url_;
    Reply reply_;
    std::future<Reply> pending_;
    std::jthread worker_;
};

}  // namespace tarvex::engine
