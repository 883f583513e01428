#pragma once

#include "game/protocol/role_records.h"
#include "game/toolkit/forms/form.h"

namespace tarvex::game {

/// What a chest has just given, in two columns. A tap on a prize describes it.
class PropsUseChestsUI final : public ui::Form {
public:
    using Items = Array<Ref<protocol::ItemView>>;

    explicit PropsUseChestsUI(Items items);

private:
    void OnInit() override;
    Ref<DisplayNode> MakeCell(size_t index) const;

    Items items_;
};

}  // namespace tarvex::game
