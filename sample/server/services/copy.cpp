#include <services.h>

#include "server/game/service.h"

namespace tarvex::server {

namespace {

class CopyI final : public wire::CopyProgress {
public:
    explicit CopyI(World&) {}

    wire::BigCopyView getBigCopyView(const Ice::Current&) override { return SampleProgress(); }
};

const Service<CopyI> kCopy("copy");

}  // namespace

}  // namespace tarvex::server
