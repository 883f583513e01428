#pragma once

#include "game/battle/modes/signal_slot.h"
#include "game/battle/view/unit_mono.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "support/screen/screen_test.h"
#include "support/zone/zone_content.h"
#include "zone/client/mirror/zone_layer.h"
#include "zone/client/mirror/zone_unit.h"
#include "zone/model/messages/combat_events.h"
#include "zone/rules/records/battle_events.h"

namespace tarvex::battle {

/// A battle's picture without a battle: the test plays the zone. Fill `content` before the first unit enters.
/// Every unit is a white board, and every effect a skeleton whose clip lasts half a second.
class ViewTest : public test::ScreenTest, private zone::ILayerClient {
protected:
    using Entity = engine::Entity;

    static constexpr int kBoard = 1;
    static constexpr const char* kBoardModel = "/res/test/board.assetBundles";
    static constexpr const char* kSpark = "/res/test/spark.assetBundles";

    struct Shown {
        Ref<data::TarvexUnitDimic> record;
        engine::Handle<Entity> entity;

        std::string Clip() const;
    };

    ViewTest();

    zone::ZoneLayer& Layer();
    /// With 100 HP, facing right. Its model has not loaded yet.
    Shown Enter(int id, uint8_t force, float x = 15, int templateID = kBoard);
    /// The same, with model and name panel.
    Shown Place(int id, uint8_t force, float x = 15);
    void AwaitLoads() { RunFrames(10); }

    void Deliver(const Ref<IMessage>& message);
    void DeliverTo(int id, const Ref<zone::ObjectEvent>& event);
    void SetHP(int id, int hp);
    void Kill(int id, int attacker, int rebirthTimeMS = 0);
    /// Adds a big skill, whose one action lasts a second.
    zone::SkillTemplate& BigSkill(int skillID);
    void Launch(int id, int skillID);

    static Ref<zone::LaunchEffect> Effect(const std::string& resName, const std::string& bone = {});
    template <class T>
    std::vector<T*> All() {
        return loop.GetScene().GetAll<T>();
    }

    test::ZoneContent content;

private:
    void SendAction(const Ref<zone::Action>&) override {}
    void PutFigure(const std::string& resName, const std::string& name, const std::string& pieces);

    Ref<zone::ZoneLayer> layer_;
};

}  // namespace tarvex::battle
