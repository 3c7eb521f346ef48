#pragma once

#include "server/Network.h"

namespace server {

// The services beside the socket: where that socket is, players' opinions, and a picture for tests.
HttpAnswer answerHttp(const HttpQuestion& question, Database& database, const std::string& country,
                      int port);

} // namespace server
