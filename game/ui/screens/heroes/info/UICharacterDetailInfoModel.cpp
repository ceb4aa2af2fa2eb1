/*
 * Gathers a hero's details for display when the screen opens: names from the text table, the
 * level, and the numbers of a snapshot. They are not worked out again while it stands open; only
 * the profile is told anew after a visit to the portrait screen.
 */
#include "game/ui/screens/heroes/info/UICharacterDetailInfoModel.h"

#include "engine/base/Services.h"
#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/screens/heroes/looks/UICharacterPortraitChangeModel.h"

void UICharacterDetailInfoModel::WhenOpenView(Showing& it) {
    const auto hero = it.Hero.Of(_player);
    const ActorData& row = *hero->Data;
    const ClassData* attended = Service<ClassTable>().Find(row.ClassIndex);
    const auto nameOf = [](auto value) { return TextTable::Get(GetTextKey(value)); };
    it.BasicInfo = hero;
    it.Element = nameOf(row.Element);
    // Level 12 with a maximum of 60 would read "12/60".
    it.Level = Format("{0}/{1}", hero->GetLevel(), CharacterInfo::GetMaxLevel());
    // A class index without a row gives the literal "ERROR" instead of a name.
    it.Belong = attended ? TextTable::Get(attended->Name) : "ERROR";
    it.Major = nameOf(row.WeaponType) + ", " + nameOf(row.AttackType);
    it.Role = nameOf(row.ActorPosition) + ", " + nameOf(row.ActorRole);

    const HeroSnapshot numbers = TakeSnapshot(_heroes, hero, it.Hero.IsDummy());
    it.BattlePoint = numbers.BattlePoint;
    it.AbilityInfos = DetailRowsOf(numbers);
}

Task<> UICharacterDetailInfoModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Button_InfoHelp) _ui.Open<UICharacterInfoHelpModel>();
    if (event == eEventType::Button_ChangePortrait) {
        co_await _ui.OpenAsync<UICharacterPortraitChangeModel>(it.Life, it.Hero.Group());
        // The record is the same object as before, so assigning it would not express a change; the
        // notice makes the view set up the card again.
        it.BasicInfo.Notify();
    }
}
