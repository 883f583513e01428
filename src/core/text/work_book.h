#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

namespace tarvex {

class XmlDocument;

/// Sheets of rows of cells, in document order. The back links hold for as long as the workbook lives.
class WorkBook {
public:
    struct Sheet;

    struct Cell {
        const Sheet* OwnSheet;
        int RowIndex;
        int ColumnIndex;
        std::string Text;

        const std::string& ToString() const { return Text; }
    };

    struct Row {
        const Sheet* OwnSheet;
        int RowIndex;
        std::vector<Cell> Cells;
    };

    struct Sheet {
        const WorkBook* OwnWorkBook;
        std::string Name;
        std::vector<Row> Rows;
    };

    /// Only the nesting and the attributes "name", "r" and "c" count, not the tags. A bad index throws.
    static std::unique_ptr<WorkBook> LoadFromXML(const XmlDocument& document);

    WorkBook() = default;
    WorkBook(const WorkBook&) = delete;
    WorkBook& operator=(const WorkBook&) = delete;

    const std::string& Name() const { return name_; }
    const std::deque<Sheet>& Sheets() const { return sheets_; }

private:
    std::string name_;
    std::deque<Sheet> sheets_;
};

}  // namespace tarvex
