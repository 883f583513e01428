#pragma once

#include "game/data/db/rows.h"

namespace tarvex::ui {
class AttributedString;
}

namespace tarvex::data {

/// A help text, in rich-text markup.
class HelperConfig : public Object {
public:
    static constexpr int ID_PVP_OVO = 1;
    static constexpr int ID_PVP_MVM = 2;
    static constexpr int ID_MASTER_SKILL = 3;
    static constexpr int ID_PVP_SNEER = 4;

    int ID = 0;
    std::string Content;
    int IsEffect = 0;

    static void Describe();
    static Ref<HelperConfig> GetHelperConfig(int ID);
    // Both texts are empty for an unknown id.
    static std::string GetHelperContent(int ID);
    static Ref<ui::AttributedString> GetHelperAttributedString(int ID);
};

}  // namespace tarvex::data
