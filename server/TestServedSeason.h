#pragma once

#include "game/data/TestSeason.h"

// The tables of the season that people play.
struct TestServedSeason : testing::Test {
    Services Tables;

    void SetUp() override { LoadSeason(Tables); }
};
