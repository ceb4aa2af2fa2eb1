#include "game/player/AccountDigest.h"

#include <sstream>

#include "game/player/PlayerData.h"

std::string DigestOf(const PlayerData& data) {
    std::ostringstream text;
    for (const auto& [index, it] : data.ItemInfos)
        if (it->Count) text << "item " << index << " x" << it->Count << "\n";
    for (const auto& [index, it] : data.EquipInfos)
        text << "equip " << index << " " << it->DataIndex << " lv" << it->Level << " on " << it->EquipActorGroup
             << " gems " << it->Gems[0] << " " << it->Gems[1] << "\n";
    for (const auto& [index, it] : data.GemInfos)
        text << "gem " << index << " lv" << it->Level << " in " << it->EquipUniqueIndex << "\n";
    for (const auto& [group, it] : data.CardInfos)
        text << "card " << it->DataIndex << " lv" << it->Level << " x" << it->Count << "\n";
    for (const auto& [index, it] : data.CostumeInfos)
        text << "costume " << index << " " << it->DataIndex << " " << it->Option << "\n";
    for (const auto& [group, it] : data.CharacterInfos) {
        text << "hero " << it->DataIndex << " exp " << it->Exp << " title " << it->Title << " skin " << it->Skin
             << " x" << it->Count << " cards " << it->Cards[2] << " costume " << it->Cos1 << " wears";
        for (const auto& [part, piece] : it->EquipInfos)
            if (piece) text << " " << piece;
        text << "\n";
    }
    for (const auto& [key, it] : data.DeckInfos)
        text << "deck " << it->ActorGroups[0] << it->ActorGroups[2] << "\n";
    for (const auto& [index, it] : data.StageInfos)
        text << "stage " << it->ClearCount << " " << it->BestScore << " " << int(it->Fixed) << it->Mission << "\n";
    for (const auto& [mission, count] : data.Achievement.DailyMissionInfos)
        if (count) text << "mission " << mission << " " << count << "\n";
    text << "stamina " << data.Stamina << " skins " << data.SkinInfos.size() << " titles "
         << data.TitleInfos.size() << " tutorial " << data.Tutorial << " mails " << data.MailInfos.size()
         << " guest " << data.Guest;
    return text.str();
}
