#pragma once

#include "game/toolkit/forms/form_panel.h"

namespace tarvex::data {
class HeroData;
struct HeroSimpleInfo;
}  // namespace tarvex::data

namespace tarvex::ui {

/// Shows an effect, plays its first animation once, and hides it again.
void PlayEffectOnce(UIImageBox& effect);

/// A hero on a battle's result: its head, and the level and experience that it had before the fight. The form then
/// lets the bar fill, step by step.
class HeroInfoContent : public FormPanel {
public:
    HeroInfoContent();

    /// Without a snapshot the level is 0 and the bar empty.
    void InitData(const Ref<data::HeroData>& hero, const Ref<data::HeroSimpleInfo>& beforeFight);
    /// Moves a few points of `toAddExp` into the bar. When that fills, the level jumps to the hero's present one. The
    /// last step leaves the bar as the hero now is.
    void update(int& toAddExp);

private:
    /// What the bar says when the hero can learn no more.
    virtual std::string FullText() const;
    void TakePresentState();
    void ShowProgress();
    void showEffect();

    Ref<data::HeroData> hero_;
    int levelupExp_ = 0;
    int level_ = 0;
    int exp_ = 0;
};

class GuildCopyHeroInfoContent final : public HeroInfoContent {
    std::string FullText() const override;
};

/// Says how much experience a hero has, and needs for its next level. Its page adds, places and removes it.
class ExpTip final : public DisplayNode {
public:
    /// Its size, and where the text lies in it.
    ExpTip(const Ref<data::HeroData>& hero, float w, float h, float x, float y);
};

}  // namespace tarvex::ui
