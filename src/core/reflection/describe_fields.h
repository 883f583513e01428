#pragma once

#include "core/reflection/describe.h"

/// Appends `.Field("f", &Name::f)` to a description for each of up to 40 fields.
#define TARVEX_WITH_FIELDS(description, Name, ...) \
    description __VA_OPT__(TARVEX_RESCAN(TARVEX_RESCAN(TARVEX_FIELD_STEP(Name, __VA_ARGS__))))

// A macro cannot call itself, so each step leaves the next one to a later scan.
#define TARVEX_FIELD_STEP(Name, field, ...) \
    .Field(#field, &Name::field) __VA_OPT__(TARVEX_NEXT_FIELD TARVEX_NO_ARGUMENTS(Name, __VA_ARGS__))
#define TARVEX_NEXT_FIELD() TARVEX_FIELD_STEP
#define TARVEX_NO_ARGUMENTS ()
#define TARVEX_RESCAN(...) TARVEX_RESCAN4(TARVEX_RESCAN4(TARVEX_RESCAN4(TARVEX_RESCAN4(__VA_ARGS__))))
#define TARVEX_RESCAN4(...) TARVEX_RESCAN1(TARVEX_RESCAN1(TARVEX_RESCAN1(TARVEX_RESCAN1(__VA_ARGS__))))
#define TARVEX_RESCAN1(...) __VA_ARGS__
