/*
 * Answers questions about heroes, skins, titles, skills, stories and decks from the account's
 * records and the tables, and carries changes to them back into the records. Heroes are kept by
 * group, with a second list of the groups in the order in which they came, and the two must be
 * changed together. A server reply goes through SetupCharacterInfos, which enters a hero if it is
 * new and then overwrites it in place. Methods that change a hero note its group with the player,
 * which tells the subscribers. What is made as a dummy, or with CreateDeckInfo, belongs to nobody
 * until it is put into the records.
 */
#include "game/player/PlayerHeroes.h"

#include <stdexcept>

#include "engine/base/Services.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/TeacherTables.h"
#include "game/net/ServerRecords.h"
#include "game/player/HeroFilter.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerMissions.h"
#include "game/player/PlayerProgress.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/DeckInfo.h"
#include "game/player/records/ItemRecords.h"

std::shared_ptr<CharacterInfo> PlayerHeroes::GetCharacterInfoByGroup(int32_t group) const {
    // Null for a hero that isn't owned, which the methods below test for before they use it.
    return ValueOf(_data.CharacterInfos, group);
}
const Records<int32_t, CharacterInfo>& PlayerHeroes::GetAllCharacterInfos() const { return _data.CharacterInfos; }
std::vector<int32_t> PlayerHeroes::GetHaveCharacterGroups() const { return _data.CharacterGroups; }

std::shared_ptr<CharacterInfo> PlayerHeroes::GetFirstCharacterInfo() const {
    // The hero that came first, not the one with the lowest group.
    return _data.CharacterGroups.empty() ? nullptr : GetCharacterInfoByGroup(_data.CharacterGroups.front());
}

std::shared_ptr<CharacterInfo> PlayerHeroes::CreateDummyCharacterInfo(const ActorData& row, uint32_t exp) {
    auto hero = std::make_shared<CharacterInfo>();
    hero->Exp = exp;
    hero->DataIndex = row.Index;
    // Comes after the fields are set, as in the other methods that change DataIndex or Skin: what
    // the hero derives from them is worked out here.
    hero->SetDependency();
    return hero;
}

std::shared_ptr<CharacterInfo> PlayerHeroes::CreateDummyCharacterInfo(int32_t group, int32_t grade,
                                                                      int32_t level) {
    const ActorData* row = Service<ActorTable>().OfLevel(group, grade);
    if (!row) return nullptr;
    uint32_t exp = 0;
    // Ends with the Exp of the last row whose Index isn't above the level: for level 3 the rows 1,
    // 2 and 3 match and the third counts. This relies on rows in rising order. A level below the
    // first row gives 0, one beyond the last row gives the last row's Exp.
    for (const ActorExpData& reached : Service<ActorExpTable>())
        if (reached.Index <= level) exp = reached.Exp;
    return CreateDummyCharacterInfo(*row, exp);
}

std::shared_ptr<CharacterInfo> PlayerHeroes::GetEquipCharacterInfo(const EquipInfo& equip) const {
    // Who wears something is recorded with the hero, so the heroes are searched one by one, here
    // and in the two methods below. Null means that nobody wears it.
    for (const auto& [group, hero] : _data.CharacterInfos)
        if (hero->Wears(equip.UniqueIndex)) return hero;
    return nullptr;
}
std::shared_ptr<CharacterInfo> PlayerHeroes::GetCardEquipCharacterInfo(const CardInfo& card) const {
    // Cards are worn by group, not by row, so a card without its row can't be found on anyone.
    for (const auto& [group, hero] : _data.CharacterInfos)
        if (card.Data && hero->HasCard(card.Data->Group)) return hero;
    return nullptr;
}
std::shared_ptr<CharacterInfo> PlayerHeroes::WearerOf(const CostumeInfo& costume) const {
    // A costume may sit in either of two places, and its unique index tells it from another of the
    // same row.
    for (const auto& [group, hero] : _data.CharacterInfos)
        if (hero->Cos1 == costume.UniqueIndex || hero->Cos2 == costume.UniqueIndex) return hero;
    return nullptr;
}

