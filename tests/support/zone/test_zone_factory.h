#pragma once

#include "zone/model/plugin/simple_plugin.h"

namespace tarvex::test {

/// The default factory, with properties that have type ids and one number each, so that templates and scenes can be
/// written in binary. The ids lie from 0x7E0000 up and the class names start with "Test.".
class TestZoneFactory : public zone::SimpleInstanceZoneFactory {
public:
    /// Installs one whose rules are `formula`, or the defaults.
    static void Install(Ref<zone::IFormula> formula = MakeRef<zone::SimpleFormula>());

    explicit TestZoneFactory(Ref<zone::IFormula> formula);

    Ref<zone::IFormula> Formula() override { return formula_; }
    Ref<zone::IUnitProperties> CreateUnitProperties() override;
    Ref<zone::IAttackProperties> CreateAttackProperties() override;
    Ref<zone::IBuffProperties> CreateBuffProperties() override;
    Ref<zone::IItemProperties> CreateItemProperties() override;
    Ref<zone::ISkillProperties> CreateSkillProperties() override;
    Ref<zone::ISpellProperties> CreateSpellProperties() override;
    Ref<zone::IUnitTriggerProperties> CreateTriggerProperties() override;
    Ref<zone::ISceneProperties> CreateSceneProperties() override;

private:
    Ref<zone::IFormula> formula_;
};

}  // namespace tarvex::test
