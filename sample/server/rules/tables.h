#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include <fmt/format.h>

struct sqlite3;

namespace tarvex::server {

/// One row of a design table. An empty cell reads as 0; asking for a column that is not there throws.
class Row {
public:
    const std::string& Text(const std::string& column) const;
    int Int(const std::string& column) const;
    double Real(const std::string& column) const;

    // For numbered columns: `Int("Spend", 2)` reads "Spend2".
    const std::string& Text(const std::string& stem, int number) const { return Text(stem + std::to_string(number)); }
    int Int(const std::string& stem, int number) const { return Int(stem + std::to_string(number)); }

private:
    friend class Tables;

    std::map<std::string, std::string> cells_;
};

/// The game's "config.db", which the client downloads too. Each query runs once: its rows are kept as long as this is.
/// One thread at a time.
class Tables {
public:
    explicit Tables(const std::string& path);

    /// `values` are bound to the statement's question marks.
    template <class... Values>
    const std::vector<Row>& All(const std::string& statement, const Values&... values) const {
        return Query({statement, {fmt::to_string(values)...}});
    }

    /// The first row, or null.
    template <class... Values>
    const Row* Find(const std::string& statement, const Values&... values) const {
        const std::vector<Row>& rows = All(statement, values...);
        return rows.empty() ? nullptr : &rows.front();
    }

    /// The first row of those that there must be. Throws, with the statement, when there is none.
    template <class... Values>
    const Row& One(const std::string& statement, const Values&... values) const {
        if (const Row* row = Find(statement, values...)) return *row;
        ThrowNoRow({statement, {fmt::to_string(values)...}});
    }

private:
    using Request = std::pair<std::string, std::vector<std::string>>;

    [[noreturn]] static void ThrowNoRow(const Request& request);

    const std::vector<Row>& Query(const Request& request) const;

    std::shared_ptr<sqlite3> database_;
    mutable std::map<Request, std::vector<Row>> answers_;
};

}  // namespace tarvex::server
