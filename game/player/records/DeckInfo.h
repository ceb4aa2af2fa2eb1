#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

class PlayerHeroes;
struct CharacterInfo;

// Three heroes that fight together.
class DeckInfo {
public:
    static constexpr int32_t MAX_ACTOR = 3;

    DeckInfo(const PlayerHeroes& player, int32_t key) : Key(key), _player(player) {}
    virtual ~DeckInfo() = default;

    const int32_t Key;
    std::array<int32_t, MAX_ACTOR> ActorGroups{};  // 0 in an empty slot

    // Nothing in a slot without a hero.
    virtual std::shared_ptr<CharacterInfo> GetCharacterInfo(int32_t slot) const;
    // By slot, without those whom a stage has lent.
    std::vector<int32_t> GetOwnGroups() const;
    // One that was made for a single battle.
    bool IsDummyDeckInfo() const { return Key < 0; }
    bool IsEqual(std::span<const int32_t> actorGroups) const {
        return std::ranges::equal(ActorGroups, actorGroups);
    }

private:
    const PlayerHeroes& _player;
};

// A deck for a single battle, which may hold previews of heroes.
class DeckDummyInfo : public DeckInfo {
public:
    explicit DeckDummyInfo(const PlayerHeroes& player) : DeckInfo(player, -1) {}

    void AddDummyCharacterInfo(int32_t slot, std::shared_ptr<CharacterInfo> hero);
    std::shared_ptr<CharacterInfo> GetCharacterInfo(int32_t slot) const override;

private:
    std::array<std::shared_ptr<CharacterInfo>, MAX_ACTOR> _dummyInfos;
};
