#pragma once

#include "engine/host/HostCalls.h"

#include <functional>
#include <memory>

struct Options;

// Stands in for the phone's host activity: connected, and under --grants with a store, videos and
// friends to share with. `exit` runs when the game asks to be closed, `openPage` when it opens an
// address.
std::unique_ptr<engine::Host> makePhone(const Options& options, std::function<void()> exit,
                                        std::function<void(const std::string&)> openPage);

// As if the player had logged in with that social account the last time.
void rememberAccount(const std::string& name);
