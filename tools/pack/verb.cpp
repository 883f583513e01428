/*
 * Keeps the list of verbs, which each constructor joins with its own address, so a verb must stay
 * where it was built.
 */
#include "verb.h"

#include <algorithm>
#include <string_view>

namespace tarvex::pack {
namespace {

std::vector<const Verb*>& Defined() {
    // Made on first use, so it exists whichever file's constants are built first.
    static std::vector<const Verb*> verbs;
    return verbs;
}

}  // namespace

Verb::Verb(const char* name, const char* summary, Declare declare) : name(name), summary(summary), declare(declare) {
    Defined().push_back(this);
}

std::vector<const Verb*> Verb::All() {
    std::vector<const Verb*> verbs = Defined();
    std::ranges::sort(verbs, {}, [](const Verb* verb) { return std::string_view(verb->name); });
    return verbs;
}

}  // namespace tarvex::pack
