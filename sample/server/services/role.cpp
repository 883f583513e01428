/*
 * Serves the player's own lord: logging in, his name, portrait and frame, his level and salary,
 * and the notices he has read. Calls that alter the game pass a function to `world_.Change`, while
 * plain queries read `world_.Current()`. `setRoleCallback` stores the proxy through which the
 * server reaches the client, so pushes depend on it having been called. Several login answers can
 * be overridden by fields of `World` that the probe service sets.
 */
#include <services.h>

#include "server/game/service.h"
#include "server/rules/bag.h"
#include "server/rules/growth.h"
#include "server/rules/views.h"

namespace tarvex::server {

namespace {

// Any other value is treated as female.
constexpr int kMale = 1;
// In UTF-8 a Chinese character usually takes 3 bytes, so 8 of them fill this.
constexpr size_t kLongestName = 24;  // In bytes.
// Charged by `Rename` and quoted to the client by `randomName`.
constexpr int kRenamePrice = 50;
// Must have as many names as the list below: `randomName` binds one reference to either, and
// arrays of different lengths are different types.
constexpr std::array kMaleNames = {"Xuande", "Zhongmou", "Mengqi", "Lu Boyan"};
constexpr std::array kFemaleNames = {"Lady Sun", "Wenji", "Yueying", "Da Qiao"};

// Shared by the first naming and by renaming. Both checks come before the assignment, so a refused
// name leaves the old one in place.
void SetName(Game& game, const std::string& name) {
    if (name.empty() || name.size() > kLongestName) Refuse("That name is too short or too long.");
    if (game.tables->Find("select * from Rival where Name = ?", name)) Refuse("That name is taken.");
    game.player.name = name;
}

std::string ChooseFirstName(Game& game, int sex, const std::string& name) {
    // An empty name marks a lord who has not been named yet. As `SetName` accepts no empty name,
    // this works only once.
    if (!game.player.name.empty()) Refuse("You have a name already.");
    SetName(game, name);
    game.player.sex = sex;
    // Stores the starting portrait and returns it in one step.
    return game.player.head = sex == kMale ? "male001" : "female001";
}

void Rename(Game& game, const std::string& name) {
    // Keeps the player from paying for a name that he already has.
    if (name == game.player.name) Refuse("That is your name already.");
    SetName(game, name);
    Pay(game, kIngots, kRenamePrice);
}

void PaySalary(Game& game) {
    // Sets the mark and reads its old value at once, so a second call on the same day is refused.
    // The mark is cleared along with the rest of `today`.
    if (std::exchange(game.player.today.isSalaryPaid, true)) Refuse("You have been paid today.");
    const Row& rank = game.tables->One("select * from MonthBattleLevelConfig where Lv = ?", game.player.rank);
    // The numbers pair each item with its own amount, so they must match within a line.
    const Loot salary = {{rank.Text("ItemID", 1), rank.Int("Salary", 1)},
                         {rank.Text("ItemID", 2), rank.Int("Salary", 2)}};
    Grant(game, Existing(game, salary, "The salary"));
}

void SetHead(Game& game, const std::string& image) {
    // Portraits with `BornGet` of 1 are open to everybody; the others have to be among those
    // earned.
    const bool isFree = game.tables->Find("select * from head_img where Headicon = ? and BornGet = '1'", image);
    if (!isFree && std::ranges::count(EarnedHeads(game), image) == 0) Refuse("You have not earned that portrait.");
    game.player.head = image;
}

/// The empty name takes the frame off.
void SetFrame(Game& game, const std::string& image) {
    if (!image.empty() && std::ranges::count(EarnedFrames(game), image) == 0) Refuse("You have not earned that frame.");
    game.player.frame = image;
}

bool ReadNotice(Game& game, int id) {
    // An unknown notice is answered with false rather than refused, and is not stored.
    if (!game.tables->Find("select * from Notice where ID = ?", id)) return false;
    game.player.readNotices.insert(id);
    return true;
}

class RoleI final : public Servant<wire::Role> {
public:
    using Servant::Servant;

