#include "Classes/Developer/DeveloperRow.h"

#include "Classes/Core/Global.h"

#include <algorithm>
#include <cstdlib>
#include <limits>

using namespace engine;

namespace {

constexpr float rowHeight = 46, labelWidth = 230, gap = 8;
constexpr float letters = 24, letterWidth = 14, smallestButton = 50;
// The button's picture keeps its shape at this scale.
constexpr float buttonScale = 0.7f;
constexpr Color ink{18, 49, 107};

} // namespace

bool DeveloperWindow::open(const char* sceneFile)
{
    if (!Layer::init())
        return false;
    initRootNode(sceneFile, true);
    onTap("closeBtn", [this] { removeFromParent(); });
    backKey.push(Global::In().m_keyBackControl.get(), sceneFile, [this] { removeFromParent(); });
    return true;
}

TextField* DeveloperWindow::getField(const std::string& panel) const
{
    for (Node* child : nodeNamed(getRootNode(), panel)->getChildren())
        if (auto* field = dynamic_cast<TextField*>(child))
            return field;
    return nodeNamed<TextField>(getRootNode(), "TextField");
}

int DeveloperWindow::getNumber(const std::string& panel) const
{
    return std::atoi(getShownText(*getField(panel)).c_str());
}

const std::string& getShownText(const TextField& field)
{
    return field.getString().empty() ? field.getPlaceHolder() : field.getString();
}

DeveloperRow::DeveloperRow(Node* list, const std::string& name, const std::string& label)
    : panel(Panel::create()), end(labelWidth)
{
    panel->setName(name);
    panel->setPosition(0, -rowHeight * float(list->getChildren().size() + 1));
    list->addChild(panel);
    Text* text = Text::create(label, "", letters);
    text->setAnchorPoint({0, 0.5f});
    text->setPosition(0, rowHeight / 2);
    panel->addChild(text);
}

TextField* DeveloperRow::addField(const std::string& name, const std::string& hint, float width)
{
    ImageView* paper = ImageView::create("Kit/Field.png");
    paper->setForcedSize(true);
    paper->setContentSize({width, rowHeight - 3});
    paper->setPosition(end + width / 2, rowHeight / 2);
    panel->addChild(paper);
    TextField* field = TextField::create();
    field->setName(name);
    field->setFontSize(letters);
    field->setTextColor(ink);
    field->setAlignment(Align::centre);
    field->setAnchorPoint({0.5f, 0.5f});
    field->setPosition(paper->getPosition());
    field->setContentSize({width - 16, rowHeight - 8});
    field->setPlaceHolder(hint);
    panel->addChild(field);
    end += width + gap;
    return field;
}

void DeveloperRow::addButton(const std::string& name, const std::string& caption,
                             std::function<void()> tapped)
{
    const float width =
        std::max(smallestButton, letterWidth * float(caption.size()) + 0.7f * smallestButton);
    Button* button = Button::create("Kit/Button-Night-S.png", "Kit/Button-Night-S-Down.png");
    button->setName(name);
    button->setContentSize({width / buttonScale, button->getContentSize().height});
    button->setScale(buttonScale);
    button->setTitleText(caption);
    button->getTitle()->setFontSize(letters / buttonScale);
    button->setPosition(end + width / 2, rowHeight / 2);
    button->addClickListener([tapped = std::move(tapped)](Ref*) { tapped(); });
    panel->addChild(button);
    end += width + gap / 2;
}

void DeveloperRow::addCounter(TextField* field, int least)
{
    for (const auto& [name, sign, step] :
         {std::tuple("Button_minus", "-", -1), std::tuple("Button_add", "+", 1)})
        addButton(name, sign, [field, least, step] {
            const std::int64_t next = std::int64_t(std::atoi(field->getString().c_str())) + step;
            field->setString(std::to_string(
                std::clamp<std::int64_t>(next, least, std::numeric_limits<int>::max())));
        });
}
