// Every scene file of the game names what is there, and its words fit.

#include "Classes/Core/MultiLanguageUtils.h"
#include "engine/base/Log.h"
#include "engine/scenefile/Timeline.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/PackageLanguages.h"
#include "tests/Classes/Screens.h"

#include <gmock/gmock.h>

#include <filesystem>

namespace {

using PackageScenes = Screens;

std::vector<std::string> sceneFiles()
{
    std::vector<std::string> all;
    const std::filesystem::path root = std::string(PACKAGE_DIR) + "/ResourcesV300";
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root))
        if (entry.path().extension() == ".csb")
            all.push_back(entry.path().lexically_relative(root).string());
    std::sort(all.begin(), all.end());
    return all;
}

void expectWordsFit(engine::Node* node)
{
    auto* text = dynamic_cast<engine::Text*>(node);
    if (auto* button = dynamic_cast<engine::Button*>(node))
        text = button->getTitle();
    if (text && text->getTextArea().width > 0) {
        const engine::Size words = text->getRenderedSize(), area = text->getTextArea();
        EXPECT_LE(words.width, area.width + 1) << node->getName() << ": " << text->getString();
        if (area.height > 0) {
            EXPECT_LE(words.height, area.height + 1)
                << node->getName() << ": " << text->getString();
        }
    }
    for (engine::Node* child : node->getChildren())
        expectWordsFit(child);
}

TEST_F(PackageScenes, NameOnlyWhatIsThereAndTheirWordsFit)
{
    const auto files = sceneFiles();
    ASSERT_GT(files.size(), 40u);
    for (const auto language : packageLanguages()) {
        MultiLanguageUtils::setCurrentLanguageType(language);
        for (const std::string& file : files) {
            SCOPED_TRACE(file + " in " + MultiLanguageUtils::getCurrentLanguageTypeString());
            engine::forgetMissingNames();
            engine::Node* root = engine::loadScene(file);
            if (!root) {
                ADD_FAILURE() << "doesn't load";
                continue;
            }
            handelWithFile(root);
            expectWordsFit(root);
            // Pictures that a track shows are looked for when it comes to them.
            engine::Timeline* timeline = engine::Timeline::create(file);
            root->runAction(timeline);
            for (int frame = 0; frame <= timeline->getDuration(); ++frame)
                timeline->gotoFrameAndPause(frame);
            EXPECT_THAT(engine::missingNames(), testing::IsEmpty());
            pass(0);
        }
    }
}

} // namespace
