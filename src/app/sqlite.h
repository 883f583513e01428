#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "core/reflection/value.h"

struct sqlite3;
struct sqlite3_stmt;

// Read-only access to a database file. One thread at a time may use a connection with its commands and readers.
//
//     SqliteCommand command = connection.CreateCommand("select name from Hero where id = ?");
//     SqliteDataReader reader = command.Bind(id).ExecuteReader();
//     while (reader.Read()) names.push_back(reader.GetString(0));
namespace tarvex::app {

class SqliteException : public Exception {
public:
    using Exception::Exception;
};

enum class ConnectionState { Closed, Open };

/// The rows of one query. Columns count from 0 and are checked. It stays usable after its connection is closed.
class SqliteDataReader {
public:
    /// Steps to the next row; false after the last.
    bool Read();

    int FieldCount() const;
    std::string GetName(int column) const;
    /// The type of what `GetValue` gives; null for a blob or NULL.
    const Type* GetFieldType(int column) const;
    /// The low 32 bits of an integer, a double or a text; null for a blob or NULL.
    Value GetValue(int column) const;
    /// Numbers as text. Throws for a blob or NULL.
    std::string GetString(int column) const;
    // These convert whatever is stored; NULL is the empty text or 0.
    std::string GetText(int column) const;
    int32_t GetInt32(int column) const;
    int64_t GetInt64(int column) const;
    double GetDouble(int column) const;

    /// Throws when the last step had failed. Destroying the reader closes it quietly.
    void Close();

private:
    friend class SqliteCommand;

    struct Finalizer {
        void operator()(sqlite3_stmt* statement) const;
    };

    SqliteDataReader(std::shared_ptr<sqlite3> database, sqlite3_stmt* statement);

    sqlite3_stmt* Statement() const;
    sqlite3_stmt* StatementWith(int column) const;

    std::shared_ptr<sqlite3> database_;
    std::unique_ptr<sqlite3_stmt, Finalizer> statement_;
    bool done_ = false;
};

/// One SQL statement, and the values of its "?" places. Bind whatever comes from outside instead of joining it in.
class SqliteCommand {
public:
    using Parameter = std::variant<int64_t, double, std::string>;

    std::string CommandText;

    /// Fills the next place.
    SqliteCommand& Bind(Parameter value);
    /// Throws the library's message for bad SQL.
    SqliteDataReader ExecuteReader() const;

private:
    friend class SqliteConnection;

    SqliteCommand(std::weak_ptr<sqlite3> database, std::string text)
        : CommandText(std::move(text)), database_(std::move(database)) {}

    std::weak_ptr<sqlite3> database_;
    std::vector<Parameter> parameters_;
};

/// A database file, opened for reading only.
class SqliteConnection {
public:
    explicit SqliteConnection(std::string path) : path_(std::move(path)) {}

    ConnectionState State() const { return database_ ? ConnectionState::Open : ConnectionState::Closed; }
    /// Throws when it is open already, or the file is missing.
    void Open();
    void Close() { database_.reset(); }

    SqliteCommand CreateCommand(std::string commandText = {}) const { return {database_, std::move(commandText)}; }

private:
    std::string path_;
    std::shared_ptr<sqlite3> database_;
};

}  // namespace tarvex::app
