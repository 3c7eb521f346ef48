#pragma once

#include "Classes/Core/QovFileUtils.h"

// The versus module's name for the same operations.
using QovFileUtilsNetVersus = QovFileUtils;
