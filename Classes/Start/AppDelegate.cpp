#include "Classes/Start/AppDelegate.h"

#include "Classes/Core/BackgroundWork.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/NetSystem/Connection/NetTimeSys.h"
#include "Classes/NetSystem/Connection/NetTimerCenter.h"
#include "Classes/NetSystem/Login/NetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/Screen.h"
#include "Classes/SocketLib/BadmintonSubThreadMgr.h"
#include "Classes/Start/CsbNodeRegistMgr.h"
#include "Classes/Start/ShownNotices.h"
#include "engine/base/Clock.h"
#include "engine/base/Events.h"
#include "engine/render/View.h"
#include "engine/scene/Director.h"

#include <cstdlib>
#include <utility>

namespace {

// A page that was open longer than this counts as followed.
constexpr int followSeconds = 5;

void closeData()
{
    BackgroundWork::finish();
    BadmintonSubThreadMgr::endAll();
    // While the connection that it closes is still there.
    GameDataBaseManager::releaseInstance();
}

} // namespace

AppDelegate::~AppDelegate()
{
    closeData();
}

bool AppDelegate::launched()
{
    // For a host that ends the process without destroying the game.
    static const int atEnd = std::atexit(closeData);
    static_cast<void>(atEnd);
    engine::Director& director = engine::Director::get();
    if (!director.getView())
        director.setView(engine::View::createWindow("Badminton", {1024, 768}));
    if (!director.getView())
        return false;

    initScreen();
    director.setInterval(1 / 60.0f);
    CsbNodeRegistMgr::registCsbNodes();
    showNotices();
    CommonUtils::upgradeGameWhenNewVersionReleased();
    return true;
}

void AppDelegate::enteredBackground()
{
    engine::Director::get().stopLoop();
    backgroundTime = engine::secondsSince1970();
}

void AppDelegate::enteringForeground()
{
    engine::Director::get().startLoop();
    const double left = std::exchange(backgroundTime, 0);
    const double away = left > 0 ? engine::secondsSince1970() - left : 0;
    NetTimerCenter::catchUp(away);
    if (NetDataCenter::getUserLogin().Login_time != 0)
        NetTimeSys::onEnterGameGetTime();
    const auto followed = ADSdk::getInstance().m_followCallBack;
    if (followed && std::abs(away) > followSeconds)
        followed(true);
    engine::NotificationCentre::get().post("pause");
}
