/*
 * Searches the interface depth first for ways that do not lead back to where they began. TryAll
 * takes the controls that show one by one, follows each, calls itself for what lies behind it, and
 * has Return go back by button or by Escape. Look takes a snapshot at each stop, and Compare
 * reports what differs between the one before a trip and the one after it. The sets of tried
 * controls, reported ways and restless names outlive a single call, so the search can go on after
 * it was cut short.
 */
#include "support/client/round_trips.h"

#include <algorithm>
#include <ranges>

#include "core/util/numbers.h"
#include "game/battle/battle.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/shell/city/building_menu.h"
#include "game/toolkit/forms/form_base.h"
#include "game/toolkit/forms/form_manager.h"
#include "platform/engine/audio/sound.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/scene/scene.h"
#include "platform/engine/time.h"
#include "ui/core/components/ui_label.h"
#include "ui/render/stage/loading.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::test {
namespace {

/// These many stand for all of one name, such as the cells of a list.
constexpr int kAlike = 2;

/// One step back comes before the cross, which on some pages leads home at once.
constexpr std::array<std::string_view, 9> kBackButtons = {"btn_skip",    "btn_quxiao", "btn_fanhui",
                                                          "btn_tuichu",  "btn_tui",    "btn_close",
                                                          "btn_guanbi2", "btn_guanbi", "btn_leave"};
/// They pass no key on, so their buttons are the only way back.
constexpr std::array<std::string_view, 3> kScreensWithoutKeys = {"StateBattlePrepare", "StateFormation",
                                                                 "StateShopView"};
/// So many presses may first take the keys out of a list, or lead from one part of a page to another.
constexpr int kMostIdleTries = 4;

/// Until the effects have ended of what has been done last.
constexpr int kEffectFrames = 100;

/// These use up an item, fetch a reward, sign in, or lead to where a tap turns the music off. All that is still to be
/// seen where the player comes back to.
constexpr std::array<std::string_view, 5> kDeeds = {"btn_shiyong", "btn_lingqufenglu2", "cav_5xingbaoxiang",
                                                    "cav_qubeijing", "btn_xitongshezhi"};

/// Between these, the city's menus hide no building.
constexpr float kClearLeft = 260, kClearRight = 1060;

/// What shows: names, and how each looks.
using Sight = std::multiset<std::pair<std::string, std::string>>;
/// Begins the names of what is not in the interface.
const std::string kScene = "the ";

// Counts matter here: of a pair that is three times in `sight` and once in `other`, two remain.
// Both sets are sorted, as set_difference needs.
Sight Without(const Sight& sight, const Sight& other) {
    Sight rest;
    std::ranges::set_difference(sight, other, std::inserter(rest, rest.end()));
    return rest;
}

// A node without visible area hides its whole subtree from the snapshot. Positions are rounded to
// whole pixels, so a shift from 120.4 to 120.3 is no change, while a new label text is one.
void AddNodes(const Ref<ui::DisplayNode>& node, Sight& sight) {
    if (!node->HasVisibleArea()) return;
    if (const auto element = As<ui::UICompment>(node); element && !element->EditName().empty()) {
        const ui::Point2D at = element->LocalToGlobal(ui::Point2D()).value();
        const auto label = As<ui::UILabel>(node);
        sight.emplace(element->EditName(), fmt::format("{:.0f}, {:.0f} {}", at.x, at.y, label ? label->Text() : ""));
    }
    for (const auto& child : node->GetChildren()) AddNodes(child, sight);
}

// What the player sees or hears outside the interface goes in under names that begin with kScene,
// by which Compare can pick it out when the interface is allowed to change.
void AddScene(Sight& sight) {
    const ui::Backdrop& backdrop = ui::VxUIFormManager::Instance().TopBackdrop();
    sight.emplace(kScene + "backdrop",
                  fmt::format("{}, blurred: {}", static_cast<int>(backdrop.scene), backdrop.blurred));
    // A blurred still stands in for what it sees.
    if (const engine::Camera* camera = engine::Camera::Main(); camera && !backdrop.blurred) {
        const engine::Vec3 at = camera->GetEntity().Position(), ahead = camera->GetEntity().Forward();
        sight.emplace(kScene + "camera",
                      fmt::format("at {:.1f}, {:.1f}, {:.1f} to {:.1f}, {:.1f}, {:.1f}, {:.0f} degrees", at.x, at.y,
                                  at.z, ahead.x, ahead.y, ahead.z, camera->FieldOfView));
    }
    sight.emplace(kScene + "time scale", fmt::format("{}", engine::Time::Scale()));
    // Any looping source that plays counts as music and is told by its clip, so music that
    // stopped, changed or started twice makes a difference.
    for (const Ref<engine::Entity>& top : engine::Scene::Current().TopEntities()) {
        for (const auto& source : top->GetAllInTree<engine::SoundSource>()) {
            if (source->Loop && source->IsPlaying()) sight.emplace(kScene + "music", source->Clip()->Name());
        }
    }
}

}  // namespace

