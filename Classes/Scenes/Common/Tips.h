#pragma once

#include "Classes/Scenes/Common/LoadEffect.h"

#include <string>

// A speech bubble with one line. It opens and closes with an animation, and may be used again: each
// setTips brings a new bubble.
class Tips : public engine::Node {
public:
    static Tips* create() { return engine::make<Tips>(); }
    // The bubble; made from the kind's file on first use. Null when that file is missing.
    virtual LoadEffect* getTipsNode();

    void initNode(int kind, bool startClosed, float delay = 0.6f);
    void initNode_tips(bool startClosed, float delay);
    // Opens after the delay, closes after the seconds.
    void setTips(int kind, int textId, float delay, float seconds);
    void setTips(int kind, int textId, bool startClosed);
    void setTips(int kind, const std::string& words, bool startClosed);
    // Started closed, the bubble waits for open().
    void setTipsWithAutoClose(int kind, int textId, float seconds, bool startClosed);
    void setTipsWithAutoClose(int kind, const std::string& words, float seconds, bool startClosed);

    // Closes again after 3 seconds. Nothing happens while it is open.
    void open();
    void close();
    void closeInstantly();
    void closeAndDelete();

protected:
    void setBubble(LoadEffect* made);
    engine::Ptr<LoadEffect> bubble;
    int kind = 0;

private:
    void delayOpen();
    void setWords(const std::string& words);
    void closeAfter(float seconds);
};

// The same in a look of its own.
class TipsAuto : public Tips {
public:
    static TipsAuto* create() { return engine::make<TipsAuto>(); }
    LoadEffect* getTipsNode() override;
};
