#pragma once

class TourPlayer;

// Teaches the steps of a player who comes for the lessons and grows between them.
void TeachEvening(TourPlayer& player);
