#pragma once

#include "zone/model/plugin/formula.h"
#include "zone/model/plugin/instance_zone_factory.h"

namespace tarvex::zone {

/// Fills a rule-properties slot with nothing. `Self` is the class that derives from this.
template <class Self, class Slot>
class EmptyProperties : public Slot {
public:
    Ref<Slot> Clone() const override { return MakeRef<Self>(); }
    void WriteExternal(IOutputStream&) const override {}
    void ReadExternal(IInputStream&) override {}
};

/// The rules of no game: every hook keeps its default. Its properties classes have no type ids, so templates and
/// scenes that hold them can be read from the binary form but not written to it.
class SimpleFormula : public IFormula {
public:
    class SimpleUnitProperties : public EmptyProperties<SimpleUnitProperties, IUnitProperties> {
    public:
        void OnInit(InstanceUnit&) override {}
    };
    class SimpleAttackProperties : public EmptyProperties<SimpleAttackProperties, IAttackProperties> {};
    class SimpleBuffProperties : public EmptyProperties<SimpleBuffProperties, IBuffProperties> {};
    class SimpleItemProperties : public EmptyProperties<SimpleItemProperties, IItemProperties> {};
    class SimpleSkillProperties : public EmptyProperties<SimpleSkillProperties, ISkillProperties> {};
    class SimpleSpellProperties : public EmptyProperties<SimpleSpellProperties, ISpellProperties> {};
    class SimpleUnitTriggerProperties : public EmptyProperties<SimpleUnitTriggerProperties, IUnitTriggerProperties> {};
    class SimpleSceneProperties : public EmptyProperties<SimpleSceneProperties, ISceneProperties> {};
    class SimpleCFG : public ICommonConfig {};

    static void Describe();
};

/// The factory that is installed until a game installs its own.
class SimpleInstanceZoneFactory : public InstanceZoneFactory {
public:
    Ref<IFormula> Formula() override { return formula_; }

    Ref<IUnitProperties> CreateUnitProperties() override;
    Ref<IAttackProperties> CreateAttackProperties() override;
    Ref<IBuffProperties> CreateBuffProperties() override;
    Ref<IItemProperties> CreateItemProperties() override;
    Ref<ISkillProperties> CreateSkillProperties() override;
    Ref<ISpellProperties> CreateSpellProperties() override;
    Ref<IUnitTriggerProperties> CreateTriggerProperties() override;
    Ref<ISceneProperties> CreateSceneProperties() override;
    Ref<ICommonConfig> CreateCommonCFG() override;
    std::unique_ptr<IQuestAdapter> CreateQuestAdapter(InstanceZone& zone) override;

    static void Describe();

private:
    Ref<IFormula> formula_ = MakeRef<SimpleFormula>();
};

}  // namespace tarvex::zone
