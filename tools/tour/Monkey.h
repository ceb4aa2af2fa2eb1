#pragma once

class App;
class TourPlayer;

// The step that plays without sense: it taps, drags and presses back at random, while the server fails now and
// then. It is there to find what no tour thinks of. What it has done is kept over a restart, as it may well quit.
void TeachMonkey(TourPlayer& player, App& app, int& done);
