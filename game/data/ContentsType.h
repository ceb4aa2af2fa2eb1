#pragma once

#include "engine/base/fields/Enum.h"

// The places of the game that a button, a mission or an item can lead to, and that can be locked.
ENUM(eContentsType, int32_t, eNone = 0, StageStory, Farming, Olympiad, AbilityTest, Rudevavev, Curriculum,
     CurriculumBattle, CurriculumSupport, PointShop, IntensiveMajor, Dormitory, CharacterStory, Attendance28,
     Attendance7, Profile, Option, Achievement, ChangeLobbyCharacter, NoticeView, ClassInfo, BattlePass, Mail,
     CurrencyList, RollingOffer, FirstPurchase, EventOnBoarding, StoryStagePass, Attendance5, CoordiHouse,
     GachaActorBase, GachaWeaponBase, ShopNormal, ShopAd, ShopPackage, ShopSpecial, ShopSkin, ShopTreasure)
