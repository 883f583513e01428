#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "core/reflection/convert.h"

namespace tarvex {

/// Turns values of a type known only at run time into the text of XML elements, CSV cells, key=value tables and layout
/// attributes, and back. Where the type is known when compiling, number_text.h is the direct way.
/// Register adapters at start-up; after that any thread may convert.
class Parser {
public:
    /// The text form of one exact type. What it does not handle gets the built-in treatment.
    class ParserAdapter {
    public:
        explicit ParserAdapter(const Type& type) : type_(type) {}
        virtual ~ParserAdapter() = default;

        const Type& ParserType() const { return type_; }
        /// Null for "not handled".
        virtual Value StringToObject(std::string_view text) const = 0;
        /// None for "not handled".
        virtual std::optional<std::string> ObjectToString(const Value& obj) const = 0;

    private:
        const Type& type_;
    };

    /// A list as "1,2,3"; an empty piece is a default element. One for 32-bit integers is registered from the start.
    class ListParser : public ParserAdapter {
    public:
        using ParserAdapter::ParserAdapter;

        Value StringToObject(std::string_view text) const override;
        std::optional<std::string> ObjectToString(const Value& obj) const override;
    };

    /// Replaces an earlier adapter of the same type.
    static void RegistParser(Ref<ParserAdapter> parser);
    /// A format of `NumberText`; at first "F", two decimals.
    static void SetFloatFormat(std::string format);

    /// Reads numbers, flags, texts, enumerations (names in any case, joined by commas, or a number) and arrays ("1,2"
    /// and "{1,2},{3,4}"). Reals pass through single precision. Null for an empty text, an unknown enumeration name and
    /// any other type; a bad number or flag throws `FormatException`.
    static Value StringToObject(std::string_view text, const Type& type);
    /// The same as a `T`, with a default one in place of null.
    template <class T>
    static T StringToObject(std::string_view text) {
        const Value value = StringToObject(text, TypeOf<T>());
        return value.IsNull() ? T() : value.As<T>();
    }

    /// Stores a parsed value in a field. Null clears the field, to zero where it cannot hold null.
    static void StoreParsed(const Member& field, const Value& owner, const Value& parsed);

    /// Empty for null and for an enumeration value without a name.
    static std::string ObjectToString(const Value& obj);
};

}  // namespace tarvex
