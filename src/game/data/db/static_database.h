#pragma once

#include <optional>

#include "app/sqlite.h"
#include "core/reflection/convert.h"
#include "game/data/db/rows.h"

namespace tarvex::data {

class ConnectionPool;
struct Column;

/// The values of a statement's "?" places, in order.
using SqlValues = std::vector<app::SqliteCommand::Parameter>;

/// The rows of one statement. It holds a connection until it is disposed or destroyed.
class QueryResult {
public:
    QueryResult(QueryResult&&) = default;
    ~QueryResult() { Release(); }

    /// Steps to the next row; false after the last.
    bool Read() { return reader.Read(); }
    /// A second call does nothing.
    void Dispose();

    app::SqliteDataReader reader;

private:
    friend class StaticDatabase;

    QueryResult(app::SqliteDataReader rows, Ref<app::SqliteConnection> con, Weak<ConnectionPool> pool)
        : reader(std::move(rows)), con_(std::move(con)), pool_(std::move(pool)) {}
    void Release();

    Ref<app::SqliteConnection> con_;
    Weak<ConnectionPool> pool_;
};

/// Matches the columns of a result with those of a row class (row_class.h) once, and then fills rows.
class RowMapping {
public:
    /// Throws when the class has no description.
    RowMapping(const Type& rowClass, const app::SqliteDataReader& reader);

    void Fill(void* row, const app::SqliteDataReader& reader) const;

private:
    std::vector<std::pair<const Column*, int>> columns_;
};

/// One pass over a result, as new objects of a row class. Rows are read only as they are asked for.
template <class T>
class QueryResultRef {
public:
    /// Without a result there are no rows.
    explicit QueryResultRef(std::optional<QueryResult> result) : result_(std::move(result)) {
        if (result_) mapping_.emplace(TypeOf<T>(), result_->reader);
    }

    /// Empty after the last.
    Ref<T> Next() {
        if (!result_ || !result_->Read()) return {};
        Ref<T> row = MakeRef<T>();
        mapping_->Fill(row.get(), result_->reader);
        return row;
    }

    Rows<T> Rest() {
        Rows<T> rows;
        while (Ref<T> row = Next()) rows.push_back(std::move(row));
        return rows;
    }

private:
    std::optional<QueryResult> result_;
    std::optional<RowMapping> mapping_;
};

/// The one entry to "config.db", the read-only file of all design data. Frame thread only.
class StaticDatabase {
public:
    static StaticDatabase& Instance();
    /// The file. Set it before the instance is first used; otherwise it is looked for in the data folder.
    static std::string& dbpath();
    /// Gives the game's Lua state `StaticDatabase.Query(statement)`: a list of rows, with every value as text.
    static void registerLua();

    StaticDatabase();

    /// The connection given back last, or a new one. Throws when the file cannot be opened.
    Ref<app::SqliteConnection> get();
    void release(const Ref<app::SqliteConnection>& connection);
    /// Closes them, also those in use. Results that are being read can be read to their end.
    void ReleaseAllConnections();

    // These give none when the database is not ready, and throw for a bad statement.
    std::optional<QueryResult> query(const std::string& statement, const SqlValues& values = {});
    std::optional<std::vector<HashMap<std::string, std::string>>> queryData(const std::string& statement,
                                                                            const SqlValues& values = {});

    // These log either failure and give no rows.
    template <class T>
    QueryResultRef<T> queryDataEnum(const std::string& statement, const SqlValues& values = {}) {
        return QueryResultRef<T>(TryQuery(statement, values));
    }
    template <class T>
    Rows<T> queryData(const std::string& statement, const SqlValues& values = {}) {
        return queryDataEnum<T>(statement, values).Rest();
    }

    /// For the tables that the game cannot do without. Selects each column of `T` but those in `except`, in whatever
    /// letter case the table spells it, and throws an error that names the table when it cannot.
    template <class T>
    Rows<T> queryTable(const std::string& table, const std::vector<std::string>& except = {},
                       const std::string& orderBy = {}) {
        return QueryResultRef<T>(SelectColumns(TypeOf<T>(), table, except, orderBy)).Rest();
    }

    /// Decided once, when the instance is made.
    bool isReady = true;

private:
    static Value luaQuery(Arguments arguments);

    QueryResult Execute(Ref<app::SqliteConnection> connection, const std::string& statement, const SqlValues& values);
    std::optional<QueryResult> TryQuery(const std::string& statement, const SqlValues& values);
    QueryResult SelectColumns(const Type& rowClass, const std::string& table, const std::vector<std::string>& except,
                              const std::string& orderBy);

    Ref<ConnectionPool> pool_;
};

template <class T>
Rows<T> QueryRows(const std::string& statement, const SqlValues& values = {}) {
    return StaticDatabase::Instance().queryData<T>(statement, values);
}

/// Empty when there is no row.
template <class T>
Ref<T> QueryFirst(const std::string& statement, const SqlValues& values = {}) {
    return StaticDatabase::Instance().queryDataEnum<T>(statement, values).Next();
}

/// Fills a manager's map unless it holds rows already. Of two rows with one key the later wins.
template <class K, class T>
const RowMap<K, T>& LoadOnce(RowMap<K, T>& map, const std::string& statement, K T::* key) {
    if (map.empty()) IndexInto(map, QueryRows<T>(statement), key);
    return map;
}

}  // namespace tarvex::data
