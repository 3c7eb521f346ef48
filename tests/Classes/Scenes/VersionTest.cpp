#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/Version/NewVersionCompensateLayer.h"
#include "tests/Classes/Online.h"

TEST_F(Online, TheCompensationIsPaidOnceAnAccount)
{
    data().initUserInfo_network();
    const int before = onServer("204")["DiamondsNum"].asInt();
    for (const char* time : {"the first time", "again"}) {
        UserDefaultNetDataCenter::preGetAllNetUserDefault({});
        pass(0);
        scene->addChild(NewVersionCompensateLayer::create(false));
        pass(0.5f);
        tap("PlayButton_onFirstEnter");
        tap("CollectButton");
        pass(0.5f);
        EXPECT_FALSE(find("CollectButton")) << time;
        EXPECT_EQ(onServer("204")["DiamondsNum"].asInt(), before + 100) << time;
    }
    UserDefaultNetDataCenter::destroyInstance();
}
