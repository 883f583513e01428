#pragma once

#include <string>
#include <vector>

namespace tarvex {

class Member;
class Type;

/// A developer's report: where do the classes of one family hold members of certain types?
class CheckCodeStruct {
public:
    struct CodeStructNode {
        const Type* OwnerType;
        const tarvex::Member* Member;

        const Type& MemberType() const;
    };

    /// Searches every described class that is a `baseType`, in order of full name, fields before properties.
    CheckCodeStruct(const Type& baseType, std::vector<const Type*> declears);

    const Type& BaseType() const { return *baseType_; }
    const std::vector<const Type*>& DeclaredTypes() const { return declaredTypes_; }
    const std::vector<CodeStructNode>& StructNodes() const { return nodes_; }

    bool IsDeclaredType(const Type& type) const;
    std::string GenInfo() const;

private:
    const Type* baseType_;
    std::vector<const Type*> declaredTypes_;
    std::vector<CodeStructNode> nodes_;
};

}  // namespace tarvex
