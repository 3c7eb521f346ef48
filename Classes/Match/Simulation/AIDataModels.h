#pragma once

#include "engine/data/Model.h"

#include <string>

namespace NetModelSpace {

// How a computer opponent plays. Rates are out of 30, times in seconds.
struct AIBehaviour {
    int ID = 0;
    float reactMin = 0, reactMax = 0;
    float smashReactmin = 0, smashReactmax = 0;
    int perfectSmash = 0, smashRate = 0, SmashHitRate = 0;
    int hitAreaHigh = 0, hitAreaMiddle = 0;
    int shortHitRate = 0;
    int perfectHit = 0, badHit = 0;
    int hitMoveMin = 0, hitMoveMax = 0;
    float middleBallReactMin = 0, middleBallReactMax = 0;
    MODEL_FIELDS(ID, reactMin, reactMax, smashReactmin, smashReactmax, perfectSmash, smashRate,
                 SmashHitRate, hitAreaHigh, hitAreaMiddle, shortHitRate, perfectHit, badHit,
                 hitMoveMin, hitMoveMax, middleBallReactMin, middleBallReactMax)
};

// What it can do. Speeds, recovery and the cost of running are those of a second.
struct AIProperty {
    int ID = 0;
    int InitEndurance = 0, RecoverEndurance = 0, MoveRoleCostEndurance = 0;
    int SmashBallCostEndurance = 0, ShortBallCostEndurance = 0, LongBallCostEndurance = 0;
    float GoodBallCostEndurance = 0;
    int BadBallCostEndurance = 0;
    float HitBallRecoverEnergy = 0;
    int GoodBallRecoverEnergy = 0, BadBallRecoverEnergy = 0;
    int BadSmashSuccessRate = 0, GoodBallSideRate = 0, BadBallMissRate = 0;
    int InitForwardSpeed = 0, AcceleratedForwardSpeed = 0;
    int InitBackSpeed = 0, AcceleratedBackSpeed = 0;
    MODEL_FIELDS(ID, InitEndurance, RecoverEndurance, MoveRoleCostEndurance, SmashBallCostEndurance,
                 ShortBallCostEndurance, LongBallCostEndurance, GoodBallCostEndurance,
                 BadBallCostEndurance, HitBallRecoverEnergy, GoodBallRecoverEnergy,
                 BadBallRecoverEnergy, BadSmashSuccessRate, GoodBallSideRate, BadBallMissRate,
                 InitForwardSpeed, AcceleratedForwardSpeed, InitBackSpeed, AcceleratedBackSpeed)
};

// Who it is and what it wears: IDs of items and of its skill, codes of its colours.
struct AIPropertyDress {
    int ID = 0, isMale = 0;
    int shoe = 0, pants = 0, racket = 0, socks = 0, shirt = 0, headwear = 0;
    int skill = 0, skilllv = 0;
    std::string nickName;
    int skinId = 0;
    std::string nickNameCn;
    int HairColor = 0, SkinColor = 0;
    MODEL_FIELDS(ID, isMale, shoe, pants, racket, socks, shirt, headwear, skill, skilllv, nickName,
                 skinId, nickNameCn, HairColor, SkinColor)
};

struct AIData {
    AIBehaviour aiBehaviour;
    AIProperty aiProperty;
    AIPropertyDress aiPropertyDress;
    MODEL_FIELDS(aiBehaviour, aiProperty, aiPropertyDress)
};

struct AIDataRequestModel {
    int AIBehaviourID = 0, AIPropertyID = 0, AIPropertyDressID = 0;
    MODEL_FIELDS(AIBehaviourID, AIPropertyID, AIPropertyDressID)
};

} // namespace NetModelSpace
