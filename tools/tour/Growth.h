#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Task.h"

class MainServerHandler;
class PlayerDataManager;
struct CharacterInfo;

// Spends what a player has on the heroes of the first deck, evenly, by the game's own requests.
class Growth {
public:
    Growth();

    Task<bool> SpendAsync();  // false when nothing can be paid for
    int32_t Power() const;    // as the choice of the squad shows it

private:
    // Something to buy. Gold is what everything competes for, so the cheapest comes first.
    struct Offer {
        int32_t Gold = 0, Material = 0, Count = 0;
        std::function<Task<bool>()> Buy;
        int32_t Rank = Gold;  // where gold doesn't tell
    };

    std::vector<std::shared_ptr<CharacterInfo>> Team() const;

    Task<bool> DrawAsync();
    Task<> WearWeaponsAsync();
    Task<> WearCardsAsync();
    Task<> WearGemsAsync();

    Task<bool> BuyAsync();
    bool CanPay(const Offer& offer) const;
    void OfferLevels(const CharacterInfo& hero);
    void OfferSkills(const CharacterInfo& hero);
    void OfferWeapon(const CharacterInfo& hero);
    void OfferCards(const CharacterInfo& hero);
    void OfferClass(const CharacterInfo& hero);
    void OfferCourses();

    PlayerDataManager& _player;
    MainServerHandler& _server;
    std::vector<Offer> _offers;
};
