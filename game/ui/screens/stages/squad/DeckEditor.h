#pragma once

#include <array>
#include <map>
#include <vector>

#include "game/player/records/DeckInfo.h"

struct DeckChange;
struct PlayerData;

// Working copies of the player's decks, of which one is shown. Each change says whether it has changed anything.
class DeckEditor {
public:
    using Groups = std::array<int32_t, DeckInfo::MAX_ACTOR>;  // 0 in an empty slot
    using Decks = std::map<int32_t, Groups>;                  // by key

    static Decks DecksOf(const PlayerData& account);
    DeckEditor() = default;
    DeckEditor(Decks decks, int32_t shown) : _decks(std::move(decks)), _key(shown) {}

    int32_t Key() const { return _key; }
    int Count() const { return int(_decks.size()); }
    Groups Shown() const;  // empty when there is no such deck
    bool Holds(int32_t group) const;

    bool Show(int32_t key);
    bool Add(int32_t group);     // to the first empty slot
    bool Remove(int32_t group);  // the others stay where they are
    bool Swap(size_t slot, size_t other);

    // Those that differ from the saved ones.
    std::vector<DeckChange> ChangesFrom(const Decks& saved) const;

private:
    bool Replace(int32_t group, int32_t by);

    Decks _decks;
    int32_t _key = 0;
};
