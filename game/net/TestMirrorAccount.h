/*
 * Takes the changes that HandleReply makes through IAccount and writes them straight into one
 * plain record, It, for a test to read. A full account replaces the snapshot part of It in one
 * assignment; later replies either merge records by key or overwrite a whole area. Hero, gear and
 * skin setters look their target up with at(), so an unknown group or piece throws instead of
 * being created. Counts of items have to be set before rewards are added, because the first
 * overwrite and the second accumulate.
 */
#pragma once

#include <algorithm>

#include "engine/base/Services.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/net/IAccount.h"
#include "game/net/requests/AccountRequests.h"

// For tests: the player's side of an account, kept in the server's own words, so that both sides can be compared.
class TestMirrorAccount final : public IAccount {
public:
    // Adds what AccountSnapshot does not carry: the number of the last change and the dormitory. A
    // login assigns only the base part, so the dormitory fields outlast it; SetupDefault clears
    // them too.
    struct Account : AccountSnapshot {
        int32_t PID = 0;
        std::map<int32_t, int32_t> DormitoryItemInfos, DormitoryShopInfos;
        std::vector<int32_t> DormitoryBatchInfos;
        DormitoryMainServerInfo DormitoryMainInfos;
    } It;
    // The units differ: RequestTime is in seconds, Time in milliseconds. Compare them only after
    // conversion.
    double RequestTime = 0, Time = 0;
    // Goes up in SetupPID and in the private Setup, nowhere else. A setter called on its own
    // changes It but is not counted.
    int Changes = 0;  // replies that were applied

    // Returns a default Guard, since the setters write to It at once and leave nothing to finish
    // when the guard ends.
    Guard Changing() override { return {}; }
    int32_t PID() const override { return It.PID; }
    void SetupPID(int32_t pid) override { It.PID = pid, Changes++; }
    bool IsDeveloper() const override { return Developer; }
    bool Developer = false;

    // Clears It with its PID, but keeps the two times, Changes and Developer.
    void SetupDefault() override { It = {}; }
    // A login restarts the numbering at 0, while a full account brings the number of the last
    // change it holds.
    void Setup(const SC_Login& reply) override { Setup(reply, 0); }
    void Setup(const SC_AccountGet& reply) override { Setup(reply, reply.PID); }
    void SetupRequestServerTime(double seconds) override { RequestTime = seconds; }
    void SetupServerTime(double milliseconds) override { Time = milliseconds; }
    void SetGetMailListTime() override {}
    void SetupStamina(int32_t stamina, double start) override {
        It.Stamina = stamina, It.StaminaRecoveryStartTime = int64_t(start);
    }
    void SetupPortrait(int32_t portrait) override { It.Portrait = portrait; }
    void SetupGuest(bool guest) override { It.Guest = guest; }

    // The key has to be the hero's group, because the methods below find heroes by it. A hero that
    // is sent replaces the old record whole; others stay.
    void SetupCharacterInfos(const std::map<int32_t, CharacterServerInfo>& infos) override {
        Merge(It.CharacterInfos, infos);
    }
    void RemoveCharacterInfo(int32_t group) override { It.CharacterInfos.erase(group); }
    // The value is the new total, not a gain: 100 followed by 150 leaves 150. The result is true
    // whenever the hero exists, as an unknown one throws.
    bool CharacterExpUp(int32_t group, uint32_t exp) override {
        return It.CharacterInfos.at(group).Exp = exp, true;
    }
    // The hero keeps its key, the group, and only the row of the grade changes. The count is what
    // remains of the surplus copies, so it is set, not subtracted.
    bool CharacterGradeUp(int32_t group, int32_t dataIndex, int32_t count) override {
        auto& hero = It.CharacterInfos.at(group);
        return hero.DataIndex = dataIndex, hero.Count = count, true;
    }
    bool CharacterChangeTitle(int32_t group, int32_t title) override {
        return It.CharacterInfos.at(group).Title = title, true;
    }
    void SetCharacterSkin(int32_t group, int32_t skin) override { It.CharacterInfos.at(group).Skin = skin; }
    void SetupDeckInfo(const std::map<int32_t, std::vector<int32_t>>& infos) override {
        Merge(It.DeckInfos, infos);
    }
    void SetupClassInfo(const std::map<int32_t, ClassServerInfo>& infos) override { Merge(It.ClassInfos, infos); }
    void SetupSkillLevelInfos(const std::map<int32_t, int32_t>& levels) override { Merge(It.SkillLevels, levels); }
    // True only if the title was not owned before.
    bool AddTitle(int32_t title) override { return AddOnce(It.TitleInfos, title); }
    void RemoveTitle(int32_t title) override { std::erase(It.TitleInfos, title); }

