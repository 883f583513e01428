/*
 * Mirrors a value as a tree of nodes for its writable fields, list items and map entries, and
 * carries edits back into it. `BindValue` sets a node's value and calls `GenChilds`, whose
 * `AddChild` binds the children in turn. An edit goes the other way: `SetValue` asks the parent
 * node, whose `Write` stores into the real object, and the child is then bound anew to what was
 * read back.
 */
#include "core/reflection/member_tree.h"

#include <algorithm>

#include "core/reflection/containers.h"
#include "core/reflection/property_util.h"

namespace tarvex {

namespace {

bool IsLeafType(const Type& type) {
    const TypeKind kind = type.Kind();
    return type.IsPrimitive() || kind == TypeKind::Enumeration || kind == TypeKind::Text || kind == TypeKind::Any;
}

// Compares positions, not values. After the `typeid` check one null test serves for both casts.
bool IsSamePlace(const UmlNode& a, const UmlNode& b) {
    if (typeid(a) != typeid(b) || a.Name() != b.Name()) return false;
    const auto* first = dynamic_cast<const UmlValueNode*>(&a);
    const auto* second = dynamic_cast<const UmlValueNode*>(&b);
    return !first || (first->OwnerField() == second->OwnerField() && first->OwnerIndexer() == second->OwnerIndexer());
}

}  // namespace

void UmlNode::AppendChild(const Ref<UmlNode>& child) {
    // Checked before anything changes, so a refused child leaves both parents as they were.
    if (child->parent_) {
        throw InvalidOperationException("Child already have a parent : child=" + child->name_ +
                                        " parent=" + child->parent_->name_);
    }
    childNodesMap_.Add(child->name_, child);
    childNodes_.push_back(child);
    child->parent_ = this;
}

void UmlNode::ClearChilds() {
    // A child may be held elsewhere and live on; without this its parent link would be stale, and
    // `AppendChild` would refuse it.
    for (const auto& child : childNodes_) child->parent_ = nullptr;
    childNodes_.clear();
    childNodesMap_.Clear();
}

bool UmlValueNode::IsLeaf() const {
    return IsLeafType(*valueType_);
}

void UmlValueNode::BindValue(Value value, Value key) {
    ownerIndexer_ = std::move(key);
    value_ = std::move(value);
    // The old children go before new ones are made, and `value_` is already set because
    // `GenChilds` reads it.
    ClearChilds();
    if (!value_.IsNull()) GenChilds();
}

void UmlValueNode::SetValue(const Value& value) {
    if (UmlValueNode* parent = ParentValueNode()) parent->SetFieldValue(*this, value);
}

void UmlValueNode::SetFieldValue(const UmlValueNode& child, const Value& value) {
    // `child` may belong to another tree: the node of that name here is the one written and
    // rebound.
    if (const auto own = As<UmlValueNode>(GetChild(child.Name())))
        own->BindValue(Write(*own, value), own->ownerIndexer_);
}

void UmlValueNode::AddChild(std::string name, const Type& type, Value value, const Member* field, Value key) {
    CheckGraphDepth(depth_);
    const auto child = UmlDocument::CreateValueNode(std::move(name), type, value_);
    // Set before `BindValue`, which builds the grandchildren at once; the check in their
    // `AddChild` reads this depth.
    child->depth_ = depth_ + 1;
    child->ownerField_ = field;
    child->BindValue(std::move(value), std::move(key));
    AppendChild(child);
}

void UmlFieldsValueNode::GenChilds() {
    for (const Member* field : GetValue().GetType().Fields()) {
        if (!field->CanWrite()) continue;
        const Value value = field->View(GetValue());
        // A null field still gets a node, under its declared type and without children, so it can
        // be written to later.
        AddChild(field->Name(), value.IsNull() ? *field->ValueType() : value.GetType(), value, field, {});
    }
}

Value UmlFieldsValueNode::Write(const UmlValueNode& child, const Value& value) {
    child.OwnerField()->Set(GetValue(), value);
    return child.OwnerField()->View(GetValue());
}

void UmlListNode::GenChilds() {
    const SequenceView items(GetValue());
    for (size_t i = 0; i < items.Count(); ++i) {
        const Value item = items.ViewAt(i);
        // Skipped nulls still count in the index: [a, null, c] gives the nodes "0" and "2", so
        // `Write` reaches the right item.
        if (!item.IsNull()) AddChild(std::to_string(i), item.GetType(), item, nullptr, static_cast<int>(i));
    }
}

Value UmlListNode::Write(const UmlValueNode& child, const Value& value) {
    const SequenceView items(GetValue());
    const auto position = child.OwnerIndexer().As<size_t>();
    items.Set(position, value);
    return items.ViewAt(position);
}

void UmlMapNode::GenChilds() {
    const MapView map(GetValue());
    for (const Value& key : map.Keys()) {
        const Value item = map.ViewAt(key);
        // The name is just the key's text; the key itself goes along for `Write`, which looks the
        // entry up by it.
        if (!item.IsNull()) AddChild(key.ToString(), item.GetType(), item, nullptr, key);
    }
}

Value UmlMapNode::Write(const UmlValueNode& child, const Value& value) {
    const MapView map(GetValue());
    map.Set(child.OwnerIndexer(), value);
    return map.ViewAt(child.OwnerIndexer());
}

UmlDocument::UmlDocument(const Value& data)
    : UmlNode(data.GetType().Name()), documentElement_(CreateValueNode("Document", data.GetType(), {})) {
    documentElement_->BindValue(data, {});
    AppendChild(documentElement_);
}

Ref<UmlValueNode> UmlDocument::CreateValueNode(std::string name, const Type& type, Value owner) {
    if (type.Kind() == TypeKind::Array) return MakeRef<UmlArrayNode>(std::move(name), type, std::move(owner));
    if (IsLeafType(type)) return MakeRef<UmlLeafValueNode>(std::move(name), type, std::move(owner));
    if (type.Kind() == TypeKind::Map) return MakeRef<UmlMapNode>(std::move(name), type, std::move(owner));
    if (type.Kind() == TypeKind::List) return MakeRef<UmlListNode>(std::move(name), type, std::move(owner));
    return MakeRef<UmlFieldsValueNode>(std::move(name), type, std::move(owner));
}

std::vector<Ref<UmlNode>> UmlUtils::ListElements(const UmlDocument& root) {
    std::vector<Ref<UmlNode>> nodes;
    ListElements(root.DocumentElement(), nodes);
    return nodes;
}

void UmlUtils::ListElements(const Ref<UmlNode>& element, std::vector<Ref<UmlNode>>& nodes) {
    nodes.push_back(element);
    // Parents come before their children, so `StructEquals` can compare two such lists item by
    // item.
    for (const auto& child : element->ChildNodes()) ListElements(child, nodes);
}

bool UmlUtils::StructEquals(const std::vector<Ref<UmlNode>>& r0, const std::vector<Ref<UmlNode>>& r1) {
    return std::ranges::equal(r0, r1, [](const auto& a, const auto& b) { return IsSamePlace(*a, *b); });
}

}  // namespace tarvex
