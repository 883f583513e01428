/*
 * Converts between text and reflected values, picking the conversion at run time. Both directions
 * first ask an adapter registered for the exact type, and go by the type's kind when there is none
 * or it declines. Arrays recurse: each piece or element goes back through the public conversion,
 * so adapters and the real format apply inside them too. Adapters and format sit in one settings
 * object without a lock, so changes to it must be over before several threads convert.
 */
#include "core/text/parser.h"

#include "core/reflection/containers.h"
#include "core/reflection/member.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/text/unicode.h"
#include "core/util/numbers.h"

namespace tarvex {
namespace {

using Pieces = std::vector<std::string>;

constexpr auto kNone = std::string_view::npos;
/// A few bytes of text can claim a wide first row and many empty ones.
constexpr std::size_t kMostCells = 1 << 24;

struct Settings {
    Settings() {
        const Type& integers = TypeOf<std::vector<std::int32_t>>();
        parsers.Put(&integers, MakeRef<Parser::ListParser>(integers));
    }

    // Keyed by the address of the type object, so an adapter serves exactly that type.
    HashMap<const Type*, Ref<Parser::ParserAdapter>> parsers;
    std::string floatFormat = "F";
};

// Built on the first call, which lets static initialisers use it in any order. The language guards
// this construction against racing threads, but not later changes.
Settings& TheSettings() {
    static Settings settings;
    return settings;
}

bool IsCharacter(const Type& type) {
    return &type == &TypeOf<char16_t>();
}

// Parses at the exact width, so text out of range throws instead of being cut: in one byte, "200"
// is accepted unsigned and refused signed. An unsigned 64-bit value above the signed maximum keeps
// its bits and comes out negative.
template <class Signed>
std::int64_t ReadIntegerOfSize(std::string_view text, bool isSigned) {
    return isSigned ? Parse<Signed>(text) : static_cast<std::int64_t>(Parse<std::make_unsigned_t<Signed>>(text));
}

std::int64_t ReadInteger(std::string_view text, const Type& type) {
    switch (type.Size()) {
        case 1: return ReadIntegerOfSize<std::int8_t>(text, type.IsSigned());
        case 2: return ReadIntegerOfSize<std::int16_t>(text, type.IsSigned());
        case 4: return ReadIntegerOfSize<std::int32_t>(text, type.IsSigned());
        default: return ReadIntegerOfSize<std::int64_t>(text, type.IsSigned());
    }
}

// A double is read as a float first, so "0.1" becomes about 0.10000000149.
Value ReadReal(std::string_view text, const Type& type) {
    const float value = Parse<float>(text);
    return &type == &TypeOf<double>() ? Value(double{value}) : Value(value);
}

// A number is taken as it is, without a check that a name exists for it. Otherwise the values of
// the names are combined as bits, so names worth 1 and 4 give 5. One unknown name makes the whole
// result null.
Value ReadEnumeration(std::string_view text, const Type& type) {
    if (const auto number = TryParse<std::int64_t>(text)) return Value::Integer(type, *number);
    std::int64_t flags = 0;
    for (const std::string& name : Split(text, ',')) {
        const Type::Enumerator* enumerator = type.FindEnumerator(Trim(name));
        if (!enumerator) return {};
        flags |= enumerator->value;
    }
    return Value::Integer(type, flags);
}

void FillElements(const Value& sequence, std::size_t first, const Pieces& pieces) {
    const SequenceView view(sequence);
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        const Value element = Parser::StringToObject(pieces[i], sequence.GetType().ElementType());
        // A piece that reads as null leaves the element as `Create` made it.
        if (!element.IsNull()) view.Set(first + i, element);
    }
}

Value ReadSequence(const Pieces& pieces, const Type& type) {
    const Value sequence = type.Create();
    if (const SequenceView view(sequence); view.Count() != pieces.size()) view.Resize(pieces.size());
    FillElements(sequence, 0, pieces);
    return sequence;
}

/// Cuts at every "},{", with any white space around the comma.
std::vector<Pieces> SplitRows(std::string_view text) {
    std::vector<Pieces> rows;
    // `text` starts just after an opening brace. In "1,2},{3,4" the brace at 3 is followed by
    // ",{", so "1,2" becomes a row and the search restarts in "3,4", where no brace is left and
    // the rest is the last row.
    for (std::size_t close = text.find('}'); close != kNone;) {
        std::string_view rest = TrimStart(text.substr(close + 1));
        // The assignment inside the condition leaves `rest` at the opening brace, which the next
        // row then skips.
        if (rest.starts_with(',') && (rest = TrimStart(rest.substr(1))).starts_with('{')) {
            rows.push_back(Split(text.substr(0, close), ',', EmptyPieces::Drop));
            text = rest.substr(1);
            close = text.find('}');
        } else {
            close = text.find('}', close + 1);
        }
    }
    rows.push_back(Split(text, ',', EmptyPieces::Drop));
    return rows;
}

// Reads what lies between the first "{" and the last "}". The first row sets the number of
// columns, and a shorter row leaves its remaining cells at their default: "{1,2},{3}" fills cells
// 0 to 2 of four.
Value ReadGrid(std::string_view text, const Type& type) {
    const std::size_t open = text.find('{');
    const std::size_t close = text.rfind('}');
    if (open == kNone || close == kNone || close < open) return {};

    const std::vector<Pieces> rows = SplitRows(text.substr(open + 1, close - open - 1));
    // There is a first row even for "{}", because `SplitRows` ends by adding one; it then has no
    // columns.
    const std::size_t columns = rows.front().size();
    // Tested before the grid is created, so that the limit bounds the allocation: 4,000 rows of
    // 5,000 columns make 20,000,000 cells, above 16,777,216.
    if (rows.size() * columns > kMostCells) throw FormatException("The array has too many cells");
    const Value lengths[] = {Count(rows), Count(rows.front())};
    const Value grid = type.Create(lengths);
    for (std::size_t row = 0; row < rows.size(); ++row) {
        // Cells are numbered row by row, so a longer row would run into the next one or past the
        // end.
        if (rows[row].size() > columns) throw FormatException("A row of the array is longer than the first");
        FillElements(grid, row * columns, rows[row]);
    }
    return grid;
}

std::string ElementsText(const SequenceView& view, std::size_t first, std::size_t count) {
    Pieces texts;
    for (std::size_t i = 0; i < count; ++i) texts.push_back(Parser::ObjectToString(view.ViewAt(first + i)));
    return Join(texts, ",");
}

std::string ArrayText(const Value& array) {
    const SequenceView view(array);
    if (array.GetType().Rank() == 1) return ElementsText(view, 0, view.Count());
    Pieces rows;
    for (std::size_t row = 0; row < view.Length(0); ++row) {
        rows.push_back("{" + ElementsText(view, row * view.Length(1), view.Length(1)) + "}");
    }
    return Join(rows, ",");
}

// A float is narrowed again before formatting, to be rounded from 7 digits. As a double, 2.675f is
// 2.67499995..., which would give "2.67" instead of "2.68".
std::string RealText(const Value& real) {
    const std::string& format = TheSettings().floatFormat;
    if (&real.GetType() == &TypeOf<double>()) return NumberText(real.Real(), format);
    return NumberText(static_cast<float>(real.Real()), format);
}

}  // namespace

