#pragma once

#include "core/reflection/describe_fields.h"

/// Describes a class that has nothing to tell but public fields, each under its own name:
///
///     TARVEX_DESCRIBE_MESSAGE("VizireVA.Zone", 0x8201, UnitMoveAction, ObjectAction, x, y);
#define TARVEX_DESCRIBE_MESSAGE(space, id, Name, Base, ...) \
    TARVEX_WITH_FIELDS((::tarvex::Class<Name, Base>(space "." #Name).TypeId(id)), Name, __VA_ARGS__)

/// The same for a record without a base or a type id.
#define TARVEX_DESCRIBE_RECORD(fullName, Name, ...) \
    TARVEX_WITH_FIELDS(::tarvex::Class<Name>(fullName), Name, __VA_ARGS__)
