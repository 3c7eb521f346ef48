// How the nodes of a screen get the current language's words and font.

#include "Classes/Core/MultiLanguageUtils.h"
#include "engine/base/Log.h"
#include "engine/ui/Widgets.h"

#include <cstdlib>
#include <functional>

namespace {

// The words of these keep the Latin title font: they are names.
bool keepsTitleFont(const std::string& id)
{
    return id == "229" || id == "230" || id == "231";
}

void localizeFont(engine::Text* design, const std::string& id,
                  const std::function<void(const std::string& font, float size)>& set)
{
    if (keepsTitleFont(id)) {
        set(fonts::title, design->getDesignSize());
        return;
    }
    const std::string font = getFont();
    const bool staysThin = design->getDesignFont() == fonts::regular && font == fonts::title;
    set(staysThin ? fonts::regular : font, float(getFontSize(int(design->getDesignSize()))));
}

void localize(engine::Text* text, const std::string& id, bool withFont)
{
    if (withFont)
        localizeFont(text, id,
                     [&](const auto& font, float size) { text->setLanguageFont(font, size); });
    // Without a text, the scene file's own words are better than none.
    if (const std::string words = getStringWithId(std::atoi(id.c_str())); !words.empty())
        text->setString(words);
}

// The player's own words are in the field; the id is that of the hint.
void localize(engine::TextField* field, const std::string& id, bool withFont)
{
    if (withFont)
        localizeFont(field->getLabel(), id,
                     [&](const auto& font, float size) { field->setLanguageFont(font, size); });
    if (const std::string words = getStringWithId(std::atoi(id.c_str())); !words.empty())
        field->setPlaceHolder(words);
}

void localizeBelow(engine::Node* node, bool withFont)
{
    if (!node)
        return;
    for (engine::Node* child : node->getChildren()) {
        localizeBelow(child, withFont);
        const std::string& id = child->getExtensionText();
        if (id.empty())
            continue;
        const engine::AskedBy place(child->getName());
        if (auto* text = dynamic_cast<engine::Text*>(child))
            localize(text, id, withFont);
        else if (auto* button = dynamic_cast<engine::Button*>(child))
            localize(button->getTitle(), id, withFont);
        else if (auto* field = dynamic_cast<engine::TextField*>(child))
            localize(field, id, withFont);
    }
}

} // namespace

void setTextWithLanguage(engine::Text* text, int id, int size)
{
    localizeText(text, getStringWithId(id), size);
}

void localizeText(engine::Text* text, const std::string& words, int size)
{
    if (!text)
        return;
    if (size >= 1)
        text->setFontSize(float(size));
    text->setLanguageFont(getFont(), float(getFontSize(int(text->getDesignSize()))));
    text->setString(words);
}

void handelWithFile(engine::Node* node)
{
    localizeBelow(node, true);
}

void MultiLanguage::handelWithFile(engine::Node* node)
{
    localizeBelow(node, false);
}
