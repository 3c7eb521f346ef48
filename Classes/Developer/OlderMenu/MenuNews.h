#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"

#include <functional>

// What is new, as a list: the starter pack, the community and an important notice.
class MenuNews : public BaseLayer {
public:
    // The menu below shows what an entry leads to; the notice is its own affair.
    static MenuNews* create(engine::Node* menu, std::function<void()> showNotice)
    {
        return engine::make<MenuNews>(menu, std::move(showNotice));
    }
    bool init(engine::Node* menu, std::function<void()> showNotice);

private:
    using Layer::init;
};
