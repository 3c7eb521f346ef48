#include "Classes/NetSystem/Connection/NetRequestAnim_singleton.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/Notices.h"

#include <algorithm>
#include <memory>

using namespace engine;

namespace {
std::unique_ptr<NetRequestAnim_singleton> instance;
int resets = 0;

int screen()
{
    return notices.screenShown ? notices.screenShown() : 0;
}
} // namespace

NetRequestAnim_singleton& NetRequestAnim_singleton::getInstance()
{
    if (!instance)
        instance = std::make_unique<NetRequestAnim_singleton>();
    return *instance;
}

void NetRequestAnim_singleton::destroyInstance()
{
    instance.reset();
    ++resets;
}

std::function<void()> NetRequestAnim_singleton::startRequestAnim(EN_REQUEST_ANIM_TYPE type)
{
    if (type == EN_REQUEST_ANIM_TYPE::connecting)
        isConnecting = true;
    setCountOfRequest(countOfRequest + 1);
    if (!waitingLayer)
        return [] {};
    return [type, mine = resets] {
        if (mine == resets)
            getInstance().endRequestAnim(type);
    };
}

void NetRequestAnim_singleton::endRequestAnim(EN_REQUEST_ANIM_TYPE type)
{
    if (type == EN_REQUEST_ANIM_TYPE::connecting)
        isConnecting = false;
    // An end covers no new screen.
    if (screen() && screen() != covered) {
        reset();
        return;
    }
    setCountOfRequest(countOfRequest - 1);
}

void NetRequestAnim_singleton::reset()
{
    ++resets;
    countOfRequest = 0;
    isConnecting = false;
    waitingLayer = {};
    covered = 0;
}

void NetRequestAnim_singleton::setCountOfRequest(int count)
{
    countOfRequest = std::max(count, 0);
    if (countOfRequest < 1)
        hide();
    else
        show();
}

void NetRequestAnim_singleton::show()
{
    if (!screen()) {
        reset();
        return;
    }
    if (screen() != covered) {
        // What waited on the old screen went with it, and the count starts anew.
        if (covered)
            reset();
        covered = screen();
    }
    if (!waitingLayer && notices.waitingBegins)
        waitingLayer = notices.waitingBegins();
}

void NetRequestAnim_singleton::hide()
{
    const Ptr<Ref> shown = waitingLayer.get();
    const bool here = screen() && screen() == covered;
    reset();
    if (here && shown)
        answer(notices.waitingEnds, shown.get());
}
