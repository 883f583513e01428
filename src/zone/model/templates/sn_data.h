#pragma once

#include <cstdint>

#include "core/io/externalizable.h"

namespace tarvex::zone {

/// A record nested in a template that messages can name by its serial number alone; the receiver finds it again with
/// `TemplateManager::GetSnData`. A clone keeps the number, so that it resolves to the record it was copied from.
///
/// New records count up from 1, on any thread; `ResetSingletons` starts the count again.
class ISNData : public IExternalizable {
public:
    std::uint32_t SerialNumber() const { return serialNumber_; }
    /// Also keeps the counter from handing out this number, or a lower one, from now on.
    void SetSerialNumber(std::uint32_t number);
    void RegenSerialNumber();

    void WriteExternal(IOutputStream& output) const override;
    /// Unlike `SetSerialNumber`, leaves the counter alone.
    void ReadExternal(IInputStream& input) override;
    static void Describe();

protected:
    ISNData();
    ISNData(const ISNData&) = delete;
    ISNData& operator=(const ISNData& other);

private:
    std::uint32_t serialNumber_ = 0;
};

}  // namespace tarvex::zone
