#pragma once

// Which of the guided first matches is next, from 0; 4 when all are done.
// NOT_BUILT_YET: the guided matches; they count as done.
inline int m_tutorialStep = 4;
