#include "Classes/Career/MatchRewards.h"

#include <algorithm>

ChestOffer offerChests(const ChestQuestion& asked)
{
    // The better chest of each kind lies so much further on in the table.
    constexpr int better = 34;
    ChestOffer offer;
    if (asked.chest < 0)
        return offer;
    const bool offersVideo = asked.hasRewardVideo && asked.wins % std::max(asked.every, 1) != 0;
    const bool offered = offersVideo || (asked.isFirstToday && asked.hasMainVideo);
    offer.chest = asked.chest;
    offer.fits = !asked.slotsFull;
    offer.videoOffered = offered && offer.fits;
    offer.videoChest = offer.videoOffered ? asked.chest + better : -1;
    return offer;
}
