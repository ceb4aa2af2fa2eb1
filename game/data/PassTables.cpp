/*
 * Works out the level and progress of a pass from its experience; ActorPassTable supplies the hero
 * pass's cost and cap. At 100 a level, 250 is level 2 with a rate of 0.5.
 */
#include "game/data/PassTables.h"

#include "game/data/CommonTable.h"

int PassLevel(int exp, int expOfLevel, int maxLevel) {
    return expOfLevel > 0 ? std::min(exp / expOfLevel, maxLevel) : 0;
}

float PassLevelRate(int exp, int expOfLevel, int maxLevel) {
    if (expOfLevel <= 0) return 0;
    // At the cap the rate stays 1, where the remainder would start again from 0.
    return PassLevel(exp, expOfLevel, maxLevel) < maxLevel ? float(exp % expOfLevel) / float(expOfLevel) : 1;
}

int ActorPassTable::GetLevel(int exp) {
    return PassLevel(exp, CommonTable::Data().ActorPassExp, ActorPassData::MAX_LEVEL);
}

float ActorPassTable::GetExpRate(int exp) {
    return PassLevelRate(exp, CommonTable::Data().ActorPassExp, ActorPassData::MAX_LEVEL);
}
