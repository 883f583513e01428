#pragma once

// The kinds of trigger, condition, value and action that a designer picks from. Scene files name them, and nothing else
// does, so each is private to its source file: a struct with its fields and their defaults, and one `Kind` line.
//
//     struct KillUnit : AbstractAction {
//         Ref<UnitValue> Unit = NoUnit();
//         TARVEX_RULE_FIELDS(Unit)
//         void DoAction(Runtime& api) const override { if (auto* unit = api.Eval(Unit)) unit->kill(); }
//     };
//     Kind<KillUnit>("KillUnitAction", "杀死单位", "单位", "杀死({0})");
//
// The name in that line and the names of the fields, misspelt ones too, are the file format. Values may draw random
// numbers, so the order in which a kind evaluates them decides battles: never put two `Eval`s into one expression.

#include <string>
#include <string_view>

#include "core/reflection/describe_fields.h"
#include "zone/model/templates/marks.h"
#include "zone/triggers/event_trigger_adapter.h"

/// Lists the stored fields of a kind.
#define TARVEX_RULE_FIELDS(...)                      \
    template <class Self, class Base>                \
    static void Fields(Class<Self, Base>& kind) {    \
        TARVEX_WITH_FIELDS(kind, Self, __VA_ARGS__); \
    }

/// The same, with a mark on the last field. Tools follow the marks, for one to find all that a scene needs loaded. A
/// kind with marks elsewhere writes the function out.
#define TARVEX_RULE_FIELDS_MARKED(mark, ...)                    \
    template <class Self, class Base>                           \
    static void Fields(Class<Self, Base>& kind) {               \
        TARVEX_WITH_FIELDS(kind, Self, __VA_ARGS__).Mark(mark); \
    }

namespace tarvex::zone::rules {

using Context = IEditorValueAdapter;
using Runtime = EventTriggerAdapter;

inline std::string FullName(std::string_view name) {
    return std::string("VizireVA.Zone.ZoneEditor.EventTrigger.").append(name);
}

template <class Template>
marks::TemplateID IDOf() {
    return {TypeOf<Template>()};
}

template <class T>
using KindOf = Class<T, typename T::Family>;

/// Registers `T`. The editor offers it as `title` under `category`, and shows it as `pattern` (see `DisplayPattern`),
/// which a kind with a `ToString` of its own leaves out.
template <class T>
void Kind(std::string_view name, const char* title, const char* category, std::string_view pattern = {}) {
    KindOf<T> kind(FullName(name));
    kind.Desc(title, category).Mark(DisplayPattern{std::string(pattern)});
    if constexpr (requires { T::Fields(kind); }) T::Fields(kind);
}

// One for each file of this folder.
void DescribeTriggers();
void DescribeBooleanValues();
void DescribeIntegerValues();
void DescribeRealAndStringValues();
void DescribeObjectValues();
void DescribeVariables();
void DescribeFieldReaders();
void DescribeFlowActions();
void DescribeClientActions();
void DescribeManualActions();
void DescribeUnitActions();
void DescribeSceneActions();

}  // namespace tarvex::zone::rules
