/*
 * Plays one new account through its season by the same requests that a device would send, and
 * fails where a mission, pass or event can't be brought to its end. WorkOn turns a mission into
 * the request that moves it on, and WorkUntil repeats this until a check given by the test holds,
 * which is either a claim that the server accepts or the progress that a PlayerView shows. All of
 * it shares the one account and the clock, which stands still unless a night is slept or the
 * intensive major is waited for. OpenEverything has to come before RaiseEverything, because it
 * turns on the full purse that raising relies on.
 */
#include "engine/base/Text.h"
#include "game/core/CRandom.h"
#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/data/DormitoryTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/PassTables.h"
#include "game/data/ProgressTables.h"
#include "game/data/SevenMissionDay.h"
#include "game/data/ShopTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/StageTables.h"
#include "game/net/PacketTypes.h"
#include "game/net/requests/EventRequests.h"
#include "game/player/GameEvents.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerProgress.h"
#include "game/player/records/ProgressRecords.h"
#include "game/player/records/ShopRecords.h"
#include "server/Events.h"
#include "server/PlayerView.h"
#include "server/Requests.h"
#include "server/TestServedSeason.h"

// Every mission, pass and event of the season, played to its end: none may lead nowhere.

namespace {

constexpr int32_t FirstHero = 10001, LastLesson = 21, DressingRoom = 3001, HeroBanner = 10001,
                  WeaponBanner = 20001;
constexpr int32_t SevenDays = 4001, Wheel = 6001, SkinEvent = 9001, HelpingHands = 406;

// A new account in the season that people play. It does everything by requests, and wins every battle.
struct SeasonPlayer : TestServedSeason {
    int64_t Now = DateTime::Of(2026, 6, 8).Milliseconds;  // a Monday morning, in the first seasons
    Account Mine;

    void SetUp() override {
        TestServedSeason::SetUp();
        // With a fixed seed the draws made from this generator repeat from run to run, so a test
        // doesn't pass one time and fail the next by luck.
        CRandom.Seed(1);
        Mine = NewAccount(Now);
        Ask("Account/Get");
    }

    // The fields of the body, as for Format. False when the server refuses.
    bool Ask(const char* path, const std::string& fields = "", const auto&... values) {
        // Each request gets a Change of its own, on the same account and at the same moment of the
        // clock. The outer braces are put around the text after Format has run, so the fields need
        // no doubled braces.
        Change change(Mine, Now);
        return Carry(path, *Json::Parse("{" + Format(fields, values...) + "}"), change).Error == eErrorCode::None;
    }
    PlayerView Seen() const { return PlayerView(Mine, Now); }
    int32_t Count(int32_t item) { return Change(Mine, Now).CountOf(item); }
    // Puts an item into the account without a request. For an item that stands for a kind of
    // thing, such as ACTOR_INDEX or EQUIP_INDEX, the value says which hero or weapon is meant.
    void Give(int32_t item, int32_t count, int32_t value = 0) { Change(Mine, Now).Grant(item, count, value); }
    // Asking for the account again is part of the new day: it is this request that moves the
    // events and the battle pass on to their next season.
    void Sleep() {
        Now += OneDay;
        Ask("Account/Get");
    }

    // One go at a mission. False when the server refuses, or no player could do it.
    bool WorkOn(const AchievementData& mission);
    // False when it leads nowhere, or asks for more goes than a player has patience for.
    bool WorkUntil(const AchievementData& mission, const std::function<bool()>& isDone, int patience = 300);
    bool TakeMissions();  // all that wait, of those that no event or pass hands out
    bool WinLesson(int32_t lesson);

    // While this is set, TakeBreath refills the purse and the stamina before each go. Unset, the
    // player lives on what the missions and lessons pay.
    bool IsRich = false;  // never short of what growing costs

