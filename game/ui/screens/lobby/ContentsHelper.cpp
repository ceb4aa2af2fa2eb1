/*
 * Turns a mission into a move through the game. Character story nodes and shop purchases are
 * handled by themselves, and other missions take the first row of Shortcuts that names them. The
 * row's target is a content, a lobby menu or a hero's page, and its type decides both the lock
 * that is checked and the call that is made. IsGotoable and Goto follow the same branches, so a
 * change to one usually needs the same change in the other. A hero's page isn't opened here but
 * announced through WhenHeroWanted.
 */
#include "game/ui/screens/lobby/ContentsHelper.h"

#include <algorithm>
#include <variant>
#include <vector>

#include "engine/base/Log.h"
#include "game/core/IConfirmBox.h"
#include "game/core/SmallLine.h"
#include "game/data/ActorTables.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/data/TextTable.h"
#include "game/player/ContentLocks.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/ProgressRecords.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"

namespace {

using eMission = eAchievementMissionType;

// Several missions can share one destination. The alternative that To holds is the only record of
// what kind of destination it is.
struct ShortcutRow {
    std::vector<eAchievementMissionType> Missions;
    std::variant<eContentsType, eLobbyMenu, eHeroPage> To;
    bool WithValue = false;  // the mission says where in the content, or which hero

    // Nothing keeps menus and heroes locked.
    eContentsType Lock() const {
        // get_if gives null when To holds a menu or a hero's page, and eNone then stands for
        // having no lock.
        const auto* content = std::get_if<eContentsType>(&To);
        return content ? ContentLocks::LockOf(*content) : eContentsType::eNone;
    }
};

using Content = eContentsType;

// A mission belongs in one row only, because the search stops at the first match. The flag decides
// whether TypeValue is passed on: a CharacterLevel mission with TypeValue 12 leads to the Info
// page of hero group 12, while CharacterAllLevel has no flag and leads to the first hero.
const ShortcutRow Shortcuts[] = {
    {{eMission::CharacterLevel, eMission::CharacterEnchant}, eHeroPage::Info, true},
    {{eMission::CharacterSpecialWeaponLv}, eHeroPage::Weapon, true},
    {{eMission::CharacterAllLevel}, eHeroPage::Info},
    {{eMission::WeaponLevelUpCount, eMission::WeaponGradeUpCount, eMission::IsCheckAnyWeaponLevel,
      eMission::Client_OnTimeAnyEquip},
     eHeroPage::Weapon},
    {{eMission::CardLevelUpCount, eMission::CardGradeUpCount, eMission::IsCheckAnyCardLevel}, eHeroPage::Card},
    {{eMission::GemLevelUp}, eHeroPage::Gem},

    {{eMission::IsCheckAnyCharacterLevel, eMission::IsCheckAnyCharacterPassLevel}, eLobbyMenu::Character},
    {{eMission::GachaCount, eMission::NormalCharacterGachaCount, eMission::PickupCharacterGachaCount,
      eMission::NormalEquipGachaCount, eMission::PickupEquipGachaCount},
     eLobbyMenu::Gacha},
    {{eMission::Client_OnTimeChangeDeckInfo}, eLobbyMenu::Formation},

    {{eMission::UsedStamina, eMission::ClearStoryStage, eMission::Client_OnTimeOpenStageRankingView},
     Content::StageStory},
    {{eMission::IsClearSpecificStoryStage, eMission::IsCheckStoryStageBestScore}, Content::StageStory, true},
    {{eMission::ClearFarmingStage, eMission::ClearFarmingStageType1, eMission::ClearFarmingStageType2,
      eMission::ClearFarmingStageType3},
     Content::Farming},
    {{eMission::OlympiadDailyClear, eMission::OlympiadScore, eMission::OlympiadPhaseClear,
      eMission::Client_OnTimeClearOlympiadPhase},
     Content::Olympiad},
    {{eMission::ClearAbilityTest, eMission::AbilityTestGradeElite, eMission::IsCheckGradeAbilityTest,
      eMission::Client_OnTimeClearAllAbilityTest},
     Content::AbilityTest},
    {{eMission::BuyPointShopItem}, Content::PointShop},
    {{eMission::ClassLevel}, Content::ClassInfo},
    {{eMission::IntensiveMajorLevel, eMission::IntensiveMajorEnchantTryCount,
      eMission::IsCheckAnyIntensiveMajorLevel, eMission::IntensiveMajorGetRewardCount},
     Content::IntensiveMajor},
    {{eMission::CurriculumLevelUpCount}, Content::Curriculum},
    {{eMission::IsCheckCurriculumBattleLevelUpCount, eMission::IsCheckCurriculumBattleOpenCount},
     Content::CurriculumBattle},
    {{eMission::IsCheckCurriculumSupportLevelUpCount, eMission::IsCheckCurriculumSupportOpenCount},
     Content::CurriculumSupport},
    {{eMission::IsCheckNickName, eMission::Client_OnTimeChangeProfile}, Content::Profile},
    {{eMission::IsCheckStoryStagePassGeted}, Content::StoryStagePass},
    {{eMission::ClearCostumeStage, eMission::CostumeMergeCount, eMission::CostumeChangeOptionCount,
      eMission::CostumeGradeUpCount},
     Content::CoordiHouse},
    {{eMission::Client_OnTimeChangeLobbyCharacter}, Content::ChangeLobbyCharacter},
    {{eMission::Client_OnTimeClearLastAchievementDaily}, Content::Achievement},
    {{eMission::Client_OnTimeOpenNoticeView}, Content::NoticeView},
};

// The result points into the constant table, so it stays valid for the whole run. It is null for a
// mission that no row names.
const ShortcutRow* Find(eAchievementMissionType mission) {
    for (const ShortcutRow& row : Shortcuts)
        if (std::ranges::find(row.Missions, mission) != row.Missions.end()) return &row;
    return nullptr;
}

}  // namespace

