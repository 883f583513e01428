#pragma once

#include "game/toolkit/forms/form.h"

namespace tarvex::data {
class HeroData;
class PropsItemData;
}  // namespace tarvex::data
namespace tarvex::protocol {
struct HeroView;
}

namespace tarvex::game {

/// Lets the player choose the heroes who get an experience pill. It has the tabs, the grid and the keys; the cells,
/// and the feeding, belong to the scripts. Opening it sorts the role's own list of heroes.
class PropsUseDanyaoUI final : public ui::Form {
public:
    explicit PropsUseDanyaoUI(Ref<data::PropsItemData> pill);

private:
    struct Entry {
        Ref<data::HeroData> hero;
        /// The scripts' instance, and the node that it has made, if any.
        Value cell;
        Ref<DisplayNode> node;
    };

    void OnInit() override;
    void OnShow() override;
    void OnDispose() override;
    bool OnKey(Key key) override;

    void LoadHeros();
    void RefreshScrolPan();
    void heroChange(const Ref<protocol::HeroView>& view) const;
    /// Of the heroes that the tab lists; null outside them.
    const Entry* EntryAt(int position) const;
    void OnKeyAtTabs(Key key);
    void MoveFocus(int position);

    Ref<data::PropsItemData> props_;
    ui::Script cells_;
    std::vector<Entry> entries_;
    /// Places in `entries_`.
    std::vector<size_t> heroIndexDisplay_;
    ui::TabBar tabs_;
    /// The position that has the keys' focus; -1 while the tabs have it.
    int selectIndex_ = -1;
};

}  // namespace tarvex::game