const ActorSkinData* PlayerHeroes::GetActorSkinData(const ActorData& row) const {
    const auto hero = GetCharacterInfoByGroup(row.Group);
    // The skin that the hero wears, or the default of the row for a hero that isn't owned or has
    // no skin row.
    return hero && hero->SkinData ? hero->SkinData : row.DefaultSkinData;
}
std::vector<const ActorSkinData*> PlayerHeroes::GetAllHaveActorSkinDatas() const {
    std::vector<const ActorSkinData*> rows;
    // Skins whose row is missing from the table are passed over, so the result can be shorter than
    // the list owned.
    for (const int32_t skin : _data.SkinInfos)
        if (const auto* row = Service<ActorSkinTable>().Find(skin)) rows.push_back(row);
    return rows;
}
bool PlayerHeroes::IsHasSkinData(const ActorSkinData& row) const { return IsListed(_data.SkinInfos, row.Index); }

const ActorPortraitData* PlayerHeroes::GetCharacterPortrait(int32_t group) const {
    const auto& portraits = Service<ActorPortraitTable>();
    // Chosen on this device and kept for each hero separately; 0 means that nothing was chosen. A
    // choice whose row no longer exists falls through to the default below, and without a default
    // the answer is null.
    const int32_t chosen = _player.Settings.GetValue({eLocalSettingType::ActorPortrait, group}, 0);
    if (const auto* row = chosen ? portraits.Find(chosen) : nullptr) return row;
    for (const ActorPortraitData& row : portraits)
        if (row.TargetActorGroup == group && row.IsDefault) return &row;
    return nullptr;
}

bool PlayerHeroes::IsHaveTitle(int32_t title) const { return IsListed(_data.TitleInfos, title); }

std::vector<const TitleData*> PlayerHeroes::GetAllTitles(const CharacterInfo& hero) const {
    std::vector<const TitleData*> titles;
    if (!hero.Data) return titles;
    // Two kinds belong to a hero: the title that its own row names, and those that are aimed at
    // its group.
    for (const TitleData& title : Service<TitleTable>())
        if (title.Index == hero.Data->Title || title.TargetActorGroup == hero.Data->Group)
            titles.push_back(&title);
    return titles;
}
std::vector<const TitleData*> PlayerHeroes::GetHaveTitles(const CharacterInfo& hero) const {
    auto titles = GetAllTitles(hero);
    // The title of the hero's own row counts as had without being listed in the account. A hero
    // without Data is no danger to the lambda, since its list is empty and the lambda never runs.
    std::erase_if(titles, [&](const TitleData* title) {
        return title->Index != hero.Data->Title && !IsHaveTitle(title->Index);
    });
    return titles;
}

std::vector<int32_t> PlayerHeroes::GetSkillGroups(const ActorData& row) {
    // A copy, so that adding the four special groups leaves the row of the table as it is.
    std::vector<int32_t> groups = row.AllSkillGroups;
    groups.insert(groups.end(), {row.SpecialSkillGroup, row.OnFieldSkillGroup, row.PassiveSkillGroup,
                                 row.PartyPassiveSkillGroup});
    return groups;
}
int32_t PlayerHeroes::GetSkillLevel(int32_t skillGroup) const {
    const int32_t* level = FindIn(_data.SkillLevels, skillGroup);
    // A skill that was never raised isn't in the map and has level 1.
    return level ? *level : 1;
}

bool PlayerHeroes::IsAllClearCharacterStory(const CharacterInfo& hero) const {
    if (!hero.Data) return false;
    // Story is the highest node done: with nodes 1 to 3 and a Story of 2, node 3 is still open and
    // the answer is no. A hero without any nodes counts as done.
    return std::ranges::none_of(Service<CharacterStoryStageTable>().OfGroup(hero.Data->Group),
                                [&](const auto* stage) { return stage->NodeIndex > hero.Story; });
}

