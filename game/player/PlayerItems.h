#pragma once

#include <map>
#include <span>

#include "game/data/ItemInfo.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/records/Records.h"

enum class eEquipPart : uint8_t;
struct CardInfo;
struct CardServerInfo;
struct CharacterBookData;
struct CharacterInfo;
struct CostumeInfo;
struct CostumeServerInfo;
struct CostumeSetData;
struct DormitoryShopData;
struct EquipInfo;
struct EquipServerInfo;
struct GemInfo;
struct GemServerInfo;
struct ItemServerFullInfo;
struct ItemServerInfo;

// So many of an item that gives a hero experience.
struct ExpMaterial {
    int32_t Item = 0, Count = 0;
};

// Everything else that the player owns, from gold to furniture.
class PlayerItems {
public:
    static constexpr int32_t MAX_EQUIP_COUNT = 120;  // more can be bought, up to twice as many
    static constexpr int32_t MAX_COSTUME_COUNT = 120;

    explicit PlayerItems(PlayerDataManager& player) : _player(player), _data(player.Data) {}

    // What isn't owned is nothing, or 0 of it.
    std::shared_ptr<ItemInfo> GetItemInfo(int32_t item) const;
    int32_t GetItemCount(int32_t item) const;
    bool IsEnough(const ItemInfo& price) const;
    const Records<int32_t, ItemInfo>& GetItemInfos() const;
    // The item that lets the player use this face of a hero.
    std::shared_ptr<ItemInfo> GetItemInfo(const ActorPortraitData& portrait) const;

    static uint32_t GetTotalExp(std::span<const ExpMaterial> materials);
    // A prize for a battle to drop, which the account knows nothing of; nothing when there is no such box.
    static std::shared_ptr<ItemInfo> OpenRandomBox(int32_t boxGroup);

    std::shared_ptr<EquipInfo> GetEquipInfo(uint32_t uniqueIndex) const;
    std::shared_ptr<EquipInfo> GetEquipInfo(int32_t actorGroup, eEquipPart part) const;
    const Records<uint32_t, EquipInfo>& GetAllEquipInfos() const;
    int32_t GetMaxEquipInventoryCount() const;
    static constexpr int32_t GetFinalEquipInventoryCount() { return 2 * MAX_EQUIP_COUNT; }
    // A preview, which the account knows nothing of.
    static std::shared_ptr<EquipInfo> CreateEquipInfo(const EquipData& row);

    std::shared_ptr<GemInfo> GetGemInfo(int32_t gem) const;
    const Records<int32_t, GemInfo>& GetAllGemInfos() const;
    std::shared_ptr<CardInfo> GetCardInfo(int32_t group) const;
    const Records<int32_t, CardInfo>& GetAllCardInfos() const;
    bool IsHaveCard(const CardData& row) const;                            // of whatever grade
    static std::shared_ptr<CardInfo> CreateCardInfo(const CardData& row);  // a preview

    std::shared_ptr<CostumeInfo> GetCostumeInfo(uint32_t uniqueIndex) const;
    const Records<uint32_t, CostumeInfo>& GetAllCostumeInfos() const;
    // The set that a costume, or both of two, belong to.
    static const CostumeSetData* GetCostumeSetData(const CostumeData& costume);
    static const CostumeSetData* GetCostumeSetData(const CostumeData& one, const CostumeData& other);

    // An entry of the book, complete with a card of each of its groups.
    bool IsGetedCollection(const CharacterBookData& entry) const;
    bool IsGetableCollection(const CharacterBookData& entry) const;

    int32_t GetDormitoryItemCount(const DormitoryItemData& furniture) const;
    int32_t GetDormitoryShopItemBuyCount(const DormitoryShopData& offer) const;
    double GetDormitoryRewardStartTime() const;

    // What a reward comes as: for what the player needs once and has from elsewhere, its ConvertInfo. A reward
    // that is taken has brought one itself.
    const ItemInfo& ComesAs(const ItemInfo& reward, bool isTaken) const;
    // What a reply has granted, as it is shown: what the player then owns of it, or the item with its row.
    RewardInfos ToRewardInfos(const std::vector<ItemServerFullInfo>& rewards) const;

    // Changes that the server knows nothing of, and that its next whole account takes back.
    // False, with nothing changed, when the thing is owned already or there is no such item.
    bool AddEquipInfo(std::shared_ptr<EquipInfo> equip);
    bool AddCardInfo(std::shared_ptr<CardInfo> card);
    bool AddCostumeInfo(std::shared_ptr<CostumeInfo> costume);
    // For a title, a skin or furniture the value says which.
    bool AddItemInfo(int32_t item, int32_t count, const Decimal& value1 = {});
    // Pays with the materials and with gold. False at the last level, or when any of it is lacking.
    bool CharacterExpUp(CharacterInfo& hero, std::span<const ExpMaterial> materials);

    // What replies call. What is worn, or sits in a socket, isn't removed.
    void SetupItemInfo(const std::map<int32_t, ItemServerInfo>& counts);
    void SetupItemInfo(const std::vector<ItemServerFullInfo>& rewards);
    void SetupEquipInfo(const std::map<uint32_t, EquipServerInfo>& infos);
    void RemoveEquipInfos(const std::vector<uint32_t>& uniqueIndexes);
    int32_t GetEquipLevel(uint32_t uniqueIndex) const;
    bool SetupEquipLevel(uint32_t uniqueIndex, int32_t level);
    bool EquipGradeUp(uint32_t uniqueIndex, int32_t dataIndex);
    bool EquipItem(int32_t actorGroup, uint32_t uniqueIndex);
    bool UnequipItem(uint32_t uniqueIndex);
    bool SetupEquipLock(uint32_t uniqueIndex, bool isLock);
    void SetupGemInfo(const std::map<int32_t, GemServerInfo>& infos);
    void RemoveGemInfo(const std::vector<int32_t>& dataIndexes);
    void SetupCardInfo(const std::map<uint32_t, CardServerInfo>& infos);
    void RemoveCardInfo(const std::vector<int32_t>& groups);
    int32_t GetCardLevel(int32_t group) const;
    void SetupCostumeInfo(const std::map<uint32_t, CostumeServerInfo>& infos);
    void RemoveCostumeInfos(const std::vector<uint32_t>& uniqueIndexes);
    void SetupDormitoryItemInfos(const std::map<int32_t, int32_t>& infos);
    void SetupDormitoryBatchInfos(const std::vector<int32_t>& infos);

private:
    ItemInfo* ChangeItemInfo(int32_t item);
    std::shared_ptr<IRewardInfo> ToRewardInfo(const ItemServerFullInfo& reward) const;
    void ChangedEquip(const EquipInfo& equip);
    template <class Key, class Record>
    bool Add(Records<Key, Record>& records, Key key, std::shared_ptr<Record> record, RecordEvent<Key>& event);

    PlayerDataManager& _player;
    PlayerData& _data;
};
