#include "ui/core/register.h"

namespace tarvex::ui {

// Each is defined in the `*_types.cpp` of its folder.
void DescribeGeometry();
void DescribeGraphics();
void DescribeDisplay();
void DescribeActions();
void DescribeCells();
void DescribeComponents();
void DescribeScrollPanes();

void RegisterUICoreTypes() {
    DescribeGeometry();
    DescribeGraphics();
    DescribeDisplay();
    DescribeActions();
    DescribeCells();
    DescribeComponents();
    DescribeScrollPanes();
}

}  // namespace tarvex::ui
