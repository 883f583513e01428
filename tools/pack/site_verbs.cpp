/*
 * Declares the verb that hands a folder of built content and its version settings to the site
 * writer.
 */
#include "net/download/site/site_writer.h"
#include "verb.h"

namespace tarvex::pack {
namespace {

const Verb kSite("site", "Publishes a folder of built content as an update site",
                 [](CommandLine& line) -> Verb::Action {
                     const auto& output =
                         line.Argument("OUT", "The site's folder; the files of earlier versions stay in it");
                     const auto& folder = line.Argument("DIR", "What clients are to hold");
                     const auto& version =
                         line.Option("--version", "The resource version; by default a hash of the content");
                     const auto& minimum = line.Option("--min-app-version", "The oldest application that may use it");
                     return [&] {
                         // An empty version stands for one that was not given.
                         net::SiteSettings settings{.version = version.value_or("")};
                         // Assigned only if given, so that otherwise the default in the settings
                         // stays, whereas the version is always set.
                         if (minimum) settings.minAppVersion = *minimum;
                         net::WriteSite(output, folder, settings);
                     };
                 });

}  // namespace
}  // namespace tarvex::pack