    void TakeBreath();

private:
    void FillPurse();
    bool RaiseHero(int32_t group);
    bool RaiseSkill(int32_t group);
    bool RaiseWeapon(int32_t ownOf);
    bool TakeCourse(bool isBattle, bool opens);
    bool BuyAtPointShop();
    int32_t NextLesson() const;
};

// The test framework builds a new one for each test, so account, clock and purse start afresh and
// no test depends on another.
struct SeasonPlayed : SeasonPlayer {
    void OpenEverything() {
        // This has to be set before the lessons, for winning them takes stamina, and the refill in
        // TakeBreath spares the player from running out on the way to the last one.
        IsRich = true;
        // A failed ASSERT leaves only this helper and not the test that called it. It also needs a
        // function that returns nothing, which is why these helpers are void.
        for (int32_t lesson = 1; lesson <= LastLesson; lesson++) ASSERT_TRUE(WinLesson(lesson));
        while (TakeMissions()) continue;
        ASSERT_TRUE(Ask("IAPPurchase/Purchase", R"("Index":401,"Receipts":"a student ID")"));
    }
    // All that has an end, as far as the server goes. Returns what only that is good for.
    std::set<int32_t> RaiseEverything();
    void FinishTheSevenDays();
    void TakeOrientationSteps() {
        constexpr int patience = 10;
        // The server is told the position of the step, not the index of the mission. The claim
        // below holds this by reference, so it asks for step 0, then 1, and so on as the loop
        // counts up.
        int32_t step = 0;
        for (const int32_t index : Service<EventOnBoardingTable>().Find(1)->Achievements) {
            const AchievementData& mission = *Service<AchievementTable>().Find(index);
            // The claim itself serves as the check. It is tried before any work is done, so a step
            // that earlier ones have already fulfilled is taken at once, and a refusal just means
            // that another go is needed.
            const auto claim = [&] { return Ask("Event/OnBoardingGetReward", R"("RewardIndex":{0})", step); };
            if (IsKnownToTheDeviceOnly(mission)) WorkOn(mission);  // which the server would not ask for
            ASSERT_TRUE(WorkUntil(mission, claim, patience)) << "mission " << index;
            step++;
        }
    }
};

}  // namespace

// --- What a player does for a mission ---

bool SeasonPlayer::WorkUntil(const AchievementData& mission, const std::function<bool()>& isDone, int patience) {
    // The check comes before the work, and the last go is followed by no check. With a patience of
    // 10 there are ten checks, after 0 to 9 goes, so a mission has to be finished by the ninth.
    for (int goes = 0; goes < patience; goes++) {
        if (isDone()) return true;
        // A refused go ends the whole attempt instead of using up the patience, since the same
        // request would most likely be refused again.
        if (!WorkOn(mission)) return false;
    }
    return false;
}

