#pragma once

#include "game/toolkit/forms/controls.h"

namespace tarvex::data {
class HeroData;
}
namespace tarvex::ui {
class VxUIHeroIcon;
}

namespace tarvex::game {

/// What the cells of the hero list share: a name, a head, a profession, and two highlights.
class HeroBaseCell : public ui::DisplayNode {
public:
    /// The control that takes the taps.
    static constexpr const char* kBody = "cav_wujiang001";

    const Ref<data::HeroData>& Hero() const { return data_; }
    const ui::Controls& Parts() const { return parts_; }
    float Height() const { return parts_.Root()->Height(); }

    /// The cell's own highlight, for touches.
    void ShowTouched(bool show) const { parts_.SetShown("img_xuanzhong", show); }
    /// Takes the list's frame for the keys' focus to this cell, the `index`th of the grid, and lets it pulse.
    void OnSelected(ui::UICompment& selectImg, const Ref<ui::UEScrollPan>& grid, int index) const;
    /// May be called again, to show what has changed.
    virtual void SetData(const Ref<data::HeroData>& hero) = 0;

protected:
    explicit HeroBaseCell(Ref<ui::UICompment> tree);

    /// Keeps the hero, and shows its name and profession.
    void ShowIdentity(const Ref<data::HeroData>& hero, const std::string& name, int quality);
    /// Of an owned hero, on its head.
    void ShowLevel() const;

    ui::Controls parts_;
    Ref<data::HeroData> data_;
    Ref<ui::VxUIHeroIcon> heroIcon_;
};

/// The cell of an owned hero, with its power, its duty and its equipment.
class HeroViewCell final : public HeroBaseCell {
public:
    static void Describe();
    static std::string getStrByProType(int profession);

    HeroViewCell();
    /// With a copy of that tree.
    explicit HeroViewCell(const Ref<ui::UICompment>& root);

    void SetData(const Ref<data::HeroData>& hero) override;
    /// Without a hero.
    Ref<DisplayNode> Clone() override;

private:
    void Init();
    void ShowPower() const;
    void ShowDuty() const;
    void ShowSlot(int slot) const;
};

/// The cell of a hero that the player does not own, with the soul stones that recruiting it takes.
class HeroViewCellInactive final : public HeroBaseCell {
public:
    HeroViewCellInactive();
    /// With a copy of that tree.
    explicit HeroViewCellInactive(const Ref<ui::UICompment>& root);

    void SetData(const Ref<data::HeroData>& hero) override;
    Ref<DisplayNode> Clone() override;

private:
    void ShowSouls() const;
};

}  // namespace tarvex::game
