#pragma once

#include "server/Database.h"
#include "server/Network.h"

namespace server {

// Tells where the socket is.
constexpr const char* addressService = "Server_ServerAddress.Index";

// The services beside the socket: where that socket is, players' opinions, and a picture for tests.
HttpAnswer answerHttp(const HttpQuestion& question, Database& database, const std::string& country,
                      int port);

} // namespace server
