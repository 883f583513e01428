/*
 * Turns the login service's JSON text into notices in array order, all or nothing: one element of
 * the wrong kind throws, and those already read are lost.
 */
#include "game/data/notice_data.h"

#include "core/reflection/convert.h"
#include "core/text/json_value.h"

namespace tarvex::data {

NoticeData NoticeData::ParseFromJsonMini(std::string_view json) {
    // Text that cannot be parsed becomes a null value, which is no list, so it ends as the empty
    // result below.
    const Value document = ParseJson(json).value_or(Value());
    const JsonList* elements = document.To<JsonList>();
    if (!elements || elements->empty()) return {};

    std::vector<Notice> notices;
    for (const Value& element : *elements) {
        const JsonMap* fields = element.To<JsonMap>();
        if (!fields) throw FormatException("A notice is no JSON object: " + ToJson(element));
        const Value title = fields->Get("title");
        const Value content = fields->Get("content");
        if (!content.IsNull()) notices.push_back({title.IsNull() ? "" : title.ToString(), content.ToString()});
    }
    // When no entry has content, this is an empty list rather than none.
    return {std::move(notices)};
}

}  // namespace tarvex::data
