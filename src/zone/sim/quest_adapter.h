#pragma once

#include <cstdint>
#include <string>

#include "core/reflection/value.h"
#include "core/util/hash_map.h"

namespace tarvex::zone {

class InstancePlayer;
class InstanceZone;

enum class QuestState : std::uint8_t { Uncharted, Accepted, Commited };

/// A player's record of one quest.
struct QuestData {
    explicit QuestData(std::string id = {}) : QuestID(std::move(id)) {}

    std::string QuestID;
    QuestState State = QuestState::Uncharted;
    HashMap<std::string, std::string> Attributes;
};

/// The bridge between a zone, which owns it, and a quest system outside. The zone asks through the `Do` operations;
/// the system answers, later and from any thread, through the `On` operations.
class IQuestAdapter {
public:
    explicit IQuestAdapter(InstanceZone& zone) : zone_(zone) {}
    virtual ~IQuestAdapter() = default;

    InstanceZone& Zone() const { return zone_; }

    virtual void InitPlayerQuestStatus(InstancePlayer& /*player*/, const Value& /*data*/) {}

    virtual void OnQuestAcceptedHandler(const std::string& playerUUID, const std::string& quest);
    virtual void OnQuestCommittedHandler(const std::string& playerUUID, const std::string& quest);
    virtual void OnQuestDroppedHandler(const std::string& playerUUID, const std::string& quest);
    virtual void OnQuestStatusChangedHandler(const std::string& playerUUID, const std::string& quest,
                                             const std::string& key, const std::string& value);

    virtual void DoAcceptQuest(const std::string& playerUUID, const std::string& quest, const std::string& args) = 0;
    virtual void DoCommitQuest(const std::string& playerUUID, const std::string& quest, const std::string& args) = 0;
    virtual void DoDropQuest(const std::string& playerUUID, const std::string& quest, const std::string& args) = 0;
    virtual void DoUpdateQuestStatus(const std::string& playerUUID, const std::string& quest, const std::string& key,
                                     const std::string& value) = 0;

private:
    InstanceZone& zone_;
};

/// For a game without quests: no request is ever answered.
class SimpleQuestAdapter : public IQuestAdapter {
public:
    using IQuestAdapter::IQuestAdapter;

    void DoAcceptQuest(const std::string&, const std::string&, const std::string&) override {}
    void DoCommitQuest(const std::string&, const std::string&, const std::string&) override {}
    void DoDropQuest(const std::string&, const std::string&, const std::string&) override {}
    void DoUpdateQuestStatus(const std::string&, const std::string&, const std::string&, const std::string&) override {}
};

}  // namespace tarvex::zone
