#pragma once

#include "game/features/duel/scene/scene_effect.h"
#include "ui/widgets/component.h"

namespace tarvex::widgets {
class Font;
class Label;
class Slider;
}  // namespace tarvex::widgets

namespace tarvex::game {

class PlayerInfo;

/// Numbers and words that rise from a duellist's head. His fighter owns it. Frame thread only.
class DuelNamePanel : public ui::WgtExtraWidget {
public:
    using Font = Ref<widgets::Font>;

    engine::Handle<widgets::Label> labHP;
    engine::Handle<widgets::Slider> sldHP;
    /// A copy lives until its second position tween has finished.
    engine::Handle<widgets::Label> labTemplate, labTemplateParry;
    Font hurtFont, uiFont, buffDown, buffUp;
    /// Above the head, in the scene's units.
    float numberHeightOffset = 0.5f;

    static void Describe();

    void Setup(engine::Entity& model, Scene_Effect& cameras);
    void showSoloSkillHurtNum(const std::string& desc);

protected:
    void resetHpPos();
    widgets::Label* Float(const engine::Handle<widgets::Label>& pattern, const Font& font, const std::string& text);
    void FloatNumber(int hurt, bool isCritical);

private:
    engine::Vec3 GetWgtPosByTrasPos(engine::Vec3 position) const;

    engine::Handle<engine::Entity> anchorPoint_;
    engine::Handle<Scene_Effect> cameras_;
};

/// That of the short duel.
class OneVsOneNamePanel2 final : public DuelNamePanel {
public:
    /// Always a new one. Null when the template is missing.
    static OneVsOneNamePanel2* Show();

    void showHurt(int hurt);
};

/// That of the full duel, which also shows the HP bar for a moment.
class OneVsOneNamePanel final : public DuelNamePanel {
public:
    static OneVsOneNamePanel* Show();

    /// The action must carry a damage.
    void showHurt(const ActionStruct& action);

private:
    void showHitHpNum(const ActionStruct& action);
    void freshHP(const PlayerInfo& info);
    void OnUpdate() override;

    bool isShow_ = false;
    double disVisiableTime_ = 0;
};

}  // namespace tarvex::game
