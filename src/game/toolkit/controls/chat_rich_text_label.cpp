/*
 * Shows text made of styled runs and remembers where it was last tapped. InitData joins the runs
 * into one string for the text layer. TouchClick stores the tap, and GetClickInfo and ClickedLink
 * look up afterwards what lies under it.
 */
#include "game/toolkit/controls/chat_rich_text_label.h"

#include "core/reflection/describe.h"
#include "game/toolkit/helpers/ui_utils.h"

namespace tarvex::ui {

ChatRichTextLabel::ChatRichTextLabel() {
    RichTextLayer()->SetBorder(BORDERTIMES, BORDERCORLOR);
    SetWidth(DEFAULTTEXTWIDTH);
    SetEnable(true);
}

void ChatRichTextLabel::InitData(const std::vector<RichTextLabelData>& list) {
    const auto text = MakeRef<AttributedString>();
    // Each run's attribute is copied into an object of its own, so changing the list later does
    // not restyle the text.
    for (const RichTextLabelData& run : list) text->Append(run.text, MakeRef<TextAttribute>(run.attribute));
    RichTextLayer()->SetString(text);
}

void ChatRichTextLabel::TouchClick(const VxTouch& touch) {
    stageClick_ = {touch.GlobalX, touch.GlobalY};
    localClick_ = GlobalToLocal(stageClick_).value_or(Point2D());
    // The base class comes last, so that a click handler it raises can already ask for the link.
    ChatRichTextField::TouchClick(touch);
}

RichTextClickInfo ChatRichTextLabel::GetClickInfo() const {
    RichTextClickInfo info;
    if (RichTextLayer()) RichTextLayer()->Click(localClick_.x, localClick_.y, info);
    return info;
}

std::string ChatRichTextLabel::ClickedLink() const {
    const auto region = GetClickInfo().mRegion;
    // A tap may hit no region, and a region may have no attribute; both give an empty link.
    return region && region->Attribute() ? region->Attribute()->link : "";
}

void ChatRichTextLabel::Describe() {
    Class<RichTextLabelData>("RichTextLabelData")
        .Constructor<const RichTextLabelData&>()
        .Field("text", &RichTextLabelData::text)
        .Field("attribute", &RichTextLabelData::attribute);
    using T = ChatRichTextLabel;
    Class<T, ChatRichTextField>("ChatRichTextLabel")
        .Constant("BORDERTIMES", BORDERTIMES)
        .Constant("BORDERCORLOR", BORDERCORLOR)
        .Constant("DEFAULTTEXTWIDTH", DEFAULTTEXTWIDTH)
        .Method("SetWidth", &T::SetWidth)
        .Method("InitData", &T::InitData)
        .Method("GetClickInfo", &T::GetClickInfo)
        .Method("GetTouchPoint", &T::GetTouchPoint);
}

}  // namespace tarvex::ui