    // These are totals after spending, so they must come before the rewards of the same reply.
    // With a count of 40 and a reward of 5, this order gives 45; the other way round the reward
    // would be lost and 40 remain.
    void SetupItemInfo(const std::map<int32_t, ItemServerInfo>& counts) override { Merge(It.ItemInfos, counts); }
    void SetupItemInfo(const std::vector<ItemServerFullInfo>& rewards) override {
        for (const auto& reward : rewards) Add(reward);
    }
    void SetupEquipInfo(const std::map<uint32_t, EquipServerInfo>& infos) override { Merge(It.EquipInfos, infos); }
    void RemoveEquipInfos(const std::vector<uint32_t>& pieces) override {
        for (const uint32_t piece : pieces) It.EquipInfos.erase(piece);
    }
    int32_t GetEquipLevel(uint32_t piece) const override { return It.EquipInfos.at(piece).Level; }
    bool SetupEquipLevel(uint32_t piece, int32_t level) override {
        return It.EquipInfos.at(piece).Level = level, true;
    }
    bool EquipGradeUp(uint32_t piece, int32_t dataIndex) override {
        return It.EquipInfos.at(piece).DataIndex = dataIndex, true;
    }
    // Moves a piece and keeps both sides of the link in step: the slot of the hero and
    // EquipActorGroup of the piece. Say hero 1 wears 7 and takes 9 from hero 2 for the same slot:
    // 7 gets group 0, the slot of hero 2 becomes 0, then hero 1 holds 9 and 9 names group 1.
    bool EquipItem(int32_t group, uint32_t piece) override {
        const auto& row = *Service<EquipTable>().Find(It.EquipInfos.at(piece).DataIndex);
        auto& slots = It.CharacterInfos.at(group).EquipInfos;
        // Parts count from 1 and slots from 0, so part 1 is the first slot.
        const auto slot = size_t(row.EquipPart) - 1;
        // A record may come with fewer slots; the added ones are 0, which means empty.
        slots.resize(6);
        // The test for 0 is needed because UnequipItem looks the piece up and an empty slot has
        // none.
        if (slots[slot]) UnequipItem(slots[slot]);
        // Has to come before the slot is written, as it zeroes the piece wherever it is worn, this
        // hero included.
        UnequipItem(piece);
        slots[slot] = piece;
        return It.EquipInfos.at(piece).EquipActorGroup = group, true;
    }
    bool UnequipItem(uint32_t piece) override {
        // Searches the slots of all heroes rather than trusting EquipActorGroup, so the caller
        // need not know the wearer.
        for (auto& [group, hero] : It.CharacterInfos) std::ranges::replace(hero.EquipInfos, piece, 0u);
        return It.EquipInfos.at(piece).EquipActorGroup = 0, true;
    }
    bool SetupEquipLock(uint32_t piece, bool isLock) override {
        return It.EquipInfos.at(piece).Lock = isLock, true;
    }
    void SetupGemInfo(const std::map<int32_t, GemServerInfo>& infos) override { Merge(It.GemInfos, infos); }
    void RemoveGemInfo(const std::vector<int32_t>& gems) override {
        for (const int32_t gem : gems) It.GemInfos.erase(gem);
    }
    void SetupCardInfo(const std::map<uint32_t, CardServerInfo>& infos) override { Merge(It.CardInfos, infos); }
    void RemoveCardInfo(const std::vector<int32_t>& groups) override {
        for (const int32_t group : groups) It.CardInfos.erase(uint32_t(group));
    }
    // A card that is not owned has level 0, whereas GetEquipLevel throws for an unknown piece.
    int32_t GetCardLevel(int32_t group) const override {
        const auto card = It.CardInfos.find(uint32_t(group));
        return card == It.CardInfos.end() ? 0 : card->second.Level;
    }
    // A banner without a record counts as 0 draws; find() leaves the map as it is.
    int32_t GetDrawCount(int32_t banner) const override {
        const auto drawn = It.GachaInfos.find(banner);
        return drawn == It.GachaInfos.end() ? 0 : drawn->second.TotalCounter;
    }
    void SetupCostumeInfo(const std::map<uint32_t, CostumeServerInfo>& infos) override {
        Merge(It.CostumeInfos, infos);
    }
    void RemoveCostumeInfos(const std::vector<uint32_t>& pieces) override {
        for (const uint32_t piece : pieces) It.CostumeInfos.erase(piece);
    }

