#pragma once

#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "core/io/resource.h"
#include "core/reflection/object.h"
#include "ui/core/geometry/geometry.h"

namespace tarvex::test {

/// The sample's layouts with no more in them than a page needs, as another studio may draw them.
class BareLayouts final : public Object, public IResourceLoader {
public:
    /// Where the file has each root.
    static constexpr ui::Point2D kOwnPlace{7, 9};

    struct Layout {
        /// "main/ui_main_qimingzi". The root gets this name.
        std::string path;
        /// Names, with blanks between them. All else is gone or has no name. "lbl_*" stands for all that begin so, and
        /// "cav_head+" for a control that also holds a badge: its name is that of the control and "badge".
        std::string elements = {};
        /// Where the root must stand in the end. Without a place it may be anywhere, as in a form or a list.
        std::optional<ui::Point2D> place = {};
    };

    static std::vector<std::string> Badges(const Layout& layout);

    /// From now on these come bare, and all others as they are.
    void Serve(const std::vector<Layout>& layouts);

    std::optional<Bytes> LoadData(const std::string& path) override;
    bool ExistData(const std::string& path) override;

private:
    std::mutex mutex_;
    std::map<std::string, std::string> files_;
};

}  // namespace tarvex::test
