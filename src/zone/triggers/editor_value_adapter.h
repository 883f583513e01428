#pragma once

#include "core/util/stack_room.h"
#include "zone/triggers/rule_values.h"

namespace tarvex::zone {

class EditorScene;
class TemplateManager;
class ZoneDecoration;
class ZoneRegion;
class ZoneWayPoint;

/// What a rule's values are worked out against: the scene, the cause of the last firing, the running loops and the
/// local variables. Zone thread only.
///
/// A firing overwrites just the fields that its cause has. Nothing is saved or restored around nested firings or loops,
/// and scene files rely on that.
class IEditorValueAdapter {
public:
    EditorScene& ZoneAPI() const { return scene_; }
    TemplateManager& Templates() const;

    // `TriggingFlag`, if it is of that class.
    ZoneRegion* TriggingRegion() const;
    ZoneWayPoint* TriggingPoint() const;
    ZoneDecoration* TriggingDecoration() const;

    /// Null for an unknown key.
    virtual Value GetLocalVar(const std::string& key) const = 0;
    template <class T>
    T GetLocalVarAs(const std::string& key) const {
        return AbstractValue<T>::FromVariable(GetLocalVar(key));
    }

    /// Evaluates a field of a rule object. An empty one counts as its family's default.
    template <class Kind, class T = typename Kind::Result>
    T Eval(const Ref<Kind>& value) {
        RequireStackRoom();  // A script can make a rule hold itself.
        if (value) return value->GetValue(*this);
        const auto fallback = AbstractValue<T>::MakeDefault();
        return fallback ? fallback->GetValue(*this) : T();
    }

    InstanceUnit* TriggingUnit = nullptr;
    InstanceFlag* TriggingFlag = nullptr;
    InstanceItem* TriggingItem = nullptr;
    Ref<ItemTemplate> TriggingItemTemplate;
    Ref<BuffTemplate> TriggingBuffTemplate;
    RuleText TriggingQuestID;
    InstanceUnit* IteratingUnit = nullptr;
    InstanceItem* IteratingItem = nullptr;
    int IteratingInt32 = 0;

protected:
    explicit IEditorValueAdapter(EditorScene& scene) : scene_(scene) {}
    ~IEditorValueAdapter() = default;

private:
    EditorScene& scene_;
};

/// The context outside any event, in which a scene works out the first values of its variables.
class BindEnvironmentVarAdapter final : public IEditorValueAdapter {
public:
    explicit BindEnvironmentVarAdapter(EditorScene& scene) : IEditorValueAdapter(scene) {}

    Value GetLocalVar(const std::string&) const override { return {}; }
};

}  // namespace tarvex::zone
