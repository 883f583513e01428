/*
 * Drives the client's stubs against the local server and reads the results back from the client's
 * own data. Requests are answered later, so Succeed settles before it checks for refusals. Readers
 * such as Held, Power and Snapshot do not wait, and a test calls them once things have settled.
 */
#include "world_test.h"

#include "core/text/strings.h"
#include "game/data/campaign/pve_data.h"
#include "game/data/formation/formation_data.h"
#include "game/session/services/pve_session.h"

namespace tarvex::test {

namespace {

using data::CurrentRole;
using data::GameDataManager;

// Equipment and attendants keep their stored order within the line, so a change of order alone
// changes the snapshot.
std::string Describe(const protocol::HeroView& hero) {
    std::string text = fmt::format("{} level {} exp {} star {} quality {} state {} power {} wears {}", hero.id,
                                   hero.level, hero.exp, hero.star, hero.qualityLevel, static_cast<int>(hero.state),
                                   hero.compositeCombat, Join(hero.equips, ","));
    for (const auto& post : hero.attendants) text += fmt::format(" {}/{}", post->attendantId, post->specialAttendantId);
    return text;
}

std::string Describe(const data::Formation& army) {
    std::string text =
        fmt::format("{} power {} skills {}", army.id, army.CompositeCombat, army.FormateMasterSkillIDs());
    for (const auto& place : army.GetFormationPosList()) text += fmt::format(" {}:{}", place->index, place->heroId);
    return text;
}

}  // namespace

void WorldTest::SetUp() {
    ASSERT_THAT(LoadPlayer(), testing::IsEmpty()) << log.Text();
}

void WorldTest::Succeed() {
    Settle();
    // The exchange empties the list even when the check fails, so the next call does not report
    // the same toasts again.
    EXPECT_THAT(std::exchange(host->toasts, {}), testing::IsEmpty());
    EXPECT_FALSE(host->OpenDialog());
}

void WorldTest::FightStage(int stageId, int survivors) {
    rpc::PvESession::StartChallenge({}, "f0", stageId, kIgnore, {});
    // The count is narrowed to eight bits, so it has to lie in 0 to 255; 256 would be sent as 0.
    rpc::PvESession::calculateStar(static_cast<uint8_t>(survivors), 1, 10, 20, kIgnore);
    rpc::PvESession::StopChallenge(kIgnore);
    Succeed();
}

protocol::HeroView& WorldTest::Hero(int templateId) {
    // The player must own a hero of this template, since the result of the lookup is dereferenced
    // at once.
    return *CurrentRole().GetHeroByTemplateId(templateId)->heroView;
}

std::pair<int, int> WorldTest::Property(int templateId, const std::string& code) {
    const auto property = CurrentRole().GetHeroByTemplateId(templateId)->getHeroProperty(code);
    return {property->value, static_cast<int>(property->grow)};
}

int WorldTest::Power() {
    return data::CurrentFormations().DefaultFightValue();
}

int WorldTest::Held(const std::string& templateId) {
    // The two currencies are fields of the role and not items, so they are answered before the
    // search.
    if (templateId == "gold") return static_cast<int>(Role().jinbi);
    if (templateId == "rmby") return Role().yuanbao;
    int count = 0;
    // Several items may share a template, and their numbers add up: stacks of 99 and 5 give 104.
    for (const auto& [id, item] : CurrentRole().items) count += item->templateId == templateId ? item->num : 0;
    return count;
}

std::string WorldTest::IdOf(const std::string& templateId) {
    for (const auto& [id, item] : CurrentRole().items) {
        if (item->templateId == templateId) return id;
    }
    return "none";
}

std::string WorldTest::Snapshot() {
    std::vector<std::string> lines = {
        fmt::format("lord level {} exp {} gold {} ingots {}", Role().level, Role().exp, Role().jinbi, Role().yuanbao)};
    for (const auto& hero : CurrentRole().heroList) lines.push_back(Describe(*hero->heroView));
    for (const auto& [id, item] : CurrentRole().items) {
        lines.push_back(fmt::format("{} {} {} {}", id, item->templateId, item->num, item->extendsProperty));
    }
    for (const auto& [index, army] : data::CurrentFormations().FormationList) lines.push_back(Describe(*army));
    // Whole lines are sorted, the lord's among them, so that line need not come first.
    std::ranges::sort(lines);
    return Join(lines, "\n");
}

}  // namespace tarvex::test
