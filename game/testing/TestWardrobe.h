/*
 * Equips heroes one after another until every gem, card, option and set of the season has been
 * worn. The constructor sorts the tables into lists, Dress takes from them, and IsEmpty tells when
 * nothing is left, so a test can go on dressing heroes until then. The items are written into the
 * player's account, and the hero gets only their numbers.
 */
#pragma once

#include <map>
#include <vector>

#include "game/data/CostumeTables.h"
#include "game/data/GearTables.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/records/CharacterInfo.h"

// Hands out the season's gems, best cards, costume sets and options, at their highest level and each in its turn.
// A gem that was cut for a weapon comes once in a plain one and once in its own.
class Wardrobe {
public:
    Wardrobe() {
        for (const GemData& gem : Service<GemTable>())
            for (const int32_t weapon : {PlainSword, gem.WeaponGroup})
                if (weapon) _gems[weapon].push_back(&gem);
        for (const CardData& card : Service<CardTable>())
            if (card.Grade == eEquipGrade::Legendary) _cards.push_back(&card);
        for (const CostumeOptionData& option : Service<CostumeOptionTable>()) _options.push_back(option.Effect);
        for (const CostumeSetData& set : Service<CostumeSetTable>()) _sets.push_back(&set);
    }

    bool IsEmpty() const { return _gems.empty() && _cards.empty() && _options.empty() && _sets.empty(); }

    void Dress(CharacterInfo& hero) {
        hero.EquipInfos[eEquipPart::Weapon] = ArmedWithGems();
        // When the cards run out, the remaining slots keep what they had.
        for (int32_t& slot : hero.Cards)
            if (const CardData* row = Take(_cards)) Own(_account.CardInfos[slot = row->Group], row);
        const CostumeSetData* set = Take(_sets);
        hero.Cos1 = Costume(eCostumePos::Head, set);
        hero.Cos2 = Costume(eCostumePos::Back, set);
    }

private:
    static constexpr int32_t PlainSword = 28106;

    // Serves one weapon at a time, lowest number first, and drops it once its gems are used up.
    // With no gems left the hero still gets the plain sword, through an empty entry that is erased
    // again below.
    uint32_t ArmedWithGems() {
        const auto weapon = _account.EquipInfos[++_unique] = std::make_shared<EquipInfo>();
        const auto next = _gems.empty() ? _gems.try_emplace(PlainSword).first : _gems.begin();
        weapon->Data = Service<EquipTable>().Find(next->first);
        for (int32_t& socket : weapon->Gems)
            if (const GemData* row = Take(next->second)) Own(_account.GemInfos[socket = row->Index], row);
        if (next->second.empty()) _gems.erase(next);
        return _unique;
    }

    // A plain one without a set.
    uint32_t Costume(eCostumePos part, const CostumeSetData* set) {
        const auto costume = _account.CostumeInfos[++_unique] = std::make_shared<CostumeInfo>();
        costume->Data = &_plain;
        // If several rows fit, the last one wins; if none does, the plain one stays.
        for (const CostumeData& row : Service<CostumeTable>())
            if (set && set->Has(row.Group) && row.Position == part) costume->Data = &row;
        costume->Option = Take(_options);
        return _unique;
    }

    template <class T>
    static T Take(std::vector<T>& left) {
        // Gives null or 0 once the list is empty; until then it takes from the end, so the last
        // rows of a table come first.
        if (left.empty()) return {};
        const T taken = left.back();
        left.pop_back();
        return taken;
    }
    template <class Info>
    static void Own(std::shared_ptr<Info>& record, const auto* row) {
        // A gem that comes a second time replaces its record with an equal one.
        record = std::make_shared<Info>();
        record->Data = row;
        record->Level = Info::GetMaxLevel();
    }

    PlayerData& _account = Service<PlayerDataManager>().Data;
    std::map<int32_t, std::vector<const GemData*>> _gems;  // by the weapon that they are to sit in
    std::vector<const CardData*> _cards;
    std::vector<int32_t> _options;
    std::vector<const CostumeSetData*> _sets;
    // Costumes in the account point to this, so the wardrobe has to live as long as they are used.
    CostumeData _plain;
    // Weapons and costumes share the count: the first hero gets 1, 2 and 3, the next one starts at
    // 4.
    uint32_t _unique = 0;
};
