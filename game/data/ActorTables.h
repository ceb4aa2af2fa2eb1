#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/base/math/Decimal.h"
#include "game/data/ActorTypes.h"
#include "game/data/StatBonuses.h"
#include "game/data/base/ExpTable.h"
#include "game/data/base/GroupTable.h"

// How a profile picture shows a hero.
struct ActorPortraitData {
    int32_t Index = 0;
    std::string Name;
    int32_t TargetActorGroup = 0;
    std::string IconSprite;
    bool IsDefault = false;  // shown while the player has chosen none

    FIELDS(Index, Name, TargetActorGroup, IconSprite, IsDefault)
};
class ActorPortraitTable : public BaseTable<ActorPortraitData> {};

ENUM(eSkinGetType, int32_t, None = 0, Buy, Event, SkinPoint)

struct ActorSkinData : StatBonuses {
    int32_t Index = 0;
    int32_t Group = 0;
    std::string Name;
    std::string Explain;
    eSkinGetType SkinGetType = eSkinGetType::None;
    int32_t GetTypeValue = 0;  // its price in skin points
    std::string Address;
    std::string AddressTopGrade;  // from grade 6 on
    std::string AddressUI;
    std::string AddressUITopGrade;
    std::string IllustDataAddress;
    std::string PortraitName;
    std::string DotIllustName;
    std::string SubIllustName;
    int32_t ActorPortrait = 0;
    std::string Illustrator;
    int32_t Talk = 0;

    const ActorPortraitData* PortraitData = nullptr;

    FIELDS(Index, Group, Name, Explain, SkinGetType, GetTypeValue, Address, AddressTopGrade, AddressUI,
           AddressUITopGrade, IllustDataAddress, PortraitName, DotIllustName, SubIllustName, ActorPortrait, MaxHp,
           MovePower, AttackPhysicsMin, AttackPhysicsMax, AttackMagicalMin, AttackMagicalMax, CriticalChance,
           CriticalDamage, Penetration, DefensePhysicsRate, DefenseMagicalRate, ElementLevel, MaxMana, GetMana,
           Illustrator, Talk)
};
class ActorSkinTable : public GroupTable<ActorSkinData> {};

// The body of a monster that is one sprite. It counts when FPS1 is set.
struct MonsterExtraData2 {
    int32_t FPS1 = 0;
    int32_t FPS2 = 0;
    float FrameInfoX = 0, FrameInfoY = 0, FrameInfoZ = 0, FrameInfoW = 0;
    float ShakeAmount = 0;
    float Scale = 0;
    float ColOffsetX = 0, ColOffsetY = 0;
    float ColRadius = 0;
    float ShadowScaleX = 0, ShadowScaleY = 0, ShadowScaleZ = 0;
    float ShadowLocalPosX = 0, ShadowLocalPosY = 0, ShadowLocalPosZ = 0;
    std::map<std::string, Vec3> ExtraObjectInfos;  // where the named parts of the body stand

    FIELDS(FPS1, FPS2, FrameInfoX, FrameInfoY, FrameInfoZ, FrameInfoW, ShakeAmount, Scale, ColOffsetX, ColOffsetY,
           ColRadius, ShadowScaleX, ShadowScaleY, ShadowScaleZ, ShadowLocalPosX, ShadowLocalPosY, ShadowLocalPosZ,
           ExtraObjectInfos)
};

// A monster, or one grade of a hero: the rows of a hero share their Group, Level is the grade.
struct ActorData {
    static constexpr int32_t LastCommonGrade = 5;  // above it a hero wears the top looks of its skins

    int32_t Index = 0;
    int32_t Group = 0;
    int32_t Level = 0;
    std::string LevelPortrait;
    std::string LevelName;
    std::string LevelExplain;
    int32_t ClassIndex = 0;
    std::string Name;
    std::string Explain;
    std::string Ment;
    std::string Address;
    std::string WeaponAddress;
    std::string Weapon2Address;
    eWeaponType WeaponType = eWeaponType::None;
    std::string Portrait;

    Decimal MaxHp;
    Decimal HpGrade;  // a boss has one line in its bar for each so many HP; without, a single one
    Decimal MovePower;
    Decimal AttackPhysicsMin;
    Decimal AttackPhysicsMax;
    Decimal AttackMagicalMin;
    Decimal AttackMagicalMax;
    Decimal CriticalChance;
    Decimal CriticalDamage;
    Decimal Penetration;
    Decimal DefensePhysicsRate;
    Decimal DefenseMagicalRate;

    float Drag = 0;
    float AngularDrag = 0;
    float Mass = 0;
    bool FreezeXY = false;  // the body stays where it is; if not, only its rotation does
    float BattleStartDistance = 0;

