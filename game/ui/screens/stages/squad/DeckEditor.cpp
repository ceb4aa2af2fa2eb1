/*
 * Edits decks in memory: changes go to the copy picked by _key, and ChangesFrom compares all
 * copies with the saved decks to find what must be sent. An empty slot holds the number 0, so
 * adding and removing are both one replacement.
 */
#include "game/ui/screens/stages/squad/DeckEditor.h"

#include <algorithm>

#include "game/net/requests/CharacterRequests.h"
#include "game/player/PlayerData.h"

DeckEditor::Decks DeckEditor::DecksOf(const PlayerData& account) {
    Decks decks;
    for (const auto& [key, deck] : account.DeckInfos) decks[key] = deck->ActorGroups;
    return decks;
}

DeckEditor::Groups DeckEditor::Shown() const { return _decks.contains(_key) ? _decks.at(_key) : Groups(); }

bool DeckEditor::Holds(int32_t group) const { return std::ranges::count(Shown(), group) > 0; }

bool DeckEditor::Show(int32_t key) {
    if (key == _key || !_decks.contains(key)) return false;
    _key = key;
    return true;
}

bool DeckEditor::Add(int32_t group) { return !Holds(group) && Replace(0, group); }

// Without the test for 0, removing nobody would put 0 in place of 0 and count as a change.
bool DeckEditor::Remove(int32_t group) { return group != 0 && Replace(group, 0); }

bool DeckEditor::Replace(int32_t group, int32_t by) {
    if (!_decks.contains(_key) || !Holds(group)) return false;
    *std::ranges::find(_decks[_key], group) = by;
    return true;
}

bool DeckEditor::Swap(size_t slot, size_t other) {
    // at() throws for a slot out of range. Two empty slots are equal, as are all slots of an
    // absent deck, so the _decks[_key] below never creates a deck.
    if (Shown().at(slot) == Shown().at(other)) return false;
    std::swap(_decks[_key][slot], _decks[_key][other]);
    return true;
}

std::vector<DeckChange> DeckEditor::ChangesFrom(const Decks& saved) const {
    std::vector<DeckChange> changes;
    for (const auto& [key, groups] : _decks)
        if (saved.contains(key) && saved.at(key) != groups)
            changes.push_back({key, {groups.begin(), groups.end()}});
    return changes;
}
