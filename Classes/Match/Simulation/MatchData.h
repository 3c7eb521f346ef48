#pragma once

#include <array>
#include <cstdint>

#include "Classes/Match/Simulation/AIDataModels.h"
#include "Classes/Match/Simulation/MatchTypes.h"

// All that a match has to be told before it starts, as plain values.

// The reach of the participants and what their strokes do to the shuttle's speed.
struct HitAreas {
    // From the feet, x towards the net.
    StrokeTable<engine::Rect> player, computer;
    // From the lowest to the highest shuttle, in the world, that a computer reaches at each height.
    struct Band {
        float low = 0, high = 0;
    };
    std::array<Band, 4> bands;
    // The shuttle flies at normal speed x what the rally's strokes have added up to, within limits.
    StrokeTable<float> speed, addedSpeed, maxSpeed, minSpeed;
    // The table for the first levels, and the one in which the place decides the quality.
    bool isBeginner = true, isFull = false;

    // Widens the height's band by a computer's zone. Zones without height don't count.
    void widenBand(HitAreaHeight height, const engine::Rect& zone);
};

struct MatchTables {
    HitAreas areas;
    // The shares of endurance below which a participant is tired and exhausted.
    float fatigueLimit = 0.38f, fatigueLimitMax = 0.18f;
    // How far past the net a short stroke goes, and how far before the baseline a long one.
    int shortMin = 50, shortMax = 180, longMin = 50, longMax = 180;
    // The last frame ahead in which a player's stroke looks for the shuttle; it starts with 6.
    int delayHitFrame = 6;
};

// Somebody who plays. Speeds, recovery and the cost of running are those of one frame.
struct Participant {
    float endurance = 100;
    float recovery = 0.3f;
    float costShort = 10, costLong = 10, costSmash = 18, costMove = 0.5f;
    // The share of a stroke's cost that a good one saves, and what a bad one costs on top.
    float savedByGood = 0.2f, addedByBad = 4;
    float speedForward = 6, speedBack = 4.5f, accelerationForward = 1.5f, accelerationBack = 1;
    // Points of a skill bar of 100.
    float energyGood = 0, energyPerfect = 0, energyBad = 0, energyPerFrame = 0;
    // Out of 96.
    int badSmashSuccessRate = 60, perfectThreatRate = 30, badMissRate = 15;

    SkillType skill = SkillType::agility;
    // Seconds of flight that the skill lasts; 0 never ends.
    float skillSeconds = 5;

    bool isComputer = false;
    NetModelSpace::AIBehaviour behaviour;

    float strokeCost(float cost, HitQuality quality) const;
};

enum class Lesson { none, middleHit, qualityHit };

struct MatchSetup {
    Court court;
    int sets = 3, points = 11;

    // Against the shuttle machine: nobody on the right, no points.
    bool isTraining = false;
    // The first match of all, whose rounds the tutorial starts.
    bool isScripted = false;
    // The guided matches are 0 to 2.
    int tutorialStep = 3;
    Lesson lesson = Lesson::none;

    bool isRanked = false, isPlayOff = false;
    int rankLevel = 1;
    int rankedLossesInARow = 0;
    int opponentBoost = 0;

    Participant left, right;
    std::int64_t seed = 0;
};