    int32_t SpecialSkillGroup = 0;
    int32_t PassiveSkillGroup = 0;
    int32_t PartyPassiveSkillGroup = 0;
    int32_t OnFieldSkillGroup = 0;
    int32_t OnFieldSkillGroup2 = 0;
    std::vector<int32_t> Skills;          // skill rows that every unit of it starts with
    std::vector<int32_t> AllSkillGroups;  // what the picks of a battle offer

    eActorGrade ActorGrade = eActorGrade::None;
    eActorRarity ActorRarity = eActorRarity::Common;
    eAttackType AttackType = eAttackType::Physics;
    eActorElement Element = eActorElement::Fire;
    Decimal ElementLevel;
    int32_t MaxMana = 0;
    int32_t GetMana = 0;
    int32_t Title = 0;
    int32_t GradeUpItemIndex = 0;

    // Growth with each level.
    Decimal LvPerMaxHp;
    Decimal LvPerMovePower;
    Decimal LvPerAttackPhysicsMin;
    Decimal LvPerAttackPhysicsMax;
    Decimal LvPerAttackMagicalMin;
    Decimal LvPerAttackMagicalMax;
    Decimal LvPerCriticalChance;
    Decimal LvPerCriticalDamage;
    Decimal LvPerPenetration;
    Decimal LvPerDefensePhysicsRate;
    Decimal LvPerDefenseMagicalRate;

    int32_t ConvertCount = 0;  // what one surplus copy turns into
    int32_t BattlePointFactor = 0;
    std::string OnFieldMent;
    std::string OnFieldMent2;
    std::string BattleJoinMent;
    std::string SpecialFullMent;
    std::string DieMent;
    float Height = 0;
    int32_t DefaultSkin = 0;
    std::string GradeUpSprite;
    int32_t GradeUpPosX = 0;
    int32_t GradeUpPosY = 0;
    MonsterExtraData2 MonsterExtraData2;
    std::string MaterialPack;
    eActorPosition ActorPosition = eActorPosition::Leader;
    eActorRole ActorRole = eActorRole::BossDealer;

    const ActorSkinData* DefaultSkinData = nullptr;

    // Nothing for what is no ability.
    std::optional<Decimal> GetAbility(eAbilityType type) const;
    std::optional<Decimal> GetLvPerAbility(eAbilityType type, int32_t level) const;

    // Empty for a monster without a skin.
    std::string GetDotIllustName() const { return DefaultSkinData ? DefaultSkinData->DotIllustName : ""; }
    std::string GetSubIllustName() const { return DefaultSkinData ? DefaultSkinData->SubIllustName : ""; }
    std::string GetIllustDataAddress() const { return DefaultSkinData ? DefaultSkinData->IllustDataAddress : ""; }

    FIELDS(Index, Group, Level, LevelPortrait, LevelName, LevelExplain, ClassIndex, Name, Explain, Ment, Address,
           WeaponAddress, Weapon2Address, WeaponType, Portrait, MaxHp, HpGrade, MovePower, AttackPhysicsMin,
           AttackPhysicsMax, AttackMagicalMin, AttackMagicalMax, CriticalChance, CriticalDamage, Penetration,
           DefensePhysicsRate, DefenseMagicalRate, Drag, AngularDrag, Mass, FreezeXY, BattleStartDistance,
           SpecialSkillGroup, PassiveSkillGroup, PartyPassiveSkillGroup, OnFieldSkillGroup, OnFieldSkillGroup2,
           Skills, AllSkillGroups, ActorGrade, ActorRarity, AttackType, Element, ElementLevel, MaxMana, GetMana,
           Title, GradeUpItemIndex, LvPerMaxHp, LvPerMovePower, LvPerAttackPhysicsMin, LvPerAttackPhysicsMax,
           LvPerAttackMagicalMin, LvPerAttackMagicalMax, LvPerCriticalChance, LvPerCriticalDamage,
           LvPerPenetration, LvPerDefensePhysicsRate, LvPerDefenseMagicalRate, ConvertCount, BattlePointFactor,
           OnFieldMent, OnFieldMent2, BattleJoinMent, SpecialFullMent, DieMent, Height, DefaultSkin, GradeUpSprite,
           GradeUpPosX, GradeUpPosY, MonsterExtraData2, MaterialPack, Column(ActorPosition, "Position"),
           Column(ActorRole, "Role"))
};
class ActorTable : public GroupTable<ActorData> {};

// Index is a hero's level.
struct ActorExpData {
    int32_t Index = 0;
    uint32_t PreExp = 0;
    uint32_t Exp = 0;

    FIELDS(Index, PreExp, Exp)
};
class ActorExpTable : public ExpTable<ActorExpData> {};
