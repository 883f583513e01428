#pragma once

#include <string>

#include "core/io/externalizable.h"

// What all templates and their records have in common:
//
// - Class and field names are the XML form of the data root; the list in TARVEX_EXTERNAL_FIELDS is the binary form.
// - A text or list that a file stores as absent reads as empty. A `Ref` may be null, also inside a list.
// - Names that end in MS are milliseconds, in SEC amounts per second. Angles are radians and chances percent.
// - `Clone` is deep and keeps serial numbers.

namespace tarvex::zone {

/// Design data with a file and an id of its own.
class ITemplateData : public IExternalizable {
public:
    virtual int TemplateID() const = 0;
    int GetID() const { return TemplateID(); }

    static void Describe();
};

/// Something that happens at a set time in an action, a spell or a buff.
class BaseKeyFrame : public IExternalizable {
public:
    int FrameMS = 0;  ///< From the start.

    std::string ToString() const override;
    void WriteExternal(IOutputStream& output) const override;
    void ReadExternal(IInputStream& input) override;
    static void Describe();

protected:
    BaseKeyFrame() = default;
};

}  // namespace tarvex::zone
