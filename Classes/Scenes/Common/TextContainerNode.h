#pragma once

#include "engine/scene/Layer.h"
#include "engine/ui/Widgets.h"

// Texts in a row on a coloured ground; the row grows with each.
class TextContainerNode : public engine::Node {
public:
    static TextContainerNode* create() { return engine::make<TextContainerNode>(); }
    bool init() override;

    void appendText(engine::Text* text);
    // Null when there is none.
    engine::Text* getTextAtIndex(int index) const;
    // The texts after it close up. They keep their indexes, and the row its size.
    void removeChildTextAtIndex(int index);
    virtual int getCurrentTotalCountOfChildText() const { return count; }

private:
    int count = 0;
    engine::ColorLayer* ground = nullptr;
};