// A snapshot by Look of where the player is. Whether two places are the same is decided by screens
// and open forms alone; how they look is left to Compare.
struct ClientTest::RoundTrips::Place {
    /// Root first.
    std::vector<std::string> screens;
    /// The open ones.
    std::multiset<std::string> forms;
    Sight sight;
    bool isInBattle = false;
    bool showsBattle = false;
    bool hasWindow = false;

    bool IsAt(const Place& other) const { return screens == other.screens && forms == other.forms; }
    // True if going back could lead from here to `other`. On the same screens this place needs all
    // of the other's forms and at least one more. Otherwise the other's screens must begin this
    // one's: A/B is beyond A, but A/C is not beyond A/B, whatever forms are open.
    bool IsBeyond(const Place& other) const {
        if (screens == other.screens)
            return forms.size() > other.forms.size() && std::ranges::includes(forms, other.forms);
        return std::ranges::mismatch(other.screens, screens).in1 == other.screens.end();
    }
    std::string ToString() const {
        return Join(screens, "/") + " with " + Join(std::vector(forms.begin(), forms.end()), ", ");
    }
};

// True means that no control is left to try and the player is back where he began. After false he
// stands somewhere else, and a further call with the same picture leaves out what has been tried.
bool ClientTest::RoundTrips::MakeAll(ClientTest& player, const std::string& picture) {
    player_ = &player;
    made_ = 0;
    const bool isDone = TryAll(picture, steps_);
    fmt::print(stderr, "{}: {} round trips\n", picture, made_);
    return isDone;
}

bool ClientTest::RoundTrips::TryAll(const std::string& trail, int steps) {
    Place here = Rest();
    std::string place = here.ToString();
    for (const auto& [name, pixel] : Controls()) place += " " + name;
    // Many ways lead to the same window, and once is enough for what leads on from there.
    std::set<std::string>& tried = tried_[steps == steps_ ? trail : place];
    while (const std::optional<std::string> control = NextControl(tried)) {
        std::optional<Place> afterOneTap;  // None after a deed, which is done once.
        for (const Back back : {Back::Button, Back::Key}) {
            // Two trips are made for each control: a single tap with the way back by button, then
            // a double tap with the way back by Escape. Both must arrive at the same place, or the
            // second tap has hit something behind the first.
            Follow(*control, /*withDoubleTap=*/back == Back::Key);
            const Place there = Look();
            const std::string way = trail + " > " + *control;
            if (afterOneTap && !there.IsAt(*afterOneTap) && failed_.insert(way + " twice").second) {
                ADD_FAILURE() << "A double tap on " << way << " leads to " << there.ToString() << "\nin place of "
                              << afterOneTap->ToString();
            }
            // A battle that begins, ends or comes into view ends the search here, and no way back
            // is tried.
            if (there.isInBattle != here.isInBattle || (there.showsBattle && !here.showsBattle)) return false;
            if (!there.IsBeyond(here)) {
                // It has done something here, or closed what it was on.
                if (!there.IsAt(here)) return false;
                // The new snapshot takes in what the tap has changed, so the next control is not
                // blamed for it. There is nothing to return from, so the second trip is left out.
                here = Rest();
                break;
            }
            // A stage's story brings a prize when it is first heard.
            const bool isDeed = std::ranges::find(kDeeds, *control) != kDeeds.end() || Find("btn_skip");
            if (!isDeed) afterOneTap = there;
            // The first trip goes straight back, so Compare can hold the whole interface against
            // it. Only the second looks further, and is then compared by the scene alone.
            const bool goesOn = steps > 1 && back == Back::Key;
            const bool endsElsewhere = goesOn && !TryAll(way, steps - 1);
            // The same way leads there again.
            if (endsElsewhere) tried.erase(*control);
            const Place end = Return(here, back);
            // A link to another screen closes the window that it was in.
            const bool closesWindow = here.hasWindow && there.screens != here.screens && end.screens == here.screens;
            if (!endsElsewhere && !isDeed && !closesWindow) {
                // What was done further on may show in the interface.
                Compare(here, end, way + (back == Back::Button ? " and back" : " and back by Escape"), goesOn);
            }
            // Without being back at the start, the remaining controls would be tried in the wrong
            // place.
            if (!end.IsAt(here)) return false;
            ++made_;
            // The next trip is measured from here, so a lasting change is reported for the way
            // that caused it and not for those after it.
            here = end;
        }
    }
    return true;
}

