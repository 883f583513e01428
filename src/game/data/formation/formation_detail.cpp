/*
 * Assembles one side of a battle, either from the player's own data or from an opponent's record,
 * and works out who can duel for it. Positions name heroes by id only, so `formation` and `heros`
 * have to agree. GenerateMyDetailInfo enforces that by throwing, while
 * FromPvpOpponentFormationView drops the positions of heroes it cannot build. The duel methods
 * then filter the placed heroes and turn a chosen one into the unit record that a duel works with.
 */
#include "game/data/formation/formation_detail.h"

#include "core/log/engine_log.h"
#include "core/reflection/describe_members.h"
#include "core/text/number_text.h"
#include "game/data/battle/hero_attributes.h"
#include "game/data/formation/formation_data.h"
#include "game/data/lists.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/battle_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/protocol/pvp_records.h"
#include "zone/rules/properties/unit_properties.h"

namespace tarvex::data {
namespace {

int PlainValueOf(const HeroData& hero, const std::string& code) {
    const auto property = hero.getHeroProperty(code);
    // A hero without the property counts as having 0 of it.
    return property ? property->value : 0;
}

Ref<protocol::DuelSkillTemplateView> DuelSkillOf(const HeroData& hero) {
    const auto row = SoloSkillConfig::GetSoloSkillConfig(hero.heroConfig->SoloSkill);
    // A hero whose duel skill has no row gets null, and its unit then carries no skill.
    if (!row) return {};
    auto skill = MakeRef<protocol::DuelSkillTemplateView>();
    skill->id = row->ID;
    skill->target = row->Target;
    skill->effectProperty = row->Prop;
    skill->effectValue = row->Value;
    skill->time = row->Time;
    skill->desc = row->BuffName;
    skill->icon = row->Icon;
    return skill;
}

}  // namespace

Ref<FormationDetail> FormationDetail::LedByPlayer(const Ref<Formation>& f, int fightValue) {
    const protocol::RoleView& role = *CurrentRole().roleView;
    auto detail = MakeRef<FormationDetail>();
    detail->roleID = role.id;
    detail->roleName = role.name;
    // One string from the server holds both the head and its frame, and SplitHead takes them
    // apart.
    std::tie(detail->roleHead, detail->roleHeadFrame) = RoleData::SplitHead(role.headImg);
    detail->roleVip = role.vip;
    detail->roleLevel = role.level;
    detail->roleFightVal = fightValue;
    // Shares the caller's formation instead of copying it, so later changes to its positions show
    // up here too.
    detail->formation = f;
    return detail;
}

Ref<FormationDetail> FormationDetail::GenerateMyDetailInfo(const Ref<Formation>& f) {
    const RoleData& role = CurrentRole();
    auto detail = LedByPlayer(f, CurrentFormations().DefaultFightValue());
    // LedByPlayer leaves this at 0.
    detail->roleSex = role.roleView->sex;
    for (const auto& [index, position] : f->PosInfo) {
        // At throws for a hero that the player does not own, and Add for one that is placed twice.
        detail->heros.Add(position->heroId, role.heroIndexMap.At(position->heroId));
    }
    return detail;
}

Ref<FormationDetail> FormationDetail::FromPvpOpponentFormationView(const Ref<protocol::PvpOpponentFormationView>& v,
                                                                   const std::string& roleID,
                                                                   const std::string& roleName,
                                                                   const std::string& roleHead, int vip, int sex,
                                                                   int lv) {
    auto detail = MakeRef<FormationDetail>();
    detail->roleID = roleID;
    detail->roleName = roleName;
    std::tie(detail->roleHead, detail->roleHeadFrame) = RoleData::SplitHead(roleHead);
    detail->roleVip = vip;
    detail->roleSex = sex;
    detail->roleLevel = lv;
    detail->roleFightVal = v->view->battlePower;
    // A formation of its own, so the removals below touch nothing that others hold.
    detail->formation = MakeRef<Formation>();
    // Has to come before the heroes, because the loop may take positions out of this layout again.
    detail->formation->LoadLayout(*v->view);
    const auto tables = GameConfigManager::Instance().heroConfig;
    for (const auto& view : v->heros) {
        if (auto row = tables->QueryAllHeroById(view->templateId)) {
            // Keyed by the hero's own id, the one that positions use, and not by the template id
            // that finds the row.
            detail->heros.Put(view->id, MakeRef<HeroData>(std::move(row), view));
        } else {
            EngineLog::Error("The tables lack the hero " + NumberText(view->templateId) + " of " + roleName);
            // The position has to go along with the hero. If it stayed, formationHeroList would
            // throw when it looked the hero up.
            const auto position = detail->formation->GetFormationPosByHeroID(view->id);
            if (position) detail->formation->RemoveFormationPos(position->index);
        }
    }
    return detail;
}

FormationDetail::Heroes FormationDetail::formationHeroList() const {
    Heroes heroes;
    // Follows the order of the field positions, which the map of heroes does not keep.
    for (const auto& position : formation->FieldPositions()) heroes.push_back(heros.At(position->heroId));
    return heroes;
}

Ref<HeroData> FormationDetail::GetHeroDataByHeroId(const std::string& heroId) const {
    // Get gives null where At would throw, so after the log line the caller still receives null
    // and has to check for it.
    auto hero = heros.Get(heroId);
    if (!hero) EngineLog::Error("can't find heroData by heroId = " + heroId);
    return hero;
}

Ref<HeroData> FormationDetail::GetHeroData(int templeteID) const {
    // Several heroes may share a template. This gives whichever the map lists first.
    auto found = FirstThat(heroList(), [&](const auto& hero) { return hero->heroConfig->ID == templeteID; });
    if (!found) EngineLog::Error("can't find heroData by templeteID = " + NumberText(templeteID));
    return found;
}

// ---- Duels

bool FormationDetail::inSoloPos(const std::string& id) const {
    const auto position = formation->GetFormationPosByHeroID(id);
    // A hero who is not placed at all is in no duel position either.
    return position && Formation::IsSoloPos(position->index);
}

FormationDetail::Heroes FormationDetail::SoloHeroes() const {
    Heroes duellists;
    for (const auto& position : formation->FieldPositions()) {
        // A battle goes on without a hero whom the line-up places but lacks.
        const Ref<HeroData> hero = heros.Get(position->heroId);
        // Takes both a hero able to duel and a duel position. Someone able to duel but standing
        // elsewhere is left out.
        if (hero && hero->CanDuel() && inSoloPos(hero->heroView->id)) duellists.push_back(hero);
    }
    return duellists;
}

Ref<HeroData> FormationDetail::GetSoloHero() const {
    // Draws afresh on each call, so a caller that needs the same duellist again must keep the
    // result.
    return AnyOf(SoloHeroes());
}

std::vector<int> FormationDetail::GetSoloHeroIDs() const {
    std::vector<int> ids;
    // These are template ids, as GetSoloHeroByID expects, and not the hero ids that key `heros`.
    for (const auto& hero : SoloHeroes()) ids.push_back(hero->heroConfig->ID);
    return ids;
}

Ref<HeroData> FormationDetail::GetSoloHeroByID(int id) const {
    // Does not look at positions, so it also finds duellists whom GetSoloHeroIDs leaves out.
    return FirstThat(heroList(), [&](const auto& hero) { return hero->CanDuel() && hero->heroConfig->ID == id; });
}

Ref<battle::TarvexUnitProperties> FormationDetail::getSoloHeroProp(const Ref<HeroData>& hero) const {
    // Asks for the attributes that hold in a duel, which the unit below is filled from.
    return HeroAttributes(*hero, FightKind::Duel);
}

Ref<protocol::DuelUnitView> FormationDetail::GetOneSoloHeroUnit(int identity, const Ref<HeroData>& soloHero) const {
    // Passes a missing duellist on as a missing unit, so the caller has to check the result.
    if (!soloHero) return {};
    const auto prop = getSoloHeroProp(soloHero);
    const protocol::HeroView& view = *soloHero->heroView;
    auto unit = MakeRef<protocol::DuelUnitView>();
    unit->identity = identity;
    unit->type = protocol::DuelTemplateType::DuelTemplateTypeHero;
    unit->templateId = view.templateId;
    unit->name = view.name;
    // Both start at the same value, so the unit enters the duel with no loss to show. The maximum
    // comes from a property of its own.
    unit->hp = unit->lastHp = prop->HP;
    unit->maxHp = prop->HPMax;
    unit->sp = prop->MP;
    unit->maxSp = prop->MPMax;
    unit->power = prop->PhysicsAttack;
    unit->intel = prop->MagicAttack;
    unit->dodge = prop->DodgeRate;
    unit->critRate = prop->CriticalStrikeRate;
    unit->critResRate = prop->CriticalStrikeDefenseRate;
    unit->damageRes = prop->defPoro;
    unit->star = view.star;
    unit->colorLevel = view.qColor;
    unit->quality = view.qualityLevel;
    unit->level = view.level;
    unit->breakLevel = view.breakLevel;
    // These two are read from the hero's own properties rather than from the duel attributes, and
    // are 0 where the hero lacks them.
    unit->brave = PlainValueOf(*soloHero, "brave");
    unit->calm = PlainValueOf(*soloHero, "calm");
    unit->skill = DuelSkillOf(*soloHero);
    return unit;
}

void FormationDetail::Describe() {
    using T = FormationDetail;
    // The server and guild fields are not set by any builder here. They stay 0 or empty until
    // someone else fills them.
    TARVEX_WITH_FIELDS(Class<T>("FormationDetail"), T, roleID, roleName, roleHead, roleHeadFrame, roleVip, roleSex,
                       roleLevel, roleFightVal, roleServerShowID, roleServerName, roleGuildName, formation, heros)
    TARVEX_GETTERS(T, heroList, formationHeroList)
    TARVEX_METHODS(T, GetHeroDataByHeroId, GetHeroData, inSoloPos, GetSoloHero, GetSoloHeroByID, GetSoloHeroIDs,
                   GetOneSoloHeroUnit, getSoloHeroProp)
        .StaticMethod("GenerateMyDetailInfo", &T::GenerateMyDetailInfo)
        .StaticMethod("FromPvpOpponentFormationView", &T::FromPvpOpponentFormationView);
}

}  // namespace tarvex::data
