#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace tarvex::data {

/// An announcement of the login screen, in rich-text markup.
struct Notice {
    std::string title;
    std::string content;
};

struct NoticeData {
    /// From the login service's `[{"title": ..., "content": ...}]`. Those without content are left out. Throws for an
    /// element that is no object.
    static NoticeData ParseFromJsonMini(std::string_view json);

    /// None unless the document is an array with elements.
    std::optional<std::vector<Notice>> noticeList;
};

}  // namespace tarvex::data
