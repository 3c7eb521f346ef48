// How a task is shown.

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Scenes/Common/Nodes.h"
#include "engine/base/TextPattern.h"
#include "engine/ui/Widgets.h"

#include <algorithm>
#include <vector>

using namespace engine;

namespace {

constexpr Color highlighted = {255, 209, 46};
constexpr float besideIcon = 10;

// A run of letters that stands out, by its place among all letters.
struct Run {
    std::size_t first, count;
};

std::size_t countLetters(const std::string& utf8)
{
    return std::size_t(
        std::ranges::count_if(utf8, [](char byte) { return (byte & 0xc0) != 0x80; }));
}

} // namespace

void TaskCommonUtils::adjustDescriptionUI(Node* root, const TaskProgressModel& progress)
{
    auto* frame = nodeNamed(root, "Panel_DescIcon");
    auto* text = nodeNamed<Text>(root, "DescText");
    const bool hasIcon = !progress.ImageName.empty();
    frame->setVisible(hasIcon);
    // The text takes what the icon leaves.
    const Size area = text->getTextArea();
    const float right = text->getPositionX() + area.width, side = frame->getContentSize().width;
    float left = frame->getPositionX();
    if (hasIcon) {
        auto* icon = nodeNamed<Sprite>(frame, "DescIcon");
        icon->setPicture(progress.ImageName);
        const Size size = icon->getContentSize();
        icon->setScale(side / std::max({size.width, size.height, 1.0f}));
        left += side + besideIcon;
    }
    text->setPositionX(left);
    text->setTextArea({right - left, area.height});

    // The target and the condition's name stand out.
    const std::string& pattern = progress.DescString;
    std::vector<std::string> values;
    std::vector<Run> runs;
    for (std::size_t at = 0; (at = pattern.find('%', at)) != std::string::npos; at += 2) {
        const bool isTarget = pattern.compare(at, 2, "%i") == 0 || progress.ConditionString.empty();
        const std::string value =
            isTarget ? std::to_string(progress.TotalProgress) : progress.ConditionString;
        runs.push_back(
            {countLetters(fillPattern(pattern.substr(0, at), values)), countLetters(value)});
        values.push_back(value);
    }
    localizeText(text, fillPattern(pattern, values));
    text->clearLetterColors();
    for (const Run& run : runs)
        for (std::size_t i = 0; i < run.count; ++i)
            text->setLetterColor(run.first + i, highlighted);
}
