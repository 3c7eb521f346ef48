#pragma once

// Tells the scene loader the game's own node classes. Before the first scene file that names one is
// loaded; again does no harm.
class CsbNodeRegistMgr {
public:
    static void registCsbNodes();
};
