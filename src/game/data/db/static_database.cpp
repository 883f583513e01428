/*
 * Runs SQL statements on one SQLite file and hands out their rows, as text or as objects of
 * described row classes. A statement takes a connection from the pool, and the `QueryResult` that
 * comes back owns it until it is released, so a result kept for long keeps a connection busy.
 * Typed reads go through a `RowMapping`, which is built once for each result and then fills every
 * row. The entry points differ in how they fail: `query` and `queryData` throw, `TryQuery` logs
 * statement errors, and `SelectColumns` throws with the table's name.
 */
#include "game/data/db/static_database.h"

#include <filesystem>

#include <fmt/format.h>

#include "app/lua/tarvex_lua_engine.h"
#include "app/safe_logger.h"
#include "core/log/debuger.h"
#include "core/text/strings.h"
#include "core/util/singleton.h"
#include "game/data/db/row_class.h"
#include "platform/device/device.h"

namespace tarvex::data {

namespace {

using Connection = Ref<app::SqliteConnection>;

constexpr const char* kNotReady = "db not ready";

struct DatabasePath {
    std::string text;
};

// Without a description no column could be matched, and each row would silently keep its default
// values, so this throws instead.
void CheckDescribed(const Type& rowClass) {
    if (!rowClass.IsDescribed())
        throw InvalidOperationException("The row class has no description: " + rowClass.FullName());
}

}  // namespace

/// Keeps a few connections open, so that the many small lookups do not each open the file.
class ConnectionPool {
public:
    // The connection is opened before it is listed, so a failed open throws and leaves the pool as
    // it was. Each connection taken is in `inUse_` until `GiveBack` or `CloseAll`.
    Connection Take(const std::string& path) {
        if (idle_.empty()) {
            const auto connection = MakeRef<app::SqliteConnection>(path);
            connection->Open();
            return inUse_.emplace_back(connection);
        }
        inUse_.push_back(std::move(idle_.back()));
        idle_.pop_back();
        return inUse_.back();
    }

    // Taking the connection out of `inUse_` comes first, because that list decides whether the
    // pool still knows it. This keeps one connection from entering `idle_` twice and serving two
    // statements at once.
    void GiveBack(Connection connection) {
        if (std::erase(inUse_, connection) == 0) return;  // It has been closed, or given back before.
        if (idle_.size() < kMaxIdle) {
            idle_.push_back(std::move(connection));
        } else {
            connection->Close();
        }
    }

    // Both lists are emptied before anything is closed. A result that gives its connection back
    // afterwards finds it in neither list, so a closed connection does not return to `idle_`.
    void CloseAll() {
        for (const Connection& connection : std::exchange(idle_, {})) connection->Close();
        for (const Connection& connection : std::exchange(inUse_, {})) connection->Close();
    }

private:
    // Limits the idle connections, not the open ones. With five in use and none idle, the first
    // three given back are kept and the other two are closed.
    static constexpr size_t kMaxIdle = 3;

