#include "Classes/Core/Notices.h"

Notices notices;
