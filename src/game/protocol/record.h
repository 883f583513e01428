#pragma once

#include <cstdint>
#include <string>

#include "core/reflection/array.h"
#include "core/util/bytes.h"
#include "net/ice/serializable.h"

// Records are plain data that lives in a `Ref`, so that all who hold one see what a push changes. On the wire a record
// is its fields in order and nothing else; the server's Slice files must say the same. record_macros.h defines what
// these two declare.

#define TARVEX_READABLE     \
    static void Describe(); \
    void __read(::tarvex::Ice::BasicStream& input) override

#define TARVEX_WRITEABLE \
    TARVEX_READABLE;     \
    void __write(::tarvex::Ice::OutputStream& output) override