    void SetupStageInfo(int32_t stage, uint32_t bestScore, uint32_t clearCount) override {
        // Stage 0 is the default of a reply without a stage result. Without the test, [] would
        // create a record for it. Fixed and Mission of the stage are left alone.
        if (stage) It.StageInfos[stage].BestScore = bestScore, It.StageInfos[stage].ClearCount = clearCount;
    }
    void SetupStageInfo(int32_t stage, uint8_t fixReward) override { It.StageInfos[stage].Fixed = fixReward; }
    // The bits replace the stored ones: 1 followed by 2 leaves 2, not 3.
    void SetupStageMissionInfo(int32_t stage, int32_t mission) override { It.StageInfos[stage].Mission = mission; }
    void SetupAbilityTestStageInfos(const std::map<int32_t, AbilityTestStageServerInfo>& infos) override {
        Merge(It.AbilityTestInfo.StageInfos, infos);
    }
    void SetupAbilityTestLastSeasonReward() override { It.AbilityTestInfo.IsLastSeasonGeted = true; }
    // Rankings have no place in the snapshot, so both kinds are dropped.
    void SetupLeaderboard(int32_t, const std::optional<std::vector<LeaderboardServerInfo>>&) override {}
    void SetupLeaderboardOlympiad(int32_t, const std::optional<std::vector<LeaderboardOlympiadServerInfo>>&,
                                  const LeaderboardOlympiadServerInfo&) override {}
    void SetupAchievementComplete(const std::map<int32_t, int32_t>& infos) override {
        Merge(It.AchievementInfos, infos);
    }
    void SetupAchievementDaily(const std::map<int32_t, uint32_t>& it) override {
        Merge(It.AchievementDailyInfos, it);
    }
    void SetupAchievementWeekly(const std::map<int32_t, uint32_t>& it) override {
        Merge(It.AchievementWeeklyInfos, it);
    }
    void SetupAchievementAggregate(const std::map<int32_t, uint32_t>& it) override {
        Merge(It.AchievementAggregateInfos, it);
    }
    // Counts ahead of the server in all three periods, starting from 0 where a mission has no
    // counter. A later reply overwrites the counter, so nothing is counted twice: 3 plus 2 gives
    // 5, and a 5 from the server leaves it at 5.
    void AddAchievementValueByClientSide(eAchievementMissionType mission, uint32_t amount) override {
        for (auto* counters :
             {&It.AchievementDailyInfos, &It.AchievementWeeklyInfos, &It.AchievementAggregateInfos})
            (*counters)[int32_t(mission)] += amount;
    }
    void SetupAttendance28(const Attendance28ServerInfo& info) override { It.Attendance28 = info; }
    void SetupAttendance7(const Attendance7ServerInfo& info) override { It.Attendance7 = info; }
    void SetupAttendance5(const Attendance5ServerInfo& info) override { It.Attendance5 = info; }
    void SetupBattlePass(const BattlePassServerInfo& info) override { It.BattlePassInfos = info; }
    // Replaces the whole map, unlike Merge: a pass that is not sent is gone, and an empty map
    // leaves a present but empty value.
    void SetupStoryStagePassInfo(const std::map<int32_t, StoryStagePassServerData>& infos) override {
        It.StoryStagePassInfos = infos;
    }
    void SetupAcademyPassInfo(const std::map<int32_t, AcademyPassServerData>& infos) override {
        It.AcademyPassInfos = infos;
    }
    void SetupCurriculumInfos(const std::map<int32_t, CurriculumServerInfo>& infos) override {
        Merge(It.CurriculumInfos, infos);
    }
    void SetupCollection(const std::vector<int32_t>& collections) override { It.Collections = collections; }
    void SetupIntensiveMajorInfo(const IntensiveMajorServerInfo& info) override { It.IntensiveMajorInfo = info; }
    void SetupIntensiveMajorStartTime(int64_t time) override { It.IntensiveMajorInfo.StartTime = double(time); }
    void SetupIntensiveMajorTeacher(int32_t teacher) override { It.IntensiveMajorInfo.Teacher = teacher; }
    // Each entry is a gain for its slot: levels 3, 1 with success 1, 0 become 4, 1.
    void SetupIntensiveMajorEnchant(int32_t weapon, const std::vector<int32_t>& success) override {
        auto& levels = It.IntensiveMajorInfo.Levels[weapon];
        // Gives a new weapon its slots at level 0. A shorter list would cut off the remaining
        // levels, so the list has to cover all slots.
        levels.resize(success.size());
        for (size_t slot = 0; slot < success.size(); slot++) levels[slot] += success[slot];
    }
    // Stored as given, even -1, so the caller must hold back a value that means no change. The
    // same goes for an empty Tutorial2.
    void SetupTutorial(int32_t tutorial) override { It.Tutorial = tutorial; }
    void SetupTutorial2(const std::vector<int32_t>& bits) override { It.Tutorial2 = bits; }
    void SetupComicsInfo(const std::map<int32_t, int32_t>& infos) override { Merge(It.ComicsInfos, infos); }

