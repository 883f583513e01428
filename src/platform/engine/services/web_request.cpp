/*
 * Fetches an address on a worker thread, through libcurl or straight from disk for a file address.
 * The constructor starts the thread, which delivers a Reply through a future. IsDone polls that
 * future and moves the result into the request, so the getters need no lock but stay empty until
 * then. Exceptions in the worker become an error text in the Reply. Destroying the request signals
 * the thread to stop, which wakes the transfer from its wait, and then joins it.
 */
#include "platform/engine/services/web_request.h"

#include <cstdlib>
#include <memory>

#include <curl/curl.h>
#include <fmt/format.h>

#include "core/io/file.h"
#include "core/text/strings.h"
#include "core/text/unicode.h"
#include "core/util/scope_exit.h"

namespace tarvex::engine {
namespace {

constexpr std::string_view kFileScheme = "file://";
constexpr long kMostRedirects = 10;
constexpr int kFirstErrorStatus = 400;
constexpr int kPollMS = 1000;

template <class T, auto Free>
using Owned = std::unique_ptr<T, decltype([](T* handle) { Free(handle); })>;

// Escaping keeps separators inside a value apart from those of the form: "a&b" becomes "a%26b".
std::string FormEncoded(const std::string& text) {
    const Owned<char, curl_free> encoded(curl_easy_escape(nullptr, text.c_str(), static_cast<int>(text.size())));
    return &Require(encoded.get());
}

/// Fails the transfer by returning 0.
size_t AppendToBody(char* data, size_t, size_t size, void* target) noexcept {
    // An exception must not pass through curl's C code, so a failed allocation ends the transfer
    // instead.
    try {
        Bytes& body = *static_cast<Bytes*>(target);
        // Curl unpacks compressed replies before this call, so the limit counts unpacked bytes.
        if (body.size() + size > WebRequest::mostBytes) return 0;
        body.insert(body.end(), data, data + size);
        return size;
    } catch (const std::exception&) {
        return 0;
    }
}

/// Runs before each request of a chain of redirects, and ends the chain where it would give up TLS.
struct DowngradeGuard {
    static int Check(void* guard, char*, char*, int, int) noexcept {
        auto& self = *static_cast<DowngradeGuard*>(guard);
        const char* url = "";
        curl_easy_getinfo(self.transfer, CURLINFO_EFFECTIVE_URL, &url);
        const bool isSecure = StartsWithIgnoreCase(url, "https:");
        // The exchange yields whether the previous request was secure and remembers this one for
        // the next. A chain of http, https, http is refused at its third request, while http to
        // http passes.
        self.refused = std::exchange(self.wasSecure, isSecure) && !isSecure;
        return self.refused ? CURL_PREREQFUNC_ABORT : CURL_PREREQFUNC_OK;
    }

