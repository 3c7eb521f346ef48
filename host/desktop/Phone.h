#pragma once

#include "engine/host/HostCalls.h"

#include <functional>
#include <memory>

struct Options;

// Stands in for the phone's host activity: connected, and under --grants with a store, videos and
// friends to share with. `exit` runs when the game asks to be closed, `openPage` when it opens an
// address. `knownDevice` is the phone's id as the server knows it, should its own note be damaged.
std::unique_ptr<engine::Host> makePhone(const Options& options, std::function<void()> exit,
                                        std::function<void(const std::string&)> openPage,
                                        const std::string& knownDevice = "");

// As if the player had logged in with that social account the last time.
void rememberAccount(const std::string& name);