    std::string setRoleCallback(std::shared_ptr<wire::RoleCallbackPrx> callback, Call) override {
        // Replaces the proxy of an earlier login, so later pushes go to the newest client.
        world_.roleCallback = std::move(callback);
        return world_.tokens.Issue();
    }

    wire::StringSeq getServerOpenTime(Call) override {
        // It may seem to lie ahead once the clock has been set back.
        const DateTime openedAt = std::min(DateTime::FromUnixSeconds(world_.Current().player.openedAt), Clock::Now());
        // The opening time, then the server's present time, unless `setLoginTexts` has put another
        // text in its place.
        return {openedAt.ToString(), world_.falseTime.empty() ? Clock::Now().ToString() : world_.falseTime};
    }

    wire::RoleViewSeq getRoleViewList(Call) override {
        // Comes before `LogIn`, so a hidden role is not logged in at all.
        if (world_.isRoleHidden) return {};
        wire::RoleView role = world_.LogIn();
        if (!world_.falseExtend.empty()) role.extend = world_.falseExtend;
        return {role};
    }

    wire::SceneDuelViewSeq openCeremony(int, Call) override {
        // Runs before the empty answer is returned, so its pushes are sent while the client still
        // waits for this call. It is called without a check and must hold a function.
        world_.duringLogin();
        return {};
    }

    std::string setSexAndName(int sex, std::string name, std::string, Call) override {
        return world_.Change(ChooseFirstName, sex, name);
    }

    // In turn rather than by chance, so that a run repeats itself.
    wire::Property randomName(int sex, Call) override {
        const auto& names = sex == kMale ? kMaleNames : kFemaleNames;
        // One counter serves both lists. If it stands at 5, the index is 5 % 4 = 1, which gives
        // "Zhongmou" or "Wenji". A name is not checked here against those of the rivals; `SetName`
        // does that once it is chosen.
        return {names[namesProposed_++ % names.size()], kRenamePrice};
    }

    void rename(std::string name, Call) override { world_.Change(Rename, name); }
    void levelUp(Call) override { world_.Change(RaiseLordLevel); }
    void salary(Call) override { world_.Change(PaySalary); }
    void setHeadImage(std::string image, Call) override { world_.Change(SetHead, image); }
    void setHeadBorder(std::string image, Call) override { world_.Change(SetFrame, image); }
    wire::ActivityAnnounceViewSeq getActivityAnnounce(Call) override { return RoleViewOf(world_.Current()).activities; }
    bool readActivityAnnounce(int id, Call) override { return world_.Change(ReadNotice, id); }

    void completeGuide(int index, Call) override {
        world_.Change([&](Game& game) { game.player.completedGuides.insert(index); });
    }

    wire::DuelSkillTemplateViewSeq getDuelStrategyConfig(Call) override {
        wire::DuelSkillTemplateViewSeq skills;
        // An id that the table lacks is left out without an error, and the query asks for no
        // particular order.
        for (const Row& row : world_.Current().tables->All("select * from SoloSkill where ID in (-1, -2, -3, 2)")) {
            skills.push_back(DuelSkillOf(row));
        }
        return skills;
    }

    wire::OtherRoleView getRoleHeros(std::string, Call) override {
        // Does not return, so no value is needed after it.
        Refuse("Other lords keep their heroes to themselves.");
    }

private:
    // Not saved with the player: a new servant starts again at the first name.
    size_t namesProposed_ = 0;
};

class EventsI final : public Servant<wire::Events> {
public:
    using Servant::Servant;

    wire::LevelWealView levelWealInfo(Call) override { return CatchUpBonus(world_.Current()); }
};

const Service<RoleI> kRole("");
const Service<EventsI> kEvents("activity");

}  // namespace

}  // namespace tarvex::server
