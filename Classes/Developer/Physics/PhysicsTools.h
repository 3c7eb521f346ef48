#pragma once

// The drawer's switches and screens for the match's physics.

// Draws the physics over each match that begins from now on, or no longer.
void switchPhysics();
bool isPhysicsShown();
// With its numbers
void switchPhysicsNumbers();
bool arePhysicsNumbersShown();
// A court of its own for the older shuttle.
void openOlderShuttle();
