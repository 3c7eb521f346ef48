#include "Classes/NetSystem/Connection/NetCommonUtils.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/Notices.h"
#include "Classes/Platform/ADSdk.h"

bool NetCommonUtils::checkNetworkSettings(int z)
{
    if (ADSdk::getInstance().isNetworkConnected())
        return ADSdk::getInstance().hasNetworkPermission();
    answer(notices.networkLacked, z, [] { ADSdk::getInstance().openNetworkSetting(); });
    return false;
}
