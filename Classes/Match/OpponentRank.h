#pragma once

// Rank points for the next computer opponent, as the chosen kind of match wants them: those that a
// tournament's draw has shown, the next rank level for a promotion, or some near the player's.
int drawOpponentRank();