Value Parser::ListParser::StringToObject(std::string_view text) const {
    return ReadSequence(Split(text, ','), ParserType());
}

std::optional<std::string> Parser::ListParser::ObjectToString(const Value& obj) const {
    return obj.IsNull() ? "" : ArrayText(obj);
}

void Parser::RegistParser(Ref<ParserAdapter> parser) {
    // Read before the move, since the arguments of one call have no fixed order and `parser` could
    // already be empty.
    const Type* type = &parser->ParserType();
    TheSettings().parsers.Put(type, std::move(parser));
}

// The format is not checked here; an unknown letter throws when a real number is next written.
void Parser::SetFloatFormat(std::string format) {
    TheSettings().floatFormat = std::move(format);
}

Value Parser::StringToObject(std::string_view text, const Type& type) {
    // Adapters are not asked about an empty text. A text of spaces is not empty, so as a number it
    // throws instead of giving null.
    if (text.empty()) return {};
    if (const auto* adapter = TheSettings().parsers.Find(&type)) {
        if (Value value = (*adapter)->StringToObject(text); !value.IsNull()) return value;
    }
    switch (type.Kind()) {
        case TypeKind::Array:
            // Empty pieces are dropped here, so "1,,3" gives two elements, where `ListParser`
            // keeps three.
            return type.Rank() == 1 ? ReadSequence(Split(text, ',', EmptyPieces::Drop), type) : ReadGrid(text, type);
        case TypeKind::Enumeration: return ReadEnumeration(text, type);
        case TypeKind::Any:
        case TypeKind::Text: return std::string(text);
        case TypeKind::Boolean: return Parse<bool>(text);
        case TypeKind::Integer: return IsCharacter(type) ? Value() : Value::Integer(type, ReadInteger(text, type));
        case TypeKind::Real: return ReadReal(text, type);
        default: return {};
    }
}

void Parser::StoreParsed(const Member& field, const Value& owner, const Value& parsed) {
    const Type& type = *field.ValueType();
    const bool isNumber = type.IsPrimitive() || type.Kind() == TypeKind::Enumeration;
    // A directly held number, flag or enumeration has no null state, so zero or false stands in.
    // `Set` has to accept the plain 0 for whichever numeric type the field has.
    if (parsed.IsNull() && isNumber && field.GetDeclared()->holding == Holding::Direct) {
        field.Set(owner, type.Kind() == TypeKind::Boolean ? Value(false) : Value(0));
    } else {
        field.Set(owner, parsed);
    }
}

std::string Parser::ObjectToString(const Value& obj) {
    if (obj.IsNull()) return {};
    const Type& type = obj.GetType();
    if (const auto* adapter = TheSettings().parsers.Find(&type)) {
        // An empty text counts as an answer; only none leads on to the built-in forms.
        if (std::optional<std::string> text = (*adapter)->ObjectToString(obj)) return std::move(*text);
    }
    // Must come before the switch, which has no case for characters. Half of a surrogate pair has
    // no partner here and becomes the replacement character.
    if (IsCharacter(type)) return ToUtf8(std::u16string(1, static_cast<char16_t>(obj.Integer())));
    switch (type.Kind()) {
        case TypeKind::Array: return ArrayText(obj);
        case TypeKind::Enumeration: return type.FindEnumerator(obj.Integer()) ? obj.ToString() : "";
        case TypeKind::Real: return RealText(obj);
        default: return obj.ToString();
    }
}

}  // namespace tarvex
