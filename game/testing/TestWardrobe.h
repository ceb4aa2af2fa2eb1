#pragma once

#include <map>
#include <vector>

#include "game/data/CostumeTables.h"
#include "game/data/GearTables.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/records/CharacterInfo.h"

// Hands out the season's gems, best cards and costume options, at their highest level and each in its turn. A gem that
// was cut for a weapon comes once in a plain one and once in its own.
class Wardrobe {
public:
    Wardrobe() {
        constexpr int32_t plainSword = 28106;
        for (const GemData& gem : Service<GemTable>())
            for (const int32_t weapon : {plainSword, gem.WeaponGroup})
                if (weapon) _gems[weapon].push_back(&gem);
        for (const CardData& card : Service<CardTable>())
            if (card.Grade == eEquipGrade::Legendary) _cards.push_back(&card);
        for (const CostumeOptionData& option : Service<CostumeOptionTable>()) _options.push_back(option.Effect);
    }

    bool IsEmpty() const { return _gems.empty() && _cards.empty() && _options.empty(); }

    void Dress(CharacterInfo& hero) {
        const auto weapon = _account.EquipInfos[++_unique] = std::make_shared<EquipInfo>();
        weapon->Data = Service<EquipTable>().Find(_gems.empty() ? 28106 : _gems.begin()->first);
        hero.EquipInfos[eEquipPart::Weapon] = _unique;
        for (int32_t& socket : weapon->Gems)
            if (const GemData* row = _gems.empty() ? nullptr : Take(_gems.begin()->second))
                Own(_account.GemInfos[socket = row->Index], row);
        if (!_gems.empty() && _gems.begin()->second.empty()) _gems.erase(_gems.begin());
        for (int32_t& slot : hero.Cards)
            if (const CardData* row = Take(_cards)) Own(_account.CardInfos[slot = row->Group], row);
        for (uint32_t* slot : {&hero.Cos1, &hero.Cos2}) {
            const auto costume = _account.CostumeInfos[*slot = ++_unique] = std::make_shared<CostumeInfo>();
            costume->Data = &_plain;
            costume->Option = Take(_options);
        }
    }

private:
    template <class T>
    static T Take(std::vector<T>& left) {
        if (left.empty()) return {};
        const T taken = left.back();
        left.pop_back();
        return taken;
    }
    template <class Info>
    static void Own(std::shared_ptr<Info>& record, const auto* row) {
        record = std::make_shared<Info>();
        record->Data = row;
        record->Level = Info::GetMaxLevel();
    }

    PlayerData& _account = Service<PlayerDataManager>().Data;
    std::map<int32_t, std::vector<const GemData*>> _gems;  // by the weapon that they are to sit in
    std::vector<const CardData*> _cards;
    std::vector<int32_t> _options;
    CostumeData _plain;
    uint32_t _unique = 0;
};
