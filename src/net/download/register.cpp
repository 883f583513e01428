#include "net/download/register.h"

#include "app/register.h"
#include "net/download/assets_exporter.h"

namespace tarvex::net {

void RegisterDownloadTypes() {
    app::RegisterAppTypes();
    AssetsExporter::Describe();
}

}  // namespace tarvex::net
