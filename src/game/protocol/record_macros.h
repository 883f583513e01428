#pragma once

#include "core/reflection/describe_fields.h"
#include "net/ice/basic_stream.h"
#include "net/ice/output_stream.h"

// Most records take one line, which lists their fields in wire order for the streams and for scripts alike.
#define TARVEX_READABLE_RECORD(Name, ...)       \
    TARVEX_READ(Name, __VA_ARGS__)              \
    void Name::Describe() {                     \
        TARVEX_RECORD_CLASS(Name, __VA_ARGS__); \
    }

#define TARVEX_WRITEABLE_RECORD(Name, ...)      \
    TARVEX_READ_WRITE(Name, __VA_ARGS__)        \
    void Name::Describe() {                     \
        TARVEX_RECORD_CLASS(Name, __VA_ARGS__); \
    }

// The others are put together from these.
#define TARVEX_READ(Name, ...)                   \
    void Name::__read(Ice::BasicStream& input) { \
        input.Get(__VA_ARGS__);                  \
    }

/// Reads into the nested records that are already there.
#define TARVEX_REFILL(Name, ...)                 \
    void Name::__read(Ice::BasicStream& input) { \
        input.Refill(__VA_ARGS__);               \
    }

#define TARVEX_READ_WRITE(Name, ...)                \
    TARVEX_READ(Name, __VA_ARGS__)                  \
    void Name::__write(Ice::OutputStream& output) { \
        output.Put(__VA_ARGS__);                    \
    }

#define TARVEX_RECORD_CLASS(Name, ...) \
    TARVEX_WITH_FIELDS(RecordClass<Name>("com.Tarvex.Protocol." #Name), Name, __VA_ARGS__)

namespace tarvex::protocol {

template <class T>
using RecordClass =
    Class<T, std::conditional_t<std::is_base_of_v<Ice::IWriteable, T>, Ice::IWriteable, Ice::IReadable>>;

template <class... Records>
void DescribeAll() {
    (Records::Describe(), ...);
}

}  // namespace tarvex::protocol
