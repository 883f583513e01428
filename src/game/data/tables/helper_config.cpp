/*
 * Finds a help text by its id and gives it as a row, as raw markup or as formatted text. Each form
 * is built on the one before, and nothing is kept here, so every call goes back to the query.
 */
#include "game/data/tables/helper_config.h"

#include "app/util/html_text.h"
#include "game/data/db/row_class.h"
#include "game/data/db/static_database.h"
#include "ui/core/text/attributed_string.h"

namespace tarvex::data {

Ref<HelperConfig> HelperConfig::GetHelperConfig(int ID) {
    return QueryFirst<HelperConfig>("select * from HelpDesc where ID = ?", {ID});
}

std::string HelperConfig::GetHelperContent(int ID) {
    // A missing row becomes an empty text, so callers cannot tell an unknown id from a row whose
    // Content is empty.
    const Ref<HelperConfig> help = GetHelperConfig(ID);
    return help ? help->Content : "";
}

Ref<ui::AttributedString> HelperConfig::GetHelperAttributedString(int ID) {
    return app::HtmlText::FormatHtmlText(GetHelperContent(ID));
}

void HelperConfig::Describe() {
    using T = HelperConfig;
    TARVEX_ROW(HelperConfig, ID, Content, IsEffect)
        .Others()
        .Constant("ID_PVP_OVO", T::ID_PVP_OVO)
        .Constant("ID_PVP_MVM", T::ID_PVP_MVM)
        .Constant("ID_MASTER_SKILL", T::ID_MASTER_SKILL)
        .Constant("ID_PVP_SNEER", T::ID_PVP_SNEER)
        .StaticMethod("GetHelperConfig", &T::GetHelperConfig)
        .StaticMethod("GetHelperContent", &T::GetHelperContent)
        .StaticMethod("GetHelperAttributedString", &T::GetHelperAttributedString);
}

}  // namespace tarvex::data
