#include "game/features/heroes/heroes.h"

#include "game/features/heroes/return_context.h"

namespace tarvex::game {

void RegisterHeroes() {
    DescribeReturnContext();
}

}  // namespace tarvex::game
