#include "server/game/service.h"

namespace tarvex::server {

namespace {

constexpr int kMale = 1;
constexpr size_t kLongestName = 24;  // In bytes.
constexpr int kRenamePrice = 50;
constexpr int kSalary = 1000;
constexpr std::array kMaleNames = {"Liu Xuande", "Sun Zhongmou", "Ma Mengqi", "Lu Boyan"};
constexpr std::array kFemaleNames = {"Sun Shangxiang", "Cai Wenji", "Huang Yueying", "Da Qiao"};

void CheckName(const std::string& name) {
    if (name.empty() || name.size() > kLongestName) throw wire::NoteException("That name is too short or too long.");
    if (name == "Cao Cao") throw wire::NoteException("That name is taken.");
}

class RoleI final : public wire::Role {
public:
    explicit RoleI(World& world) : world_(world), player_(world.player) {}

    std::string setRoleCallback(std::shared_ptr<wire::RoleCallbackPrx> callback, const Ice::Current&) override {
        world_.roleCallback = std::move(callback);
        return world_.tokens.Issue();
    }

    wire::StringSeq getServerOpenTime(const Ice::Current&) override {
        return {world_.openedAt.ToString(), world_.falseTime.empty() ? Clock::Now().ToString() : world_.falseTime};
    }

    wire::RoleViewSeq getRoleViewList(const Ice::Current&) override {
        if (world_.isRoleHidden) return {};
        return {player_};
    }

    wire::SceneDuelViewSeq openCeremony(int, const Ice::Current&) override { return {}; }

    std::string setSexAndName(int sex, std::string name, std::string, const Ice::Current&) override {
        if (!player_.name.empty()) throw wire::NoteException("You have a name already.");
        CheckName(name);
        player_.name = std::move(name);
        player_.sex = sex;
        player_.headImg = sex == kMale ? "male001" : "female001";
        return player_.headImg;
    }

    void rename(std::string name, const Ice::Current&) override {
        CheckName(name);
        world_.ChargeIngots(kRenamePrice);
        player_.name = std::move(name);
    }

    // In turn rather than by chance, so that a run repeats itself.
    wire::Property randomName(int sex, const Ice::Current&) override {
        const auto& names = sex == kMale ? kMaleNames : kFemaleNames;
        return {names[namesProposed_++ % names.size()], kRenamePrice};
    }

    void levelUp(const Ice::Current&) override {
        if (player_.exp < player_.levelupExp) throw wire::NoteException("You need more experience.");
        world_.PushProperty("exp", player_.exp -= player_.levelupExp);
        world_.PushProperty("role_lv", ++player_.level);
        player_.levelupExp = ExpToLevelUp(player_.level);
    }

    void salary(const Ice::Current&) override {
        if (player_.remainSalaryTimes == 0) throw wire::NoteException("You have been paid today.");
        --player_.remainSalaryTimes;
        world_.PushProperty("gold", static_cast<int>(player_.jinbi += kSalary));
    }

    // The head is "image" or "image~frame".
    void setHeadImage(std::string image, const Ice::Current&) override {
        player_.headImg.replace(0, player_.headImg.find('~'), image);
    }

    void setHeadBorder(std::string image, const Ice::Current&) override {
        player_.headImg = player_.headImg.substr(0, player_.headImg.find('~')) + "~" + image;
    }

    wire::ActivityAnnounceViewSeq getActivityAnnounce(const Ice::Current&) override { return player_.activities; }

    bool readActivityAnnounce(int id, const Ice::Current&) override {
        const auto notice = std::ranges::find(player_.activities, id, &wire::ActivityAnnounceView::id);
        if (notice == player_.activities.end()) return false;
        notice->read = true;
        return true;
    }

    void completeGuide(int index, const Ice::Current&) override {
        if (std::ranges::count(player_.completedGuides, index) == 0) player_.completedGuides.push_back(index);
    }

    wire::DuelSkillTemplateViewSeq getDuelStrategyConfig(const Ice::Current&) override {
        return {{1, "self", "power", 20, 3, "Strikes harder for three rounds.", "fury"}};
    }

    wire::OtherRoleView getRoleHeros(std::string, const Ice::Current&) override {
        throw wire::NoteException("There is nobody else on this server.");
    }

private:
    World& world_;
    wire::RoleView& player_;
    size_t namesProposed_ = 0;
};

const Service<RoleI> kRole("");

}  // namespace

}  // namespace tarvex::server