// The caller passes the battle points in, as they aren't worked out here; the other conditions are
// looked up.
bool PlayerHeroes::IsStoryNodeUnlocked(const CharacterStoryStageData& node, const CharacterInfo& hero,
                                       int32_t battlePoint) const {
    using enum eCharacterStoryUnlockConditionType;
    // What it means depends on the type: a level, battle points, a tutorial, or for
    // IntensiveMajorLevel the kind of weapon, whose level is then compared with the second value.
    const int32_t value = node.UnlockConditionValue1;
    switch (node.UnlockConditionType) {
    case CharacterLevel: return hero.GetLevel() >= value;
    case CharacterBattlePoint: return battlePoint >= value;
    case CharacterBattlePassLevel: return _player.Missions->GetCharacterPassLevel(hero) >= value;
    case IntensiveMajorLevel:
        return _data.IntensiveMajor.GetWeaponTotalLevel(eWeaponType(value)) >= node.UnlockConditionValue2;
    case ClearQuest: return _player.Progress->IsClearTutorial(eTutorialType(value));
    // A type without a case of its own leaves the node open.
    default: return true;
    }
}

int32_t PlayerHeroes::GetCurrentCharacterStoryGroup() {
    // The last choice holds as long as its hero is owned. Otherwise the first hero to have come
    // that has a story takes its place, and is saved, so the next call finds it at once.
    const int32_t chosen = _player.Settings.GetValue(eLocalSettingType::CharacterStoryGroup, 0);
    if (_data.CharacterInfos.contains(chosen)) return chosen;
    for (const int32_t group : _data.CharacterGroups) {
        if (!Service<CharacterStoryStageTable>().FirstOfGroup(group)) continue;
        SetCurrentCharacterStoryGroup(group);
        return group;
    }
    // No hero owned has a story. The old choice is returned although its hero isn't owned, so the
    // caller must be ready to find none.
    return chosen;
}
void PlayerHeroes::SetCurrentCharacterStoryGroup(int32_t group) {
    _player.Settings.Save(eLocalSettingType::CharacterStoryGroup, group);
}
std::shared_ptr<DeckInfo> PlayerHeroes::GetDeckInfo(int32_t key) const { return ValueOf(_data.DeckInfos, key); }

std::shared_ptr<DeckInfo> PlayerHeroes::CreateDeckInfo(int32_t key) const {
    // "The key of a plain deck can't be negative."
    if (key < 0) throw std::invalid_argument("일반 DeckInfo의 Key 값은 양수여야 한다.");
    return std::make_shared<DeckInfo>(*this, key);
}
std::shared_ptr<DeckDummyInfo> PlayerHeroes::CreateDummyDeckInfo() const {
    return std::make_shared<DeckDummyInfo>(*this);
}

void PlayerHeroes::IncreaseBattleCount(const DeckInfo& deck) {
    // Battles with a dummy deck don't count for anybody.
    if (deck.IsDummyDeckInfo()) return;
    // With the guard, the heroes of the deck are told together and not one after the other.
    const Guard change = _player.Changing();
    for (const int32_t group : deck.ActorGroups) {
        const auto hero = GetCharacterInfoByGroup(group);
        // An empty place of the deck finds no hero and is passed over.
        if (!hero) continue;
        hero->BattleCount++;
        _player.Changed(_player.WhenChangeCharacterInfo, group);
    }
}

void PlayerHeroes::SetCharacterCircularList() {
    // Read anew each time, so the list follows the filter as it stands in the settings now. It
    // doesn't follow later changes of heroes or filter until this is called again.
    const HeroFilter filter = HeroFilter::Read(_player.Settings);
    _circularList.clear();
    // The order is that of the class table first and of the actor table within a class. A hero has
    // a row for each grade, so its group can come up several times; ListOnce keeps the first.
    for (const ClassData& attended : Service<ClassTable>())
        for (const ActorData& row : Service<ActorTable>())
            if (row.ClassIndex == attended.Index && _data.CharacterInfos.contains(row.Group) &&
                filter.Passes(row, true))
                ListOnce(_circularList, row.Group);
}

void PlayerHeroes::SetCharacterCircularList(const std::vector<int32_t>& groups) {
    // Keeps the caller's order and drops heroes that aren't owned. The list is worked out on a
    // copy and replaced at the end, so the caller may even pass one that refers to the present
    // list.
    auto owned = groups;
    std::erase_if(owned, [&](int32_t group) { return !_data.CharacterInfos.contains(group); });
    _circularList = std::move(owned);
}

