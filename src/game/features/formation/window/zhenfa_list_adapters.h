#pragma once

#include "game/data/formation/formation_buff_item.h"
#include "game/toolkit/lists/vx_ui_collection.h"

namespace tarvex::game {

/// For the list of owned buffs: first those in use, by army, then the better, then the higher.
class ZhenfaListAdapter final : public ui::VxUICollectionAdapter<Ref<data::FormationBuffItem>> {
public:
    using Node = const Ref<ui::DisplayNode>&;
    using Buff = const Ref<data::FormationBuffItem>&;

    Ref<ui::DisplayNode> CreateItem() override;
    void ParseData(Node item, Buff buff, int dataIndex) override;
    Ref<ui::DisplayNode> GetClickableNode(Node item) override;
    void OnSelect(Node item, int index) override;
    void OnUnSelect(Node item, int index) override;
    int Compare(Buff a, Buff b) override;
};

/// For the list of buffs to feed to another: first the orange ones, then the poorer, then the lower.
class ZhenfaListAdapter2 final : public ui::VxUICollectionAdapter<Ref<data::FormationBuffItem>> {
public:
    using Node = const Ref<ui::DisplayNode>&;
    using Buff = const Ref<data::FormationBuffItem>&;

    Ref<ui::DisplayNode> CreateItem() override;
    void ParseData(Node item, Buff buff, int dataIndex) override;
    Ref<ui::DisplayNode> GetClickableNode(Node item) override;
    void OnSelect(Node item, int index) override;
    void OnUnSelect(Node item, int index) override;
    int Compare(Buff a, Buff b) override;
};

}  // namespace tarvex::game
