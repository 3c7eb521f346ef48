#pragma once

// For the developers' drawer: views over each match between two phones from now on, with its
// latency, its line and what its rules see.
void switchVersusTools();
bool areVersusToolsShown();

// From now on each row of the rooms' list tells its room's address, player and version.
void addRoomDetails();

// Opens or joins a room by typed addresses.
void openVersusAddresses();
