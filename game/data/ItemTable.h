#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "game/data/ContentsType.h"
#include "game/data/ItemInfo.h"
#include "game/data/base/GroupTable.h"

ENUM(eItemType, int32_t, None = 0, Dia, Gold, ActorExpUp, Actor, Card, MagicStone, EquipExpUp, EquipGemSlotOpen,
     Equip, EquipLinker, Stamina, Gem, BattleUpkeepEffect2MainHero = 14, BattleUpkeepEffect2HeroTeam,
     ClassLevelUpMaterial, ActorGradeUpMaterial, ChargeStamina, TeacherPortrait, RandomBoxOpen,
     AchievementDailyPoint, AchievementWeeklyPoint, BattlePassPoint, AcademyPoint, AsmodeusSeal, BeelphegorSeal,
     RudevavevPoint, ActorPortrait = 30, ActorTitle, AcademyExp, ActorConvert = 40, CardConvert, SkillLevelUp = 43,
     RemoveAd, StudentIDDailyDia, StudentIDBuff, SwordMasteryMaterial, SpearMasteryMaterial, BowMasteryMaterial,
     GunMasteryMaterial, StaffMasteryMaterial, AdShow = 61, FarmingStage, BuyActorPassDefine, BuyBattlePass2,
     EventDavuduMaterial, EventVaviMaterial, EventZozovuMaterial, InventorySize, ActorSkin, ComicsToken,
     DormitoryItemReward = 81, DormitoryCoin, GemLevelUp, FarmingStageEquip, FarmingStageCard, FarmingStageGem,
     NormalCharacterTicket, NormalWeaponTicket, SpecialCharacterTicket, SpecialWeaponTicket, GemDuplication,
     BattleRebirth, StudentIDBattleRebirth, SkinPointDefine, DiaExDefine, GoldExDefine, EventRoulletItemDefine,
     BuyStoryStagePassDefine, BuyAcademyPassDefine, EventGachaBoardItemDefine, FarmingStageSkipDefine,
     RandomCardSelectDefine, CardExceedDefine, EventMarbleItemDefine, RandomBox, CostumeDefine, CostumeLinker,
     CostumeChangeOptionDefine, CostumeGradeUpDefine)
ENUM(eItemRarity, int32_t, Normal = 0, Rare)

// Where an item can be had.
ENUM(eItemSource, int32_t, None = 0, CharacterGacha, WeaponGacha, StageMode, Farming1, Farming2, Farming3,
     ShopDefault, ShopAds, ShopPackage, ShopTreasure, Attendance7, Attendance, Attendance5, Codyhouse, Major,
     Cafeterial)
eContentsType GetGotoContentsType(eItemSource source);
std::string GetExplainKey(eItemSource source);

// Whatever a player can own, spend or be given.
struct ItemData {
    int32_t Index = 0;
    eItemType ItemType = eItemType::None;
    eItemRarity ItemRarity = eItemRarity::Normal;
    std::string Name;
    std::string Explain;
    std::string Address;
    float Value1 = 0;  // what they mean depends on the type
    float Value2 = 0;
    std::string IconSprite;
    int32_t Real = 0;
    bool VisibleInventory = false;  // listed among the currencies while the player has some
    bool Counting = false;
    std::vector<eItemSource> Sources;
    ItemInfo ConvertInfo;  // what it comes as for who has it already, where one is enough: a portrait, an outfit

    // It waits until the player opens it, or chooses what it is to be.
    bool IsUsable() const {
        return ItemType == eItemType::RandomBox || ItemType == eItemType::RandomCardSelectDefine;
    }

    FIELDS(Index, ItemType, ItemRarity, Name, Explain, Address, Value1, Value2, IconSprite, Real, VisibleInventory,
           Counting, Sources, ConvertInfo)
};

