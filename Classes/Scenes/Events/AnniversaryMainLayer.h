#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

#include <functional>

// The anniversary: tasks that bring balls, and the draw that takes them.
class AnniversaryMainLayer : public BaseLayer {
public:
    static AnniversaryMainLayer* create(std::function<void()> closed = {})
    {
        return engine::make<AnniversaryMainLayer>(std::move(closed));
    }
    bool init(std::function<void()> closed);

private:
    using BaseLayer::init;
    void fillList();
    engine::Node* createRow(int task);
    void refreshDraw();
    void draw();
    void close();

    std::function<void()> onClose;
    BackKeyEntry backKey;
    bool drawing = false;
};

// What the finished share of the tasks was worth, afterwards.
class AnniversarySummaryLayer : public BaseLayer {
public:
    static AnniversarySummaryLayer* create(std::function<void()> closed)
    {
        return engine::make<AnniversarySummaryLayer>(std::move(closed));
    }
    bool init(std::function<void()> closed);

private:
    using BaseLayer::init;
    void collect();

    std::function<void()> onClose;
    BackKeyEntry backKey;
    bool busy = false;
};

// Two pages that explain it.
class AnniversaryTipsLayer : public BaseLayer {
public:
    static AnniversaryTipsLayer* create() { return engine::make<AnniversaryTipsLayer>(); }
    bool init() override;

private:
    void show(int shown);

    int page = 0;
    BackKeyEntry backKey;
};