    std::vector<Connection> idle_;
    std::vector<Connection> inUse_;
};

void QueryResult::Dispose() {
    Release();
    reader.Close();
}

// The exchange leaves `con_` empty, so a second call, or the destructor after `Dispose`, gives
// back nothing. The pool is held weakly: a result that outlives it just drops its connection.
void QueryResult::Release() {
    if (const Ref<ConnectionPool> pool = pool_.Lock()) pool->GiveBack(std::exchange(con_, {}));
}

// Columns with no member of their name, and members without a `Column` mark, are left out. A
// result with ID, Extra and Name, where the class lacks Extra, gives ID at 0 and Name at 2. The
// marks are kept as pointers into the class description, which must outlive the mapping.
RowMapping::RowMapping(const Type& rowClass, const app::SqliteDataReader& reader) {
    CheckDescribed(rowClass);
    for (int i = 0; i < reader.FieldCount(); ++i) {
        const Member* member = rowClass.FindMember(reader.GetName(i));
        if (const Column* column = member ? member->FindMark<Column>() : nullptr) columns_.emplace_back(column, i);
    }
}

// `row` must point to an object of the class that the mapping was made for, since the offsets are
// applied to it unchecked. Fields without a column in the result keep their values.
void RowMapping::Fill(void* row, const app::SqliteDataReader& reader) const {
    // In the result's order, so that the later of two columns of one name wins.
    for (const auto& [column, position] : columns_)
        column->read(reader, position, static_cast<char*>(row) + column->offset);
}

StaticDatabase& StaticDatabase::Instance() {
    return Singleton<StaticDatabase>::Get();
}

// The path has a singleton of its own, so it can be set without creating the database, whose
// constructor already reads it.
std::string& StaticDatabase::dbpath() {
    return Singleton<DatabasePath>::Get().text;
}

// A path set beforehand is taken as it is: `isReady` stays true, and a missing file shows only
// when a connection is opened. Just the default path is checked here, and an error during the
// check counts as not found.
StaticDatabase::StaticDatabase() : pool_(MakeRef<ConnectionPool>()) {
    if (!dbpath().empty()) return;
    dbpath() = device::Device::DataFolder() + "/config.db";
    std::error_code ignored;
    isReady = std::filesystem::exists(dbpath(), ignored);
}

// Whoever calls this directly must pass the connection to `release`, or the pool goes on listing
// it as in use.
Connection StaticDatabase::get() {
    return pool_->Take(dbpath());
}

void StaticDatabase::release(const Connection& connection) {
    pool_->GiveBack(connection);
}

void StaticDatabase::ReleaseAllConnections() {
    pool_->CloseAll();
}

// Takes over the duty to give the connection back. On success that passes to the result; when
// preparing, binding or running throws, the connection is released here, as there is no result to
// do it.
QueryResult StaticDatabase::Execute(Connection connection, const std::string& statement, const SqlValues& values) {
    try {
        app::SqliteCommand command = connection->CreateCommand(statement);
        for (const auto& value : values) command.Bind(value);
        return {command.ExecuteReader(), connection, pool_};
    } catch (...) {
        release(connection);
        throw;
    }
}

std::optional<QueryResult> StaticDatabase::query(const std::string& statement, const SqlValues& values) {
    if (isReady) return Execute(get(), statement, values);
    Debuger::Log(kNotReady);
    return std::nullopt;
}

// None means that the database is not ready, while a statement without rows gives an empty list.
// The connection goes back when `result` leaves scope, also if reading throws.
std::optional<std::vector<HashMap<std::string, std::string>>> StaticDatabase::queryData(const std::string& statement,
                                                                                        const SqlValues& values) {
    std::optional<QueryResult> result = query(statement, values);
    if (!result) return std::nullopt;
    const app::SqliteDataReader& reader = result->reader;
    std::vector<HashMap<std::string, std::string>> rows;
    while (result->Read()) {
        auto& row = rows.emplace_back();
        for (int i = 0; i < reader.FieldCount(); ++i)
            row.Put(reader.GetName(i), reader.GetFieldType(i) ? reader.GetString(i) : "");
    }
    return rows;
}

std::optional<QueryResult> StaticDatabase::TryQuery(const std::string& statement, const SqlValues& values) {
    if (!isReady) {
        app::SafeLogger::LogWarning(kNotReady);
        return std::nullopt;
    }
    Connection connection = get();  // A file that cannot be opened is the caller's to deal with.
    try {
        // Only SQLite errors become "no rows"; other exceptions pass through.
        return Execute(std::move(connection), statement, values);
    } catch (const app::SqliteException& error) {
        app::SafeLogger::LogError(error.what());
        return std::nullopt;
    }
}

// For members ID and Name the statement starts "SELECT [ID] AS [ID],[Name] AS [Name]". The alias
// gives the result the member's spelling even where the table writes "id", so `RowMapping` finds
// it. The brackets also allow names that are SQL keywords.
QueryResult StaticDatabase::SelectColumns(const Type& rowClass, const std::string& table,
                                          const std::vector<std::string>& except, const std::string& orderBy) {
    if (!isReady) throw app::SqliteException(fmt::format("Cannot read the table {}: {}", table, kNotReady));
    CheckDescribed(rowClass);
    std::vector<std::string> columns;
    for (const Member* member : rowClass.Members()) {
        if (!member->FindMark<Column>() || std::ranges::count(except, member->Name()) > 0) continue;
        columns.push_back(fmt::format("[{0}] AS [{0}]", member->Name()));
    }
    const std::string order = orderBy.empty() ? "" : " ORDER BY " + orderBy;
    try {
        // `get` is called inside the `try`, so a file that cannot be opened is also reported with
        // the table's name.
        return Execute(get(), fmt::format("SELECT {} FROM {}{}", Join(columns, ","), table, order), {});
    } catch (const app::SqliteException& error) {
        throw app::SqliteException(fmt::format("Cannot read the table {}: {}", table, error.what()));
    }
}

void StaticDatabase::registerLua() {
    const Ref<lua::LuaState> state = app::TarvexLuaEngine::Lua();
    const Ref<lua::LuaTable> table = state->NewTable();
    table->Set("Query", state->NewFunction(&luaQuery));
    state->Set("StaticDatabase", table);
}

// Gives an empty value when the database is not ready. Rows are numbered from 1, as Lua lists are.
// A bad statement throws from `queryData` and is not caught here.
Value StaticDatabase::luaQuery(Arguments arguments) {
    const auto rows = Instance().queryData(At(arguments, 0).Text());
    if (!rows) return {};
    const Ref<lua::LuaState> state = app::TarvexLuaEngine::Lua();
    const Ref<lua::LuaTable> list = state->NewTable();
    int number = 0;
    for (const auto& row : *rows) {
        const Ref<lua::LuaTable> entry = state->NewTable();
        for (const auto& [name, text] : row) entry->Set(name, text);
        list->Set(++number, entry);
    }
    return list;
}

}  // namespace tarvex::data
