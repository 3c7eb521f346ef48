#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"

#include <vector>

// The names of a screen's pages, in a row. The selected one is dark on white, and can't be tapped.
class TitleTabs : public BaseNode {
public:
    using Selected = std::function<void(std::size_t tab)>;
    // Two at most, by their text ids. The caller shows the first page, and hears of taps.
    static TitleTabs* create(const std::vector<int>& texts, Selected selected)
    {
        return engine::make<TitleTabs>(texts, std::move(selected));
    }
    bool init(const std::vector<int>& texts, Selected selected);
    void select(std::size_t tab);

private:
    using BaseNode::init;
};
