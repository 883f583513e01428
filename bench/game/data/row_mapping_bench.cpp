/*
 * Compares mapping the rows of an SQLite table to objects with stepping through the same rows by
 * the C interface. A temporary database is filled with 10,000 generated rows, and both sides run
 * the same query on it, the mapper through StaticDatabase and the baseline through its own
 * connection. The path is set before either opens the file.
 */
#include <fmt/format.h>
#include <sqlite3.h>

#include "game/data/db/row_class.h"
#include "game/data/db/static_database.h"
#include "support/bench.h"
#include "support/temp_folder.h"

namespace tarvex::data {
namespace {

constexpr int kRows = 10'000;
constexpr int kEach = 10;

/// Ten integers, ten reals and ten texts.
struct WideRow : Object {
    int i0 = 0, i1 = 0, i2 = 0, i3 = 0, i4 = 0, i5 = 0, i6 = 0, i7 = 0, i8 = 0, i9 = 0;
    float f0 = 0, f1 = 0, f2 = 0, f3 = 0, f4 = 0, f5 = 0, f6 = 0, f7 = 0, f8 = 0, f9 = 0;
    std::string s0, s1, s2, s3, s4, s5, s6, s7, s8, s9;
};

std::string TableSql() {
    std::string columns;
    // Each turn adds an integer, a real and a text column, with a comma before all but the first
    // group. In row 3 the group for i = 1 holds 4, 0.375 and "text 3".
    for (int i = 0; i < kEach; ++i)
        columns += fmt::format("{0}n + {1} AS i{1}, n / 8.0 AS f{1}, 'text ' || n AS s{1}", i ? ", " : "", i);
    // The recursion starts at 1 and adds rows while n is below the limit, so the last row has n =
    // 10,000.
    return fmt::format(
        "CREATE TABLE wide AS WITH RECURSIVE c(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM c WHERE n < {}) "
        "SELECT {} FROM c",
        kRows, columns);
}

void StepThrough(sqlite3* database) {
    sqlite3_stmt* statement = nullptr;
    sqlite3_prepare_v2(database, "select * from wide", -1, &statement, nullptr);
    while (sqlite3_step(statement) == SQLITE_ROW) {
        // Steps by three because the table's columns alternate between integer, real and text.
        // Each value is fetched in its column's own type, which spares SQLite a conversion.
        for (int column = 0; column < 3 * kEach; column += 3) {
            bench::DoNotOptimize(sqlite3_column_int(statement, column));
            bench::DoNotOptimize(sqlite3_column_double(statement, column + 1));
            bench::DoNotOptimize(sqlite3_column_text(statement, column + 2));
        }
    }
    sqlite3_finalize(statement);
}

}  // namespace

TARVEX_BENCH(RowMapping) {
    // Listed by type, unlike the table, whose columns alternate.
    TARVEX_ROW(WideRow, i0, i1, i2, i3, i4, i5, i6, i7, i8, i9, f0, f1, f2, f3, f4, f5, f6, f7, f8, f9, s0, s1, s2, s3,
               s4, s5, s6, s7, s8, s9);
    const test::TempFolder folder;
    StaticDatabase::dbpath() = folder.Path("config.db");
    sqlite3* database = nullptr;
    sqlite3_open(StaticDatabase::dbpath().c_str(), &database);
    sqlite3_exec(database, TableSql().c_str(), nullptr, nullptr, nullptr);

    StaticDatabase tables;
    const auto mapRows = [&] {
        // A query that lost rows would otherwise look faster than it is.
        if (tables.queryData<WideRow>("select * from wide").size() != kRows) throw Exception("Rows are missing");
    };
    bench::Report("data: mapping 10,000 rows of 30 columns / sqlite3_step",
                  bench::Ratio(mapRows, [&] { StepThrough(database); }), 2);
    sqlite3_close(database);
}

}  // namespace tarvex::data
