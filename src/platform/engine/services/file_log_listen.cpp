/*
 * Keeps a listener in the scene that flushes the file log when destroyed and ends it on quit.
 */
#include "platform/engine/services/file_log_listen.h"

#include "core/log/file_log.h"
#include "core/util/singleton.h"
#include "platform/engine/engine.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::engine {

void FileLogListen::Install() {
    FileLog::SetListenCheck(&CheckListen);
}

void FileLogListen::CheckListen() {
    // The handle is empty once its listener is destroyed, so the next check makes another.
    auto& listener = Singleton<Handle<FileLogListen>>::Get();
    if (!listener && Engine::Find()) listener = Entity::Create("FileLogListen").Add<FileLogListen>();
}

void FileLogListen::OnQuit() {
    FileLog::FLog().End();
}

void FileLogListen::OnDestroy() {
    FileLog::FLog().WriteBuffer();
}

}  // namespace tarvex::engine
