/*
 * Runs SQL queries through the SQLite library and steps through their rows. An open connection and
 * its readers share the ownership of the database handle, while a command has only a weak
 * reference to it. A command must therefore be made after `Open`, and executing it after `Close`
 * throws unless a reader still keeps the handle alive. Control goes from `Open` through
 * `CreateCommand`, `Bind` and `ExecuteReader` to `Read`, which must give true before the getters
 * have a row to look at. Failures of the library become a `SqliteException`.
 */
#include "app/sqlite.h"

#include <sqlite3.h>

#include "core/reflection/convert.h"
#include "core/text/number_text.h"

namespace tarvex::app {
namespace {

// Returns the library's result code and leaves the throwing to the caller. `SQLITE_TRANSIENT`
// makes the library copy the text, since the reader may still be stepping after the command and
// its parameters are gone.
int BindParameter(sqlite3_stmt* statement, int place, const SqliteCommand::Parameter& value) {
    if (const auto* integer = std::get_if<int64_t>(&value)) return sqlite3_bind_int64(statement, place, *integer);
    if (const auto* real = std::get_if<double>(&value)) return sqlite3_bind_double(statement, place, *real);
    const std::string& text = std::get<std::string>(value);
    return sqlite3_bind_text64(statement, place, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
}

std::string ColumnText(sqlite3_stmt* statement, int column) {
    // The text must be fetched before its size: this call may convert the value to UTF-8, and the
    // byte count is then that of the converted form. The library's buffer lasts only until the
    // next step or conversion, hence the copy.
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
    return text ? std::string(text, static_cast<size_t>(sqlite3_column_bytes(statement, column))) : "";
}

}  // namespace

void SqliteConnection::Open() {
    if (database_) throw InvalidOperationException("The database is open already: " + path_);
    sqlite3* handle = nullptr;
    const int result = sqlite3_open_v2(path_.c_str(), &handle, SQLITE_OPEN_READONLY, nullptr);
    // Takes ownership before the result is checked, because the library usually hands out a handle
    // even when opening fails, and that one must be closed too.
    std::shared_ptr<sqlite3> database(handle, sqlite3_close_v2);
    // The library takes an empty path for a new temporary database.
    if (result != SQLITE_OK || path_.empty()) throw SqliteException("Could not open database file: " + path_);
    // Set only on success, so that after a failure the state is still `Closed` and `Open` may be
    // called again.
    database_ = std::move(database);
}

SqliteCommand& SqliteCommand::Bind(Parameter value) {
    // The values stay in the command: executing it again uses them again, and a further `Bind`
    // fills the place after them.
    parameters_.push_back(std::move(value));
    return *this;
}

SqliteDataReader SqliteCommand::ExecuteReader() const {
    const std::shared_ptr<sqlite3> database = database_.lock();
    if (!database) throw InvalidOperationException("The database is not open");

    sqlite3_stmt* statement = nullptr;
    int result = sqlite3_prepare_v2(database.get(), CommandText.c_str(), -1, &statement, nullptr);
    // The reader owns the statement from here on, so that each throw below finalizes it.
    SqliteDataReader reader(database, statement);
    // An empty text, or one with nothing but comments, compiles without an error but gives no
    // statement.
    if (result == SQLITE_OK && !statement) throw SqliteException("The command holds no SQL statement");
    for (size_t i = 0; i < parameters_.size() && result == SQLITE_OK; ++i) {
        // The library counts places from 1, so `parameters_[0]` goes to place 1. The loop stops at
        // the first failure, whose message is then read below while the statement still exists.
        result = BindParameter(statement, static_cast<int>(i) + 1, parameters_[i]);
    }
    if (result != SQLITE_OK) throw SqliteException(sqlite3_errmsg(database.get()));
    return reader;
}

void SqliteDataReader::Finalizer::operator()(sqlite3_stmt* statement) const {
    sqlite3_finalize(statement);
}

SqliteDataReader::SqliteDataReader(std::shared_ptr<sqlite3> database, sqlite3_stmt* statement)
    : database_(std::move(database)), statement_(statement) {}

bool SqliteDataReader::Read() {
    if (done_) return false;  // Another step would start the query over.
    const int result = sqlite3_step(Statement());
    if (result != SQLITE_ROW && result != SQLITE_DONE) throw SqliteException(sqlite3_errmsg(database_.get()));
    done_ = result == SQLITE_DONE;
    return !done_;
}

int SqliteDataReader::FieldCount() const {
    return sqlite3_column_count(Statement());
}

std::string SqliteDataReader::GetName(int column) const {
    return sqlite3_column_name(StatementWith(column), column);
}

// Goes by what the current row stores and not by the declared type of the column, so the answer
// can change from row to row.
const Type* SqliteDataReader::GetFieldType(int column) const {
    switch (sqlite3_column_type(StatementWith(column), column)) {
        case SQLITE_INTEGER: return &TypeOf<int32_t>();
        case SQLITE_FLOAT: return &TypeOf<double>();
        case SQLITE_TEXT: return &TypeOf<std::string>();
        default: return nullptr;
    }
}

Value SqliteDataReader::GetValue(int column) const {
    switch (sqlite3_column_type(StatementWith(column), column)) {
        // An integer of 5000000000 comes out as 705032704 here, while `GetString` goes through
        // `GetInt64` and keeps it whole.
        case SQLITE_INTEGER: return GetInt32(column);
        case SQLITE_FLOAT: return GetDouble(column);
        case SQLITE_TEXT: return ColumnText(Statement(), column);
        default: return {};
    }
}

std::string SqliteDataReader::GetString(int column) const {
    switch (sqlite3_column_type(StatementWith(column), column)) {
        case SQLITE_INTEGER: return NumberText(GetInt64(column));
        case SQLITE_FLOAT: return NumberText(GetDouble(column));
        case SQLITE_TEXT: return ColumnText(Statement(), column);
        default: throw InvalidCastException("The column " + GetName(column) + " holds neither a text nor a number");
    }
}

std::string SqliteDataReader::GetText(int column) const {
    // The library would write a whole number with a ".0".
    const bool isReal = sqlite3_column_type(StatementWith(column), column) == SQLITE_FLOAT;
    return isReal ? NumberText(GetDouble(column)) : ColumnText(Statement(), column);
}

int32_t SqliteDataReader::GetInt32(int column) const {
    return sqlite3_column_int(StatementWith(column), column);
}

int64_t SqliteDataReader::GetInt64(int column) const {
    return sqlite3_column_int64(StatementWith(column), column);
}

double SqliteDataReader::GetDouble(int column) const {
    return sqlite3_column_double(StatementWith(column), column);
}

void SqliteDataReader::Close() {
    // Finalizing comes before the database is let go, as that may close the handle. Both are done
    // before the throw, so the reader is closed in any case. A second call finalizes null, which
    // the library accepts as a success.
    const int result = sqlite3_finalize(statement_.release());
    database_.reset();
    if (result != SQLITE_OK) throw SqliteException("Could not finalize SQL statement.");
}

sqlite3_stmt* SqliteDataReader::Statement() const {
    if (!statement_) throw InvalidOperationException("The reader is closed");
    return statement_.get();
}

sqlite3_stmt* SqliteDataReader::StatementWith(int column) const {
    // `FieldCount` throws for a closed reader, so the pointer returned below is not null. The
    // range is checked here because the library leaves the result undefined for a column that does
    // not exist.
    const int count = FieldCount();
    if (column < 0 || column >= count) ThrowIndexOutOfRange(column, static_cast<size_t>(count));
    return statement_.get();
}

}  // namespace tarvex::app
