#include <gmock/gmock.h>

#include "core/reflection/fields_map.h"
#include "core/reflection/member_tree.h"
#include "core/reflection/property_util.h"
#include "core/reflection/reflection_util.h"
#include "support/army.h"

namespace tarvex::army {
namespace {

using testing::ElementsAre;

class PropertyModel : public testing::Test {
protected:
    PropertyModel() {
        Describe();
        hero->skills = {NewSkill(1), nullptr, NewSkill(3)};
        hero->slots.Put(7, NewSkill(70));
    }

    static Ref<UmlValueNode> NodeAt(const UmlDocument& tree, std::initializer_list<const char*> path) {
        Ref<UmlNode> node = tree.DocumentElement();
        for (const char* name : path) node = node->GetChild(name);
        return Cast<UmlValueNode>(node);
    }

    Ref<Hero> hero = MakeRef<Hero>("Guan", 3);
};

TEST_F(PropertyModel, ClassesInheritTheirDescriptionAndCategory) {
    EXPECT_EQ(TypeDescAttribute::GetDescText(TypeOf<Archer>()), "A hero");
    EXPECT_EQ(TypeDescAttribute::GetDescText(TypeOf<Unit>()), "");
    const Catgorys& categories = Catgorys::GetCatgory(TypeOf<Unit>());
    EXPECT_THAT(categories.CatgoryNames(), ElementsAre("People"));
    EXPECT_EQ(categories.GetTypeDescAttribute(TypeOf<Archer>())->DataType, &TypeOf<Archer>());
    EXPECT_EQ(categories.GetTypeDescAttribute(TypeOf<Skill>()), nullptr);

    EXPECT_THAT(PropertyUtil::GetListDesc(TypeOf<Hero>().GetMember("skills"))->ElementTypes(),
                ElementsAre(&TypeOf<Hero>(), &TypeOf<Archer>(), &TypeOf<Skill>()));
    EXPECT_EQ(PropertyUtil::ToTypeDefineString(TypeOf<HashMap<int, std::vector<Ref<Archer>>>>()),
              "HashMap<Int32, List<Archer>>");
}

TEST_F(PropertyModel, FieldMapsHoldTheMembersOfOneTypeAndSwallowFailures) {
    FieldManager manager;
    manager.AddFieldsMap({TypeOf<Hero>(), TypeOf<int>(), {&TypeOf<int16_t>()}});
    manager.AddFieldsMap({TypeOf<Hero>(), TypeOf<std::string>()});
    EXPECT_EQ(manager.GetFields(TypeOf<Archer>(), TypeOf<int>()), nullptr);

    const FieldsMap& integers = *manager.GetFields(TypeOf<Hero>(), TypeOf<int>());
    std::string listed;
    for (const auto& member : integers.ListFields()) listed += member.ToString();
    EXPECT_EQ(listed, "Count Hp MaxLevel Power() get_Hp() level star ");

    integers.SetValue(hero, "star", 4);
    integers.SetValue(hero, "Hp", -1);
    integers.SetValue(hero, "level", "high");
    EXPECT_EQ(integers.GetValue<int>(hero, "star"), 4);
    EXPECT_EQ(integers.GetValue<int>(hero, "get_Hp"), 0);
    EXPECT_EQ(integers.GetValue<int>(hero, "Power"), 30);
    EXPECT_EQ(integers.GetValue<int>(hero, "speed"), 0);
    EXPECT_EQ(integers.GetValue<int>(NewSkill(1), "level"), 0);

    const FieldsMap& texts = *manager.GetFields(TypeOf<Hero>(), TypeOf<std::string>());
    EXPECT_EQ(texts.GetValue<std::string>(hero, "ToString"), "Army.Hero");
    EXPECT_EQ(texts.GetFieldDesc("name")->ToString(), "name [What he is called]");
}

TEST_F(PropertyModel, WalksCollectInDeclarationOrder) {
    std::vector<FieldAttributeValue<int, SkillId>> ids;
    PropertyUtil::CollectFieldAttributeValues(hero, ids);
    ASSERT_EQ(ids.size(), 3u);
    EXPECT_EQ(ids[1].FieldValue, 3);
    EXPECT_EQ(ids[1].FieldOwner, Value(hero->skills[2]));

    std::vector<Ref<Skill>> skills;
    PropertyUtil::CollectFieldTypeValues(hero, skills);
    EXPECT_THAT(skills, ElementsAre(hero->skills[0], hero->skills[2], hero->slots.At(7)));

    hero->target = hero.get();
    EXPECT_THROW(PropertyUtil::CollectFieldTypeValues(hero, skills), InvalidOperationException);
}

TEST_F(PropertyModel, ADeepCopySharesNothingButPlainPointers) {
    hero->speed = 1.2345f;
    hero->position.y = 2;
    hero->grid = Array2D<int>(2, 3, 9);
    hero->target = hero.get();
    const Ref<Hero> copy = Cast<Hero>(DeepCopy(Ref<Unit>(hero)));
    hero->skills[2]->id = hero->slots.At(7)->id = 0;

    EXPECT_EQ(copy->speed, 1.2345f);
    EXPECT_EQ(copy->position.y, 2);
    EXPECT_EQ(copy->grid, hero->grid);
    EXPECT_EQ(copy->skills[1], nullptr);
    EXPECT_EQ(copy->skills[2]->id, 3);
    EXPECT_EQ(copy->slots.At(7)->id, 70);
    EXPECT_EQ(copy->drops, std::nullopt);
    EXPECT_EQ(copy->target, hero.get());
}

TEST_F(PropertyModel, AMemberTreeNamesEveryValueAndWritesBack) {
    const UmlDocument tree(hero);
    std::string names;
    for (const auto& node : UmlUtils::ListElements(tree)) names += node->Name() + " ";
    EXPECT_EQ(names,
              "Document name motto rank gold position x y skills 0 id name 2 id name drops slots 7 id name "
              "spares grid flags target star level speed ");

    NodeAt(tree, {"skills", "2", "name"})->SetValue("Slash");
    NodeAt(tree, {"position", "x"})->SetValue(4);
    NodeAt(tree, {"slots", "7"})->SetValue(NewSkill(71));
    EXPECT_EQ(hero->skills[2]->name, "Slash");
    EXPECT_EQ(hero->position.x, 4);
    EXPECT_EQ(hero->slots.At(7)->id, 71);
    EXPECT_EQ(NodeAt(tree, {"slots", "7", "id"})->GetValue(), Value(71));
    EXPECT_THROW(NodeAt(tree, {"level"})->SetValue("high"), InvalidCastException);
    EXPECT_THAT([&] { UmlNode("other").AppendChild(tree.DocumentElement()); },
                testing::ThrowsMessage<Exception>("Child already have a parent : child=Document parent=Hero"));
}

TEST_F(PropertyModel, BalancingGivesEachSideWhatOnlyTheOtherHas) {
    hero->skills = {NewSkill(1), NewSkill(2), NewSkill(3)};
    hero->slots.Clear();
    const auto other = MakeRef<Hero>("Fei", 9);
    other->skills = {NewSkill(10)};
    other->spares = {NewSkill(20)};
    other->drops = {{5}};
    const auto alike = [&] {
        return UmlUtils::StructEquals(UmlUtils::ListElements(UmlDocument(hero)),
                                      UmlUtils::ListElements(UmlDocument(other)));
    };
    EXPECT_FALSE(alike());

    EXPECT_TRUE(UmlUtils::StructEquationBalancer(hero, other));
    EXPECT_TRUE(alike());
    EXPECT_EQ(other->skills[0]->id, 10);
    EXPECT_EQ(other->skills[2]->id, 3);
    EXPECT_NE(other->skills[2], hero->skills[2]);
    EXPECT_EQ(hero->spares.at(0)->id, 20);
    EXPECT_EQ(other->name, "Fei");
    EXPECT_FALSE(UmlUtils::StructEquationBalancer(hero, other));
}

}  // namespace
}  // namespace tarvex::army