std::shared_ptr<CharacterInfo> PlayerHeroes::AddCharacterInfo(const ActorData& row) {
    // Null means that the hero was there already and nothing has changed.
    if (_data.CharacterInfos.contains(row.Group)) return nullptr;
    // Needed here: the changes are noted before the record is entered, and the return value is
    // made before the guard goes. Without it subscribers would be told of a hero that they can't
    // find yet.
    const Guard change = _player.Changing();
    _data.CharacterGroups.push_back(row.Group);
    _player.Changed(_player.WhenChangeCharacterInfo, row.Group);
    _player.Changed(_player.WhenAddCharacterInfo, row.Group);
    return _data.CharacterInfos[row.Group] = CreateDummyCharacterInfo(row);
}

bool PlayerHeroes::CharacterGradeUp(CharacterInfo& hero) {
    if (!hero.Data) return false;
    // Takes the first row with a higher level, which is the next grade as long as the rows of a
    // group come in rising order. At the highest grade nothing is found and the answer is false.
    for (const ActorData* grade : Service<ActorTable>().OfGroup(hero.Data->Group)) {
        if (grade->Level <= hero.Data->Level) continue;
        hero.DataIndex = grade->Index;
        hero.Data = grade;
        _player.Changed(_player.WhenChangeCharacterInfo, grade->Group);
        return true;
    }
    return false;
}

bool PlayerHeroes::AttachTitle(CharacterInfo& hero, int32_t title) {
    const TitleData* row = Service<TitleTable>().Find(title);
    // The title has to be aimed at this hero and be listed in the account. The title of the hero's
    // own row, which GetHaveTitles lets through unlisted, isn't enough here.
    if (!row || !hero.Data || row->TargetActorGroup != hero.Data->Group || !IsHaveTitle(title)) return false;
    hero.Title = title;
    _player.Changed(_player.WhenChangeCharacterInfo, hero.Data->Group);
    return true;
}

void PlayerHeroes::SetupCharacterInfos(const std::map<int32_t, CharacterServerInfo>& infos) {
    // The guard covers the whole map, so heroes, cards and costumes are told when each of them is
    // in its new place. Entries with an unknown row are skipped.
    const Guard change = _player.Changing();
    for (const auto& [key, info] : infos)
        if (const ActorData* row = Service<ActorTable>().Find(info.DataIndex)) SetupCharacterInfo(*row, info);
}

void PlayerHeroes::SetupCharacterInfo(const ActorData& row, const CharacterServerInfo& info) {
    // Does nothing for a hero that is owned, so its result can't be used and the hero is looked up
    // afterwards. New and known heroes then go the same way, and a known one stays the same
    // object. The caller should hold a guard, or events would come while the hero is half changed.
    AddCharacterInfo(row);
    CharacterInfo& hero = *GetCharacterInfoByGroup(row.Group);
    // Both change: what is put away and what is put on.
    const auto wear = [this](auto& slot, auto now, auto& event) {
        // 0 is an empty place. A change from 5 to 8 notes both 5 and 8, from 0 to 8 only 8, and
        // from 8 to 8 nothing.
        const auto before = std::exchange(slot, now);
        if (before == now) return;
        if (before) _player.Changed(event, before);
        if (now) _player.Changed(event, now);
    };
    wear(hero.Cos1, info.Cos1, _player.WhenChangeCostumeInfo);
    wear(hero.Cos2, info.Cos2, _player.WhenChangeCostumeInfo);
    // Slots that the server doesn't name stay as they are.
    for (size_t slot = 0; slot < std::min(info.Cards.size(), hero.Cards.size()); slot++)
        wear(hero.Cards[slot], info.Cards[slot], _player.WhenChangeCardInfo);
    // Parts are numbered from 1, places in the reply from 0: the first entry goes to part 1, the
    // weapon. Entries beyond the accessories are ignored.
    for (size_t slot = 0; slot < std::min(info.EquipInfos.size(), size_t(eEquipPart::Accessories)); slot++)
        hero.EquipInfos[eEquipPart(slot + 1)] = info.EquipInfos[slot];

    hero.Exp = info.Exp;
    hero.DataIndex = info.DataIndex;
    hero.Title = info.Title;
    hero.BattleCount = info.BattleCount;
    hero.Count = info.Count;
    hero.Skin = info.Skin;
    hero.Pass1Geted = info.Pass1Geted;
    hero.Pass2Geted = info.Pass2Geted;
    hero.Story = info.Story;
    hero.StartSkill = info.StartSkill;
    // After DataIndex and Skin, and before the hero is told, so that subscribers see the row that
    // belongs to the new values.
    hero.SetDependency();
    _player.Changed(_player.WhenChangeCharacterInfo, row.Group);
}

