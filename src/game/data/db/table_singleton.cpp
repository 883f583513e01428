/*
 * Logs a repeated id; `TableSingleton::Keep` then stores the later row.
 */
#include "game/data/db/table_singleton.h"

#include "core/log/engine_log.h"

namespace tarvex::data {

void LogRepeatedId(int id) {
    EngineLog::Error("怪物脚本配置包含重复ID=" + std::to_string(id));
}

}  // namespace tarvex::data
