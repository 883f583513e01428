#pragma once

#include "zone/model/template_manager.h"

namespace tarvex::zone {

// Events refer to nested template data by its serial number. These are the two halves of their hooks.

/// Without `data` the number stays, so an event whose data was unknown on reading is written again unchanged.
template <class T>
void StoreSerial(const Ref<T>& data, uint32_t& serial) {
    if (data) serial = data->SerialNumber();
}

template <class T>
void ResolveSerial(const TemplateManager& templates, Ref<T>& data, uint32_t serial) {
    data = templates.GetSnData<T>(serial);
}

}  // namespace tarvex::zone
