// What nearly every file of the screens includes. Only headers that seldom change belong here: a change to one of them
// compiles all the screens again. A file still includes what it uses.

#include "app/lang_manager.h"
#include "core/log/debuger.h"
#include "core/reflection/describe.h"
#include "core/text/format.h"
#include "core/util/multicast.h"
#include "core/util/routine.h"
#include "platform/engine/scene/entity.h"
#include "platform/lua/lua_values.h"
#include "ui/core/editor/elements.h"