// Gives what can be tapped now, with the pixel to tap. Buttons that lead back are left out, as
// Return uses those.
std::vector<std::pair<std::string, engine::Vec2>> ClientTest::RoundTrips::Controls() {
    std::vector<std::pair<std::string, engine::Vec2>> controls;
    // The entries of a menu are named alike, but not what each lies in.
    std::map<std::string, int> named;
    // Numbers run over the whole stage, but the limit of kAlike holds within one parent name. Five
    // tappable "cell" under "list" and then one under "side" give "cell", "cell 2" and "cell 6".
    std::map<std::pair<std::string, std::string>, int> alike;
    const auto collect = [&](const auto& self, const Ref<ui::DisplayNode>& node) -> void {
        if (!node->Visible()) return;
        const auto element = As<ui::UICompment>(node);
        if (element && element->OnTouchClick && !element->EditName().empty() && CanBeTapped(*element)) {
            const std::string& name = element->EditName();
            const auto holder = As<ui::UICompment>(node->Parent());
            const int number = ++named[name];
            if (++alike[{holder ? holder->EditName() : "", name}] <= kAlike &&
                std::ranges::find(kBackButtons, name) == kBackButtons.end())
                controls.emplace_back(number == 1 ? name : fmt::format("{} {}", name, number), PixelOf(*element));
        }
        for (const auto& child : node->GetChildren()) self(self, child);
    };
    collect(collect, RefTo(&ui::UIStage::Instance()));

    const ui::VxUIFormManager& forms = ui::VxUIFormManager::Instance();
    // Buildings are in the scene and not on the stage, so CanBeTapped is not asked about them.
    // They count only while nothing lies over the city.
    const bool isCityInFront = game::ScreenViewMgr::Instance().currentState() == "StateMainMenu" &&
                               forms.mHUDStack->size() == 1 && !forms.HasUIOpened();
    if (!isCityInFront) return controls;
    for (const Ref<engine::Entity>& top : engine::Scene::Current().TopEntities()) {
        for (const auto& building : top->GetAllInTree<game::BuildingMenu>()) {
            const engine::Vec2 pixel = PixelOfBuilding(building->menuName);
            if (pixel.x > kClearLeft && pixel.x < kClearRight) controls.emplace_back(building->menuName, pixel);
        }
    }
    return controls;
}

// The controls are read afresh each time, as the last trip may have changed them. A name is marked
// before it is followed, so a way that ends the search is not taken again by the next one.
std::optional<std::string> ClientTest::RoundTrips::NextControl(std::set<std::string>& tried) {
    for (const auto& [name, pixel] : Controls()) {
        if (tried.insert(name).second) return name;
    }
    return {};
}

// Looks the control up again by name, as it may have moved since. If it no longer shows, nothing
// is tapped, and TryAll finds the player still in place.
void ClientTest::RoundTrips::Follow(const std::string& control, bool withDoubleTap) {
    for (const auto& [name, pixel] : Controls()) {
        if (name == control) return withDoubleTap ? DoubleTapAt(pixel) : player_->TapAt(pixel);
    }
}

void ClientTest::RoundTrips::DoubleTapAt(engine::Vec2 pixel) {
    for (int tap = 0; tap < 2; ++tap) player_->TapAt(pixel);
}

