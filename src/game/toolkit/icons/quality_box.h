#pragma once

#include <string>

#include "ui/core/editor/elements.h"

namespace tarvex::data {
class Item;
}

namespace tarvex::ui {

/// The base of every icon in a frame of its quality's colour: 0 grey, 1 green, 2 blue, 3 purple, 4 orange. A kind of
/// icon is a layout file and the names of its parts. A part that the layout lacks stays empty and is passed over, and
/// so is an image that is missing. Screens put their handlers on the `ClickableNode`.
class VxUIQualityBox : public UICompment {
public:
    Ref<UEImageBox> mImgDisplay;       ///< The picture.
    Ref<UEImageBox> mImgQuality;       ///< The frame.
    Ref<UEImageBox> mImgQualityKuang;  ///< A "plus" frame that follows the quality.
    Ref<UEImageBox> mImgFlag;          ///< The mark of fragments and soul stones.
    Ref<UEImageBox> img_xuanzhong;     ///< The focus highlight.
    Ref<UEImageBox> img_numback;       ///< A background of the count that follows the quality.
    /// Where the highlight rests.
    float baseX = 0;
    float baseY = 0;

    static void Describe();
    /// Shows the marker for a fragment or soul stone, and otherwise hides it.
    static void UpdateFlag(const Ref<UEImageBox>& marker, int propsTypeInt);

    // What it shows
    void SetQuality(int quality);
    void SetDisplayImage(const Ref<Image>& image);
    void SetQualityImage(const Ref<Image>& image);
    void SetImage(const std::string& path, const std::string& name);
    /// The picture and frame of any kind of item. Only those that may be fragments change the marker.
    void SetItem(const Ref<data::Item>& item);
    void UpdateFlag(int propsTypeInt) { UpdateFlag(mImgFlag, propsTypeInt); }
    /// Starts or ends the highlight's pulse.
    void setFocus(bool select);
    void setSelectImgTexture(const std::string& texName, SkinStyle imgStyle, int size);
    void ChangeBaseVisible(bool flag);
    void SetShowShadow(bool show);

    // Touch
    const Ref<UECanvas>& ClickableNode() const { return container_; }
    void SetTouchPass(bool pass);

    // Size and place. Each call builds on the last.
    Ref<Rectangle2D> Bounds() const override { return root_->Bounds(); }
    void SetOffsetX(float dx) { root_->SetX(root_->X() + dx); }
    void SetOffsetY(float dy) { root_->SetY(root_->Y() + dy); }
    /// Moves the container, and sizes the root to reach past it by as much.
    void SetOffset(float x, float y);
    /// Sizes the parts so that the picture gets this size. The second also sizes the root.
    void SetExpectedSize(float width, float height);
    virtual void SetAllExpectedSize(float width, float height);
    virtual void SetExpectedScale(float wRatio, float hRatio);

    /// An element of the layout.
    Ref<UICompment> GetUI(std::string_view name) const { return root_->GetUI(name); }

protected:
    /// The element names of the parts that most kinds have; empty for one that a kind has not.
    struct Parts {
        std::string_view layout{};  ///< Below the layouts' folder, without the suffix.
        std::string_view container{}, shadow{}, picture{}, frame{}, marker{}, highlight{};
    };

    explicit VxUIQualityBox(const Parts& parts);

    const Ref<UERoot>& Root() const { return root_; }
    int Quality() const { return quality_; }
    /// Empty when there is no such element of that kind.
    template <class T>
    Ref<T> Part(std::string_view name) const {
        return name.empty() ? nullptr : As<T>(GetUI(name));
    }
    /// These two throw, with the name, when the element is missing.
    Ref<UEImageBox> HiddenImage(std::string_view name) const;
    Ref<UELabel> EmptiedLabel(std::string_view name) const;
    /// The factors that give the picture this size.
    Point2D RatiosFor(float width, float height) const;

    /// The frame for a quality's advancement and break level, and the background of a count.
    static Ref<Image> PlusImage(int quality, int qualityLevel, int breakLevel);
    static Ref<Image> CountBackground(int quality);

private:
    void ShowItem(const std::string& icon, int quality);

    Ref<UERoot> root_;
    Ref<UECanvas> container_;
    Ref<UEImageBox> shadow_;
    int quality_ = 0;
};

/// A box that can shrink while it is pressed.
class VxUIClickableQualityBox : public VxUIQualityBox {
public:
    /// Off at first.
    void SetIsClickScale(bool shrinks) { *shrinks_ = shrinks; }
    void ResetScale();

protected:
    /// `pressNode` names the part that shrinks, if any.
    VxUIClickableQualityBox(const Parts& parts, std::string_view pressNode);

private:
    Ref<UECanvas> pressNode_;
    Ref<bool> shrinks_ = MakeRef<bool>(false);  ///< Shared with the container's handlers.
};

}  // namespace tarvex::ui
