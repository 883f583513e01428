/*
 * Decides which heroes belong to a tab, how they are sorted and where a key moves the focus,
 * without keeping any state. Ownership is read from heroView: a hero without one is either
 * recruitable or missing. The sorting works with rank values compared by operator<, in which a
 * negated number puts the larger one first.
 */
#include "game/features/heroes/list/hero_rules.h"

#include <tuple>

#include "core/text/number_text.h"
#include "game/data/constants.h"
#include "game/data/items/item_data.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/hero_tables.h"

namespace tarvex::game {
namespace {

using data::Constants;
using data::HeroData;
using protocol::HeroState;

bool IsIn(const HeroData& hero, HeroState state) {
    return hero.heroView && hero.heroView->state == state;
}

/// Among owned heroes of one group, the lesser goes first.
auto OwnedRank(const HeroData& hero) {
    const protocol::HeroView& view = *hero.heroView;
    // Tuples compare from left to right, so a later value matters just where the former ones are
    // equal. Within one state, a hero of 5 stars precedes one of 3, as -5 < -3, whatever their
    // levels. The view must exist.
    return std::tuple(view.state, -view.star, -view.qColor, -view.level, -hero.heroConfig->ID);
}

/// Among those not owned. Holders of equally many stones are equal.
auto SoulRank(const HeroData& hero) {
    // A hero with a soul item precedes one without: 30 stones give (0, -30), 10 give (0, -10), and
    // hero 7 without an item gives (1, -7), in that order.
    return hero.soul ? std::pair(0, -SoulsHeld(hero)) : std::pair(1, -hero.heroConfig->ID);
}

// The order of these names is the order in the list, since PrecedesInList compares them with <.
enum class ListGroup { OnDuty, Recruitable, OtherOwned, Missing };

ListGroup GroupInList(const HeroData& hero) {
    if (!hero.heroView) return IsRecruitable(hero) ? ListGroup::Recruitable : ListGroup::Missing;
    const bool onDuty = IsOfKind(hero, HeroListKind::OnField) || IsIn(hero, HeroState::Attendant);
    return onDuty ? ListGroup::OnDuty : ListGroup::OtherOwned;
}

}  // namespace

bool IsOfKind(const HeroData& hero, HeroListKind kind) {
    const Ref<protocol::HeroView>& view = hero.heroView;
    switch (kind) {
        case HeroListKind::OnField: return IsIn(hero, HeroState::InTheFormation) || IsIn(hero, HeroState::InTheSupport);
        case HeroListKind::Attendants: return IsIn(hero, HeroState::Attendant);
        case HeroListKind::Partners: return IsIn(hero, HeroState::PartnerShip);
        // This tab mixes owned and missing heroes, so its members need not have a view.
        case HeroListKind::IdleOrRecruitable: return IsIn(hero, HeroState::Default) || IsRecruitable(hero);
        case HeroListKind::NotObtained: return !view && !IsRecruitable(hero);
        case HeroListKind::MayAwaken:
            return view && view->awakenState == Constants::CONST_AWAKESTATE_ING && hero.heroConfig->OpenAwaken() &&
                   view->level >= hero.heroConfig->AwakenLv;
        case HeroListKind::Awakened: return view && view->awakenState == Constants::CONST_AWAKESTATE_ED;
    }
    return false;
}

bool IsRecruitable(const HeroData& hero) {
    return !hero.heroView && hero.soul && hero.soul->itemView && hero.isEnoughSoul();
}

int SoulsHeld(const HeroData& hero) {
    return hero.soul && hero.soul->itemView ? std::max(hero.soul->itemView->num, 0) : 0;
}

std::string SoulItemOf(const HeroData& hero) {
    // Hero 12 has the soul stone "s12".
    return "s" + NumberText(Require(hero.heroConfig.get()).ID);
}

bool PrecedesInList(const HeroData& a, const HeroData& b) {
    const ListGroup group = GroupInList(a), other = GroupInList(b);
    if (group != other) return group < other;
    if (group == ListGroup::Recruitable) return a.heroConfig->ID > b.heroConfig->ID;
    // Both heroes are in the same group here, so they are both owned or both not, and looking at
    // one view is enough.
    return a.heroView ? OwnedRank(a) < OwnedRank(b) : SoulRank(a) < SoulRank(b);
}

bool PrecedesInPicker(const HeroData& a, const HeroData& b) {
    if (a.heroView && b.heroView) return OwnedRank(a) < OwnedRank(b);
    if (a.heroView) return !IsRecruitable(b);
    return b.heroView ? IsRecruitable(a) : SoulRank(a) < SoulRank(b);
}

int StepInHeroGrid(int position, engine::Key key, int count) {
    const bool onTheLeft = position % kHeroColumns == 0;
    // A step off the grid leaves the focus where it is. With 5 heroes, Down from 3 would reach 5
    // and Right from 4 would too, so both stay. Left from 2 goes to the tabs, and from 3 to 2.
    const auto ifListed = [&](int target) { return target >= 0 && target < count ? target : position; };
    switch (key) {
        case engine::Key::Escape: return kFocusOnTabs;
        case engine::Key::Up: return ifListed(position - kHeroColumns);
        case engine::Key::Down: return ifListed(position + kHeroColumns);
        case engine::Key::Right: return onTheLeft ? ifListed(position + 1) : position;
        case engine::Key::Left: return onTheLeft ? kFocusOnTabs : position - 1;
        default: return position;
    }
}

}  // namespace tarvex::game
