#pragma once

#include "core/text/dict_param.h"

namespace tarvex::app {

/// The app configuration: the JSON object that the device hands over, read on first use. Frame thread only.
class AppConfig final : public DictParam {
public:
    /// The setting that holds the part of the cipher key that all script files share.
    static constexpr const char* kScriptKey = "ScriptKey";

    /// Throws when the device cannot read the configuration.
    static AppConfig& Instance();

    AppConfig();
};

}  // namespace tarvex::app
