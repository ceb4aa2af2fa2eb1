#pragma once

#include <cstdint>
#include <memory>

class PlayerDataManager;
struct ActorData;
struct CharacterInfo;

// The hero that a screen is about: one of the player's, or a preview, in which nothing can be changed.
class ShownHero {
public:
    using Record = std::shared_ptr<const CharacterInfo>;

    explicit ShownHero(int32_t group) : _group(group) {}
    explicit ShownHero(Record preview);

    int32_t Group() const { return _group; }
    bool IsDummy() const { return bool(_preview); }
    // As it is now: ask again after a request. A bare one when the account has no such hero.
    Record Of(const PlayerDataManager& player) const;

private:
    int32_t _group;
    Record _preview;
};
