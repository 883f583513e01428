/*
 * Edits the player's formations: the heroes by position, the buff and the skills by slot. Each
 * change reaches its formation through Edit, which turns the client's id into an index and also
 * notes that index in game.editedFormation. Heroes are stored by their numeric id, although
 * requests name them by the id of the owned hero. The list for the client is taken from the whole
 * role view, because a formation's view is built from the views of the heroes.
 */
#include <services.h>

#include "server/game/service.h"
#include "server/rules/bag.h"
#include "server/rules/campaign.h"
#include "server/rules/growth.h"
#include "server/rules/positions.h"
#include "server/rules/views.h"

namespace tarvex::server {
namespace {

constexpr int kMostOnTheField = 5;
constexpr int kSkillSlots = 4;

Formation& Edit(Game& game, const std::string& formationId) {
    game.editedFormation = game.FormationIndex(formationId);
    return game.player.formations[*game.editedFormation];
}

/// Whoever stood there changes places with the hero, or leaves the formation if he comes from outside. The empty id
/// only clears the position.
void Place(Game& game, const std::string& formationId, int position, const std::string& heroId) {
    Formation& formation = Edit(game, formationId);
    const Row& place = OrRefuse(game.tables->Find("select * from formation_poslevel where pos = ?", position),
                                "There is no such position.");
    // Extracting empties the position but keeps the hero who stood there for the exchange below.
    // As the return for an empty id comes before the level check, a position can be cleared at any
    // level.
    const auto displaced = formation.heroes.extract(position);
    if (heroId.empty()) return;
    if (game.player.level < place.Int("level"))
        Refuse(fmt::format("That position opens at level {}.", place.Int("level")));

    const int hero = game.OwnHero(heroId).id;
    // With hero 7 at position 1 and hero 9 at 2, placing 7 at 2 takes out 9, finds 7 at 1, writes
    // 9 there and then 7 at 2. If nobody was displaced, or the hero is not elsewhere in this
    // formation, Relieve frees him from his old place first, so he does not stand twice.
    const auto left = std::ranges::find(formation.heroes, hero, [](const auto& place) { return place.second; });
    if (displaced && left != formation.heroes.end()) {
        left->second = displaced.mapped();
    } else {
        Relieve(game.player, hero);
    }
    formation.heroes[position] = hero;
    // The positions are sorted, so those before kFieldPositions are the field, and only they count
    // towards the limit. The count is taken after the placing and thus includes the new hero.
    if (std::distance(formation.heroes.begin(), formation.heroes.lower_bound(kFieldPositions)) > kMostOnTheField) {
        Refuse(fmt::format("At most {} heroes can take the field.", kMostOnTheField));
    }
}

void SetBuff(Game& game, const std::string& formationId, const std::string& buffId) {
    // The row is not used. The lookup names the buff type so that another kind of item is not
    // taken for a buff.
    if (!buffId.empty()) RowOf(game, game.OwnItem(buffId), wire::ItemType::FormationBuffItemType);
    // A buff serves one formation at a time, so it is removed wherever it was before it is set
    // here. An empty id just leaves this formation without one.
    for (Formation& other : game.player.formations) {
        if (other.buff == buffId) other.buff.clear();
    }
    Edit(game, formationId).buff = buffId;
}

void SetSkill(Game& game, const std::string& formationId, int slot, int skillId) {
    const Row& skill =
        OrRefuse(game.tables->Find("select * from masterskill where ID = ?", skillId), "There is no such skill.");
    if (slot >= kSkillSlots) Refuse("There is no such slot.");
    if (TotalStars(game) < skill.Int("Star"))
        Refuse(fmt::format("That skill takes {} campaign stars.", skill.Int("Star")));
    auto& skills = Edit(game, formationId).skills;
    // A skill moves instead of filling two slots: setting the skill of slot 0 into slot 2 leaves
    // slot 0 empty. A different skill in the target slot is overwritten.
    std::erase_if(skills, [&](const auto& held) { return held.second == skillId; });
    skills[slot] = skillId;
}

class FormationI final : public Servant<wire::Formation> {
public:
    using Servant::Servant;

    wire::FormationViewSeq getFormationList(Call) override { return RoleViewOf(world_.Current()).formations; }

    void setFormationBuff(std::string id, std::string buffId, Call) override { world_.Change(SetBuff, id, buffId); }

    void setFormationPosition(std::string id, Ice::Byte position, std::string heroId, Call) override {
        world_.Change(Place, id, position, heroId);
    }

    void setFormationSkill(std::string id, Ice::Byte slot, int skillId, Call) override {
        world_.Change(SetSkill, id, slot, skillId);
    }

    void clearFormation(std::string id, Call) override {
        // Only the heroes leave. The buff and the skills stay with the formation.
        world_.Change([&](Game& game) { Edit(game, id).heroes.clear(); });
    }
};

const Service<FormationI> kFormation("formation");

}  // namespace
}  // namespace tarvex::server
