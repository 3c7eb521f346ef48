#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"
#include "engine/ui/Widgets.h"

// A developers' screen: a window of DebugLayer.scene's kind, which its close button and the back
// key close.
class DeveloperWindow : public BaseLayer {
protected:
    bool open(const char* sceneFile);
    // What that panel's field shows, its hint while it is empty; 0 for what is no number.
    int getNumber(const std::string& panel) const;
    engine::TextField* getField(const std::string& panel) const;

private:
    BackKeyEntry backKey;
};

// What the player reads in a field: its hint while it is empty.
const std::string& getShownText(const engine::TextField& field);

// A line of such a screen: a label, then fields and buttons beside each other. Each new one stands
// below the last one in its list.
class DeveloperRow {
public:
    DeveloperRow(engine::Node* list, const std::string& name, const std::string& label);

    engine::TextField* addField(const std::string& name, const std::string& hint = "0",
                                float width = 150);
    void addButton(const std::string& name, const std::string& caption,
                   std::function<void()> tapped);
    // Buttons that change the field's number by one, but never to below the least.
    void addCounter(engine::TextField* field, int least);

private:
    engine::Panel* panel;
    float end;
};
