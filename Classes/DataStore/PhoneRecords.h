#pragma once

// What only the phone keeps of an account: its daily tasks and their points, payments on the way,
// wins in a row. The usual keys and tables hold that of the account that plays; what belongs to
// others waits beside them, under their ids.
namespace PhoneRecords {

// At the login, before anything is read. The first account finds what was there before accounts
// were told apart, one that is new here finds what a new player has. False: the phone can't write.
bool useThoseOf(int account);

} // namespace PhoneRecords