void PlayerHeroes::RemoveCharacterInfo(int32_t group) {
    // Both the list and the records let go of the group. Subscribers get the key of a hero that
    // they can no longer look up; a group that wasn't owned is not told.
    std::erase(_data.CharacterGroups, group);
    if (_data.CharacterInfos.erase(group)) _player.Changed(_player.WhenChangeCharacterInfo, group);
}

bool PlayerHeroes::CharacterExpUp(int32_t group, uint32_t exp) {
    const auto hero = GetCharacterInfoByGroup(group);
    if (!hero) return false;
    // The new total, not an amount to add: a hero with 120 that is given 150 has 150.
    hero->Exp = exp;
    _player.Changed(_player.WhenChangeCharacterInfo, group);
    return true;
}

bool PlayerHeroes::CharacterGradeUp(int32_t group, int32_t dataIndex, int32_t count) {
    const auto hero = GetCharacterInfoByGroup(group);
    // The row is checked before anything is written, so an unknown one leaves the hero as it was.
    // Unlike the method above that looks for the next grade itself, this one takes over the row
    // and count it is given.
    if (!hero || !Service<ActorTable>().ContainsKey(dataIndex)) return false;
    hero->DataIndex = dataIndex;
    hero->Count = count;
    hero->SetDependency();
    _player.Changed(_player.WhenChangeCharacterInfo, group);
    return true;
}

bool PlayerHeroes::CharacterChangeTitle(int32_t group, int32_t title) {
    const auto hero = GetCharacterInfoByGroup(group);
    if (!hero) return false;
    // Set as given, without the checks that AttachTitle makes.
    hero->Title = title;
    _player.Changed(_player.WhenChangeCharacterInfo, group);
    return true;
}

void PlayerHeroes::SetCharacterSkin(int32_t group, int32_t skin) {
    const auto hero = GetCharacterInfoByGroup(group);
    if (!hero) return;
    hero->Skin = skin;
    // The skin row is looked up again here, which GetActorSkinData hands out.
    hero->SetDependency();
    _player.Changed(_player.WhenChangeCharacterInfo, group);
}

void PlayerHeroes::SetupDeckInfo(const std::map<int32_t, std::vector<int32_t>>& infos) {
    for (const auto& [key, groups] : infos) {
        if (key < 0) continue;  // those are decks for a single battle
        auto& deck = _data.DeckInfos[key];
        // A known deck is filled in place, so whoever holds it sees the new heroes. No change is
        // noted here; that is left to the caller.
        if (!deck) deck = CreateDeckInfo(key);
        // Copies no more than both sides have. A shorter list leaves the remaining places alone:
        // 1, 2, 3 given just 9 becomes 9, 2, 3. That is why MakeRoomFor empties the decks first.
        std::copy_n(groups.begin(), std::min(groups.size(), deck->ActorGroups.size()), deck->ActorGroups.begin());
    }
}

bool PlayerHeroes::AddTitle(int32_t title) {
    // Tells only when the title is new, so adding it twice is harmless.
    if (!ListOnce(_data.TitleInfos, title)) return false;
    _player.Changed(_player.WhenChangeTitleInfo);
    return true;
}
void PlayerHeroes::RemoveTitle(int32_t title) {
    if (std::erase(_data.TitleInfos, title)) _player.Changed(_player.WhenChangeTitleInfo);
}
void PlayerHeroes::SetupTitle(const std::vector<int32_t>& titles) {
    // Adds to what is there and takes nothing away. The event comes even when no title is new or
    // the list is empty.
    for (const int32_t title : titles) ListOnce(_data.TitleInfos, title);
    _player.Changed(_player.WhenChangeTitleInfo);
}

void PlayerHeroes::SetupSkin(const std::vector<int32_t>& skins) {
    // Unlike titles, skins are told only when one is new. Without a guard each new skin would be
    // told by itself.
    for (const int32_t skin : skins)
        if (ListOnce(_data.SkinInfos, skin)) _player.Changed(_player.WhenChangeSkinInfo);
}
