#pragma once

#include "game/toolkit/forms/form.h"

namespace tarvex::data {
class HeroData;
}

namespace tarvex::game {

class TabUIHeroValue;

/// The popup that gives a hero its next star for souls and gold. The request goes out unchecked. After a success it
/// stays open unseen, which keeps touches and keys off the page, until the page has played its effect and closes it.
class ShengXingContent final : public ui::Form {
public:
    ShengXingContent(TabUIHeroValue& page, Ref<data::HeroData> hero);

    void update();

private:
    void OnInit() override;
    bool OnKey(Key /*key*/) override { return hasSucceeded_; }

    void ShowStars() const;
    void ShowGrowth() const;
    void StarUp();
    void HandOver(int starsBefore);

    Weak<TabUIHeroValue> page_;
    Ref<data::HeroData> hero_;
    bool hasSucceeded_ = false;
};

}  // namespace tarvex::game
