#include "game/ui/screens/lobby/ContentsHelper.h"

#include <algorithm>
#include <variant>
#include <vector>

#include "engine/base/Log.h"
#include "game/core/IConfirmBox.h"
#include "game/data/ActorTables.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/player/ContentLocks.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"

namespace {

struct ShortcutRow {
    std::vector<eAchievementMissionType> Missions;
    std::variant<eContentsType, eLobbyMenu, eHeroPage> To;
    eContentsType Lock = eContentsType::eNone;
    bool WithValue = false;  // the mission says where in the content
};

using enum eAchievementMissionType;
using Content = eContentsType;

const ShortcutRow Shortcuts[] = {
    {{CharacterLevel, CharacterEnchant, CharacterAllLevel}, eHeroPage::Info},
    {{WeaponLevelUpCount, WeaponGradeUpCount, CharacterSpecialWeaponLv, IsCheckAnyWeaponLevel,
      Client_OnTimeAnyEquip},
     eHeroPage::Weapon},
    {{CardLevelUpCount, CardGradeUpCount, IsCheckAnyCardLevel}, eHeroPage::Card},
    {{GemLevelUp}, eHeroPage::Gem},

    {{IsCheckAnyCharacterLevel, IsCheckAnyCharacterPassLevel}, eLobbyMenu::Character},
    {{GachaCount, NormalCharacterGachaCount, PickupCharacterGachaCount, NormalEquipGachaCount,
      PickupEquipGachaCount},
     eLobbyMenu::Gacha},
    {{Client_OnTimeChangeDeckInfo}, eLobbyMenu::Formation},

    {{UsedStamina, ClearStoryStage, Client_OnTimeOpenStageRankingView}, Content::StageStory},
    {{IsClearSpecificStoryStage, IsCheckStoryStageBestScore}, Content::StageStory, {}, true},
    {{ClearFarmingStage, ClearFarmingStageType1, ClearFarmingStageType2, ClearFarmingStageType3},
     Content::Farming},
    {{OlympiadDailyClear, OlympiadScore, OlympiadPhaseClear, Client_OnTimeClearOlympiadPhase},
     Content::Olympiad,
     Content::Olympiad},
    {{ClearAbilityTest, AbilityTestGradeElite, IsCheckGradeAbilityTest, Client_OnTimeClearAllAbilityTest},
     Content::AbilityTest,
     Content::AbilityTest},
    {{BuyPointShopItem}, Content::PointShop, Content::PointShop},
    {{ClassLevel}, Content::ClassInfo},
    {{IntensiveMajorLevel, IntensiveMajorEnchantTryCount, IsCheckAnyIntensiveMajorLevel,
      IntensiveMajorGetRewardCount},
     Content::IntensiveMajor,
     Content::IntensiveMajor},
    {{CurriculumLevelUpCount}, Content::Curriculum, Content::Curriculum},
    {{IsCheckCurriculumBattleLevelUpCount, IsCheckCurriculumBattleOpenCount},
     Content::CurriculumBattle,
     Content::Curriculum},
    {{IsCheckCurriculumSupportLevelUpCount, IsCheckCurriculumSupportOpenCount},
     Content::CurriculumSupport,
     Content::Curriculum},
    {{IsCheckNickName, Client_OnTimeChangeProfile}, Content::Profile},
    {{IsCheckStoryStagePassGeted}, Content::StoryStagePass},
    {{ClearCostumeStage, CostumeMergeCount, CostumeChangeOptionCount, CostumeGradeUpCount}, Content::CoordiHouse},
    {{Client_OnTimeChangeLobbyCharacter}, Content::ChangeLobbyCharacter},
    {{Client_OnTimeClearLastAchievementDaily}, Content::Achievement},
    {{Client_OnTimeOpenNoticeView}, Content::NoticeView},
};

const ShortcutRow* Find(eAchievementMissionType mission) {
    for (const ShortcutRow& row : Shortcuts)
        if (std::ranges::find(row.Missions, mission) != row.Missions.end()) return &row;
    return nullptr;
}

}  // namespace

bool ContentsHelper::IsGotoable(const AchievementData& mission) const {
    if (mission.MissionType == IsCheckCharacterStoryNode)
        return _player.GetCharacterInfoByGroup(mission.TypeValue) != nullptr;
    if (mission.MissionType == IsCheckBuyShopItemCount) return _shop.FindByShopIndex(mission.TypeValue) != nullptr;
    const ShortcutRow* row = Find(mission.MissionType);
    return !row || !_locks.IsLockContents(row->Lock);
}

void ContentsHelper::Goto(const AchievementData& mission) {
    if (mission.MissionType == IsCheckCharacterStoryNode) return GotoStory(mission.TypeValue);
    if (mission.MissionType == IsCheckBuyShopItemCount) return GotoProduct(mission.TypeValue);
    const ShortcutRow* row = Find(mission.MissionType);
    if (!row) return LogError("no shortcut leads to " + EnumName(mission.MissionType));
    if (!_locks.TryEnter(row->Lock)) return;

    if (const auto* menu = std::get_if<eLobbyMenu>(&row->To))
        _navigation.ChangeMenu(*menu);
    else if (const auto* page = std::get_if<eHeroPage>(&row->To))
        GotoHero(*page);
    else
        _navigation.Goto(std::get<eContentsType>(row->To),
                         row->WithValue ? std::optional(mission.TypeValue) : std::nullopt);
}

void ContentsHelper::GotoHero(eHeroPage page) {
    const auto hero = _player.GetFirstCharacterInfo();
    if (!hero || !hero->Data) return;
    if (!WhenHeroWanted.HasListeners()) return LogWarning("no screen shows a hero yet");
    if (page != eHeroPage::Info) _navigation.ChangeMenu(eLobbyMenu::Lobby);
    WhenHeroWanted.Execute(hero->Data->Group, page);
}

void ContentsHelper::GotoStory(int32_t heroGroup) {
    if (!_player.GetCharacterInfoByGroup(heroGroup))
        return _life.Start(_box.OpenConfirm("ERROR", "EVENT_ONBOARDING"));
    _player.SetCurrentCharacterStoryGroup(heroGroup);
    _navigation.Goto(Content::CharacterStory);
}

void ContentsHelper::GotoProduct(int32_t shopIndex) {
    const ShopData* row = _shop.FindByShopIndex(shopIndex);
    if (!row) return;
    if (row->CurrencyType == eCurrencyType::Ad)
        _navigation.Goto(Content::ShopAd);
    else if (row->PackageType != ePackageType::None)
        _navigation.Goto(Content::ShopPackage);
}
