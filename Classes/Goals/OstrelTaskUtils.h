#pragma once

// Tasks that partners offer.
// NOT_BUILT_YET: partner tasks; there is none.
class OstrelTaskUtils {
public:
    static void resetPopedOutTimesToday() {}
};
