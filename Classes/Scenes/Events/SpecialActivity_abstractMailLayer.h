#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Events/SpecialActivityModel.h"
#include "Classes/Scenes/Common/BaseLayer.h"

#include <functional>

// A letter with a present, which is there once. It flies to where its present is counted.
class SpecialActivity_abstractMailLayer : public BaseLayer {
public:
    static SpecialActivity_abstractMailLayer*
    create(const NameSpace_SpecialActivity::SpecialActivityMail& mail, std::function<void()> closed)
    {
        return engine::make<SpecialActivity_abstractMailLayer>(mail, std::move(closed));
    }
    bool init(const NameSpace_SpecialActivity::SpecialActivityMail& mail,
              std::function<void()> closed);

private:
    using BaseLayer::init;
    void getRewardBtnCallBack();
    void flyAway();
    void leave();

    NameSpace_SpecialActivity::SpecialActivityMail mail;
    std::function<void()> onClose;
    BackKeyEntry backKey;
    bool busy = false, refused = false;
};
