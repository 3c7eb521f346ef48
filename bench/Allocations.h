#pragma once

// How often the program has asked C++ for memory.
long allocationsSoFar();
