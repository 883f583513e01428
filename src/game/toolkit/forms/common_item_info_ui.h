#pragma once

#include <optional>

#include "game/toolkit/forms/form.h"

namespace tarvex::data {
class PropsConfig;
class PropsItemData;
}  // namespace tarvex::data

namespace tarvex::ui {

/// The popup that describes an item other than equipment, and says how many the player holds. Call the setters before
/// `Show`.
class CommonItemInfoUI final : public Form {
public:
    static void Describe();

    explicit CommonItemInfoUI(const Ref<data::PropsItemData>& item);
    /// `num` shows only after `SetNumName`, and for rewards that nobody holds, such as experience.
    CommonItemInfoUI(Ref<data::PropsConfig> config, int num, bool showPrice);

    /// What confirming does. The popup then stays open.
    void SetSureHandler(Action func) { func_ = std::move(func); }
    /// An empty text is ignored.
    void SetButtonText(const std::string& text);
    /// Shows this markup in place of the item's lore, with a cancel button beside the confirming one.
    void SetRichText(std::optional<std::string> markup) { richText_ = std::move(markup); }
    void SetShowPrice(bool show) { showPrice_ = show; }
    /// Shows the count that was given, under this caption, in place of the one held.
    void SetNumName(const std::string& caption);

    void Dispose() override;

private:
    void OnInit() override;
    void OnShow() override;
    bool OnKey(Key key) override;

    void ShowItem();
    void Confirm();

    Ref<data::PropsConfig> config_;
    int64_t myNum_, num_;
    bool showPrice_;
    Action func_;
    std::string btnText_;
    std::optional<std::string> richText_, numName_;
};

}  // namespace tarvex::ui