bool ContentsHelper::IsGotoable(const AchievementData& mission) const {
    // TypeValue is read by mission type: here it is a hero's group, in the next check a shop
    // index.
    if (mission.MissionType == eMission::IsCheckCharacterStoryNode)
        return _player.Heroes->GetCharacterInfoByGroup(mission.TypeValue) != nullptr;
    if (mission.MissionType == eMission::IsCheckBuyShopItemCount)
        return _shop.FindByShopIndex(mission.TypeValue) != nullptr;
    const ShortcutRow* row = Find(mission.MissionType);
    // The second argument has to match the one in Goto, or the two would disagree about contents
    // that only a tutorial keeps locked.
    return !row || !_locks.IsLockContents(row->Lock(), true);
}

void ContentsHelper::Goto(const AchievementData& mission) {
    if (mission.MissionType == eMission::IsCheckCharacterStoryNode) return GotoStory(mission.TypeValue);
    if (mission.MissionType == eMission::IsCheckBuyShopItemCount) return GotoProduct(mission.TypeValue);
    const ShortcutRow* row = Find(mission.MissionType);
    if (!row) return LogError("no shortcut leads to " + EnumName(mission.MissionType));
    // What only its tutorial keeps locked begins with that.
    if (_locks.IsLockContents(row->Lock(), true)) return _locks.ShowLockContentsMessage(row->Lock());

    // Without the flag a content receives nullopt and a hero's page receives 0. As 0 also means
    // the first hero, a flagged hero mission whose TypeValue is 0 ends up there too.
    if (const auto* menu = std::get_if<eLobbyMenu>(&row->To))
        _navigation.ChangeMenu(*menu);
    else if (const auto* page = std::get_if<eHeroPage>(&row->To))
        GotoHero(*page, row->WithValue ? mission.TypeValue : 0);
    else
        _navigation.Goto(std::get<eContentsType>(row->To),
                         row->WithValue ? std::optional(mission.TypeValue) : std::nullopt);
}

// Who is still to be recruited stands in the list of all.
void ContentsHelper::GotoHero(eHeroPage page, int32_t group) {
    // The two null cases differ: a group that was asked for but isn't owned leads to the list of
    // characters, while an account without a first hero leads nowhere.
    const auto hero =
        group ? _player.Heroes->GetCharacterInfoByGroup(group) : _player.Heroes->GetFirstCharacterInfo();
    if (group && !hero) return _navigation.ChangeMenu(eLobbyMenu::Character);
    if (!hero || !hero->Data) return;
    // The Info page leaves the current menu as it is. For the others the change of menu is
    // requested before the listener hears which hero is wanted.
    if (page != eHeroPage::Info) _navigation.ChangeMenu(eLobbyMenu::Lobby);
    // The group is taken from the hero that was found, as the parameter may still be 0 here.
    WhenHeroWanted.Execute(hero->Data->Group, page);
}

// Only an owned hero has a story to go to. Otherwise a box opens as a task of _life, since this
// method can't wait for it.
void ContentsHelper::GotoStory(int32_t heroGroup) {
    if (!_player.Heroes->GetCharacterInfoByGroup(heroGroup))
        return _life.Start(
            _box.OpenConfirm(TextTable::Get("UI_Error_Title"),
                             WithSmallLine(TextTable::Get("UI_Error_Content"), "EVENT_ONBOARDING")));
    // The group is stored before navigating, because the call to Goto carries the content but not
    // the hero.
    _player.Heroes->SetCurrentCharacterStoryGroup(heroGroup);
    _navigation.Goto(Content::CharacterStory);
}

void ContentsHelper::GotoProduct(int32_t shopIndex) {
    const ShopData* row = _shop.FindByShopIndex(shopIndex);
    if (!row) return;
    // Payment by ad is tested first, so a product that is also part of a package goes to ShopAd.
    if (row->CurrencyType == eCurrencyType::Ad)
        _navigation.Goto(Content::ShopAd);
    else if (row->PackageType != ePackageType::None)
        _navigation.Goto(Content::ShopPackage);
}