// True means that the server took the request, not that the mission is done; that is for the check
// in WorkUntil to find out. Several types share one request where the same deed counts for all of
// them.
bool SeasonPlayer::WorkOn(const AchievementData& mission) {
    using enum eAchievementMissionType;
    // It begins with a comma because it is appended to a first field, and it holds no braces
    // because the joined text still goes through Format.
    const std::string won = R"(,"DeckIndex":0,"Score":5000,"ClearWaveCount":3,"IsClear":true)";
    const int32_t value = mission.TypeValue;
    // Done before the mission is looked at, so that a battle isn't refused merely for want of
    // stamina.
    TakeBreath();
    switch (mission.MissionType) {
    case ClearStoryStage:
    case UsedStamina:
    case IsClearSpecificStoryStage: return WinLesson(NextLesson());
    // The hero is put straight into the first place of deck 0, which is the deck that WinLesson
    // names, so the battle counts for her.
    case CharacterBattleCount: Mine.DeckInfos[0][0] = value; return WinLesson(1);
    case ClearFarmingStage: return Ask("Stage/StageFarmingFinish", R"("StageIndex":1)" + won);
    case ClearCostumeStage: return Ask("Stage/StageCostumeFinish", R"("StageIndex":{0})" + won, DressingRoom);
    case OlympiadDailyClear:
    case OlympiadScore:
    case OlympiadPhaseClear:
    case Client_OnTimeClearOlympiadPhase:
        // The wins of the day are kept under the type of the daily mission, whichever of the four
        // types is being worked on.
        if (ValueOf(Mine.AchievementDailyInfos, int32_t(OlympiadDailyClear)) > 0) Sleep();  // one win a day
        // Every olympiad is offered in turn until the server takes one, so the test needn't work
        // out which is open. It stops there, so one go wins one battle at most.
        return std::ranges::any_of(Service<OlympiadTable>(), [&](const OlympiadData& row) {
            return Ask("Stage/StageOlympiadFinish", R"("StageIndex":{0})" + won, row.Index);
        });
    case ClearAbilityTest: {
        // The test has to be that of the season in which the account stands, and of its stages the
        // first is enough.
        const AbilityTestData& test = *Service<AbilityTestTable>().Find(Mine.AbilityTestInfo.Season);
        return Ask("Stage/StageAbilityTestFinish", R"("Season":{0},"StageIndex":{1})" + won, test.Index,
                   test.StageIndexList[0]);
    }
    case IsCheckCharacterStoryNode:
        // Nodes are finished one after another: with Story at 2, the third is asked for.
        return Ask("Character/StoryFinish", R"("Group":{0},"Node":{1},"Score":0)", value,
                   Mine.CharacterInfos[value].Story + 1);

    case CharacterLevel: return RaiseHero(value);
    case CharacterAllLevel:
    case IsCheckAnyCharacterLevel: return RaiseHero(FirstHero);
    case CharacterEnchant:
        // One more of the same hero is granted before each go, so that the mission can be repeated
        // without waiting for a draw to bring her.
        Give(ItemTable::ACTOR_INDEX, 1, value);
        return Ask("Character/GradeUp", R"("Group":{0})", value);
    case CharacterSkillLevelUp: return RaiseSkill(value);
    case CharacterSpecialWeaponLv: return RaiseWeapon(value);
    case WeaponLevelUpCount:
    case IsCheckAnyWeaponLevel: return RaiseWeapon(0);
    case CardLevelUpCount:
    case IsCheckAnyCardLevel:
        // Without a card there is no first entry to read, and the go counts as refused. The same
        // holds for gems below, so tests that need these missions grant one of each beforehand.
        return !Mine.CardInfos.empty() &&
               Ask("Card/LevelUp", R"("CardGroup":{0},"Count":1)", Mine.CardInfos.begin()->first);
    case GemLevelUp:
        return !Mine.GemInfos.empty() &&
               Ask("Gem/LevelUp", R"("DataIndex":{0},"Count":1)", Mine.GemInfos.begin()->first);
    case GachaCount:  // whatever the tickets are for
        return std::ranges::any_of(std::array{HeroBanner, WeaponBanner}, [&](int32_t banner) {
            return Ask("Gacha/Gacha", R"("Index":{0},"Count":10)", banner);
        });

    case ClassLevel: return Ask("Class/LevelUp", R"("Index":{0})", value);
    case IsCheckCurriculumBattleOpenCount: return TakeCourse(true, true);
    case IsCheckCurriculumSupportOpenCount: return TakeCourse(false, true);
    case CurriculumLevelUpCount:
    // Once no open course can rise any further, a new one is opened, which gives the next go
    // something to raise.
    case IsCheckCurriculumBattleLevelUpCount: return TakeCourse(true, false) || TakeCourse(true, true);
    case IsCheckCurriculumSupportLevelUpCount: return TakeCourse(false, false);
    case IntensiveMajorGetRewardCount:
        // The answer is ignored, as the course may be running already. What counts is whether the
        // reward can be fetched an hour later, so each go moves the clock by that hour.
        Ask("IntensiveMajor/Start");
        Now += OneHour;
        return Ask("IntensiveMajor/GetReward");
    case IntensiveMajorEnchantTryCount:
        return Ask("IntensiveMajor/Enchant", R"("Weapon":{0})", int32_t(eWeaponType::Sword));
    case BuyPointShopItem: return BuyAtPointShop();

    case AchievementDailyPoint:
    case AchievementWeeklyPoint:
    // Points and academy levels aren't worked for directly but come with the rewards of other
    // missions. When none of these waits, the go fails.
    case AcademyLevel: return TakeMissions();
    case AttendanceCount: Sleep(); return true;
    case IsCheckStoryStagePassGeted: return Ask("Stage/PassGetAllReward", R"("Index":{0})", value);
    case IsCheckNickName: return Ask("Account/ChangeNickName", R"("NickName":"Newcomer")");
    case IsClearTutorial:
        // The tutorial that belongs before this one is cleared first. Its answer is ignored,
        // because an earlier go may have cleared it already.
        if (mission.TypeValue2 > 0) Ask("Tutorial/Clear", R"("DataIndex":{0})", mission.TypeValue2);
        return Ask("Tutorial/Clear", R"("DataIndex":{0})", value);
    // A type without a case of its own can't be worked on, so WorkUntil gives up at once and the
    // test names the mission.
    default: return false;
    }
}

// Stamina is drunk as it is needed.
void SeasonPlayer::TakeBreath() {
    if (IsRich) FillPurse();
    // After a refill the stamina is 100, so this drink is taken only by a player who isn't rich
    // and has less than 20 left.
    if (Mine.Stamina < 20) Ask("Item/Item2Stamina", R"("DataIndex":4)");
}

void SeasonPlayer::FillPurse() {
    constexpr int32_t plenty = 10'000'000;
    // The counts are set and not added to, so they don't climb however often this runs. A step
    // that looks for what was spent has to do so before the next refill.
    for (const int32_t item : {1, 2, 26, 101, 102, 105, 106, 109, 111, 112, 113, 114, 115, 301, 302, 303, 401})
        Mine.ItemInfos[item].Count = plenty;
    Mine.Stamina = 100;
}

bool SeasonPlayer::TakeMissions() {
    // Several missions form one group, and the set sends each group only once.
    std::set<int32_t> groups;
    for (const AchievementData& row : Service<AchievementTable>())
        if (row.AchievementType == eAchievementType::Normal) groups.insert(row.Group);
    return Ask("Achievement/GetAll", R"("Groups":{0})", ToJson(std::vector(groups.begin(), groups.end())).Write());
}

int32_t SeasonPlayer::NextLesson() const {
    // Lessons are won in order, so the first without a record is next. With 1 to 3 won this gives
    // 4; with all of them won it stays at the last, which can be played again.
    int32_t lesson = 1;
    while (lesson < LastLesson && Mine.StageInfos.contains(lesson)) lesson++;
    return lesson;
}

