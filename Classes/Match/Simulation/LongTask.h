#pragma once

// The long-term tasks, by their number in the table `task`: what each counts.
enum LongTask : int {
    videosTask = 0,
    matchesWonTask = 1,
    tournamentsWonTask = 2,
    matchesWonToo = 3, // with other targets
    strongSmashTask = 4,
    multiTask = 5,
    slowDownTask = 6,
    smashesTask = 7,
    chestsTask = 8,
    boughtItemsTask = 9,
    shirtsAndPantsTask = 10,
    socksAndShoesTask = 11,
    headsAndOutfitsTask = 12,
    racketsTask = 13,
    perfectStrokesTask = 14,
    agilityTask = 15,
    enduranceTask = 16,
    technicTask = 17,
};
