#pragma once

#include <string>

#include "platform/widgets/tweens.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/manager.h"

namespace tarvex::protocol {
struct ItemView;
}

// Short-lived texts and icons over a battle. Each `Show` gives null when the template is missing. Frame thread only.
namespace tarvex::battle {

/// An item that flies from its chest to the HUD's counter, is counted there, and is gone.
class PanelLootItem final : public ui::WgtExtraPanel<PanelLootItem> {
public:
    engine::Handle<ui::WgtExtraIconButton2> btnLootItem;

    /// Always a new one.
    static PanelLootItem* Show() { return CreateShow(false, "PanelLootItem"); }
    /// `position` is among the widgets.
    void setup(engine::Vec3 position, const Ref<protocol::ItemView>& itemView);

private:
    void FlyFrom(engine::Vec3 position);
    void oncomplete();
};

/// The notice of a kill by one of our units, with the killer's head. It is gone when it has faded.
class PanelTips final : public ui::WgtExtraPanel<PanelTips> {
public:
    engine::Handle<widgets::Label> labTips;
    engine::Handle<widgets::ImageBox> texKillerIcon;
    engine::Handle<widgets::AlphaTween> twenAlpha;
    engine::Handle<widgets::PositionTween> twenPos;

    /// Always a new one.
    static PanelTips* Show() { return CreateShow(false, "PanelTips"); }
    /// `killerID` is that of the zone's unit.
    void setup(const std::string& tips, int killerID);

    void starting() override;

private:
    /// They all come to rest in one place.
    void CoverEarlierNotices() const;
};

/// A word that stands somewhere for a second, and fades.
class PanelWorldTips final : public ui::WgtExtraPanel<PanelWorldTips> {
public:
    engine::Handle<widgets::Label> labTips;
    engine::Handle<widgets::AlphaTween> twenAlpha;

    static PanelWorldTips* Show() { return CreateShow(true, "panel_word_tips"); }
    void setup(const std::string& tips, engine::Vec3 position);

    void starting() override;
};

/// Numbers that rise from a point.
class HitHPPanel final : public ui::WgtExtraPanel<HitHPPanel> {
public:
    /// Hidden; every number is a copy of it.
    engine::Handle<widgets::Label> labTemplate;

    static HitHPPanel* Show() { return CreateShow(true, "panel_hit_num"); }
    void showHitHpNum(engine::Vec3 begin, int hitHP, const std::string& name);

    void starting() override;
};

void DescribeTipsPanels();

}  // namespace tarvex::battle
