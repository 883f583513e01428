#pragma once

#include <array>
#include <optional>

#include "game/toolkit/lists/grids.h"
#include "platform/engine/math.h"

namespace tarvex::data {
class HeroData;
class SkillConfig;
}  // namespace tarvex::data

namespace tarvex::ui {

class UICompment;
class UEHero3D;
class UERoot;
class VxUIStars;

/// The page of a hero's attributes, as far as a card's star-up effect needs it.
class StarUpPage {
public:
    virtual ~StarUpPage() = default;

    /// Reads the attributes again, and returns by how much the first three have grown.
    virtual std::array<int, 3> TakeGains() = 0;
    /// The cover that keeps touches off the form while the gains fly.
    virtual void ShowCover(bool show) = 0;
    virtual void update() = 0;
};

/// Fills the row of skill icons on a card.
class HeroCardSkillAdapter final : public VxUICollectionAdapter<Ref<data::SkillConfig>> {
public:
    Ref<DisplayNode> CreateItem() override;
    void ParseData(const Ref<DisplayNode>& item, const Ref<data::SkillConfig>& data, int dataIndex) override;
};

/// A hero's large portrait, with its name, fighting power, stars and skills in frames of its colour. The portrait is a
/// model, which arrives later; a hero without one gets its flat picture. A click opens the scripts' detail view.
/// `Dispose` it, or the model keeps its camera.
class VxUIHeroCard final : public DisplayNode {
public:
    /// More skills than this shrink the row.
    static constexpr int SKILL_NUM = 4;
    /// The size factor at which a model has the size that its row gives.
    static constexpr float kUsualSize = 0.4f;
    /// How far left of the stars' end their animation starts.
    static inline float animStarWidth = 165;

    Ref<UEHero3D> heroImg3D;
    /// The model's size.
    float scaleSize;

    static void Describe();
    /// The path of the card model that belongs to a unit's model; none for a file that is no bundle.
    static std::optional<std::string> getCardName(const std::string& unitFile);

    /// `modelOffset` adds to that of the hero's row.
    explicit VxUIHeroCard(Ref<data::HeroData> hero, float sizeFactor = kUsualSize, engine::Vec2 modelOffset = {0, 0});

    using DisplayNode::Update;
    /// Shows another hero, but keeps the portrait.
    void Update(const Ref<data::HeroData>& hero);
    void setFightVisible(bool flag);
    /// Hides all that the hero's own page shows elsewhere.
    void hideForHeroInfo(bool flag);

    /// Plays the animation of a new star, then lets the gains fly and refreshes the page.
    void showStatUpEffect(const Ref<StarUpPage>& page);
    /// For the scripts to call when the texts have flown.
    void FinishTipShow();
    void ShowFlyTxt(const std::vector<std::string>& tips, const Point2D& point);

    /// These two size the portrait, its frame and the root, each time anew.
    void SetExpectedSize(float width, float height);
    void SetExpectedScale(float wRatio, float hRatio);
    /// Scales the whole card to this size.
    void SetAllExpectedSize(float w, float h);
    void SetStarOffsetX(float dx);
    void SetStarOffsetY(float dy);

    const Ref<UERoot>& Root() const { return root_; }
    void Dispose() override;
    ~VxUIHeroCard() override;

private:
    void ShowPortrait(engine::Vec2 modelOffset);
    void UpdateUI();
    void ShowFrames();
    void ShowFightPower();
    void ShowStars();
    void ShowSkills();
    void ShowCountry();
    void ShowGains(const Ref<StarUpPage>& page);

    Ref<data::HeroData> hero_;
    Ref<UERoot> root_;
    Ref<UICompment> portraitPlace_, clickArea_;
    Ref<VxUIStars> stars_;
    float starsEnd_ = 0;
    Ref<VxUIHList<Ref<data::SkillConfig>>> skills_ = MakeRef<VxUIHList<Ref<data::SkillConfig>>>();
    Weak<StarUpPage> page_;
};

struct VxUIHeroCardDetail {
    static void Show(const Ref<data::HeroData>& hero);
};

}  // namespace tarvex::ui
