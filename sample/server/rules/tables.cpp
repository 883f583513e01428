/*
 * Reads the design tables from an SQLite file opened for reading only. Query runs a statement,
 * keeps its rows as text under the statement and its values, and answers the same request from
 * memory afterwards. Row turns a cell into a number only when asked.
 */
#include "server/rules/tables.h"

#include <sqlite3.h>

#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/error.h"

namespace tarvex::server {

namespace {

/// An empty cell counts as 0.
template <class Number>
Number ParseCell(const std::string& column, const std::string& text) {
    try {
        return text.empty() ? 0 : Parse<Number>(text);
    } catch (const FormatException& error) {
        throw FormatException(column + ": " + error.what());
    }
}

}  // namespace

const std::string& Row::Text(const std::string& column) const {
    const auto cell = cells_.find(column);
    if (cell == cells_.end()) throw ArgumentException("The row has no column " + column);
    return cell->second;
}

int Row::Int(const std::string& column) const {
    return ParseCell<int>(column, Text(column));
}

double Row::Real(const std::string& column) const {
    return ParseCell<double>(column, Text(column));
}

Tables::Tables(const std::string& path) {
    sqlite3* database = nullptr;
    const int status = sqlite3_open_v2(path.c_str(), &database, SQLITE_OPEN_READONLY, nullptr);
    // SQLite can hand out a handle even when opening fails, so it is owned before the status is
    // checked.
    database_.reset(database, &sqlite3_close);
    if (status != SQLITE_OK) throw IOException("Cannot open the tables in " + path);
}

void Tables::ThrowNoRow(const Request& request) {
    throw ArgumentException(fmt::format("No row for {} ({})", request.first, Join(request.second, ", ")));
}

const std::vector<Row>& Tables::Query(const Request& request) const {
    // Nodes of a map do not move, so rows given out earlier stay valid as answers are added.
    if (const auto known = answers_.find(request); known != answers_.end()) return known->second;

    const auto& [text, values] = request;
    const auto failure = [&] { return IOException(fmt::format("{}: {}", text, sqlite3_errmsg(database_.get()))); };
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v2(database_.get(), text.c_str(), -1, &statement, nullptr) != SQLITE_OK) throw failure();
    // Finalizes the statement on each way out, a throw included.
    const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> owner(statement, &sqlite3_finalize);
    int place = 0;
    for (const std::string& value : values) {
        // Places count from 1. SQLITE_STATIC makes no copy, so the values must live as long as the
        // statement, as `request` does. Bound text is compared as a number where the column has a
        // numeric type.
        sqlite3_bind_text(statement, ++place, value.data(), static_cast<int>(value.size()), SQLITE_STATIC);
    }

    std::vector<Row> rows;
    int status = SQLITE_OK;
    while ((status = sqlite3_step(statement)) == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        for (int column = 0; column < sqlite3_column_count(statement); ++column) {
            const auto* cell = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
            row.cells_[sqlite3_column_name(statement, column)] = cell ? cell : "";
        }
    }
    // Rows read before an error are dropped, not kept as the answer.
    if (status != SQLITE_DONE) throw failure();
    return answers_[request] = std::move(rows);
}

}  // namespace tarvex::server
