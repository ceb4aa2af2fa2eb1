#pragma once

class TourPlayer;

// The steps that start a battle, wait for its course and lend a hand in it.
void TeachBattleSteps(TourPlayer& player);