// With the score of its middle reward, and none of its three missions.
bool SeasonPlayer::WinLesson(int32_t lesson) {
    TakeBreath();
    // Of five rewards the middle one is at position 5 / 2 = 2, the third. Its score is high enough
    // for the first three, so the claim after the battle has something to fetch.
    const auto& rewards = Service<StageTable>().Find(lesson)->StageFixRewards;
    const bool isWon =
        Ask("Stage/StageFinish", R"("StageIndex":{0},"DeckIndex":0,"Score":{1},"IsClear":true,"Mission":0)",
            lesson, rewards.at(rewards.size() / 2).Score);
    // Only the battle's own answer is returned. A lesson won before may have no reward left to
    // fetch, and that mustn't count as a lost battle.
    Ask("Stage/StageGetFix", R"("StageIndex":{0})", lesson);
    return isWon;
}

bool SeasonPlayer::RaiseHero(int32_t group) {
    const auto feed = [&](int32_t small, int32_t medium, int32_t large) {
        return Ask("Character/ExpUp", R"("Group":{0},"ItemCount1":{1},"ItemCount2":{2},"ItemCount3":{3})", group,
                   small, medium, large);
    };
    // The first request that is accepted ends the go. A rich player offers five of the medium
    // item, any other just one; then one small item is tried, and last a large one.
    return feed(0, IsRich ? 5 : 1, 0) || feed(1, 0, 0) || feed(0, 0, 1);
}

bool SeasonPlayer::RaiseSkill(int32_t group) {
    return std::ranges::any_of(
        PlayerHeroes::GetSkillGroups(*Service<ActorTable>().FirstOfGroup(group)),
        [&](int32_t skill) { return Ask("Skill/LevelUp", R"("Group":{0},"Count":1)", skill); });
}

// The first one that can rise, or a hero's own, which a draw brings.
bool SeasonPlayer::RaiseWeapon(int32_t ownOf) {
    const auto& rows = Service<EquipTable>();
    // With a hero given, her own weapon is looked for and raised, whatever its level. With 0, the
    // first weapon below the highest level is taken. Either way one weapon is tried and its answer
    // is final.
    for (const auto& [index, weapon] : Mine.EquipInfos)
        if (ownOf ? rows.Find(weapon.DataIndex)->SpecialActorGroup == ownOf
                  : weapon.Level < EquipInfo::GetMaxLevel())
            return Ask("Equip/LevelUp", R"("UId":{0},"Count":1)", uint32_t(index));
    const auto own = std::ranges::find(rows, ownOf, &EquipData::SpecialActorGroup);
    // Many weapons may belong to no hero, and a search for 0 could find one of them, so 0 has to
    // be ruled out here. It means that nothing held can rise.
    if (!ownOf || own == rows.end()) return false;
    Give(ItemTable::EQUIP_INDEX, 1, own->Index);
    // The weapon has only been granted so far. This counts as a successful go, and the next one
    // finds it in the loop above and raises it.
    return true;
}

bool SeasonPlayer::TakeCourse(bool isBattle, bool opens) {
    if (opens) TakeMissions();  // ranks bring the seals
    return std::ranges::any_of(Service<CurriculumTable>(), [&](const CurriculumData& row) {
        // Courses of the other kind are passed over without a request, and the first that the
        // server accepts ends the go.
        return (row.CurriculumType == eCurriculumType::Battle) == isBattle &&
               Ask(opens ? "Curriculum/Open" : "Curriculum/LevelUp", R"("DataIndex":{0})", row.Index);
    });
}

bool SeasonPlayer::BuyAtPointShop() {
    // The refresh without payment may be refused, in which case the goods already on offer are
    // tried. The slots are counted only afterwards, since a refresh can change them.
    Ask("PointShop/Refresh", R"("ByCurrency":false)");
    return std::ranges::any_of(std::views::iota(size_t(0), Mine.PointShopInfo.Items.size()),
                               [&](size_t slot) { return Ask("PointShop/BuyItem", R"("SlotIndex":{0})", slot); });
}

