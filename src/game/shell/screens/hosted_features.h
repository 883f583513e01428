#pragma once

#include <functional>

#include "core/util/singleton.h"
#include "game/toolkit/forms/form_base.h"

namespace tarvex::data {
class HeroData;
}

namespace tarvex::game {

/// What the screens of host_states.cpp put before the player. `ConnectFloors` is the place to fill it in. A screen
/// whose entry is empty cannot be opened: a toast says so, and a script may register a screen of that name.
/// Frame thread only.
struct HostedFeatures {
    /// Makes a new form, which its screen shows and closes.
    template <class... Args>
    using FormMaker = std::function<Ref<ui::VxUIFormBase>(Args...)>;

    static HostedFeatures& Instance() { return Singleton<HostedFeatures>::Get(); }

    FormMaker<> heroList;
    /// A difficulty of -1 leaves the choice to the form.
    FormMaker<bool /*isFirstOccupy*/, int /*difficulty*/> chapterMap;
    FormMaker<bool /*isFirstOccupy*/> stageDetail;
    /// This form has a way of its own to be shown, so it comes back shown. Nobody is to be told when it closes.
    std::function<Ref<ui::VxUIFormBase>(const Ref<data::HeroData>& hero, bool isAtlas)> showHeroDetail;
};

}  // namespace tarvex::game
