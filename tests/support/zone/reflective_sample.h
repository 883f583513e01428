#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "core/reflection/value.h"
#include "core/util/hash_map.h"

namespace tarvex::test {

/// Makes instances of described classes in which every field differs from its default, for round-trip tests. Numbers
/// and texts count up, so neighbours differ too; reals are quarters, which the XML form keeps exactly.
class SampleMaker {
public:
    /// Fields to leave at their defaults, as "DeclaringClass.field" with the short class name.
    std::set<std::string> skipped;
    /// Fields that get a set value, such as the masks that decide which other fields are stored.
    HashMap<std::string, Value> fixed;
    /// By short class name: run on each filled object, where fields have to agree with each other.
    HashMap<std::string, std::function<void(const Value&)>> menders;

    Value Make(const Type& type) { return NewObject(type, 0); }

private:
    Value NewObject(const Type& type, int depth);
    void FillFields(const Value& object, int depth);
    /// Null where nothing can be made.
    Value Different(const Type& type, const Value& current, int depth);
    Value NewSequence(const Type& type, int depth);
    Value NewMap(const Type& type, int depth);

    int counter_ = 0;
};

/// A line "Class.field = value" for everything under `data`, its serial numbers included.
std::vector<std::string> Flatten(const Value& data);

}  // namespace tarvex::test
