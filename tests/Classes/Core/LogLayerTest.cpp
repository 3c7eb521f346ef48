#include "Classes/Scenes/Common/LogLayer.h"

#include "Classes/Core/MyLog.h"
#include "tests/engine/Stage.h"

using namespace engine;

namespace {

class LogLayerTest : public Stage {
protected:
    void SetUp() override
    {
        Stage::SetUp();
        write("LogLayer.csb", "scene 1136 640\nlist listView  size 1136 560  color #00000005\n");
        DebugString = {"a", "b", "c"};
    }
    void TearDown() override
    {
        DebugString.clear();
        Stage::TearDown();
    }
    static std::string words(const Widget* item)
    {
        return static_cast<Text*>(item->getChildren().at(0))->getString();
    }
};

TEST_F(LogLayerTest, FollowsTheLinesAndBeginsAnewWhenCleared)
{
    LogLayer* log = LogLayer::create();
    scene->addChild(log);
    auto* list = dynamic_cast<ListView*>(findByName(log, "listView"));
    ASSERT_TRUE(list);
    EXPECT_EQ(list->getItems().size(), 3u);
    DebugString.push_back("d");
    frames(1);
    EXPECT_EQ(words(list->getItem(3)), "003: d");
    log->onClick(nullptr, "clear");
    DebugString.push_back("e");
    frames(1);
    ASSERT_EQ(list->getItems().size(), 1u);
    EXPECT_EQ(words(list->getItem(0)), "000: e");
    log->onClick(nullptr, "AlphaAdd");
    EXPECT_EQ(list->getBackgroundOpacity(), 251);
}

} // namespace
