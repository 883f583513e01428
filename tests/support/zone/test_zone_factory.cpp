#include "support/zone/test_zone_factory.h"

#include "core/io/object_stream.h"
#include "core/reflection/describe.h"
#include "zone/model/template_manager.h"
#include "zone/register.h"

namespace tarvex::test {

using namespace zone;

namespace {

/// The slot with what it leaves to its class, apart from the fields.
template <class Slot>
struct Complete : Slot {};
template <>
struct Complete<IUnitProperties> : IUnitProperties {
    void OnInit(InstanceUnit&) override {}
};

// Shared by all the slots. A slot with further virtual functions to fill in gets a specialization
// of Complete, as the unit's does.
template <class Slot>
struct Properties : Complete<Slot> {
    int Number = 0;

    Ref<Slot> Clone() const override { return MakeRef<Properties>(*this); }
    // Has to match ReadExternal item for item, as the stream is read back in the order it was
    // written.
    void WriteExternal(IOutputStream& output) const override { output.Put(Number); }
    void ReadExternal(IInputStream& input) override { input.Get(Number); }
};

template <class... Slots>
void DescribeProperties() {
    // Ids are handed out in the order of the template arguments: the first gets 0x7E0000 and the
    // eighth 0x7E0007. The comma fold runs left to right, so the order is fixed.
    int id = 0x7E0000;
    (Class<Properties<Slots>, Slots>("Test." + TypeOf<Slots>().Name())
         .TypeId(id++)
         .Field("Number", &Properties<Slots>::Number),
     ...);
}

}  // namespace

void TestZoneFactory::Install(Ref<IFormula> formula) {
    TemplateManager::setFactory(MakeRef<TestZoneFactory>(std::move(formula)));
}

TestZoneFactory::TestZoneFactory(Ref<IFormula> formula) : formula_(std::move(formula)) {
    // Comes first because the descriptions below build on the slot interfaces and their registered
    // names.
    RegisterZoneTypes();
    DescribeProperties<IUnitProperties, IAttackProperties, IBuffProperties, IItemProperties, ISkillProperties,
                       ISpellProperties, IUnitTriggerProperties, ISceneProperties>();
}

Ref<IUnitProperties> TestZoneFactory::CreateUnitProperties() {
    return MakeRef<Properties<IUnitProperties>>();
}
Ref<IAttackProperties> TestZoneFactory::CreateAttackProperties() {
    return MakeRef<Properties<IAttackProperties>>();
}
Ref<IBuffProperties> TestZoneFactory::CreateBuffProperties() {
    return MakeRef<Properties<IBuffProperties>>();
}
Ref<IItemProperties> TestZoneFactory::CreateItemProperties() {
    return MakeRef<Properties<IItemProperties>>();
}
Ref<ISkillProperties> TestZoneFactory::CreateSkillProperties() {
    return MakeRef<Properties<ISkillProperties>>();
}
Ref<ISpellProperties> TestZoneFactory::CreateSpellProperties() {
    return MakeRef<Properties<ISpellProperties>>();
}
Ref<IUnitTriggerProperties> TestZoneFactory::CreateTriggerProperties() {
    return MakeRef<Properties<IUnitTriggerProperties>>();
}
Ref<ISceneProperties> TestZoneFactory::CreateSceneProperties() {
    return MakeRef<Properties<ISceneProperties>>();
}

}  // namespace tarvex::test
