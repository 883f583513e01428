#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "core/reflection/value.h"
#include "ui/core/actions/action_node.h"
#include "ui/core/components/ui_layout.h"

namespace tarvex::ui {

/// The base of every widget and layout element: an action node with a skin, a size, and the name that its layout file
/// gave it.
class UICompment : public ActionNode {
public:
    /// Without a skin it makes an empty one.
    explicit UICompment(Ref<UILayout> layout = {});

    /// The key of `GetUI`.
    const std::string& EditName() const { return editName_; }
    void SetEditName(std::string name) { editName_ = std::move(name); }
    /// These two are the game's own. A layout file's "userData" arrives as text.
    int UserTag() const { return userTag_; }
    void SetUserTag(int tag) { userTag_ = tag; }
    const Value& UserData() const { return userData_; }
    void SetUserData(Value data) { userData_ = std::move(data); }

    /// May be empty.
    virtual Ref<UILayout> Layout() const { return layout_; }
    virtual void SetLayout(const Ref<UILayout>& layout) { layout_ = layout; }
    /// Shows the whole image in the skin's present style, and takes the size of `bounds` if given.
    void SetImage(const Ref<Image>& image, const std::optional<Rectangle2D>& bounds = {});

    /// The size of the bounds; 0 without any.
    virtual float Width() const;
    virtual float Height() const;
    virtual void setSize(float w, float h) { resize(w, h, false); }
    /// Overridden by widgets that place their content.
    virtual void resize(float w, float h, bool flush);
    void SetLocation(float x, float y);

    /// Finds a component below this one by its layout name. Direct children win over deeper ones, later ones over
    /// earlier ones, and nodes that are not components hide whatever lies below them.
    Ref<UICompment> GetUI(std::string_view editName) const;
    /// The same as a `T`; throws when the component is something else.
    template <class T>
    Ref<T> GetUI(std::string_view editName) const {
        return Cast<T>(GetUI(editName));
    }

    void Update(float deltaTime) override;
    void Draw(Graphics& g) override;
    void Dispose() override;

protected:
    std::string NameForLog() const override { return editName_.empty() ? ActionNode::NameForLog() : editName_; }

private:
    std::string editName_;
    int userTag_ = 0;
    Value userData_;
    Ref<UILayout> layout_;
};

/// A container that cuts its children off at its scroll rectangle, if it has one.
class UICanvas : public UICompment {
public:
    void Visit(Graphics& g) override { VisitClipped(g); }
};

/// The root of a layout file.
class UIRoot : public UICompment {};

/// The slot of a layout file inside another.
class UIFileNode : public UICompment {};

}  // namespace tarvex::ui
