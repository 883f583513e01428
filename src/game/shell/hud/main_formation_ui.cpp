/*
 * Runs the formation page, whose buttons lead back to the city or put a hero's model into it.
 * Loading a hero goes from a random hero of the player to its unit template, then to the
 * template's resource name, and ends in a pool callback that parents the model to the city and
 * poses it. The page itself takes no part in that callback, so closing it does not matter to a
 * load under way.
 */
#include "game/shell/hud/main_formation_ui.h"

#include "app/assets/object_pool_mgr.h"
#include "app/util/scene_roots.h"
#include "core/log/engine_log.h"
#include "game/battle/battle.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/hero_tables.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/shell/city/state_main_menu.h"
#include "game/toolkit/figures/model_animation.h"
#include "game/toolkit/helpers/vx_ui_ext.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/model/template_manager.h"
#include "zone/model/templates/unit_info.h"

namespace tarvex::game {
namespace {

using engine::Entity;
using Sender = const Ref<ui::DisplayNode>&;

constexpr engine::Vec3 kHeroPosition{55, -2, 58};
constexpr engine::Vec3 kHeroAngles{0, 90, 0};

void Pose(Entity& model) {
    // Position, scale and angles are all set outright, so the result does not depend on the
    // transform the model arrives with.
    model.SetPosition(kHeroPosition);
    model.SetLocalScale(engine::Vec3(1));
    model.SetAngles(kHeroAngles);
    auto& animator = model.Add<ui::AnimaterMono>();
    auto* clips = model.Get<engine::ClipPlayer>();
    for (const auto& [clip, wrap] : {std::pair("f_win", engine::Wrap::Once), std::pair("f_idle", engine::Wrap::Loop)}) {
        // A ClipPlayer on the model takes precedence. The wrap mode reaches only the animator,
        // which is used when there is none.
        if (clips)
            clips->Play(clip);
        else
            animator.PlayCrossFade(clip, wrap, false);
    }
}

}  // namespace

void MainFormationUI::OnInit() {
    SetShown("img_ditu", false);
    Get("cav_beijing")->SetEnable(false);
    Get("cav_beijing")->SetEnableChildren(false);
    Get("cav_neirong")->SetEnable(false);
    root->SetTouchPassHere(true);
    SetTouchPassHere(true);

    Get("btn_guanbi")->OnTouchBegin.Set([](Sender) { ScreenViewMgr::Instance().Replace(StateMainMenu::kName); });
    OnTap("btn_fanhui", [this] { ScreenViewMgr::Instance().GoBackFrom(*this); });
    Get("tbn_buzhen")->OnTouchBegin.Set([](Sender) { loadHero(); });
}

void MainFormationUI::loadHero() {
    const Ref<data::HeroData> hero = data::CurrentRole().RandomHero();
    // A player without a hero, or a hero without a unit template, ends the attempt quietly.
    if (!hero) return;
    const auto unit = battle::BattleMgr::Instance().Templates()->Templates()->getUnit(hero->heroConfig->ID);
    if (!unit) return;

    // This page's screen has hidden the city, so a search of the scene would not find it.
    const engine::Handle<Entity> city = app::SceneRoots::RootDic().Get(StateMainMenu::kCityRoot);
    // The name is copied because the callback needs it after the template reference here is gone.
    const std::string resName = unit->FileName;
    app::ObjectPoolMgr::Instance().LoadObjecPoolData(
        resName, [city, resName](const app::LoadError&, const Ref<app::ObjectPoolData>& entry) {
            // The city is tested when the load ends, not when it starts, as it may have been
            // destroyed in between.
            if (!city) return EngineLog::Error(" parent is null ! resName = " + resName);
            // The load error is not read: a missing entry, or one that cannot be cloned, simply
            // adds no model.
            if (entry && entry->IsCanClone()) Pose(*entry->ApplyGameObject(city.Get(), false));
        });
}

}  // namespace tarvex::game
