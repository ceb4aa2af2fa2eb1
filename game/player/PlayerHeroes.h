#pragma once

#include <map>
#include <memory>
#include <vector>

#include "game/player/PlayerDataManager.h"
#include "game/player/records/Records.h"

class DeckDummyInfo;
class DeckInfo;
struct ActorData;
struct ActorPortraitData;
struct ActorSkinData;
struct CardInfo;
struct CharacterInfo;
struct CharacterServerInfo;
struct CharacterStoryStageData;
struct CostumeInfo;
struct EquipInfo;
struct TitleData;

// The account's heroes, their looks and titles, and the decks in which they fight.
class PlayerHeroes {
public:
    explicit PlayerHeroes(PlayerDataManager& player) : _player(player), _data(player.Data) {}

    // Nothing when the hero isn't owned.
    std::shared_ptr<CharacterInfo> GetCharacterInfoByGroup(int32_t group) const;
    const Records<int32_t, CharacterInfo>& GetAllCharacterInfos() const;  // by group
    // In the order in which they came: a new hero never takes the first one's place.
    std::vector<int32_t> GetHaveCharacterGroups() const;
    std::shared_ptr<CharacterInfo> GetFirstCharacterInfo() const;

    // Previews, which the account knows nothing of.
    static std::shared_ptr<CharacterInfo> CreateDummyCharacterInfo(const ActorData& row, uint32_t exp = 0);
    static std::shared_ptr<CharacterInfo> CreateDummyCharacterInfo(int32_t group, int32_t grade = 1,
                                                                   int32_t level = 0);

    // Who wears it, or nobody.
    std::shared_ptr<CharacterInfo> GetEquipCharacterInfo(const EquipInfo& equip) const;
    std::shared_ptr<CharacterInfo> GetCardEquipCharacterInfo(const CardInfo& card) const;
    std::shared_ptr<CharacterInfo> WearerOf(const CostumeInfo& costume) const;

    // As the player sees the hero: by the chosen skin, or the hero's own one.
    const ActorSkinData* GetActorSkinData(const ActorData& row) const;
    std::vector<const ActorSkinData*> GetAllHaveActorSkinDatas() const;
    bool IsHasSkinData(const ActorSkinData& row) const;
    const ActorPortraitData* GetCharacterPortrait(int32_t group) const;
    bool IsHaveTitle(int32_t title) const;
    // The hero's own title, and those made for the hero.
    std::vector<const TitleData*> GetAllTitles(const CharacterInfo& hero) const;
    std::vector<const TitleData*> GetHaveTitles(const CharacterInfo& hero) const;

    // Those that are raised with skill books.
    static std::vector<int32_t> GetSkillGroups(const ActorData& row);
    int32_t GetSkillLevel(int32_t skillGroup) const;
    bool IsAllClearCharacterStory(const CharacterInfo& hero) const;
    // Whether the condition of a node in the hero's story is met.
    bool IsStoryNodeUnlocked(const CharacterStoryStageData& node, const CharacterInfo& hero,
                             int32_t battlePoint) const;
    // The hero whose story is shown: the last one chosen, or the first one who has a story, who then stays chosen.
    int32_t GetCurrentCharacterStoryGroup();
    void SetCurrentCharacterStoryGroup(int32_t group);

    // Nothing when there is no such deck.
    std::shared_ptr<DeckInfo> GetDeckInfo(int32_t key) const;
    // An empty one. Negative keys are those of dummy decks: asking for one throws.
    std::shared_ptr<DeckInfo> CreateDeckInfo(int32_t key) const;
    std::shared_ptr<DeckDummyInfo> CreateDummyDeckInfo() const;
    void IncreaseBattleCount(const DeckInfo& deck);

    // The order in which hero screens turn from one hero to the next: class by class, as the roster is filtered,
    // or as a screen says. Heroes that aren't owned are left out.
    void SetCharacterCircularList();
    void SetCharacterCircularList(const std::vector<int32_t>& groups);
    const std::vector<int32_t>& GetCharacterCircularList() const { return _circularList; }

    // Changes that the server knows nothing of, and that its next whole account takes back.
    // Nothing when a hero of that group is owned already.
    std::shared_ptr<CharacterInfo> AddCharacterInfo(const ActorData& row);
    bool CharacterGradeUp(CharacterInfo& hero);            // false at the last grade
    bool AttachTitle(CharacterInfo& hero, int32_t title);  // only one that is owned, and made for the hero

    // What replies call.
    void SetupCharacterInfos(const std::map<int32_t, CharacterServerInfo>& infos);
    void RemoveCharacterInfo(int32_t group);
    bool CharacterExpUp(int32_t group, uint32_t exp);
    bool CharacterGradeUp(int32_t group, int32_t dataIndex, int32_t count);
    bool CharacterChangeTitle(int32_t group, int32_t title);
    void SetCharacterSkin(int32_t group, int32_t skin);
    void SetupDeckInfo(const std::map<int32_t, std::vector<int32_t>>& infos);
    bool AddTitle(int32_t title);
    void RemoveTitle(int32_t title);
    void SetupTitle(const std::vector<int32_t>& titles);
    void SetupSkin(const std::vector<int32_t>& skins);

private:
    void SetupCharacterInfo(const ActorData& row, const CharacterServerInfo& info);

    PlayerDataManager& _player;
    PlayerData& _data;
    std::vector<int32_t> _circularList;
};
