#pragma once

#include <string>

namespace server {

// Looks after the accounts' file before the server opens it. A damaged one, or one that was cut
// short, is kept under another name, and what of it can be read begins the new one. Gives that
// other name, "" when nothing was wrong. Throws DatabaseError when the disk takes no new file.
std::string rescueAccounts(const std::string& path, const std::string& designPath);

} // namespace server