// Repeats every kind of growth until the server refuses it, and collects the items that became
// fewer on the way. With nothing left to raise, these are the items a later reward would bring in
// vain.
std::set<int32_t> SeasonPlayed::RaiseEverything() {
    std::set<int32_t> spent;
    const auto raise = [&](const char* path, const std::string& fields, const auto&... values) {
        int times = 0;
        // A refusal is taken for the end of growth, which holds only while the purse is full;
        // otherwise a lack of means would look the same. The copy is renewed after the refill at
        // the end of each round, so that the refill isn't mistaken for a gain or a loss.
        for (auto before = Mine.ItemInfos; Ask(path, fields, values...); before = Mine.ItemInfos, times++) {
            // This must come before TakeBreath, which would set the counts back to plenty and hide
            // what was spent.
            for (const auto& [item, held] : before)
                if (Count(item) < held.Count) spent.insert(item);
            TakeBreath();
        }
        // A path that is refused the first time would otherwise pass for something fully raised.
        EXPECT_GT(times, 0) << path << Format(fields, values...);
    };
    for (const int32_t item :
         {ItemTable::COMICSTOKEN_INDEX, ItemTable::ASMODEUSSEAL_INDEX, ItemTable::BELLPHEGORSEAL_INDEX})
        Give(item, 10);
    for (const ActorPassData& hero : Service<ActorPassTable>()) {
        Give(ItemTable::ACTOR_INDEX, 1, hero.Index);
        raise("Character/ExpUp", R"("Group":{0},"ItemCount1":1,"ItemCount2":1,"ItemCount3":9)", hero.Index);
        for (const int32_t skill : PlayerHeroes::GetSkillGroups(*Service<ActorTable>().FirstOfGroup(hero.Index)))
            raise("Skill/LevelUp", R"("Group":{0},"Count":1)", skill);
    }
    for (const CardData& card : Service<CardTable>())
        if (card.Index == card.Group) {
            // The row whose index equals its group stands for the whole group, so each card is
            // granted and raised once.
            Give(ItemTable::CARD_INDEX, 1, card.Group);
            raise("Card/LevelUp", R"("CardGroup":{0},"Count":9)", card.Group);
        }
    for (const GemData& gem : Service<GemTable>()) {
        Give(ItemTable::GEM_INDEX, 1, gem.Index);
        raise("Gem/LevelUpMax", R"("DataIndex":{0})", gem.Index);
    }
    for (const ClassData& row : Service<ClassTable>()) raise("Class/LevelUp", R"("Index":{0})", row.Index);
    // Each course is opened before it is raised, and both must succeed at least once. As they are
    // taken in the order of the table, a course that builds on another has to stand after it.
    for (const CurriculumData& course : Service<CurriculumTable>())
        for (const char* path : {"Curriculum/Open", "Curriculum/LevelUp"})
            raise(path, R"("DataIndex":{0})", course.Index);
    for (const eWeaponType weapon : IntensiveMajorInfo::Weapons)
        raise("IntensiveMajor/Enchant", R"("Weapon":{0})", int32_t(weapon));
    for (const ComicsData& comic : Service<ComicsTable>())
        if (comic.ComicsOpenType == eComicsOpenType::BuyComics) raise("Comics/Buy", R"("Index":{0})", comic.Index);
    // Gold is spent on growth too, but it is left out, so the tests that use this set still count
    // a reward of gold as useful.
    spent.erase(ItemTable::GOLD_INDEX);
    return spent;
}

// --- Events ---

TEST_F(SeasonPlayed, TheOrientationPaysItsOwnWayThroughTheEveningAndEnds) {
    // The purse isn't filled in this test, so all that the steps cost has to come from their own
    // rewards and those of the lessons.
    const int64_t start = Now;
    ASSERT_NO_FATAL_FAILURE(TakeOrientationSteps());
    // This leaves room for one wait of the intensive major and none for a night, which would add a
    // whole day.
    EXPECT_LE(Now - start, OneHour) << "only the intensive major takes its time";
    EXPECT_TRUE(Seen().Progress->IsClearStage(LastLesson));
    EXPECT_TRUE(Mine.CharacterInfos.contains(13001));
    EXPECT_GE(Count(ItemTable::EVENT_ROULLETITEM_DEFINE_INDEX), 10);
    EXPECT_FALSE(Ask("Event/OnBoardingGetReward", R"("RewardIndex":80)"));
}

void SeasonPlayed::FinishTheSevenDays() {
    // Read once at the start, as every claim below has to name the season in which the seven days
    // were begun.
    const int32_t season = Mine.Event7.Season;
    // A mission for any weapon fails when no held one can rise, so one that can is granted.
    Give(ItemTable::EQUIP_INDEX, 1, 28106);
    for (int32_t day = 0; day < EventSevenMissionInfo::DayCount; day++) {
        const auto plan = SevenMissionDay::Of(*Service<EventSevenMissionTable>().Find(1), day);
        for (int32_t slot = 0; slot < int32_t(plan.Count()); slot++) {
            const auto isDone = [&] { return Seen().GetEventSevenMissionInfo()->IsGetable(day, slot); };
            // Only the type of the mission is set, so WorkOn gets no particular hero or weapon and
            // takes whichever will do.
            ASSERT_TRUE(WorkUntil({.MissionType = plan.Missions[size_t(slot)]}, isDone)) << day << ", " << slot;
        }
        const auto claim = [&](const char* path) { return Ask(path, R"("Season":{0},"Day":{1})", season, day); };
        EXPECT_TRUE(claim("Event/SevenMissionGetReward")) << day << ", which may not have begun";
        // The first reward may be taken ahead of its day, but not the second. Nights may have
        // passed during the missions already, so one is slept only if the event lags behind: on
        // day 2 with day 1 active, one night makes up for it.
        if (day > Seen().GetEventSevenMissionInfo()->GetActiveDay()) Sleep();
        EXPECT_TRUE(claim("Event/SevenMissionGetReward2")) << day;
    }
}

