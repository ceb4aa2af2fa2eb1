/*
 * Lists sample screens of the stages, each with a function that prepares data and opens the
 * screen. The helpers write into the shared player data and local settings before they open
 * anything, and nothing here undoes that, so a sample can find what an earlier one left. Building
 * the list opens nothing. The functions keep the controller by reference, so it must outlive the
 * list.
 */
#include "game/ui/screens/stages/StagesSamples.h"

#include "engine/base/Services.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/PassTables.h"
#include "game/data/ShopTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/TextTable.h"
#include "game/net/ServerRecords.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerShop.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/screens/passes/UIPassItemListModel.h"
#include "game/ui/screens/stages/hub/Announcements.h"
#include "game/ui/screens/stages/hub/UILackStaminaModel.h"
#include "game/ui/screens/stages/hub/UIStageMainModel.h"
#include "game/ui/screens/stages/lessons/UIStoryStageLevelControlModel.h"
#include "game/ui/screens/stages/lessons/UIStoryStageModel.h"
#include "game/ui/screens/stages/lessons/UIStoryStageWeakPointModel.h"
#include "game/ui/screens/stages/pass/UIStoryStagePassModel.h"
#include "game/ui/screens/stages/squad/UIDeckSelectModel.h"
#include "game/ui/screens/stages/squad/UIFormationModel.h"

namespace {

// The season's lessons with five score rewards, with most controls, and with a hero of its own.
constexpr int32_t RichLesson = 5, HardLesson = 20, LendingLesson = 14;

// Hands on whatever Find returns. ScoreInSampleLesson reads through it at once, so RichLesson has
// to exist in the table.
const StageData* SampleLesson(int32_t index) { return Service<StageTable>().Find(index); }

// Nothing is new, so that neither an announcement nor an offer lies over it.
void OpenSampleHub(UIController& ui, int32_t lesson) {
    // Records a purchase of each package that clearing story mode triggers, which leaves the hub
    // none to offer.
    for (const ShopData* row : Service<ShopTable>().GetValues())
        if (row->PackageTrigger == ePackageTrigger::ClearStoryMode)
            Service<PlayerDataManager>().Shop->SetupIAPShopPurchaseInfos({{row->ShopIndex, {}}});
    // The largest possible value as the last open stage leaves no lesson above it to announce.
    Service<LocalSettingsController>().Save(eLocalSettingType::LastOpenStage, INT32_MAX);
    ui.Open<UIStageMainModel>(UIStageMainModel::eEventType::Tab_Story, lesson);
}

// One reward is taken, two wait.
void ScoreInSampleLesson() {
    // Index 2 is the third reward. Its score reaches the first three, and with one of them taken
    // two are left to collect.
    const auto score = uint32_t(SampleLesson(RichLesson)->StageFixRewards[2].Score);
    Service<PlayerDataManager>().Progress->SetupStageInfo(RichLesson, score, 1);
    // Records what was taken, not a score. The uint8_t keeps this call apart from the one above,
    // whose score is a uint32_t, so the cast should stay.
    Service<PlayerDataManager>().Progress->SetupStageInfo(RichLesson, uint8_t(1));
}

void SetupSampleDecks() {
    // Only deck 0 has heroes; the other two hold zeros, so the samples cover a filled deck beside
    // bare ones.
    Service<PlayerDataManager>().Heroes->SetupDeckInfo(
        {{0, {10001, 10501, 12501}}, {1, {0, 0, 0}}, {2, {0, 0, 0}}});
}

void OpenSampleChooser(UIController& ui, int32_t lesson, bool isEditMode) {
    SetupSampleDecks();
    // The mode is set on the showing that Open returns, after it has been opened, and the sample
    // counts on that result not being null.
    ui.Open<UIDeckSelectModel>(SampleLesson(lesson))->IsEditMode = isEditMode;
}

void OpenSamplePass(UIController& ui) {
    // Marks each pass as visited beforehand, so that none is treated as new when the screen opens.
    for (const StoryStagePassData& pass : Service<StoryStagePassTable>())
        Service<LocalSettingsController>().Save({eLocalSettingType::StoryStagePassVisit, pass.Index}, true);
    ui.Open<UIStoryStagePassModel>();
}

void OpenSampleOffer(UIController& ui) {
    // Made by hand with a fixed price, so the sample doesn't depend on a price from a store.
    PassOffer offer{.Title = TextTable::Get("UI_LessonPass_Purchase_Title"), .Cost = "4.99 USD"};
    // Takes the first pass, so the table must not be empty, and from each step only ItemInfo2.
    for (const auto& step : Service<StoryStagePassTable>().begin()->Rewards)
        offer.ItemInfos.push_back(step.ItemInfo2);
    ui.Open<UIPassItemListModel>(offer);
}

void OpenSampleSeasonResult(UIController& ui, eAbilityTestGrade grade, bool hasPlayed) {
    // A reference into the table, because the record below keeps its address. The table needs at
    // least one season.
    const AbilityTestData& season = *Service<AbilityTestTable>().begin();
    RewardInfos rewards;
    // A player who was absent gets an empty list, not a reward with a count of zero.
    if (hasPlayed) rewards.push_back(std::make_shared<ItemInfo>(season.RewardGrade3));
    // The last grade is always Veteran, so the grade passed in alone decides the change that is
    // shown: Ace for the Promoted sample, Beginner for the Absent one.
    const AbilityTestInfo record{
        .CurrentGrade = grade, .LastSeasonGrade = eAbilityTestGrade::Veteran, .Data = &season};
    ui.Open<UIAbilityTestOpenModel>(record, rewards);
}

}  // namespace

