/*
 * Answers questions about one hero by joining the record's numbers with table rows. SetDependency
 * has to run after DataIndex or Skin changes, since names and addresses are read through the
 * pointers it stores and are empty without them. Level, gear and cards come from the record itself
 * and need no such step.
 */
#include "game/player/records/CharacterInfo.h"

#include <algorithm>

#include "engine/base/Services.h"
#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/player/records/Records.h"

void CharacterInfo::SetDependency() {
    Data = Service<ActorTable>().Find(DataIndex);
    SkinData = Service<ActorSkinTable>().Find(Skin);
    // An unknown skin falls back to the default one; with no actor row either, SkinData stays
    // null.
    if (!SkinData && Data) SkinData = Data->DefaultSkinData;
}

std::string CharacterInfo::NameKey() const { return Data ? Data->Name : ""; }
int32_t CharacterInfo::GetLevel() const { return Service<ActorExpTable>().GetLevel(Exp); }
int32_t CharacterInfo::GetMaxLevel() { return Service<ActorExpTable>().MaxLevel(); }

uint32_t CharacterInfo::GetEquipUniqueIndex(eEquipPart part) const { return ValueOf(EquipInfos, part); }
bool CharacterInfo::Wears(uint32_t equipUniqueIndex) const {
    // Empty slots hold 0, so without this test any hero with a free slot would seem to wear item
    // 0. HasCard guards its empty slots likewise.
    return equipUniqueIndex != 0 &&
           std::ranges::any_of(EquipInfos, [&](const auto& slot) { return slot.second == equipUniqueIndex; });
}
bool CharacterInfo::HasCard(int32_t cardGroup) const {
    return cardGroup != 0 && std::ranges::find(Cards, cardGroup) != Cards.end();
}

std::string CharacterInfo::GetAddress() const {
    if (!Data || !SkinData) return {};
    // The grade comes from the actor row, the address from the skin row, so both must be there.
    return Data->Level > ActorData::LastCommonGrade ? SkinData->AddressTopGrade : SkinData->Address;
}
std::string CharacterInfo::GetAddressUI() const {
    if (!Data || !SkinData) return {};
    return Data->Level > ActorData::LastCommonGrade ? SkinData->AddressUITopGrade : SkinData->AddressUI;
}
std::string CharacterInfo::GetDotIllustName() const { return SkinData ? SkinData->DotIllustName : ""; }
std::string CharacterInfo::GetSubIllustName() const { return SkinData ? SkinData->SubIllustName : ""; }
std::string CharacterInfo::GetIllustDataAddress() const { return SkinData ? SkinData->IllustDataAddress : ""; }
