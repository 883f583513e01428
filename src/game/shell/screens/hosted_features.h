#pragma once

#include <functional>

#include "core/util/singleton.h"
#include "game/toolkit/forms/form_base.h"

namespace tarvex::data {
class HeroData;
}

namespace tarvex::game {

/// Which control of the formation screen has the keys. The window and the 3D formation each say where they want them.
enum class FormationControl { Grid, BuffButton, HeroChoice, Tabs, BuffTab, Partners };

/// The formation window, as its screen drives it.
class FormationWindow : public ui::VxUIFormBase {
public:
    static constexpr int kDeploymentTab = 1;

    FormationControl currentState = FormationControl::BuffButton;

    virtual void selectTab(int tab) = 0;
    /// Moves the keys' marker; -1 starts it afresh.
    virtual void setBtnSelect(int index, bool selected) = 0;
    /// Whether the deployment tab shows the tutorial's ring.
    virtual bool isGuiding() const = 0;
    /// Moves that ring onto the current hero.
    virtual void changeToHeroGuiding() = 0;
};

/// The 3D formation behind that window.
class IFormationScene {
public:
    virtual ~IFormationScene() = default;

    virtual FormationControl currentState() const = 0;
    virtual void OnKeyUp(engine::Key key) = 0;
    /// Releases the models of the heroes that are no longer placed.
    virtual void DisposeUnusedHeros() = 0;
    virtual void HideFormation() = 0;
};

/// What the screens of host_states.cpp put before the player. `ConnectFloors` is the place to fill it in. A screen
/// whose entry is empty cannot be opened: a toast says so, and a script may register a screen of that name.
/// Frame thread only.
struct HostedFeatures {
    /// Makes a new form, which its screen shows and closes.
    template <class... Args>
    using FormMaker = std::function<Ref<ui::VxUIFormBase>(Args...)>;

    static HostedFeatures& Instance() { return Singleton<HostedFeatures>::Get(); }

    FormMaker<> bag, equipBag, merchant, heroList;
    FormMaker<int /*entryKind*/> battlePrepare;
    /// A difficulty of -1 leaves the choice to the form.
    FormMaker<bool /*isFirstOccupy*/, int /*difficulty*/> chapterMap;
    FormMaker<bool /*isFirstOccupy*/> stageDetail;
    /// This form has a way of its own to be shown, so it comes back shown. Nobody is to be told when it closes.
    std::function<Ref<ui::VxUIFormBase>(const Ref<data::HeroData>& hero, bool isAtlas)> showHeroDetail;

    /// These two come together.
    std::function<Ref<FormationWindow>()> formationWindow;
    Ref<IFormationScene> formationScene;
};

}  // namespace tarvex::game
