/*
 * Compares names with an ICU collator for Chinese, opened on the first call and then kept. If it
 * cannot be opened, plain byte order serves.
 */
#include "game/features/items/equipment/name_order.h"

#include <memory>

#include <unicode/ucol.h>

namespace tarvex::game {

bool IsNameBefore(const std::string& a, const std::string& b) {
    UErrorCode status = U_ZERO_ERROR;
    static const std::unique_ptr<UCollator, decltype(&ucol_close)> collator(ucol_open("zh", &status), &ucol_close);
    if (!collator) return a < b;
    return ucol_strcollUTF8(collator.get(), a.c_str(), -1, b.c_str(), -1, &status) == UCOL_LESS;
}

}  // namespace tarvex::game
