#pragma once

#include "core/log/mistake.h"
#include "core/reflection/convert.h"
#include "core/text/format.h"
#include "zone/model/template_manager.h"

namespace tarvex::zone {

/// The template that a script or a data file names. A battle goes on without one that does not exist, so the log says
/// who wanted it: a unit's template, or a text. Id 0 stands for none.
template <class T, class User>
Ref<T> NamedTemplate(const TemplateManager& templates, int id, const User& user) {
    Ref<T> found = templates.Get<T>(id);
    if (!found && id != 0) LogMistake(FormatText("{0}: There is no {1} {2}", user, TypeOf<T>().Name(), id));
    return found;
}

}  // namespace tarvex::zone
