/*
 * Cuts layouts down to the elements that a test names, and serves the results in place of the full
 * files. Serve strips each layout, swaps in the whole new set and clears the editor's cache;
 * LoadData then answers from that set and turns to the driver for other paths. Names are parted by
 * blanks: a trailing "+" asks for a badge as well, and a trailing "*" makes the name a prefix.
 */
#include "support/client/bare_layouts.h"

#include <algorithm>

#include "core/text/strings.h"
#include "core/text/xml_document.h"
#include "game/toolkit/forms/controls.h"
#include "ui/render/driver/kiln_driver.h"
#include "ui/render/stage/tarvex_ui_editor.h"

namespace tarvex::test {
namespace {

constexpr const char* kChildren = "childs";

std::vector<std::string> NamesIn(const BareLayouts::Layout& layout) {
    return Split(layout.elements, ' ', EmptyPieces::Drop);
}

// Lists are split at blanks, so no listed name can equal a badge's.
std::string BadgeOf(std::string_view control) {
    return std::string(control) + " badge";
}

class Stripper {
public:
    explicit Stripper(const BareLayouts::Layout& layout) : layout_(layout), wanted_(NamesIn(layout)) {}

    std::string Strip(ByteView file) const {
        const XmlDocument whole = XmlDocument::Parse(file);
        const XmlDocument bare(whole.DocumentElement().Name());
        XmlElement root = bare.DocumentElement();
        Copy(whole.DocumentElement(), root);
        // Set after the copy, which brings the file's own name and place along.
        root.SetAttribute("name", layout_.path);
        root.SetAttribute("x", ToText(BareLayouts::kOwnPlace.x));
        root.SetAttribute("y", ToText(BareLayouts::kOwnPlace.y));
        return bare.ToString();
    }

private:
    bool IsWanted(const XmlElement& element) const {
        const std::string name(element.GetAttribute("name"));
        return std::ranges::any_of(wanted_, [&](const std::string& wanted) {
            // "ok" and "ok+" both match an element named "ok", and "row_*" matches "row_1". A lone
            // "*" matches everything, unnamed elements included.
            return wanted == name || wanted == name + "+" ||
                   (wanted.ends_with('*') && name.starts_with(wanted.substr(0, wanted.size() - 1)));
        });
    }
    // A parent has to stay if anything below it is wanted, at whatever depth, or the wanted
    // element would be lost with it.
    bool HoldsWanted(const XmlElement& element) const {
        if (IsWanted(element)) return true;
        for (const XmlElement child : element.Child(kChildren).Elements()) {
            if (HoldsWanted(child)) return true;
        }
        return false;
    }

    void Copy(const XmlElement& from, XmlElement to) const {
        for (const auto& [name, value] : from.Attributes()) to.SetAttribute(name, value);
        for (const XmlElement part : from.Elements()) {
            XmlElement copy = to.AppendElement(part.Name());
            // Only lists of children are filtered, and other parts are copied. The two methods
            // call each other, so the filter reaches every level.
            part.Name() == kChildren ? CopyChildren(part, copy) : Copy(part, copy);
        }
    }
    void CopyChildren(const XmlElement& from, XmlElement to) const {
        for (const XmlElement child : from.Elements()) {
            if (!HoldsWanted(child)) continue;
            XmlElement copy = to.AppendElement(child.Name());
            Copy(child, copy);
            // A parent that is kept only for its contents loses its name, so a search by name does
            // not find it.
            if (!IsWanted(child)) copy.SetAttribute("name", "");
            // Asks for the exact name with a "+", so elements matched by a prefix get no badge.
            if (std::ranges::count(wanted_, std::string(child.GetAttribute("name")) + "+") > 0) AddBadge(copy);
        }
    }
    /// Of the same kind, since each kind has attributes of its own.
    static void AddBadge(XmlElement control) {
        XmlElement children = control.Child(kChildren);
        if (!children) children = control.AppendElement(kChildren);
        XmlElement badge = children.AppendElement(control.Name());
        // The copy brings the control's name and size too, so both are replaced afterwards.
        for (const auto& [name, value] : control.Attributes()) badge.SetAttribute(name, value);
        badge.SetAttribute("name", BadgeOf(control.GetAttribute("name")));
        for (const char* size : {"width", "height"}) badge.SetAttribute(size, "1");
    }

    // Held by reference, so the layout must outlive the stripper; Serve uses each one within a
    // single statement.
    const BareLayouts::Layout& layout_;
    const std::vector<std::string> wanted_;
};

}  // namespace

std::vector<std::string> BareLayouts::Badges(const Layout& layout) {
    std::vector<std::string> badges;
    for (const std::string& name : NamesIn(layout)) {
        // "ok+" gives "ok badge", the same name that stripping puts in the layout.
        if (name.ends_with('+')) badges.push_back(BadgeOf(name.substr(0, name.size() - 1)));
    }
    return badges;
}

void BareLayouts::Serve(const std::vector<Layout>& layouts) {
    std::map<std::string, std::string> files;
    for (const Layout& layout : layouts) {
        const std::string path = ui::LayoutPath(layout.path);
        // Reads the full file from the driver and not from the set being served, so a layout can
        // be served again with other names. A missing file throws here, before the old set is
        // touched.
        files[path] = Stripper(layout).Strip(ui::KilnDriver::KilnInstance().LoadData(path).value());
    }
    {
        // The stripping is done by now, so readers wait only for the move.
        const std::lock_guard lock(mutex_);
        files_ = std::move(files);
    }
    // Layouts that the editor has kept from earlier reads would otherwise go on being used.
    ui::TarvexUIEditor::Instance().CleanXMLCache();
}

std::optional<Bytes> BareLayouts::LoadData(const std::string& path) {
    {
        const std::lock_guard lock(mutex_);
        if (const auto file = files_.find(path); file != files_.end()) return ToBytes(file->second);
    }
    return ui::KilnDriver::KilnInstance().LoadData(path);
}

bool BareLayouts::ExistData(const std::string& path) {
    // Served paths were themselves read from the driver, so its answer covers them too.
    return ui::KilnDriver::KilnInstance().ExistData(path);
}

}  // namespace tarvex::test
