/*
 * Fills a table from "key = value" text and copies its entries into reflected fields. `ParseText`
 * joins continued lines and hands each to `ParseLine`, while `AddAll` takes ready pairs.
 * `LoadFieldsOf` matches entries to fields by name and leaves the conversion to `Parser`.
 */
#include "core/text/properties.h"

#include "core/io/resource.h"
#include "core/reflection/member.h"
#include "core/text/parser.h"
#include "core/text/strings.h"
#include "core/text/unicode.h"

namespace tarvex {

std::optional<Properties> Properties::LoadFromResource(const std::string& path, std::string_view separator) {
    const std::optional<std::string> text = Resource::LoadAllText(path);
    if (!text) return std::nullopt;
    Properties table;
    // `Trim` does not count the byte order mark as white space, so it would stay in the first key.
    table.ParseText(WithoutByteOrderMark(*text), separator);
    return table;
}

int Properties::ParseText(std::string_view text, std::string_view separator) {
    int stored = 0;
    std::string line;
    for (const std::string& piece : Split(text, '\n')) {
        // Trimming first keeps a CR or spaces from hiding the backslash, and removes the indent of
        // a continuation: "a = 1,\" and "  2" give "a = 1,2". A continued comment swallows the
        // next line.
        line += Trim(piece);
        if (line.ends_with('\\')) {
            line.pop_back();
        } else if (ParseLine(std::exchange(line, {}), separator)) {
            ++stored;
        }
    }
    return stored;
}

bool Properties::ParseLine(std::string_view line, std::string_view separator) {
    line = Trim(line);
    const std::size_t at = line.find(separator);
    if (line.starts_with('#') || at == std::string_view::npos) return false;
    // Only the first separator cuts, so "a = b=c" stores "b=c".
    Put(std::string(Trim(line.substr(0, at))), std::string(Trim(line.substr(at + separator.size()))));
    return true;
}

void Properties::AddAll(std::span<const std::pair<std::string, std::string>> config) {
    // Gathered first because `Put` replaces: a=1, b=2, a=3 must end as a = "1,3".
    HashMap<std::string, std::vector<std::string>> valuesByName;
    for (const auto& [name, value] : config) valuesByName[name].push_back(value);
    for (const auto& [name, values] : valuesByName) Put(name, Join(values, ","));
}

void Properties::LoadFields(const Value& cfg) const {
    LoadFieldsOf(cfg.GetType(), cfg);
}

void Properties::LoadStaticFields(const Type& type) const {
    LoadFieldsOf(type, {});
}

void Properties::LoadFieldsOf(const Type& type, const Value& owner) const {
    for (const Member* field : type.Members()) {
        const std::string* text = Find(field->Name());
        // Without an owner only static fields can be set. An entry with an empty text is not
        // skipped: it reads as null and clears the field.
        if (!text || !field->IsField() || (owner.IsNull() && !field->IsStatic())) continue;
        Parser::StoreParsed(*field, owner, Parser::StringToObject(*text, *field->ValueType()));
    }
}

Properties Properties::SubProperties(std::string_view prefix) const {
    Properties table;
    for (const auto& [key, value] : *this) {
        if (key.starts_with(prefix)) table.Put(key.substr(prefix.size()), value);
    }
    return table;
}

}  // namespace tarvex
