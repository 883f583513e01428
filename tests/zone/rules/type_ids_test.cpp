#include <gmock/gmock.h>

#include "core/io/message_factory.h"
#include "core/reflection/reflection_util.h"
#include "core/text/strings.h"
#include "core/util/cmd5.h"
#include "zone/rules/register.h"

namespace tarvex::battle {
namespace {

/// Leaves out the classes that tests describe.
bool BelongsToTheGame(const Type* type) {
    return std::ranges::any_of(std::array{"VizireVA.", "RoomService.", "RoomData.", "TarvexCommon."},
                               [&](const char* prefix) { return type->FullName().starts_with(prefix); });
}

// Stored files and peers rely on every line of the listing. The figures change only when a class is added.
TEST(TypeIds, OfTheWholeGameNeverChange) {
    RegisterBattleRules();
    std::vector<const Type*> types = ReflectionUtil::AllTypes();
    std::erase_if(types, std::not_fn(BelongsToTheGame));
    MessageFactoryGenerator registry;
    registry.RegistAssembly(types);

    const std::string listing = registry.ListAll("");
    EXPECT_EQ(SplitLines(listing).size(), 189u) << "Config has an id too, but no binary form";
    EXPECT_EQ(CMD5::CalculateMD5(AsBytes(listing)), "d03345cd7d6da61684100a91db9db0fa") << listing;
}

}  // namespace
}  // namespace tarvex::battle
