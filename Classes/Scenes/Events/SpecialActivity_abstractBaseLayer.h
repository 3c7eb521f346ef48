#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Events/SpecialActivityModel.h"
#include "Classes/Scenes/Common/BaseLayer.h"

#include <functional>
#include <optional>

// A season's package: the player wears its clothes, its goods lie beside him. It may fly out of a
// chest, and flies back into it.
class SpecialActivity_abstractBaseLayer : public BaseLayer {
public:
    using Closed = std::function<void(bool bought)>;

    static SpecialActivity_abstractBaseLayer*
    create(const NameSpace_SpecialActivity::SpecialActiviyModel& activity, Closed closed,
           std::optional<engine::Vec2> from)
    {
        return engine::make<SpecialActivity_abstractBaseLayer>(activity, std::move(closed), from);
    }
    bool init(const NameSpace_SpecialActivity::SpecialActiviyModel& activity, Closed closed,
              std::optional<engine::Vec2> from);

private:
    using BaseLayer::init;
    void showPrice();
    void showGoods();
    void showTimeLeft();
    void flyOut();
    void buyBtnCallBack();
    void celebrate();
    void close();
    void leave();
    void report(const char* action) const;

    NameSpace_SpecialActivity::SpecialActiviyModel activity;
    Closed onClose;
    std::optional<engine::Vec2> from; // in the world
    BackKeyEntry backKey;
    bool busy = false, bought = false;
};
