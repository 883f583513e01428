#pragma once

#include "app/sqlite.h"
#include "core/reflection/describe_fields.h"

// Describes a row class. The fields that it lists are filled from the columns of exactly their names:
//
//     TARVEX_ROW(VitBuyConfig, Times, Cost, GetMednum);
//     TARVEX_ROW(HeroConfig, ID, Name).Others().Field("SkillParsed", &T::SkillParsed).Method(...);
#define TARVEX_ROW(Name, ...) TARVEX_WITH_FIELDS(RowClass<Name>(#Name), Name, __VA_ARGS__)

namespace tarvex::data {

// One overload for each type that a column may be read as. A null is 0 or the empty text.
void ReadValue(const app::SqliteDataReader& reader, int column, std::string& value);
void ReadValue(const app::SqliteDataReader& reader, int column, int32_t& value);
void ReadValue(const app::SqliteDataReader& reader, int column, int64_t& value);
void ReadValue(const app::SqliteDataReader& reader, int column, uint8_t& value);
void ReadValue(const app::SqliteDataReader& reader, int column, bool& value);
void ReadValue(const app::SqliteDataReader& reader, int column, float& value);
void ReadValue(const app::SqliteDataReader& reader, int column, double& value);
template <class E>
    requires std::is_enum_v<E>
void ReadValue(const app::SqliteDataReader& reader, int column, E& value) {
    value = static_cast<E>(reader.GetInt32(column));
}

/// Marks a member that the column of its name fills, and says where in the row the value goes.
struct Column {
    template <class T, class M>
    explicit Column(M T::* field) : offset(__builtin_bit_cast(ptrdiff_t, field)), read(&ReadAs<M>) {}

    ptrdiff_t offset;
    void (*read)(const app::SqliteDataReader& reader, int column, void* field);

private:
    template <class M>
    static void ReadAs(const app::SqliteDataReader& reader, int column, void* field) {
        ReadValue(reader, column, *static_cast<M*>(field));
    }
};

/// A description whose fields are columns, up to `Others`.
template <class T>
class RowClass {
public:
    explicit RowClass(std::string_view fullName) : class_(fullName) {}

    template <class M>
    RowClass& Field(const char* name, M T::* field) {
        class_.Field(name, field).Mark(Column(field));
        return *this;
    }
    /// Goes on with the members that no column fills.
    Class<T>& Others() { return class_; }

private:
    Class<T> class_;
};

}  // namespace tarvex::data
