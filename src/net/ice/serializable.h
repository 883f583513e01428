#pragma once

#include "core/reflection/object.h"

namespace tarvex::Ice {

class BasicStream;
class OutputStream;

/// A record that the server sends. A failed read leaves it partly filled.
class IReadable : public Object {
public:
    virtual void __read(BasicStream& input) = 0;
};

/// A record that the client also sends. Writing may change it.
class IWriteable : public IReadable {
public:
    virtual void __write(OutputStream& output) = 0;
};

}  // namespace tarvex::Ice
