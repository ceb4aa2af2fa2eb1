#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>

#include "game/data/ItemInfo.h"

enum class eEquipPart : uint8_t;

// The items that heroes learn from, in the order in which a request counts them.
inline constexpr int32_t ActorExpItems[] = {301, 302, 303};

// A hero: one that the player owns, or a preview of one. All grades of a hero are rows of one group.
struct CharacterInfo : IRewardInfo {
    uint32_t Exp = 0;
    int32_t DataIndex = 0;                      // the actor row of the present grade
    std::map<eEquipPart, uint32_t> EquipInfos;  // the unique index worn in each slot, 0 for none
    std::array<int32_t, 3> Cards{};             // the card group in each slot
    int32_t Title = 0;
    uint32_t BattleCount = 0;
    int32_t Count = 0;  // surplus copies
    int32_t Skin = 0;
    int32_t Pass1Geted = 0, Pass2Geted = 0;  // claims of the two tracks of the hero's pass
    int32_t Story = 0;                       // highest node of the hero's story
    uint32_t Cos1 = 0, Cos2 = 0;             // unique indexes of the costumes worn
    int32_t StartSkill = 0;
    const ActorData* Data = nullptr;
    const ActorSkinData* SkinData = nullptr;  // the hero's own looks when no skin is chosen

    // Ties the record to the rows that DataIndex and Skin name.
    void SetDependency();

    std::string NameKey() const override;
    int32_t GetLevel() const;
    static int32_t GetMaxLevel();
    uint32_t GetEquipUniqueIndex(eEquipPart part) const;
    bool Wears(uint32_t equipUniqueIndex) const;
    bool HasCard(int32_t cardGroup) const;

    // The figures for battles and for screens; heroes of a high grade have others.
    std::string GetAddress() const;
    std::string GetAddressUI() const;
    std::string GetDotIllustName() const;
    std::string GetSubIllustName() const;
    std::string GetIllustDataAddress() const;
};
