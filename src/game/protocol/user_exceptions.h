#pragma once

#include "game/protocol/enums.h"
#include "net/ice/exceptions.h"

// How the game server refuses. These are recognised by their described names; the names that they give themselves
// differ from those by a capital letter and only show in logs. None but `NoteException` reads its fields.

namespace tarvex::protocol {

/// A refusal with a text for the player.
struct NoteException : Ice::UserException {
    TARVEX_ICE_EXCEPTION(NoteException, "com::TarveX::Protocol::NoteException")
    void __read(Ice::BasicStream& s) override;

    std::string reason;
};

struct NotEnoughMoneyException : Ice::UserException {
    TARVEX_ICE_EXCEPTION(NotEnoughMoneyException, "com::TarveX::Protocol::NotEnoughMoneyException")
    int32_t margin = 0;
};

struct NotEnoughYuanBaoException : Ice::UserException {
    TARVEX_ICE_EXCEPTION(NotEnoughYuanBaoException, "com::TarveX::Protocol::NotEnoughYuanBaoException")
    int32_t margin = 0;
};

struct NotEnoughException : Ice::UserException {
    TARVEX_ICE_EXCEPTION(NotEnoughException, "com::TarveX::Protocol::NotEnoughException")
    CurrencyType type{};
};

struct NoFactionException : Ice::UserException {
    TARVEX_ICE_EXCEPTION(NoFactionException, "com::TarveX::Protocol::NoFactionException")
};

struct NoGroupException : Ice::UserException {
    TARVEX_ICE_EXCEPTION(NoGroupException, "com::TarveX::Protocol::NoGroupException")
};

void DescribeUserExceptions();

}  // namespace tarvex::protocol
