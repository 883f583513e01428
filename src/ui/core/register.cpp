#include "ui/core/register.h"

namespace tarvex::ui {

// Each is defined in a `*_types.cpp` of its folder.
void DescribeGeometry();
void DescribeGraphics();
void DescribeDisplay();
void DescribeActions();
void DescribeCells();
void DescribeComponents();
void DescribeScrollPanes();
void DescribeRichText();
void DescribeTextWidgets();
void DescribeLayoutFiles();

void RegisterUICoreTypes() {
    DescribeGeometry();
    DescribeGraphics();
    DescribeDisplay();
    DescribeActions();
    DescribeCells();
    DescribeComponents();
    DescribeScrollPanes();
    DescribeRichText();
    DescribeTextWidgets();
    DescribeLayoutFiles();
}

}  // namespace tarvex::ui
