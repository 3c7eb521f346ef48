#include "Classes/Core/Screen.h"

engine::Size m_screenSize;
float scaleFactor = 1;
