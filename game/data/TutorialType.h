#pragma once

#include "engine/base/fields/Enum.h"

// The keys of the tutorial table. Its rows say where each is kept. From 1001 on they end with their battle, from
// 2001 on they begin after one.
ENUM(eTutorialType, int32_t, None = 0, TutorialBattle, TutorialBattle2, StartOnBoarding, Gacha = 101,
     CharacterWeaponGradeUp, CharacterCardGradeUp, UnlockFarming, Formation, LackStamina, GemLevelUp, ClassTeacher,
     Class, StoryLevelControl, UnlockAbilityTest, UnlockOlympiad, ShopNormalPackageFree, CharacterStory,
     UnlockPointShop, UnlockIntensiveMajor, UnlockCurriculum, UnlockAttendance7, CharacterLevelUp,
     CharacterLevelUpNext, CharacterWeapon, CharacterWeaponNext, CharacterCard, CharacterCardNext, WeaponGem,
     WeaponGemNext, WeaponGemNext2, CharacterSkill, AcademyRank, CharacterTotalTest, CharacterTitle,
     UnlockCoordiHouse, BattleAutoMode = 1001, BattleTeacherCombineStack, BattleTeacherCombineActive,
     BattleDefense, BattleDestroy, BattleFailGuide_LevelUp = 2001, BattleFailGuide_Weapon, BattleFailGuide_Card)
