#pragma once

#include "core/reflection/object.h"

namespace tarvex::zone {

class AttackProp;
class BuffTemplate;
class SkillTemplate;
class SpellTemplate;

/// One attack on its way to a target, and where it came from. At most one of the origins is set.
class AttackSource : public Object {
public:
    Ref<AttackProp> Attack;
    Ref<SkillTemplate> FromSkill;
    Ref<SpellTemplate> FromSpell;
    Ref<BuffTemplate> FromBuff;
};

}  // namespace tarvex::zone
