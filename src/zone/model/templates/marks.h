#pragma once

#include <algorithm>
#include <vector>

namespace tarvex {
class Type;
}

// Marks for described fields. They say what a plain number or text refers to, so that code can walk any template or
// scene and find, say, every resource it needs:
//
//     .Field("SkillID", &T::SkillID).Mark(marks::TemplateID{TypeOf<SkillTemplate>()})

namespace tarvex::zone::marks {

/// The id of a template.
struct TemplateID {
    const Type& TemplateType;
};

/// A list of ids of templates.
struct TemplatesID {
    const Type& TemplateType;
};

/// A unit's level. In a scene, 0 stands for the scene's default level.
struct TemplateLevel {};

/// The name of a model, effect or sound.
struct ResourceID {};

/// A text that translators see.
struct LocalizationText {};

/// The name of an object placed in the same scene.
struct SceneObjectID {
    const Type& ObjectType;
};

struct SceneEventID {};
struct SceneScriptID {};
struct QuestID {};
struct ColorValue {};

/// The name of a variable of the scene.
struct SceneVarID {
    const Type& VarType;
};

/// The name of a variable of the enclosing scene event.
struct LocalVarID {
    const Type& VarType;
};

/// The name of a member of `ObjectType` that holds a `FieldType`.
struct ObjectMemberName {
    const Type& ObjectType;
    const Type& FieldType;
};

/// On the class of a unit trigger's condition: the events of the unit that make the trigger look at its conditions.
struct UnitTriggerEventType {
    enum Kind { AttackHandler, DamageHandler };

    std::vector<Kind> DelegateTypes;

    bool Has(Kind kind) const { return std::ranges::count(DelegateTypes, kind) > 0; }
};

}  // namespace tarvex::zone::marks
