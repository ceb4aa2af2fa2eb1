#pragma once

#include <vector>

#include "engine/base/Reactive.h"

class MainServerHandler;
class PlayerDataManager;
class RollingOfferTable;
enum class eRollingOfferTrigger : int32_t;
struct RollingOfferData;

// Decides when the player gets new rolling offers.
class RollingOfferHelper {
public:
    RollingOfferHelper(RollingOfferTable& offers, PlayerDataManager& player, MainServerHandler& server)
        : _offers(offers),
          _player(player),
          _server(server) {}

    // Its days have come, its condition holds, and the player hasn't got it yet.
    bool IsDue(const RollingOfferData& row) const;
    // Asks the server for the offers of these kinds that are due, and shows them. Ends with the reply, not with
    // the screen. False when none is due, or the server refuses.
    Task<bool> CheckTrigger(std::vector<eRollingOfferTrigger> triggers);

    // The screen of the offers listens.
    struct Granted {
        std::vector<int32_t> Indexes, NewIndexes;
    };
    ReactiveCommand<Granted> WhenGranted;

private:
    RollingOfferTable& _offers;
    PlayerDataManager& _player;
    MainServerHandler& _server;
};
