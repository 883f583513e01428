#include "core/reflection/containers.h"
#include "core/reflection/member_tree.h"
#include "core/reflection/property_util.h"
#include "core/text/xml_util.h"

namespace tarvex {

namespace {

bool BalanceObjects(const Value& src, const Value& dst, int depth);

// The XML form names no type for a list or map, so it cannot clone one on its own.
Value Clone(const Value& value) {
    const bool isObject = !value.IsNull() && value.GetType().Kind() == TypeKind::Class;
    return isObject ? XmlUtil::CloneObject(value) : DeepCopy(value);
}

/// Gives the shorter sequence the shape of the longer one, and clones of the items that it lacks.
void Extend(const Member& field, const Value& shortOwner, const Value& longer) {
    const SequenceView own(field.View(shortOwner));
    const Value extended = DeepCopy(longer);
    const SequenceView items(extended);
    for (size_t i = 0; i < items.Count(); ++i) items.Set(i, i < own.Count() ? own.ViewAt(i) : Clone(items.ViewAt(i)));
    field.Set(shortOwner, extended);
}

bool BalanceSequences(const Member& field, const Value& src, const Value& dst, int depth) {
    const size_t srcCount = SequenceView(field.View(src)).Count();
    const size_t dstCount = SequenceView(field.View(dst)).Count();
    if (srcCount < dstCount) Extend(field, src, field.View(dst));
    if (dstCount < srcCount) Extend(field, dst, field.View(src));

    bool changed = srcCount != dstCount;
    const SequenceView first(field.View(src));
    const SequenceView second(field.View(dst));
    for (size_t i = 0; i < first.Count(); ++i) changed |= BalanceObjects(first.ViewAt(i), second.ViewAt(i), depth + 1);
    return changed;
}

bool BalanceField(const Member& field, const Value& src, const Value& dst, int depth) {
    const Type& type = *field.ValueType();
    const bool hasStructure = type.Kind() == TypeKind::Class || type.Kind() == TypeKind::Map || type.IsSequence();
    if (!hasStructure || !field.CanWrite() || field.GetDeclared()->holding == Holding::Pointer) return false;

    const Value first = field.View(src);
    const Value second = field.View(dst);
    if (first.IsNull() && second.IsNull()) return false;
    if (first.IsNull() || second.IsNull()) {
        field.Set(first.IsNull() ? src : dst, Clone(first.IsNull() ? second : first));
        return true;
    }
    return type.IsSequence() ? BalanceSequences(field, src, dst, depth) : BalanceObjects(first, second, depth + 1);
}

bool BalanceObjects(const Value& src, const Value& dst, int depth) {
    if (src == dst || &src.GetType() != &dst.GetType()) return false;
    CheckGraphDepth(depth);
    bool changed = false;
    for (const Member* field : src.GetType().Fields()) changed |= BalanceField(*field, src, dst, depth);
    return changed;
}

}  // namespace

bool UmlUtils::StructEquationBalancer(const Value& src, const Value& dst) {
    return BalanceObjects(src, dst, 0);
}

}  // namespace tarvex