    CURL* transfer;
    bool wasSecure = false;
    bool refused = false;
};

/// Those to ask directly even if the environment names a proxy: what it names, and this machine, which no proxy
/// reaches.
std::string HostsWithoutProxy() {
    const char* named = std::getenv("no_proxy");
    if (!named || !*named) named = std::getenv("NO_PROXY");
    const std::string hosts = named ? named : "";
    // Curl takes "*" as every host only when it stands alone, so nothing may be appended to it.
    return hosts == "*" ? hosts : hosts + ",localhost,127.0.0.0/8,::1";
}

std::string PathOfFileUrl(const std::string& url) {
    const Owned<char, curl_free> path(curl_easy_unescape(nullptr, url.c_str() + kFileScheme.size(), 0, nullptr));
    return &Require(path.get());
}

/// Like a plain blocking transfer, but ends as soon as it is told to stop.
CURLcode Perform(CURL* transfer, const std::stop_token& stop) {
    // The order of these locals matters. They go in reverse: first the stop callback, then the
    // transfer is detached, and last the driver is freed.
    const Owned<CURLM, curl_multi_cleanup> driver(curl_multi_init());
    curl_multi_add_handle(driver.get(), transfer);
    ScopeExit detach([&] { curl_multi_remove_handle(driver.get(), transfer); });
    // Runs on the thread that requests the stop; curl allows this call from other threads. A
    // wakeup that comes just before the poll is not lost, as it makes the next poll return at
    // once.
    const std::stop_callback wake(stop, [&] { curl_multi_wakeup(driver.get()); });

    int running = 0;
    while (curl_multi_perform(driver.get(), &running) == CURLM_OK && running > 0 && !stop.stop_requested()) {
        curl_multi_poll(driver.get(), nullptr, 0, kPollMS, nullptr);
    }
    int unread = 0;
    // There is no message when the loop ended before the transfer did, as after a stop.
    const CURLMsg* outcome = curl_multi_info_read(driver.get(), &unread);
    return outcome ? outcome->data.result : CURLE_ABORTED_BY_CALLBACK;
}

void ReadHead(CURL* transfer, WebRequest::Reply& reply) {
    // Curl writes a long through this pointer, so the int in the reply cannot be passed instead.
    long status = 0;
    curl_easy_getinfo(transfer, CURLINFO_RESPONSE_CODE, &status);
    reply.status = static_cast<int>(status);
    constexpr int kLastResponse = -1;
    for (curl_header* header = nullptr;
         (header = curl_easy_nextheader(transfer, CURLH_HEADER, kLastResponse, header));) {
        reply.headers.emplace_back(header->name, header->value);
    }
}

WebRequest::Reply Fetch(const std::string& url, const std::optional<WebRequest::Upload>& upload,
                        const std::stop_token& stop) {
    WebRequest::Reply reply;
    // A file has no status, so that stays 0.
    if (url.starts_with(kFileScheme)) {
        reply.body = File::ReadAllBytes(PathOfFileUrl(url));
        return reply;
    }

    // Declared before the transfer so that it is freed after it, because curl keeps only a pointer
    // to the list.
    Owned<curl_slist, curl_slist_free_all> headers;
    const Owned<CURL, curl_easy_cleanup> transfer(curl_easy_init());
    // The option call is variadic and converts nothing, so numbers must already have the type that
    // curl expects, hence 1L.
    const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(transfer.get(), option, value); };
    set(CURLOPT_URL, url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, kMostRedirects);
    DowngradeGuard guard{transfer.get()};
    set(CURLOPT_PREREQFUNCTION, &DowngradeGuard::Check);
    set(CURLOPT_PREREQDATA, &guard);
    // The updater's own connections go by this variable, and both talk to the same site.
    if (const char* roots = std::getenv("SSL_CERT_FILE")) set(CURLOPT_CAINFO, roots);
    set(CURLOPT_NOPROXY, HostsWithoutProxy().c_str());
    set(CURLOPT_CONNECTTIMEOUT, WebRequest::patienceSeconds.load());
    set(CURLOPT_LOW_SPEED_TIME, WebRequest::patienceSeconds.load());
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);  // A request that is dropped does not wait for its name lookup.
    set(CURLOPT_ACCEPT_ENCODING, "");
    set(CURLOPT_WRITEFUNCTION, &AppendToBody);
    set(CURLOPT_WRITEDATA, &reply.body);
    // Curl does not copy the body, so it has to outlive the transfer. The size is given separately
    // because the bytes may include zeros, and an empty body needs a non-null pointer, or curl
    // would ask a read callback for data.
    if (upload) {
        headers.reset(curl_slist_append(nullptr, ("Content-Type: " + upload->contentType).c_str()));
        set(CURLOPT_HTTPHEADER, headers.get());
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(upload->body.size()));
        set(CURLOPT_POSTFIELDS, upload->body.empty() ? "" : AsText(upload->body).data());
    }

    const CURLcode result = Perform(transfer.get(), stop);
    ReadHead(transfer.get(), reply);
    // Comes first, because the guard's abort also shows up as a curl error, with a less telling
    // text.
    if (guard.refused) {
        reply.error = "A redirect from https to http is refused";
    } else if (result != CURLE_OK) {
        reply.error = curl_easy_strerror(result);
    } else if (reply.status >= kFirstErrorStatus) {
        reply.error = fmt::format("HTTP status {}", reply.status);
    }
    return reply;
}

}  // namespace

Ref<WebRequest> WebRequest::Get(std::string url) {
    return MakeRef<WebRequest>(std::move(url), std::nullopt);
}

// The fields a=1 and b="x y" give the body "a=1&b=x%20y".
Ref<WebRequest> WebRequest::PostForm(std::string url, const Fields& form) {
    std::string body;
    for (const auto& [name, value] : form)
        body += (body.empty() ? "" : "&") + FormEncoded(name) + "=" + FormEncoded(value);
    return MakeRef<WebRequest>(std::move(url), Upload{"application/x-www-form-urlencoded", ToBytes(body)});
}

Ref<WebRequest> WebRequest::Post(std::string url, Bytes body) {
    return MakeRef<WebRequest>(std::move(url), Upload{"application/octet-stream", std::move(body)});
}

WebRequest::WebRequest(std::string url, std::optional<Upload> upload) : url_(std::move(url)) {
    [[maybe_unused]] static const CURLcode started = curl_global_init(CURL_GLOBAL_DEFAULT);
    // The task owns copies of its input and does not touch the request itself.
    std::packaged_task<Reply(std::stop_token)> task([url = url_, upload = std::move(upload)](std::stop_token stop) {
        try {
            return Fetch(url, upload, stop);
        } catch (const std::exception& error) {
            Reply failed;
            failed.error = error.what();
            return failed;
        }
    });
    pending_ = task.get_future();
    worker_ = std::jthread(std::move(task));
}

// Taking the result makes the future invalid, so later calls return at the first line and a
// failure is reported only once.
bool WebRequest::IsDone() {
    if (!pending_.valid()) return true;
    if (pending_.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
    reply_ = pending_.get();
    if (reply_.error) Fail(*reply_.error);
    return true;
}

std::string WebRequest::Text() const {
    return std::string(WithoutByteOrderMark(AsText(reply_.body)));
}

}  // namespace tarvex::engine