TEST_F(SeasonPlayed, EachOfTheSevenDaysEndsOnItsDay) {
    OpenEverything();
    // Card and gem missions are refused to a player who has none, so one of each is granted.
    Give(ItemTable::CARD_INDEX, 1, 53071);
    Give(ItemTable::GEM_INDEX, 1, 1001);
    FinishTheSevenDays();
}

TEST_F(SeasonPlayed, WhoHasRaisedEverythingStillFinishesAllThatComesAgain) {
    OpenEverything();
    RaiseEverything();
    while (Mine.Event7.Season == SevenDays) Sleep();
    // The first season of the seven days has been slept away by now, so this is a later one, met
    // by an account whose heroes, cards and gems can't grow any more.
    FinishTheSevenDays();
    constexpr int monday = 1;
    while (DateTime{Now}.ToGameClock().DayOfWeek() != monday) Sleep();
    // Only missions that reset come again. Their progress is read and not claimed, so it is the
    // deed itself that must still be possible.
    for (const AchievementData& row : Service<AchievementTable>())
        if (row.ResetType != eAchievementResetType::Normal)
            EXPECT_TRUE(WorkUntil(row, [&] { return Seen().Missions->GetAchievementProgress(row).IsReached(); }))
                << "mission " << row.Index;
}

TEST_F(SeasonPlayed, WhoHasRaisedEverythingIsOfferedWhatIsOfUse) {
    OpenEverything();
    const std::set<int32_t> useless = RaiseEverything();
    const auto isOfUse = [&](const ItemInfo& item) { return !useless.contains(item.DataIndex); };
    // A night comes before each refresh, since the one without payment must be accepted on every
    // one of the hundred days.
    for (int menu = 0; menu < 100; menu++) {
        Sleep();
        EXPECT_TRUE(Ask("PointShop/Refresh", R"("ByCurrency":false)"));
        for (const int32_t goods : Mine.PointShopInfo.Items)
            EXPECT_TRUE(isOfUse(Service<RandomBoxTable>().Find(goods)->BoxItemInfo)) << "goods " << goods;
    }
    // One useful reward among several is enough, while a mission without rewards would fail here.
    for (const AchievementData& row : Service<AchievementTable>())
        if (row.ResetType != eAchievementResetType::Normal)
            EXPECT_TRUE(std::ranges::any_of(row.RewardInfos, isOfUse)) << "mission " << row.Index;
    for (const ShopData* row : Service<ShopTable>().GetValues())
        if (row->CurrencyType == eCurrencyType::RealCash && !row->IsSpecialActorGacha)
            EXPECT_TRUE(std::ranges::any_of(row->ItemInfos, isOfUse)) << "product " << row->ShopIndex;
}