std::vector<ScreenSample> StagesSamples(UIController& ui) {
    return {
        {"Lessons", "Boss",
         [&ui] {
             // Has to come before the hub opens, so that the score and the waiting rewards are
             // there when it reads them. The samples of the other lessons set no score.
             ScoreInSampleLesson();
             OpenSampleHub(ui, RichLesson);
         }},
        {"Lessons", "Defense", [&ui] { OpenSampleHub(ui, 7); }},
        {"Lessons", "Destroy", [&ui] { OpenSampleHub(ui, 13); }},
        {"Lessons", "Guest", [&ui] { OpenSampleHub(ui, LendingLesson); }},
        {"Lessons", "Rush", [&ui] { OpenSampleHub(ui, 17); }},
        {"Lessons", "Weak", [&ui] { ui.Open<UIStoryStageWeakPointModel>(SampleLesson(RichLesson)); }},
        {"Lessons", "Rewards",
         [&ui] {
             // Sets the same record as the Boss sample, so the two can be opened in either order
             // with the same result.
             ScoreInSampleLesson();
             ui.Open<UIStoryStageLevelControlModel>(SampleLesson(RichLesson));
         }},
        {"Lessons", "Hard", [&ui] { ui.Open<UIStoryStageLevelControlModel>(SampleLesson(HardLesson)); }},
        {"Lessons", "Easy", [&ui] { ui.Open<UIStoryStageLevelControlModel>(SampleLesson(1)); }},
        {"Lessons", "Stamina", [&ui] { ui.Open<UILackStaminaModel>(); }},
        {"Lessons", "Pass", [&ui] { OpenSamplePass(ui); }},
        {"Lessons", "Offer", [&ui] { OpenSampleOffer(ui); }},
        {"News", "Lesson", [&ui] { ui.Open<UIStoryStageOpenModel>(SampleLesson(RichLesson)); }},
        {"News", "Olympiad", [&ui] { ui.Open<UIOlympiadOpenModel>(&*Service<OlympiadTable>().begin()); }},
        {"News", "Promoted", [&ui] { OpenSampleSeasonResult(ui, eAbilityTestGrade::Ace, true); }},
        {"News", "Absent", [&ui] { OpenSampleSeasonResult(ui, eAbilityTestGrade::Beginner, false); }},
        {"Squads", "Choose", [&ui] { OpenSampleChooser(ui, HardLesson, false); }},
        {"Squads", "Edit", [&ui] { OpenSampleChooser(ui, 1, true); }},
        {"Squads", "Given", [&ui] { OpenSampleChooser(ui, LendingLesson, false); }},
        {"Squads", "Team",
         [&ui] {
             // The formation screen is given no lesson or deck, so without this step it would
             // depend on the decks left by whatever ran before.
             SetupSampleDecks();
             ui.Open<UIFormationModel>();
         },
         true},
    };
}
