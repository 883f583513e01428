// What scripts see of the formation window, its deployment tab and the scene behind it.

#include "core/reflection/describe.h"
#include "core/reflection/describe_members.h"
#include "game/data/formation/formation_data.h"
#include "game/data/player/hero_data.h"
#include "game/features/formation/deployment/tab_ui_buzhen4.h"
#include "game/features/formation/scene/formation_3d_manager.h"
#include "game/features/formation/window/zhenfa_ui.h"

namespace tarvex::game {
namespace {

using Hero = const Ref<data::HeroData>&;

// Scripts know who has the keys by number.
template <class T>
int ControlOf(const T& self) {
    // Works for the window and for the scene manager, since both have a `currentState`. The
    // conversion is explicit because scripts get a plain number and not the enum.
    return static_cast<int>(self.currentState);
}

template <class T>
void SetControl(T& self, int control) {
    // On the window this writes the field and nothing more. No tab changes and no focus mark moves
    // until `selectTab` or `setBtnSelect` is called.
    self.currentState = FormationControl(control);
}

}  // namespace

// `CurrSelectedFormation` goes through its accessors, and they are not symmetric: a script that
// sets an army still reads the edited one back, as the getter does not look at the stored value.
void ZhenfaUI::Describe() {
    using T = ZhenfaUI;
    // The class expression stands in its own parentheses because the preprocessor would otherwise
    // split the macro's arguments at the comma between the template arguments.
    // `Class<FormationHero>` further down has no such comma and needs none.
    TARVEX_WITH_FIELDS((Class<T, VxUIFormBase>("ZhenfaUI")), T, mTabContainer, mUIFormation, img_mask,
                       CurrFormationTabIndex, CurrSelectedFormationBuff)
    TARVEX_METHODS(T, ShowUI, ShowWithCallback, ShowWithSaveable, ShowTab, selectTab, setBtnSelect, goBackScene,
                   HideBackground, ShowBackground)
        .Property("currentState", &ControlOf<T>, &SetControl<T>)
        .Property("CurrSelectedFormation", &T::CurrSelectedFormation, &T::SetCurrSelectedFormation)
        .Constant("TAB_BUZHEN", TAB_BUZHEN)
        .Constant("TAB_ZHENFA", TAB_ZHENFA)
        .Constant("TAB_ZHUGONGJI", TAB_ZHUGONGJI)
        .Constant("TAB_HUOBAN", TAB_HUOBAN)
        .Constant("TAB_LIANZHEN", TAB_LIANZHEN);
}

void TabUIBuzhen4::Describe() {
    using T = TabUIBuzhen4;
    // `Overload` picks one signature where a method has several. `ShowHeroBriefUI` is registered
    // twice under one name, with a number and a hero or with the hero alone, so a script call is
    // told apart by its arguments. The `GetFormatableHeros` entry ignores the tab it is called on.
    Class<T, DisplayNode>("TabUIBuzhen4")
        TARVEX_METHODS(T, Show, OnClose, isGuiding, changeToHeroGuiding, setBtnSelect, UpdateZhenfa, UpdateHeroNum,
                       UpdateHelpPosFlag, UpdateMorale, OnMoraleClick, ClearFormation, showZhenfaUI)
            .Method("OnShow", [](T& self) { self.OnShow(); })
            .Method("Close", Overload<bool>(&T::Close))
            .Method("ShowHeroBriefUI", Overload<int, Hero>(&T::ShowHeroBriefUI))
            .Method("ShowHeroBriefUI", Overload<Hero>(&T::ShowHeroBriefUI))
            .Method("GetFormatableHeros", [](T&) { return GetFormatableHeros(); });
}

void Formation3DManager::Describe() {
    // Scripts can build these entries themselves, so the order of the constructor's arguments is
    // part of what they rely on.
    TARVEX_WITH_FIELDS(Class<FormationHero>("FormationHero"), FormationHero, Hero, Pos, UnitObj)
        .Constructor<int, Ref<data::HeroData>, engine::Entity*>();

    using T = Formation3DManager;
    // Position conversions and `IsPosOpened` are called on an instance but do not use it.
    // `GetHeroVxUIPos` has one entry for a hero and one for a template id. `IsNeedDispose` hands
    // out a reference, which is why its setter assigns to the result of the call.
    TARVEX_WITH_FIELDS((Class<T, engine::Component>("Formation3DManager")), T, OnFormationArraged, OnFormationClicked,
                       OnFormationRemoved, OnFormationChanged, currentSelect, NeedRefresh, IsChangge, Clickable)
    TARVEX_GETTERS(T, IsInited, Heros, FormationHeroCount)
    TARVEX_METHODS(T, ShowFormation, HideFormation, RefreshFormation, DisposeFormation, DisposeUnusedHeros,
                   IsHeroExists, GetCurrentHeroId, GetValidPos, Mouse2FormationPos, GetVxUIPos, GetOneHeroInTeam,
                   GetValidVxUIPos, FetchValidVxUIPos, FetchVxUIPos, GetHeroKilnScreenPos)
    TARVEX_METHODS(T, OnFormationPosMouseDown, OnFormationPosMouseDrag, OnFormationPosMouseUp, ArrageHero,
                   ArrageTargetHero, RemoveTargetHero, UpdateCurrCoverPos, OnKeyUp, setHeroPosFocus, setHeroPosSelect)
        .Method("GetHeroVxUIPos", [](T& self, Hero hero) { return self.GetHeroVxUIPos(hero); })
        .Method("GetHeroVxUIPos", [](T& self, int templateId) { return self.GetHeroVxUIPos(templateId); })
        .Method("ScenePos2HeroPos", [](T&, int sceneNumber) { return ScenePos2HeroPos(sceneNumber); })
        .Method("HeroPos2ScenePos", [](T&, int pos) { return HeroPos2ScenePos(pos); })
        .Method("IsPosOpened", [](T&, int pos) { return IsPosOpened(pos); })
        .Property("VxMoving", &T::VxMoving, &T::SetVxMoving)
        .Property("currentState", &ControlOf<T>, &SetControl<T>)
        .StaticProperty("Instance", &T::Instance)
        .StaticProperty("IsNeedDispose", [] { return IsNeedDispose(); }, [](bool need) { IsNeedDispose() = need; });
}

}  // namespace tarvex::game
