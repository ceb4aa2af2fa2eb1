#pragma once

#include "engine/base/fields/Enum.h"

// Every screen of the game. Who has only this can open, close and ask for a screen without knowing its class.
// clang-format off
ENUM(ScreenId, int16_t, None,
    UIMessageBox, UITooltip, UISortOption, UICommonReward, UIReqItemMessage, UIBattleControl,
    UIBattleBossCutScene, UIBattleAttachSkill, UIBattleBonusSkill, UIBattleBonusSkillResult,
    UIBattleCombineTeacherSkillResult, UIBattleDefenseStart, UIBattleFinish, UIBattleFailGuide,
    UIBattleWaveEnd, UIBattleMonsterLimiter, UIBattlePause, UIBattleRebirth, UIBattleOption,
    UIBattleHeroCutScene, UILogin, UILoginBack, UIConfirmAge, UILobbyHUD, UILobby, UIProfile, UIChangeLobby,
    UIChangeNickName, UIChangeProfile, UIChangeTitle, UIOption, UINotice, UISpecialThanks, UIMail, UIMailInner,
    UICurrencyList, UIRanking, UIRanking2, UIStageMain, UILackStamina, UIStoryStagePass, UIStoryStage,
    UIStoryStageLevelControl, UIStoryStageOpen, UIStoryStageWeakPoint, UIDeckSelect, UIFormation,
    UIFarmingStage, UIFarmingStageSkip, UIOlympiad, UIOlympiadOpen, UICoordiHouse, UIAbilityTest,
    UIAbilityTestHelp, UIAbilityTestRewardInfo, UIAbilityTestFieldSkill, UIAbilityTestOpen,
    UICharacterStoryMain, UIChangeCharacterStory, UIClassMain, UICharacterInfo, UICharacterDetailInfo,
    UICharacterFilter, UICharacterLevelUp, UICharacterResult, UICharacterInfoGradeUp, UIActorItemConvert,
    UICharacterInfoSkill, UICharacterInfoSkillHelp, UICharacterInfoHelp, UICharacterSkillLevelUp,
    UICharacterSkin, UICharacterPortraitChange, UICharacterInfoEquip, UICardItem, UICardItemLevelUp,
    UICardItemLevelUpResult, UICardItemGradeUp, UICardItemGradeUpResult, UICardItemExceed, UICardItemConvert,
    UICostume, UICostumeResultAnm, UICostumeResult, UICostumeMerge, UICostumeGradeUp, UICostumeChangeOption,
    UICostumePreview, UICostumeList, UIEquipItem, UIEquipItemSelectGem, UIGemItem, UIGemItemLevelUp,
    UIGemItemLevelUpResult, UIGemSlotOpen, UIEquipItemGradeUp, UIEquipItemGradeUpSelectMaterial,
    UIEquipItemGradeUpResult, UIEquipItemLevelUp, UIEquipItemLevelUpResult, UIRandomCardSelect,
    UIRandomCardSelectFilter, UIConsumeItem, UIGacha, UIGachaResult2, UIGachaResultFinal, UIGachaResult,
    UIGachaChance, UIGachaTicketManage, UIShopMain, UIShopNormal, UIShopPackage, UIShopPackagePopUp,
    UISkinPreview, UIShopTreasure, UIRollingOffer, UIIAPPurchaseConfirm, UIIAPPurchaseCancelInfo, UIIAPTermJP1,
    UIIAPTermJP2, UIBattlePass, UIBattlePassMission, UIBattlePassBuy, UIBattlePassBuyLevel, UIAcademyRankPass,
    UIPointShop, UICharacterTotalTest, UIAcademyRankLevelUpResult, UIBattlePassLevelUpResult,
    UICharacterPassLevelUpResult, UIPointShopLevelUpResult, UIPassItemList, UIIAPFirstBonus, UITalk2, UITalk,
    UITalkHalf, UIGuide, UIAchievementMain, UIAttendance28, UIAttendance5, UIAttendance7, UIDormitory,
    UIRudevavev, UICurriculumMain, UICurriculum, UIClassList, UIClassTeacher, UIClassLevelUp,
    UIClassLevelUpResult, UICharacterBookMain, UICharacterBook, UICharacterCollection, UIComicsMain,
    UIComicsMainStory, UIComicsActorStory, UIComicsActorStoryList, UI4CutControl, UIIntensiveMajor,
    UIIntensiveMajorSelectTeacher, UIIntensiveMajorEnchantResult, UIEventRoullet, UIEventSkin, UIEventZozovu,
    UIEventZozovuHelp, UIEventZozovuResult, UIEventDavudu, UIEventDavuduHelp, UIEventDavuduResult, UIEventVavi,
    UIEventVaviHelp, UIEventVaviResult, UIEventGachaBoard, UIEventMarble, UIEventOnBoarding,
    UIEventOnBoardingFirstDay, UIEventOnBoardingNextDay, UIEventSevenMission)
// clang-format on
