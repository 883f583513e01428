/*
 * Builds a grid of template copies inside a scroll area and moves it behind the window. A set
 * `dirty` makes the next update call UpdateContent, which settles the cell size, sizes the
 * content, destroys the old copies and clones new ones. ScrollTo shifts the content and then
 * raises onValueChanged, to which the table listens while enabled; its handler only writes to the
 * log.
 */
#include "game/toolkit/lists/scroll_table.h"

#include <fmt/format.h>

#include "core/log/debuger.h"
#include "core/reflection/describe.h"
#include "core/util/numbers.h"

namespace tarvex::ui {
namespace {

using engine::Entity;
using engine::Vec2;

/// Every cell is an entity, whether or not it is in view.
constexpr int kMostCells = 10000;

// An entity without a RectArea gets one of size zero, so even reading a size can add the
// component.
Vec2& SizeOf(Entity& entity) {
    return entity.GetOrAdd<RectArea>().size;
}

}  // namespace

void ScrollArea::ScrollTo(Vec2 position) {
    // Content 1000 high in a window of 400 moves by 300 at position 0.5. The lower bound of 0
    // keeps content smaller than its window in place.
    const Vec2 offset = glm::max(SizeOf(*content) - SizeOf(GetEntity()), Vec2(0)) * position;
    content->SetLocalPosition({-offset.x, offset.y, 0});
    onValueChanged(position);
}

void ScrollTable::Describe() {
    Class<RectArea, Component>("RectArea").Field("size", &RectArea::size);
    Class<ScrollArea, Component>("ScrollArea")
        .Field("content", &ScrollArea::content)
        .Method("ScrollTo", &ScrollArea::ScrollTo);
    using T = ScrollTable;
    Class<T, Component>("ScrollTable")
        .Field("cellTemplate", &T::cellTemplate)
        .Field("Row", &T::Row)
        .Field("Column", &T::Column)
        .Field("dirty", &T::dirty)
        .Field("templateSize", &T::templateSize)
        .Method("UpdateContent", &T::UpdateContent)
        .Method("Clear", &T::Clear);
}

void ScrollTable::OnEnable() {
    GetEntity().GetOrAdd<ScrollArea>().onValueChanged.Add(this, [this](Vec2 position) { onScroll(position); });
}

void ScrollTable::OnDisable() {
    // Get rather than GetOrAdd, so that disabling never adds a scroll area.
    if (auto* area = GetEntity().Get<ScrollArea>()) area->onValueChanged.RemoveAll(this);
}

void ScrollTable::OnUpdate() {
    // The flag falls before the build, so a build that throws is not tried again each frame.
    if (std::exchange(dirty, false)) UpdateContent();
}

Entity& ScrollTable::Content() {
    ScrollArea& area = GetEntity().GetOrAdd<ScrollArea>();
    if (!area.content) area.content = Entity::Create("Content", &GetEntity());
    return *area.content;
}

float ScrollTable::CellSide(int axis, int count) {
    if (templateSize[axis] == kSizeOfTemplate) return SizeOf(*cellTemplate)[axis];
    if (templateSize[axis] == kShareOfContent) return DivideOrZero(SizeOf(Content())[axis], static_cast<float>(count));
    return templateSize[axis];
}

void ScrollTable::UpdateContent() {
    // The product is taken in 64 bits, since two large counts would overflow an int. Counts below
    // 1 are taken as 1, so 0 rows by 20000 columns is still refused.
    if (int64_t{std::max(Row, 1)} * std::max(Column, 1) > kMostCells)
        throw ArgumentException(fmt::format("A table of {} by {} cells is too large", Row, Column));
    if (!cellTemplate) throw InvalidOperationException("It has no cellTemplate to copy");
    // This must precede the resizing of the content, because a share is measured from its old
    // size: a width of 600 and 3 columns give 200. Later builds find plain numbers here and keep
    // them, unless a special value is set again.
    templateSize = {CellSide(0, Column), CellSide(1, Row)};
    SizeOf(Content()) = templateSize * Vec2(Column, Row);
    Clear();
    for (int row = 0; row < Row; ++row) {
        for (int column = 0; column < Column; ++column) {
            Entity& cell = cellTemplate->Clone(&Content());
            // Y grows upwards, hence the minus: with cells 50 high, row 2 lies at -100.
            cell.SetLocalPosition({templateSize * Vec2(column, -row), 0});
            SizeOf(cell) = templateSize;
            cells.Put(column + row * Column, cell);
        }
    }
}

void ScrollTable::Clear() {
    for (const auto& [index, cell] : cells) {
        if (cell) cell->Destroy();
    }
    cells.Clear();
}

void ScrollTable::onScroll(Vec2 position) {
    const Vec2 size = SizeOf(Content());
    const Vec2 first = position * size / templateSize;
    const Vec2 last = first + size / templateSize;
    Debuger::Log(fmt::format("pos {},{}", position.x * size.x, position.y * size.y));
    Debuger::Log(fmt::format("{},{} - {},{}", first.x, first.y, last.x, last.y));
}

}  // namespace tarvex::ui
