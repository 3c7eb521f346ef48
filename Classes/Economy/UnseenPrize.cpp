#include "Classes/Economy/UnseenPrize.h"

#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"

#include <sstream>

namespace {
const char* const key = "UnseenPrize";
} // namespace

void UnseenPrize::note(const Prize& prize)
{
    UserDefaultNetDataCenter::setDataForKey(key,
                                            engine::Value(std::to_string(prize.kind) + " " +
                                                          std::to_string(prize.number) + " " +
                                                          std::to_string(prize.wasOwned)),
                                            {});
}

UnseenPrize::Prize UnseenPrize::get()
{
    std::istringstream text(UserDefaultNetDataCenter::getDataForKey(key).asString());
    int kind = Prize::none;
    Prize prize;
    if (text >> kind >> prize.number >> prize.wasOwned &&
        (kind == Prize::chest || kind == Prize::wheel))
        prize.kind = Prize::Kind(kind);
    return prize;
}

void UnseenPrize::seen()
{
    if (get().kind != Prize::none)
        UserDefaultNetDataCenter::setDataForKeyAtOnce(key, engine::Value(""));
}
