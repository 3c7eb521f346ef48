#pragma once

#include <functional>
#include <utility>

// Calls what somebody gave, if he gave anything.
template <class... Wanted, class... Given>
void answer(std::function<void(Wanted...)> done, Given&&... given)
{
    if (done)
        done(std::forward<Given>(given)...);
}
