#pragma once

namespace tarvex::ui {

/// Describes the widget extensions, and what they stand on, for templates, messages and scripts. May be repeated.
void RegisterWidgetExtensions();

// Its steps that lie in files of their own.
void DescribeButtons();
void DescribeHyperText();

}  // namespace tarvex::ui