class ItemTable : public BaseTable<ItemData> {
public:
    // The first row of a type, for the items that the code itself deals with. 0 when there is none.
    inline static int32_t GOLD_INDEX, DIA_INDEX, CLASSLEVELUPMATERIAL_INDEX, ACTORGRADEUPMATERIAL_INDEX,
        ACTORCONVERT_INDEX, STAMINA_INDEX, CHARGESTAMINA_INDEX, EQUIP_INDEX, EQUIP_EXPUP_INDEX,
        EQUIPGEMSLOTOPEN_INDEX, EQUIPLINKER_INDEX, ACHIEVEMENT_DAILYPOINT_INDEX, ACHIEVEMENT_WEEKLYPOINT_INDEX,
        ACADEMYPOINT_INDEX, ASMODEUSSEAL_INDEX, BELLPHEGORSEAL_INDEX, RUDEVAVEVPOINT_INDEX, MAGICSTONE_INDEX,
        CARDCONVERT_INDEX, SKILLLEVELUP_INDEX, ACTOR_INDEX, CARD_INDEX, GEM_INDEX, REMOVEAD_INDEX,
        STUDENTIDDAILYDIA_INDEX, STUDENTIDBUFF_INDEX, SWORDMASTERYMATERIAL_INDEX, SPEARMASTERYMATERIAL_INDEX,
        BOWMASTERYMATERIAL_INDEX, GUNMASTERYMATERIAL_INDEX, STAFFMASTERYMATERIAL_INDEX, ADSHOW_INDEX,
        BUYACTORPASSDEFINE_INDEX, BUYBATTLEPASS2_INDEX, EVENTDAVUDUMATERIAL_INDEX, EVENTSEIRMATERIAL_INDEX,
        INVENTORYSIZE_INDEX, ACTORSKIN_INDEX, COMICSTOKEN_INDEX, DORMITORYITEMREWARD_INDEX, DORMITORYCOIN_INDEX,
        GEMLEVELUP_INDEX, NORMALCHARACTERTICKET_INDEX, NORMALWEAPONTICKET_INDEX, SPECIALCHARACTERTICKET_INDEX,
        SPECIALWEAPONTICKET_INDEX, GEMDUPLICATION_INDEX, BATTLEREBIRTH_INDEX, STUDENTIDBATTLEREBIRTH_INDEX,
        SKINPOINT_DEFINE_INDEX, GOLDEX_DEFINE_INDEX, DIAEX_DEFINE_INDEX, EVENT_ROULLETITEM_DEFINE_INDEX,
        BUYSTORYSTAGEPASS_DEFINE_INDEX, BUYACADEMYPASS_DEFINE_INDEX, EVENT_GACHABOARDITEM_DEFINE_INDEX,
        FARMINGSTAGE_SKIP_DEFINE_INDEX, RANDOMCARDSELECT_DEFINE_INDEX, CARDEXCEED_DEFINE_INDEX,
        EVENTMARBLEITEM_DEFINE_INDEX, COSTUME_DEFINE_INDEX, COSTUMELINKER_INDEX, COSTUME_CHANGEOPTION_DEFINE,
        COSTUME_GRADEUP_DEFINE;

    // Nothing for a type that is no simple currency or material.
    std::shared_ptr<ItemInfo> CreateItemInfo(eItemType itemType, int32_t count) const;
    std::shared_ptr<ItemInfo> CreateItemInfo(int32_t dataIndex, int32_t count) const;

protected:
    void WhenLoaded() override;
};

// One possible prize of the box that is its Group.
struct RandomBoxData {
    int32_t Index = 0;
    int32_t Group = 0;
    ItemInfo BoxItemInfo;
    float Chance = 0;  // against the other chances of the box
    ItemInfo ReqItemInfo;

    FIELDS(Index, Group, BoxItemInfo, Chance, ReqItemInfo)
};

class RandomBoxTable : public GroupTable<RandomBoxData> {
public:
    // A prize; nothing when there is no such box.
    std::shared_ptr<ItemInfo> OpenBox(int32_t boxGroup) const;
    const RandomBoxData* OpenBoxData(int32_t boxGroup,
                                     const std::function<bool(const RandomBoxData&)>& isWanted = {}) const;
    // What can be in it, each once.
    std::vector<ItemInfo> GetBoxItemInfos(int32_t boxGroup) const;
};