    void SetupGachaInfos(const std::map<int32_t, GachaServerInfo>& infos) override { Merge(It.GachaInfos, infos); }
    void SetupIAPShopPurchaseInfos(const std::map<int32_t, IAPShopPurchaseServerInfo>& infos) override {
        Merge(It.IAPShopPurchaseInfos, infos);
    }
    void SetupShopTreasureInfos(const std::map<int32_t, ShopTreasureServerInfo>& infos) override {
        Merge(It.ShopTreasureInfos, infos);
    }
    // No test for values above 1 here either; that choice is the caller's.
    void SetupIAPFirstBonus(int32_t state) override { It.IAPFirstBonus = state; }
    void SetupPointShopInfo(const PointShopServerInfo& info) override { It.PointShopInfo = info; }
    void SetupRollingOfferInfos(const std::map<int32_t, RollingOfferServerInfo>& infos) override {
        Merge(It.RollingOfferInfos, infos);
    }
    void SetupEventDavuduInfo(const EventServerInfo& info) override { It.EventDavudu = info; }
    void SetupEventVaviInfo(const EventServerInfo& info) override { It.EventVavi = info; }
    void SetupEventZozovuInfo(const EventServerInfo& info) override { It.EventZozovu = info; }
    void SetupEvent7Info(const EventServerInfo& info) override { It.Event7 = info; }
    void SetupEventFarmingBonusInfo(const EventServerInfo& info) override { It.EventFarmingBonus = info; }
    void SetupEventOnBoardingInfo(const EventServerInfo& info) override { It.EventOnBoarding = info; }
    void SetupEventRoulletInfo(const EventServerInfo& info) override { It.EventRoullet = info; }
    void SetupEventGachaBoard(const EventGachaBoardServerInfo& info) override { It.EventGachaBoard = info; }
    void SetupEventMarble(const EventMarbleServerInfo& info) override { It.EventMarble = info; }
    void SetupEventSkinInfo(const EventServerInfo& info) override { It.EventSkin = info; }
    // Needed before a complete list is set, because SetupMailInfo merges and would keep mails that
    // are no longer in it.
    void ResetMailInfo() override { It.MailInfos.clear(); }
    void SetupMailInfo(const std::map<int32_t, MailServerInfo>& infos) override { Merge(It.MailInfos, infos); }
    void DeleteMail(int32_t mail) override { It.MailInfos.erase(mail); }
    // Sets totals, while a furniture reward adds to the same map, so totals go first here as well.
    void SetupDormitoryItemInfos(const std::map<int32_t, int32_t>& infos) override {
        Merge(It.DormitoryItemInfos, infos);
    }
    void SetupDormitoryBatchInfos(const std::vector<int32_t>& infos) override { It.DormitoryBatchInfos = infos; }
    void SetupDormitoryShopInfos(const std::map<int32_t, int32_t>& infos) override {
        Merge(It.DormitoryShopInfos, infos);
    }
    void SetupDormitoryMainInfo(const DormitoryMainServerInfo& info) override { It.DormitoryMainInfos = info; }

private:
    void Setup(const AccountSnapshot& snapshot, int32_t pid) {
        // Assigns past the setters, so records that the snapshot lacks disappear instead of being
        // merged with the old ones.
        static_cast<AccountSnapshot&>(It) = snapshot;
        It.PID = pid;
        Time = double(snapshot.ServerTime);
        Changes++;
    }
    // Replaces or adds whole records and never erases one; an empty map changes nothing. Removal
    // needs its own call.
    template <class Map>
    static void Merge(Map& into, const Map& from) {
        for (const auto& [key, value] : from) into[key] = value;
    }
    static bool AddOnce(std::vector<int32_t>& owned, int32_t value) {
        const bool isNew = !std::ranges::count(owned, value);
        if (isNew) owned.push_back(value);
        return isNew;
    }
    // Heroes, cards, gear and gems come as records of their own.
    void Add(const ItemServerFullInfo& reward) {
        // For titles, skins and furniture this is the row that is granted; the other kinds do not
        // use it.
        const auto value = reward.Value1.To<int32_t>();
        switch (Service<ItemTable>().Find(reward.DataIndex)->ItemType) {
        // Without these cases the default would also enter them in ItemInfos as counted items.
        case eItemType::Actor:
        case eItemType::Card:
        case eItemType::EquipLinker:
        case eItemType::CostumeLinker:
        case eItemType::Gem: return;
        case eItemType::ActorTitle: AddOnce(It.TitleInfos, value); return;
        case eItemType::ActorSkin: AddOnce(It.SkinInfos, value); return;
        case eItemType::DormitoryItemReward: It.DormitoryItemInfos[value] += reward.Count; return;
        // Counted under the gem level-up item, not under the row of the reward: a count of 4 adds
        // 4 there.
        case eItemType::GemDuplication: It.ItemInfos[ItemTable::GEMLEVELUP_INDEX].Count += reward.Count; return;
        default: It.ItemInfos[reward.DataIndex].Count += reward.Count;
        }
    }
};
