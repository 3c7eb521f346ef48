#include "Classes/Developer/OlderMenu/TitleTabs.h"

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {
const char* const buttons[] = {"titleBtn0", "titleBtn1"};
}

bool TitleTabs::init(const std::vector<int>& texts, Selected selected)
{
    if (!Node::init())
        return false;
    initRootNode("OlderMenu/TitleTabs.csb");
    for (std::size_t i = 0; i < std::size(buttons); ++i) {
        auto* button = nodeNamed<Button>(m_rootNode, buttons[i]);
        button->setVisible(i < texts.size());
        if (i >= texts.size())
            continue;
        setTextWithLanguage(nodeNamed<Text>(button, "ShortcutText"), texts[i]);
        button->addClickListener([this, i, selected](Ref*) {
            const Ptr<TitleTabs> alive(this);
            SoundUtils::playSfx_panelChange();
            select(i);
            selected(i);
        });
    }
    select(0);
    return true;
}

void TitleTabs::select(std::size_t tab)
{
    constexpr Color dark{0, 0, 0}, light{255, 255, 255};
    for (std::size_t i = 0; i < std::size(buttons); ++i) {
        auto* button = nodeNamed<Button>(m_rootNode, buttons[i]);
        button->setEnabled(i != tab);
        nodeNamed<Text>(button, "ShortcutText")->setTextColor(i == tab ? dark : light);
    }
}
