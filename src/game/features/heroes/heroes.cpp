#include "game/features/heroes/heroes.h"

#include "game/features/heroes/return_context.h"
#include "game/navigation/navigation_events.h"

namespace tarvex::game {

void RegisterHeroes() {
    DescribeReturnContext();
}

void ConnectHeroes() {
    NavigationEvents::Instance().ReturningToCity.Add(&ClearReturnContext);
}

}  // namespace tarvex::game
