/*
 * Describes the server's refusals under their full names and reads the text of `NoteException`.
 */
#include "game/protocol/user_exceptions.h"

#include "core/reflection/describe_fields.h"
#include "net/ice/basic_stream.h"

// The extra parentheses around `Class<...>` keep the comma between its template arguments from
// splitting the macro argument in two.
#define USER_EXCEPTION(Name, ...) \
    TARVEX_WITH_FIELDS((Class<Name, Ice::UserException>("com.Tarvex.Protocol." #Name)), Name, __VA_ARGS__)

namespace tarvex::protocol {

void NoteException::__read(Ice::BasicStream& s) {
    reason = s.readString();
}

void DescribeUserExceptions() {
    USER_EXCEPTION(NoteException, reason);
    USER_EXCEPTION(NotEnoughMoneyException, margin);
    USER_EXCEPTION(NotEnoughYuanBaoException, margin);
    USER_EXCEPTION(NotEnoughException, type);
    USER_EXCEPTION(NoFactionException);
    USER_EXCEPTION(NoGroupException);
}

}  // namespace tarvex::protocol
