#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <span>
#include <string>

struct ActorData;
struct CharacterInfo;
struct EffectData;
struct EquipInfo;
struct SkillData;

// Every template that a battle can come to show, found by following its rows: from a wave to its monsters, their
// skills, the effects of these, what those summon or drop, and so on. Rows that don't exist lead nowhere.
class BattleNeeds {
public:
    // A battle can't be played without what is vital: its ground and its figures. The rest is left out when the
    // content has none.
    enum class eNeed { Looks, Vital };
    void Address(const std::string& address, eNeed need = eNeed::Looks);

    // Both throw what could never be played to its end.
    void Wave(int32_t index);
    void Spawners(int32_t group);
    void Hero(const CharacterInfo& hero);
    void Actor(const ActorData& row, eNeed need = eNeed::Vital);
    void Teachers();
    void Academy();
    void Skills(std::span<const int32_t> indices);
    void SkillGroup(int32_t group);
    void Skill(const SkillData* row);
    void Effect(int32_t index);
    void Effect(const EffectData& row);
    void Box(int32_t group);
    void Item(int32_t index);

    const std::map<std::string, eNeed>& Templates() const { return _templates; }

private:
    void Equip(const EquipInfo* equip);
    bool IsNew(const void* row) { return row && _followed.insert(row).second; }

    std::map<std::string, eNeed> _templates;
    std::set<const void*> _followed;
};
