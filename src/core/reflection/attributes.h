#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace tarvex {

class Type;

/// What editors show for a class or member.
struct DescAttribute {
    std::string Desc;
    std::string Category = {};
    bool Editable = true;
    std::optional<std::string> Tag = {};
    std::optional<std::string> Detail = {};
};

/// The classes allowed as elements of the marked list or array.
class ListAttribute {
public:
    explicit ListAttribute(std::vector<const Type*> allowed) : allowed_(std::move(allowed)) {}

    /// The allowed classes without repeats, each abstract one replaced by its concrete subclasses. Worked out when
    /// asked, because subclasses may be described after the marked field.
    std::vector<const Type*> ElementTypes() const;

private:
    std::vector<const Type*> allowed_;
};

/// Names the field that is the primary key of a table class.
struct TableClassAttribute {
    std::string PrimaryKey;
};

/// The id under which a class travels in binary streams. Zero leaves the choice to the registry.
struct MessageType {
    int32_t MessageTypeID = 0;
};

}  // namespace tarvex
