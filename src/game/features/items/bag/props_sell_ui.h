#pragma once

#include "game/features/items/common.h"
#include "game/toolkit/forms/form.h"

namespace tarvex::game {

/// Fills the head that the item popup and the sell form have in common: icon, name, count and price.
void ShowStack(const ui::Controls& controls, const Stack& stack);

/// Asks how many of a stack to sell, and sells them. It stays open until none is left.
class PropsSellUI final : public ui::Form {
public:
    explicit PropsSellUI(Stack entry);

    void OnKeyDown(Key keyNum) override;
    /// Repeats the step of a button that is held.
    void Update(float deltaTime) override;

private:
    /// The most that one sale can carry.
    static constexpr int kMaxValue = 9999;

    void OnInit() override;
    bool OnKey(Key key) override;

    void InitData();
    void Sell();
    void BindStep(std::string_view button, int step);
    /// Keeps it between 1 and what can be sold.
    void SetSellCount(int count);

    Stack propsData_;
    int sellCount_ = kMaxValue;
    int heldStep_ = 0;  ///< 1 or -1 while a button or an arrow key is held.
    int heldFrames_ = 0;
};

}  // namespace tarvex::game