// Goes back step by step until the place is no longer beyond `start`. That may be `start` itself,
// something before it or something beside it, so the caller has to check.
ClientTest::RoundTrips::Place ClientTest::RoundTrips::Return(const Place& start, Back back) {
    Place place = Look();
    for (int idleTries = 0; place.IsBeyond(start);) {
        Ref<ui::UICompment> button;
        for (const std::string_view name : kBackButtons) {
            const auto found = Find(std::string(name));
            // The first match in the order of kBackButtons wins, provided that nothing covers it.
            if (!button && found && CanBeTapped(*found)) button = found;
        }
        const bool hearsKeys =
            std::ranges::find(kScreensWithoutKeys, place.screens.back()) == kScreensWithoutKeys.end();
        // Without a usable button Escape is pressed even for Back::Button, and on screens that
        // hear no keys the button is used even for Back::Key.
        if (button && (back == Back::Button || !hearsKeys)) {
            DoubleTapAt(PixelOf(*button));
        } else {
            player_->PressKey(engine::Key::Escape);
        }
        const Place next = Look();
        // A step must lead back. One that leads sideways or further on ends the return, and so
        // does the fifth that changes nothing; these are counted over the whole return, not in a
        // row.
        if (next.IsAt(place) ? ++idleTries > kMostIdleTries : !place.IsBeyond(next)) return next;
        place = next;
    }
    return place;
}

// Use this and not Look alone for a snapshot that later ones are measured by, or an effect still
// running would pass for a change.
ClientTest::RoundTrips::Place ClientTest::RoundTrips::Rest() {
    player_->RunFrames(kEffectFrames);
    return Look();
}

// Looks twice with no input in between. What differs then moves by itself, such as a countdown,
// and its name goes into restless_, which Compare passes over from then on.
ClientTest::RoundTrips::Place ClientTest::RoundTrips::Look() {
    player_->Settle();
    player_->WaitFor("the next screen", [] {
        const game::ScreenViewMgr& screens = game::ScreenViewMgr::Instance();
        return !ui::Loading::IsRunning() && !screens.IsNavigating() && screens.currentView() &&
               screens.currentView()->isRunning();
    });
    player_->Settle();

    const auto look = [] {
        Place place;
        for (const Ref<engine::Entity>& screen : game::ScreenViewMgr::Instance().GetEntity().Children())
            place.screens.push_back(screen->Name());
        const ui::UIStage& stage = ui::UIStage::Instance();
        for (const auto& layer : {stage.GetHUDLayer(), stage.GetUILayer(), stage.GetUIAlertLayer()}) {
            for (const auto& node : layer->GetChildren()) {
                const auto form = As<ui::VxUIFormBase>(node);
                if (!form || !form->IsOpen()) continue;
                // The type stands for the form. In a multiset a second open form of one type
                // counts as well, so opening it makes the place lie beyond the old one.
                place.forms.insert(typeid(*form).name());
                AddNodes(form, place.sight);
            }
        }
        AddScene(place.sight);
        place.isInBattle = battle::BattleMgr::Instance().IsInBattle();
        place.showsBattle = ui::VxUIFormManager::Instance().TopBackdrop().scene == ui::Backdrop::Battle;
        place.hasWindow = ui::VxUIFormManager::Instance().HasUIOpened();
        return place;
    };
    const Place before = look();
    player_->Settle();
    Place place = look();
    // Both directions are needed, as a name may have only vanished or only appeared. A name that
    // is restless once is so for every element that bears it.
    for (const Sight& moved : {Without(before.sight, place.sight), Without(place.sight, before.sight)}) {
        for (const auto& [name, state] : moved) restless_.insert(name);
    }
    return place;
}

// Reports a way at most once, through failed_. An element that moved or says something new gives
// two lines, "- " with the old state and "+ " with the new. Past kMostLines changes are still
// counted but no longer listed.
void ClientTest::RoundTrips::Compare(const Place& start, const Place& end, const std::string& way, bool onlyScene) {
    constexpr int kMostLines = 12;
    std::string changes;
    int count = 0;
    const auto note = [&](const std::string& sign, const Sight& only) {
        for (const auto& [name, state] : only) {
            if (restless_.contains(name) || (onlyScene && !name.starts_with(kScene))) continue;
            if (++count <= kMostLines) changes += sign + name + ": " + state + "\n";
        }
    };
    if (end.IsAt(start)) {
        note("- ", Without(start.sight, end.sight));
        note("+ ", Without(end.sight, start.sight));
    } else {
        changes = "leads from " + start.ToString() + "\nto " + end.ToString();
    }
    if (!changes.empty() && failed_.insert(way).second) ADD_FAILURE() << way << "\n" << changes << count << " changes";
}

}  // namespace tarvex::test
