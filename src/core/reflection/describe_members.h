#pragma once

#include "core/reflection/describe_fields.h"

// These go on with a description, for up to 40 members that keep their C++ names and are not overloaded:
//
//     Class<T>("Hero") TARVEX_GETTERS(T, IsDead, Speed) TARVEX_METHODS(T, Heal, Kill).Method("MoveTo", ...);

#define TARVEX_METHODS(Name, ...) TARVEX_MEMBERS(Method, Name, __VA_ARGS__)
/// Properties that can only be read.
#define TARVEX_GETTERS(Name, ...) TARVEX_MEMBERS(Property, Name, __VA_ARGS__)

#define TARVEX_MEMBERS(...) TARVEX_RESCAN(TARVEX_RESCAN(TARVEX_MEMBER_STEP(__VA_ARGS__)))
#define TARVEX_MEMBER_STEP(Kind, Name, member, ...) \
    .Kind(#member, &Name::member) __VA_OPT__(TARVEX_NEXT_MEMBER TARVEX_NO_ARGUMENTS(Kind, Name, __VA_ARGS__))
#define TARVEX_NEXT_MEMBER() TARVEX_MEMBER_STEP
