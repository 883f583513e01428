/*
 * Walks the display tree depth first from a node, by default the whole stage, and joins the texts
 * into one string, a parent's before its children's.
 */
#pragma once

#include "ui/core/editor/elements.h"
#include "ui/render/stage/ui_stage.h"

namespace tarvex::test {

/// Every text that shows, toasts included, a line each.
inline std::string Texts(const Ref<ui::DisplayNode>& node = RefTo(&ui::UIStage::Instance())) {
    // A hidden node silences its whole subtree, even children that are visible themselves.
    if (!node->Visible()) return "";
    std::string texts;
    if (const auto label = As<ui::UILabel>(node)) texts = label->Text() + "\n";
    if (const auto box = As<ui::UITextBox>(node)) texts = box->Text() + "\n";
    if (const auto box = As<ui::UITextBoxHtml>(node); box && box->RichTextLayer()->GetText()) {
        texts = box->RichTextLayer()->GetText()->ToString() + "\n";
    }
    for (const auto& child : node->GetChildren()) texts += Texts(child);
    return texts;
}

}  // namespace tarvex::test
