#include "game/features/heroes/list/hero_rules.h"

#include <tuple>

#include "core/text/number_text.h"
#include "game/data/constants.h"
#include "game/data/items/item_data.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/level_up_tables.h"
#include "game/data/tables/role_tables.h"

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
    return std::tuple(view.state, -view.star, -view.qColor, -view.level, -hero.heroConfig->ID);
}

/// Among those not owned. Holders of equally many stones are equal.
auto SoulRank(const HeroData& hero) {
    return hero.soul ? std::pair(0, -SoulsHeld(hero)) : std::pair(1, -hero.heroConfig->ID);
}

enum class ListGroup { OnDuty, Recruitable, OtherOwned, Missing };

ListGroup GroupInList(const HeroData& hero) {
    if (!hero.heroView) return IsRecruitable(hero) ? ListGroup::Recruitable : ListGroup::Missing;
    const bool onDuty = IsOfKind(hero, HeroListKind::OnField) || IsIn(hero, HeroState::Attendant);
    return onDuty ? ListGroup::OnDuty : ListGroup::OtherOwned;
}

Array<Ref<protocol::GrowableProperty>> StartingProperties(const data::HeroConfig& row) {
    const std::pair<const char*, int> values[] = {
        {"hp", row.HP},       {"hp_rec", row.Hp_rec}, {"power", row.Power}, {"armor", row.Armor},
        {"magic", row.Magic}, {"resist", row.Resist}, {"crit", row.Crit},   {"crit_res", row.CritRes}};
    Array<Ref<protocol::GrowableProperty>> properties;
    for (const auto& [code, value] : values)
        properties.push_back(MakeRef<protocol::GrowableProperty>(code, value, 0.0f));
    return properties;
}

}  // namespace

bool IsOfKind(const HeroData& hero, HeroListKind kind) {
    const Ref<protocol::HeroView>& view = hero.heroView;
    switch (kind) {
        case HeroListKind::OnField: return IsIn(hero, HeroState::InTheFormation) || IsIn(hero, HeroState::InTheSupport);
        case HeroListKind::Attendants: return IsIn(hero, HeroState::Attendant);
        case HeroListKind::Partners: return IsIn(hero, HeroState::PartnerShip);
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
    return "s" + NumberText(Require(hero.heroConfig.get()).ID);
}

bool PrecedesInList(const HeroData& a, const HeroData& b) {
    const ListGroup group = GroupInList(a), other = GroupInList(b);
    if (group != other) return group < other;
    if (group == ListGroup::Recruitable) return a.heroConfig->ID > b.heroConfig->ID;
    return a.heroView ? OwnedRank(a) < OwnedRank(b) : SoulRank(a) < SoulRank(b);
}

bool PrecedesInPicker(const HeroData& a, const HeroData& b) {
    if (a.heroView && b.heroView) return OwnedRank(a) < OwnedRank(b);
    if (a.heroView) return !IsRecruitable(b);
    return b.heroView ? IsRecruitable(a) : SoulRank(a) < SoulRank(b);
}

Ref<HeroData> MakePreviewHero(const Ref<data::HeroConfig>& row) {
    constexpr int kNominalPower = 5, kNextLevel = 2;
    constexpr size_t kAttendantSlots = 2, kGrowthValues = 3;

    const auto view = MakeRef<protocol::HeroView>();
    view->templateId = row->ID;
    view->name = row->Name;
    view->compositeCombat = kNominalPower;
    view->level = 1;
    if (const auto next = data::GameConfigManager::Instance().roleConfig->HeroLvUpExpMap.Get(kNextLevel))
        view->levelupExp = next->HeroExp;
    view->star = static_cast<uint8_t>(row->Star);
    view->qColor = view->qualityLevel = row->QColor;
    view->equips.resize(data::kEquipSlots);
    view->attendants.resize(kAttendantSlots);
    view->state = HeroState::Default;
    if (const auto growth = row->GetGrowValue(1); growth && growth->size() >= kGrowthValues) {
        view->hpGrow = static_cast<float>((*growth)[0]);
        view->powerGrow = static_cast<float>((*growth)[1]);
        view->intelGrow = static_cast<float>((*growth)[2]);
    }
    view->properties = StartingProperties(*row);
    return MakeRef<HeroData>(row, view);
}

int StepInHeroGrid(int position, engine::Key key, int count) {
    const bool onTheLeft = position % kHeroColumns == 0;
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
