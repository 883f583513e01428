/*
 * Registers preferences, network state, web requests and random numbers with the reflection layer,
 * under the names that scripts use. Most entries bind a C++ function directly, while small
 * adapters convert a script's table into form fields and look up a single header. DescribeServices
 * is the entry point and registers the requests along the way.
 */
#include "core/reflection/describe.h"

#include <algorithm>

#include "core/text/strings.h"
#include "platform/engine/register.h"
#include "platform/engine/services/browser.h"
#include "platform/engine/services/chance.h"
#include "platform/engine/services/network.h"
#include "platform/engine/services/preferences.h"
#include "platform/engine/services/web_request.h"

namespace tarvex::engine {
namespace {

/// A table has no order of its own, so the fields are sent by name.
Ref<WebRequest> PostTable(std::string url, const ForeignTable& form) {
    WebRequest::Fields fields;
    for (const auto& [name, value] : form.Entries()) fields.emplace_back(name.ToString(), value.ToString());
    // Pairs compare by name and then by value, so the same table gives the same body each time.
    std::ranges::sort(fields);
    return WebRequest::PostForm(std::move(url), fields);
}

// HTTP header names ignore case. If a name occurs more than once, the first one wins.
std::optional<std::string> HeaderOf(WebRequest& request, std::string_view wanted) {
    for (const auto& [name, value] : request.Headers()) {
        if (EqualsIgnoreCase(name, wanted)) return value;
    }
    return std::nullopt;
}

void DescribeRequests() {
    using T = WebRequest;
    Class<Request>("Engine.Request")
        .Property("IsDone", [](Request& self) { return self.IsDone(); })
        .Property("Error", &Request::Error);
    // Reading IsDone is what takes over the finished reply, so a script has to read it before
    // Status, Body, Text or Header give anything.
    Class<T, Request>("Engine.WebRequest")
        .StaticMethod("Get", &T::Get)
        .StaticMethod("Post", &T::Post)
        .StaticMethod("PostForm", &PostTable)
        .Property("Url", &T::Url)
        .Property("Status", &T::Status)
        .Property("Body", &T::Body)
        .Property("Text", &T::Text)
        .Method("Header", &HeaderOf);
}

}  // namespace

void DescribeServices() {
    using P = Preferences;
    // A function pointer does not carry default arguments, so the fallbacks are repeated here and
    // have to be kept equal to those in the header.
    Class<P>("Engine.Preferences")
        .StaticMethod("GetInt", &P::GetInt)
        .Defaults(0)
        .StaticMethod("GetFloat", &P::GetFloat)
        .Defaults(0.0f)
        .StaticMethod("GetString", &P::GetString)
        .Defaults("")
        .StaticMethod("SetInt", &P::SetInt)
        .StaticMethod("SetFloat", &P::SetFloat)
        .StaticMethod("SetString", &P::SetString)
        .StaticMethod("Has", &P::Has)
        .StaticMethod("Remove", &P::Remove)
        .StaticMethod("Clear", &P::Clear)
        .StaticMethod("Save", &P::Save);
    Class<Network>("Engine.Network")
        .StaticProperty("IsReachable", &Network::IsReachable)
        .StaticMethod("OpenInBrowser", &OpenInBrowser);
    DescribeRequests();
    // Two names, because a script's numbers do not tell which is meant.
    Class<Chance>("Engine.Chance")
        .StaticMethod("Seed", &Chance::Seed)
        .StaticMethod("Integer", Overload<int, int>(&Chance::Range))
        .StaticMethod("Real", Overload<float, float>(&Chance::Range));
}

}  // namespace tarvex::engine
