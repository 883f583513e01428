/*
 * Describes the two bases that templates and timed key frames build on, so that derived classes
 * need not repeat their members.
 */
#include "zone/model/templates/template_data.h"

#include "core/io/external_fields.h"
#include "core/reflection/describe.h"

namespace tarvex::zone {

void ITemplateData::Describe() {
    // Both entries give the same number, since `GetID` forwards to the virtual `TemplateID`.
    Class<ITemplateData, IExternalizable>("VizireVA.Zone.ITemplateData")
        .Property("TemplateID", &ITemplateData::TemplateID)
        .Method("GetID", &ITemplateData::GetID);
}

std::string BaseKeyFrame::ToString() const {
    // A frame at 250 ms reads "Frame: @250".
    return "Frame: @" + std::to_string(FrameMS);
}

TARVEX_EXTERNAL_FIELDS(BaseKeyFrame, FrameMS)

void BaseKeyFrame::Describe() {
    Class<BaseKeyFrame, IExternalizable>("VizireVA.Zone.BaseKeyFrame")
        .Abstract()
        .Field("FrameMS", &BaseKeyFrame::FrameMS);
}

}  // namespace tarvex::zone
