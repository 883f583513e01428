#include "game/data/db/table_singleton.h"

#include "app/project_system.h"

namespace tarvex::data {

void LogRepeatedId(int id) {
    app::ProjectSystem::ShowLogError("怪物脚本配置包含重复ID=" + std::to_string(id));
}

}  // namespace tarvex::data
