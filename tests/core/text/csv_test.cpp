#include <gmock/gmock.h>

#include "core/reflection/describe.h"
#include "core/text/csv_parser.h"
#include "core/text/csv_table.h"
#include "core/text/work_book.h"
#include "core/text/xml_document.h"
#include "support/log_capture.h"
#include "support/throws.h"

namespace tarvex::test {
namespace {

using testing::ElementsAre;

TEST(CsvTable, CutsAtCommasOutsideQuotesAndAtEveryLineFeed) {
    const struct {
        const char* text;
        std::vector<std::vector<std::string>> cells;
    } cases[] = {{"", {{""}}},
                 {"a,\"b,c\", d \r\ne\n", {{"a", "b,c", "d"}, {"e"}, {""}}},
                 {"\"a\"\"b\"", {{"ab"}}},
                 {"\"a\nb,c\",d", {{"a"}, {"b,c", "d"}}}};
    CsvTable table;
    for (const auto& c : cases) {
        table.LoadFromText(c.text);
        EXPECT_EQ(table.Cells(), c.cells) << c.text;
    }
    EXPECT_EQ(table.MaxColumn(), 2);
    EXPECT_EQ(table.GetCell(1, 1), "d");
    EXPECT_EQ(table.GetCell(1, 0), std::nullopt);
    EXPECT_EQ(table.GetColumnCount(-1), -1);
    EXPECT_TRUE(table.IsEmptyRow(2));
}

struct Prize {
    int item = 9;
    int count = 9;
};

struct Stage {
    int id = -1;
    std::string name;
    Array<int> waves;
    std::vector<Prize> prizes;
};

class CsvRows : public testing::Test {
protected:
    CsvRows() {
        Class<Prize>("Csv.Prize").Field("item", &Prize::item).Field("count", &Prize::count);
        Class<Stage>("Csv.Stage")
            .Field("id", &Stage::id)
            .Field("name", &Stage::name)
            .Field("waves", &Stage::waves)
            .Field("prizes", &Stage::prizes);
    }

    LogCapture log;
};

TEST_F(CsvRows, FillFieldsByHeaderAndLoseOnlyTheCellsThatFail) {
    const auto stages = CsvParser::LoadCSVObjectList<Stage>(
        "a title\n"
        "name,id,remark,waves,prizes\n"
        "skipped,1,x,1;;3,\"1,2|3,\"\n"
        ",,\n"
        ",abc,x,5,7\n",
        1, 1, ';', '|');
    ASSERT_EQ(stages.size(), 2u);
    EXPECT_EQ(stages[0]->id, 1);
    EXPECT_EQ(stages[0]->name, "");
    EXPECT_THAT(stages[0]->waves, ElementsAre(1, 0, 3));
    EXPECT_THAT(stages[0]->prizes, ElementsAre(testing::FieldsAre(1, 2), testing::FieldsAre(3, 0)));
    EXPECT_EQ(stages[1]->id, -1);
    EXPECT_THAT(stages[1]->waves, ElementsAre(5));
    EXPECT_TRUE(stages[1]->prizes.empty());
    EXPECT_TRUE(log.Contains("abc"));
}

TEST_F(CsvRows, AreKeyedByOneColumn) {
    const auto load = [](const char* csv, const char* key) {
        return CsvParser::LoadCSVObjectMap<int, Stage>(csv, key, 0, 0, ';', '|');
    };
    const auto stages = load("id,name\n2,b\n,keyless\n1,a", "id");
    EXPECT_THAT(stages.Keys(), ElementsAre(2, 1));
    EXPECT_EQ(stages.At(1)->name, "a");
    EXPECT_THROW(load("id\n1\n1", "id"), ArgumentException);
    EXPECT_EQ(ErrorOf([&] { load("", "no"); }), "keyName[no] not found !");
}

TEST(WorkBook, LinksCellsToTheirSheets) {
    const auto book = WorkBook::LoadFromXML(
        XmlDocument::Parse("<b name='B'><s name='one'><r r='3'><c r='3' c='5'>x</c></r></s><s name='two'/></b>"));
    const WorkBook::Cell& cell = book->Sheets().at(0).Rows.at(0).Cells.at(0);
    EXPECT_THAT(cell, testing::FieldsAre(&book->Sheets().at(0), 3, 5, "x"));
    EXPECT_EQ(cell.OwnSheet->OwnWorkBook->Name(), "B");
    EXPECT_EQ(book->Sheets().at(1).Name, "two");
    EXPECT_THROW(WorkBook::LoadFromXML(XmlDocument::Parse("<b><s><r/></s></b>")), FormatException);
}

}  // namespace
}  // namespace tarvex::test
