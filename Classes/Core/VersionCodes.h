#pragma once

// The save-data version that this build writes, and the version of its messages to the server.
constexpr int dataVersion = 376;
constexpr int netCodeVersion = 101;
