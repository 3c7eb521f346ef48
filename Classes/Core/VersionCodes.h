#pragma once

// The versions of the save data that this build writes, of its messages to the server and of those
// between two phones.
constexpr int dataVersion = 376;
constexpr int netCodeVersion = 101;
constexpr int versusVersion = 202;

// The first save data in today's layout.
constexpr int firstVersionOfToday = 300;
