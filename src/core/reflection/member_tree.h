#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/reflection/attributes.h"
#include "core/reflection/member.h"
#include "core/util/hash_map.h"

namespace tarvex {

/// A named node of a member tree, which owns its children. Names are unique under one parent.
class UmlNode {
public:
    explicit UmlNode(std::string name) : name_(std::move(name)) {}
    UmlNode(const UmlNode&) = delete;
    UmlNode& operator=(const UmlNode&) = delete;
    virtual ~UmlNode() { ClearChilds(); }

    const std::string& Name() const { return name_; }
    UmlNode* ParentNode() const { return parent_; }
    const std::vector<Ref<UmlNode>>& ChildNodes() const { return childNodes_; }
    Ref<UmlNode> GetChild(const std::string& key) const { return childNodesMap_.Get(key); }

    /// Throws for a child that has a parent and for a repeated name.
    void AppendChild(const Ref<UmlNode>& child);
    void ClearChilds();

    /// Free for users of the tree.
    HashMap<std::string, Value> Attributes;

private:
    std::string name_;
    UmlNode* parent_ = nullptr;
    std::vector<Ref<UmlNode>> childNodes_;
    HashMap<std::string, Ref<UmlNode>> childNodesMap_;
};

/// Stands for one value of an object graph, knows where it sits in its owner, and can write a new value there.
class UmlValueNode : public UmlNode {
public:
    UmlValueNode(std::string name, const Type& type, Value owner)
        : UmlNode(std::move(name)), valueType_(&type), ownerObject_(std::move(owner)) {}

    const Type& ValueType() const { return *valueType_; }
    const Value& GetValue() const { return value_; }
    const Value& OwnerObject() const { return ownerObject_; }
    /// The position in a list or array, or the key in a map; null for a field.
    const Value& OwnerIndexer() const { return ownerIndexer_; }
    /// Null unless the value sits in a field.
    const Member* OwnerField() const { return ownerField_; }
    const DescAttribute* FieldDesc() const { return ownerField_ ? ownerField_->FindMark<DescAttribute>() : nullptr; }

    bool IsLeaf() const;
    bool IsRoot() const { return ownerObject_.IsNull(); }
    UmlValueNode* ParentValueNode() const { return dynamic_cast<UmlValueNode*>(ParentNode()); }

    /// Makes the node stand for another value, without writing it anywhere.
    void BindValue(Value value, Value key);
    /// Writes the value into the owner. Does nothing for the root.
    void SetValue(const Value& value);
    void SetFieldValue(const UmlValueNode& child, const Value& value);

protected:
    /// Called only while there is a value.
    virtual void GenChilds() = 0;
    /// Stores the child's new value and gives it back as it now lies in the owner.
    virtual Value Write(const UmlValueNode& child, const Value& value) = 0;

    void AddChild(std::string name, const Type& type, Value value, const Member* field, Value key);

private:
    const Type* valueType_;
    Value ownerObject_;
    Value ownerIndexer_;
    const Member* ownerField_ = nullptr;
    Value value_;
    int depth_ = 0;
};

/// A number, enumeration member or text.
class UmlLeafValueNode : public UmlValueNode {
public:
    using UmlValueNode::UmlValueNode;

protected:
    void GenChilds() override {}
    Value Write(const UmlValueNode& child, const Value&) override { return child.GetValue(); }
};

/// An object, with a child for each field that can be written.
class UmlFieldsValueNode : public UmlValueNode {
public:
    using UmlValueNode::UmlValueNode;

protected:
    void GenChilds() override;
    Value Write(const UmlValueNode& child, const Value& value) override;
};

/// A list, with a child for each item that is present, named by its position.
class UmlListNode : public UmlValueNode {
public:
    using UmlValueNode::UmlValueNode;

    const Type& ElementType() const { return ValueType().ElementType(); }
    const ListAttribute* ListDesc() const { return OwnerField() ? OwnerField()->FindMark<ListAttribute>() : nullptr; }

protected:
    void GenChilds() override;
    Value Write(const UmlValueNode& child, const Value& value) override;
};

/// An array, whose positions count row by row.
class UmlArrayNode : public UmlListNode {
public:
    using UmlListNode::UmlListNode;

    int Rank() const { return ValueType().Rank(); }
};

/// A map, with a child for each value that is present, named by its key's text.
class UmlMapNode : public UmlValueNode {
public:
    using UmlValueNode::UmlValueNode;

    const Type& GenericKeyType() const { return ValueType().KeyType(); }
    const Type& GenericValueType() const { return ValueType().ElementType(); }

protected:
    void GenChilds() override;
    Value Write(const UmlValueNode& child, const Value& value) override;
};

/// The top of a member tree: a view of an object graph in which every value has a path of names. The nodes refer to
/// the values where they lie, so while the tree is in use change the graph only through it.
class UmlDocument : public UmlNode {
public:
    explicit UmlDocument(const Value& data);

    /// The kind of node that suits the type, still without a value.
    static Ref<UmlValueNode> CreateValueNode(std::string name, const Type& type, Value owner);

    const Value& Data() const { return documentElement_->GetValue(); }
    /// The only child, named "Document", which stands for the root object.
    const Ref<UmlValueNode>& DocumentElement() const { return documentElement_; }
    const TableClassAttribute* DataTypeDesc() const { return Data().GetType().FindMark<TableClassAttribute>(); }

private:
    Ref<UmlValueNode> documentElement_;
};

class UmlUtils {
public:
    /// Every node under the document, each before its children.
    static std::vector<Ref<UmlNode>> ListElements(const UmlDocument& root);
    static void ListElements(const Ref<UmlNode>& element, std::vector<Ref<UmlNode>>& nodes);

    /// Whether the lists hold the same kinds of node, with the same names, at equal places in their owners.
    static bool StructEquals(const std::vector<Ref<UmlNode>>& r0, const std::vector<Ref<UmlNode>>& r1);

    /// Makes two objects of one class alike in structure: each gets clones of the objects and trailing items that only
    /// the other has. Maps and plain values stay as they are. Tells whether anything changed.
    static bool StructEquationBalancer(const Value& src, const Value& dst);
};

}  // namespace tarvex
