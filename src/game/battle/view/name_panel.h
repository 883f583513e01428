#pragma once

#include <string>

#include "platform/widgets/label.h"
#include "platform/widgets/slider.h"
#include "platform/widgets/sprite.h"
#include "ui/widgets/manager.h"

namespace tarvex::battle {

class UnitMono;

/// What floats over one unit's head: bars that show for a moment after a change, and numbers and words, which it
/// borrows from `PanelHeadTips`. It follows the unit only while the bars show. Frame thread only.
class NamePanel final : public ui::WgtExtraPanel<NamePanel> {
public:
    using Font = Ref<widgets::Font>;

    /// The MP bar and the warning lie below the HP bar, and hide with it.
    engine::Handle<widgets::Slider> sldHP, sliMP;
    /// Warns of low HP.
    engine::Handle<widgets::Sprite> sprSldEffect;
    /// Hidden; numbers appear beside it.
    engine::Handle<widgets::Label> labTemplate;
    Font ourHurtFont, enemyHurtFont, tipsFont, addHPNum, addMPNum, buffUp, buffDown, buffTips;
    /// The sprites of the HP bar, on our side and the enemy's.
    std::string greenHp = "sld_hp_1";
    std::string redHp = "sld_hp_2";
    /// Above the unit's name bone, in the scene's units.
    float HPHeightOffset = 0.5f;

    static void Describe();
    /// Always a new one. Null when the template is missing.
    static NamePanel* Show() { return CreateShow(false, "panel_name"); }
    void setup(UnitMono& unitMono);

    /// Brings the bars up to date, and shows them.
    void freshHPMP();
    // Numbers; 0 shows nothing. A hit that is below 0 heals.
    void showHurt(int hitPoint, bool isCritical);
    void showAddHP(int num);
    void showAddMP(int num);
    // Words, as they are given.
    void showTips(const std::string& tips);
    void showBuffUp(const std::string& tips);
    void showBuffDown(const std::string& tips);
    void showBuffTips(const std::string& tips);

    void starting() override;

private:
    struct Floater {
        Font font;
        float size;
        /// Above the panel.
        float fromY = 30;
        /// Otherwise it stays where the panel was.
        bool follows = true;
        float scale = 1;
        /// It needs an outline to be read over the battle; the pictures of the figures bring their own.
        bool isWord = false;
    };

    static constexpr float kShowSeconds = 1.5f;

    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;

    void FollowUnit();
    void freshHPMPSlider();
    const Font& HurtFont() const;
    void ShowWords(const std::string& tips, const Font& font, float size);
    void creatNewNum(const std::string& text, const Floater& look);

    engine::Handle<UnitMono> unitMono_;
    float showTime_ = kShowSeconds;
    bool isPause_ = false;
};

}  // namespace tarvex::battle
