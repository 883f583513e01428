/*
 * Turns a parsed XML tree into sheets, rows and cells by nesting alone: the root's child elements
 * become sheets, their children rows, and theirs cells.
 */
#include "core/text/work_book.h"

#include "core/text/number_text.h"
#include "core/text/xml_document.h"

namespace tarvex {

namespace {

int Index(XmlElement element, std::string_view attribute) {
    return Parse<int>(element.GetAttribute(attribute));
}

WorkBook::Row ReadRow(XmlElement element, const WorkBook::Sheet& sheet) {
    WorkBook::Row row{&sheet, Index(element, "r"), {}};
    for (const XmlElement cell : element.Elements()) {
        row.Cells.push_back({&sheet, Index(cell, "r"), Index(cell, "c"), cell.InnerText()});
    }
    return row;
}

}  // namespace

std::unique_ptr<WorkBook> WorkBook::LoadFromXML(const XmlDocument& document) {
    auto book = std::make_unique<WorkBook>();
    const XmlElement root = document.DocumentElement();
    book->name_ = root.GetAttribute("name");
    for (const XmlElement element : root.Elements()) {
        // The sheet enters the deque before its rows are read, because rows and cells keep its
        // address. Later calls of push_back on a deque do not move it, as those on a vector could.
        book->sheets_.push_back({book.get(), std::string(element.GetAttribute("name")), {}});
        Sheet& sheet = book->sheets_.back();
        for (const XmlElement row : element.Elements()) sheet.Rows.push_back(ReadRow(row, sheet));
    }
    return book;
}

}  // namespace tarvex
