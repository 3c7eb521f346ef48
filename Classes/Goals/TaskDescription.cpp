// How a task is shown.

#include "Classes/Character/Equip.h"
#include "Classes/Character/Skill.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/Nodes.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "engine/ui/Scrolling.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int richTextTag = 666, letterSize = 22;
constexpr Color plain = {255, 255, 255}, highlighted = {138, 206, 58};
constexpr float leftEdge = 10, smallest = 0.7f;

struct Piece {
    std::string words;
    Color color = plain;
};

// The target and the condition's name stand out.
std::vector<Piece> getPieces(const TaskProgressModel& progress)
{
    std::vector<Piece> pieces;
    std::string rest = progress.DescString;
    for (std::size_t at; (at = std::min(rest.find("%i"), rest.find("%s"))) != std::string::npos;) {
        const bool isTarget = rest[at + 1] == 'i' || progress.ConditionString.empty();
        pieces.push_back({rest.substr(0, at)});
        pieces.push_back(
            {isTarget ? std::to_string(progress.TotalProgress) : progress.ConditionString,
             highlighted});
        rest.erase(0, at + 2);
    }
    pieces.push_back({rest});
    std::erase_if(pieces, [](const Piece& piece) { return piece.words.empty(); });
    return pieces;
}

} // namespace

TaskProgressModel TaskCommonUtils::getTaskProgressModel(const UserTaskInfoModel& task)
{
    const TaskInfoModel& info = task.MyTaskInfoModel;
    const TaskTypeModel& goal = info.MyTaskTypeModel;
    TaskProgressModel progress;
    if (goal.ConditionType == TaskTypeModel::skillCondition) {
        Skill skill;
        skill.init(goal.ConditionTypeTableId);
        progress.ImageName = skill.getPictureName();
        progress.ConditionString = skill.getMutiLanguageName();
    } else if (goal.ConditionType == TaskTypeModel::equipCondition) {
        Equip item;
        item.init(goal.ConditionTypeTableName, goal.ConditionTypeTableId);
        progress.ImageName = item.getPictureName();
        progress.ConditionString = item.getMutiLanguageName();
    }
    progress.TaskProgressUIType = info.UIType;
    progress.DescString = getStringWithId(info.DescTextId);
    progress.CurrentProgress = task.CountProgress;
    progress.TotalProgress = task.getTarget();
    return progress;
}

void TaskCommonUtils::adjustDescriptionUI(Node* root, const TaskProgressModel& progress)
{
    Node* frame = nodeNamed(root, "Panel_DescIcon");
    auto* icon = nodeNamed<Sprite>(root, "DescIcon");
    auto* text = nodeNamed<Text>(root, "DescText");
    const float right = text->getPositionX() + text->getTextArea().width;
    const float height = text->getTextArea().height;
    const bool hasIcon = !progress.ImageName.empty();
    frame->setVisible(hasIcon);
    float left = frame->getPositionX();
    if (hasIcon) {
        icon->setPicture(progress.ImageName);
        const Size size = icon->getContentSize();
        icon->setScale(frame->getContentSize().width / std::max({size.width, size.height, 1.0f}));
        left += frame->getContentSize().width + leftEdge;
    }

    Node* parent = text->getParent();
    if (Node* before = parent->getChildByTag(richTextTag))
        before->removeFromParent();
    text->setVisible(false);
    std::string all;
    RichText* rich = RichText::create();
    for (const Piece& piece : getPieces(progress)) {
        all += piece.words;
        rich->pushText(piece.color, 255, piece.words, getFont(), float(getFontSize(letterSize)),
                       true);
    }
    text->setString(all);
    rich->formatText();
    const float room = right - left;
    const float natural = rich->getContentSize().width;
    if (natural * smallest > room) {
        rich->setWrap(true);
        rich->setContentSize({room / smallest, height});
        rich->formatText();
    }
    rich->setScale(std::clamp(room / std::max(natural, 1.0f), smallest, 1.0f));
    rich->setAnchorPoint({0, 0.5f});
    rich->setPosition(left, text->getPositionY());
    parent->addChild(rich, text->getLocalZOrder(), richTextTag);
}
