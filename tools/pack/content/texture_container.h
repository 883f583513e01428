#pragma once

#include "core/util/bytes.h"
#include "platform/engine/render/picture.h"

namespace tarvex::pack {

/// The picture, without loss, as a compressed texture container with one RGBA trunk.
Bytes MakeG3Z(const engine::Picture& picture);

}  // namespace tarvex::pack