TEST_F(SeasonPlayed, DormitoryCoinsAreGoodForSomethingWhenTheRoomIsFurnished) {
    const auto buy = [this](const DormitoryShopData& row) {
        return Ask("Dormitory/ShopBuy", R"("Index":{0})", row.Index);
    };
    Give(ItemTable::DORMITORYCOIN_INDEX, 10'000);
    Give(ItemTable::DIA_INDEX, 10'000);
    const auto& goods = Service<DormitoryShopTable>();
    for (const DormitoryShopData& row : goods)
        for (int32_t piece = 0; piece < row.BuyCount; piece++) EXPECT_TRUE(buy(row)) << row.Index;
    // Each piece is asked for once more after its limit has been reached. The count is of accepted
    // purchases, so exactly one row must still sell, which is what further coins are good for.
    EXPECT_EQ(std::ranges::count_if(goods, buy), 1);
}

TEST_F(SeasonPlayed, TheSkinComesWithTheLastRewardAndNotBefore) {
    OpenEverything();
    int32_t slot = 0;
    for (const int32_t index : Service<EventSkinTable>().Find(1)->Achievements) {
        const auto claim = [&] {
            return Ask("Event/SkinGetReward", R"("Season":{0},"Slot":{1})", SkinEvent, slot);
        };
        ASSERT_TRUE(WorkUntil(*Service<AchievementTable>().Find(index), claim)) << index;
        slot++;
    }
    // By now every single reward has been taken, so this shows that none of them brought the skin
    // before the final claim.
    EXPECT_FALSE(std::ranges::count(Mine.SkinInfos, 12502));
    EXPECT_TRUE(Ask("Event/SkinGetFinalReward", R"("Season":{0})", SkinEvent));
    EXPECT_TRUE(std::ranges::count(Mine.SkinInfos, 12502));
}

// With what lessons, homework and the events themselves bring.
TEST_F(SeasonPlayed, AWeekEndsTheGamesOfTheEvents) {
    using enum eAchievementMissionType;
    constexpr int days = 7, lessonsOfADay = 8;
    constexpr int32_t apples = 1001, cookies = 2001, thesis = 3001, blackboard = 7001, walk = 8001;
    const auto ask = [&](const char* path, int32_t season, int32_t slot = 0) {
        // The slot is sent under both names, so that one helper serves all the events, whichever
        // of the two a request reads.
        return Ask(path, R"("Season":{0},"Slot":{1},"SlotIndex":{1})", season, slot);
    };
    // Spends all that the events accept at the moment. The loops end with the first refusal, and
    // the refusals of single slots are ignored, because a slot may be empty or done.
    const auto play = [&] {
        ask("Event/DavuduAddMaterial", apples);
        while (ask("Event/DavuduGetReward", apples)) continue;
        for (int32_t tray = 0; tray < EventVaviInfo::SlotCount; tray++)
            ask("Event/VaviGetSlotReward", cookies, tray);
        while (ask("Event/ZozovuAddMaterial", thesis)) continue;
        for (int32_t slot = 0; slot < EventGachaBoardData::MAX_ITEM_COUNT; slot++)
            ask("Event/GachaBoard", blackboard, slot);
        while (ask("Event/MarbleRoll", walk)) continue;
        while (ask("Event/RoulletSpin", Wheel)) continue;
    };
    OpenEverything();
    for (int day = 0; day < days; day++) {
        Sleep();
        for (int lesson = 0; lesson < lessonsOfADay; lesson++) WinLesson(LastLesson);
        for (const auto mission : {ClearFarmingStage, OlympiadDailyClear, ClearAbilityTest})
            WorkOn({.MissionType = mission});
        while (TakeMissions()) continue;

        play();
        // These must succeed every day, so each day's play has to fulfil something in all three
        // events.
        EXPECT_TRUE(ask("Event/DavuduGetAllEventAchievement", apples)) << day;
        EXPECT_TRUE(ask("Event/VaviGetAllEventAchievement", cookies)) << day;
        EXPECT_TRUE(ask("Event/ZozovuGetAllEventAchievement", thesis)) << day;
        play();  // with what these have brought
    }
    const PlayerView player = Seen();
    const auto baskets = player.GetEventDavuduInfo();
    const auto trays = player.GetEventVaviInfo();
    const auto chapters = player.GetEventZozovuInfo();
    EXPECT_EQ(baskets->GetCurrentStep(), EventDavuduInfo::LastStep);
    EXPECT_EQ(trays->GetMainCurrentProgress(), EventVaviInfo::SlotCount);
    EXPECT_EQ(chapters->GetCurrentStep(), 4);
    for (size_t mission = 0; mission < 5; mission++)
        EXPECT_TRUE(baskets->IsGetedAccAchievement(mission) && trays->IsGetedAccAchievement(mission) &&
                    chapters->IsGetedAccAchievement(mission))
            << mission;
    EXPECT_TRUE(player.GetEventGachaBoardInfo()->IsClearAllRound());
    EXPECT_GT(player.GetEventMarbleInfo()->GetCurrentIndex(), 22) << "once around";

    ASSERT_TRUE(Ask("IAPPurchase/Purchase", R"("Index":{0},"Receipts":"for the events")", HelpingHands));
    // The events are finished, yet they must still accept what the pack contains. Anything left
    // over would have been paid for in vain.
    play();
    for (const ItemInfo& bought : Service<ShopTable>().Find(HelpingHands)->ItemInfos)
        EXPECT_EQ(Count(bought.DataIndex), 0) << "is of no use any more";
}

TEST_F(SeasonPlayed, TheWheelPaysWhatItNamesAndTwiceInFever) {
    constexpr int spins = 600;
    const EventRoulletData& wheel = *Service<EventRoulletTable>().Find(1);
    Give(ItemTable::EVENT_ROULLETITEM_DEFINE_INDEX, spins);
    std::set<int32_t> prizes, rises;
    for (int spin = 0; spin < spins; spin++) {
        const int32_t before = Mine.EventRoullet.Params.at(0);
        const bool isFever = before == wheel.FeverFull;
        // Ask would tell only whether the spin was accepted. Here the reply and the granted
        // rewards are compared with each other, so the request is carried by hand.
        Change change(Mine, Now);
        const Answer answer =
            Carry("Event/RoulletSpin", *Json::Parse(Format(R"({{"Season":{0}}})", Wheel)), change);
        SC_EventRoulletSpin reply;
        FieldReader reader;
        ReadJson(reply, answer.Reply, reader);
        const auto& prize = *Service<RandomBoxTable>().Find(reply.Index);
        ASSERT_EQ(change.Rewards.at(0).DataIndex, prize.BoxItemInfo.DataIndex);
        // With a full gauge, a prize of 30 has to arrive as 60.
        ASSERT_EQ(change.Rewards.at(0).Count, prize.BoxItemInfo.Count * (isFever ? 2 : 1));
        prizes.insert(prize.Index);
        const int32_t after = Mine.EventRoullet.Params[0];
        ASSERT_EQ(after == 0, isFever);
        // The spin that fills the gauge is left out, as its rise may be cut off at the top: if 100
        // were full, a rise of 23 from 90 would look like 10.
        if (!isFever && after != wheel.FeverFull) rises.insert(after - before);
    }
    // Six hundred spins with a fixed seed are enough for each prize and each possible rise to
    // appear at least once.
    EXPECT_EQ(prizes.size(), 8u);
    EXPECT_EQ(rises, (std::set{20, 21, 22, 23, 24}));
    EXPECT_FALSE(Ask("Event/RoulletSpin", R"("Season":{0})", Wheel)) << "no token is left";
}

// --- Missions and passes ---

TEST_F(SeasonPlayed, EveryMissionAndEveryPassCanBeFinished) {
    OpenEverything();
    Give(ItemTable::CARD_INDEX, 1, 53071);
    Give(ItemTable::EQUIP_INDEX, 2, 28106);
    for (const ActorPassData& pass : Service<ActorPassTable>()) Give(ItemTable::ACTOR_INDEX, 1, pass.Index);

    for (const AchievementData& row : Service<AchievementTable>()) {
        // Missions of events are claimed by requests of their own, and the tests above play them.
        if (IsEventMission(row.Index)) continue;
        // Claims first and then looks at the record, which holds the last mission taken in the
        // group. With 2 on record, the first and second are done and the third isn't. The group is
        // looked up before it is read, because reading a missing one would add it.
        const auto isDone = [&] {
            if (row.AchievementType == eAchievementType::BattlePass)
                Ask("BattlePass/GetAllMission", R"("Season":{0})", Mine.BattlePassInfos.Season);
            else
                Ask("Achievement/GetAll", R"("Groups":[{0}])", row.Group);
            return Mine.AchievementInfos.contains(row.Group) && Mine.AchievementInfos[row.Group] >= row.GroupIndex;
        };
        EXPECT_TRUE(WorkUntil(row, isDone)) << "mission " << row.Index;
    }

    for (const ActorPassData& pass : Service<ActorPassTable>()) {
        EXPECT_TRUE(Ask("Character/PassGetAllReward", R"("Group":{0})", pass.Index));
        // The record points to the next level to take, so after the last of ten rewards it reads
        // 11.
        EXPECT_EQ(Mine.CharacterInfos[pass.Index].Pass1Geted, std::ssize(pass.Reward1Infos) + 1) << pass.Index;
    }
    for (const StoryStagePassData& pass : Service<StoryStagePassTable>()) {
        EXPECT_TRUE(Ask("Stage/PassGetAllReward", R"("Index":{0})", pass.Index));
        EXPECT_EQ((*Mine.StoryStagePassInfos)[pass.Index].Geted1, std::ssize(pass.Rewards) + 1);
    }
    for (const AcademyPassData& pass : Service<AcademyPassTable>()) {
        EXPECT_TRUE(Ask("Account/AcademyPassGetAllReward", R"("Index":{0})", pass.Index));
        EXPECT_EQ((*Mine.AcademyPassInfos)[pass.Index].Geted1, std::ssize(pass.Rewards) + 1);
    }
}

TEST_F(SeasonPlayed, TheBattlePassEndsByItsMissionsAlone) {
    constexpr int patience = 54;  // days, to the season's end
    OpenEverything();
    for (int day = 0; day < patience && Mine.BattlePassInfos.Getd1 < BattlePassData::MAX_LEVEL; day++) {
        Sleep();
        for (const AchievementData& row : Service<AchievementTable>())
            if (row.AchievementType == eAchievementType::BattlePass)
                ASSERT_TRUE(WorkUntil(row, [&] {
                    return Seen().Missions->GetAchievementProgress(row).IsReached();
                })) << row.Index;
        // The missions come first, for what they pay raises the level, and the rewards of that
        // level can then be taken on the same day.
        for (const char* path : {"BattlePass/GetAllMission", "BattlePass/GetAllReward"})
            Ask(path, R"("Season":{0})", Mine.BattlePassInfos.Season);
    }
    EXPECT_EQ(Mine.BattlePassInfos.Getd1, BattlePassData::MAX_LEVEL);
}
