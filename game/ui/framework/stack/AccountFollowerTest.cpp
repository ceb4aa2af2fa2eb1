/*
 * Checks when an open screen is shown the account again: after a change, after a busy or loading
 * time, on a new day and when its content ends. The fixture feeds replies to the game, and the
 * model notes the gold at each showing in Seen, which the tests compare.
 */
#include "engine/base/Text.h"
#include "game/net/PacketTypes.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/testing/TestGame.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/stack/UIView.h"

namespace {

// In milliseconds: one second more is 15:00 UTC, which is midnight at UTC+9.
constexpr int64_t BeforeMidnight = 1781103599000;  // by the game's clock, a second

// Counts how often it was shown. It borrows a template that needs no code.
class FollowsModel final : public GameScreen<FollowsModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIAbilityTestHelp"};
    struct Showing : CallUIEvent {
        std::vector<int32_t> Seen;  // the gold, each time
        DateTime Ends = DateTime::Largest();
    };
    using GameScreen::GameScreen;
    void ShowAccount(Showing& it) {
        it.Seen.push_back(_player.Items->GetItemCount(1));
        // ShowsUntil was reset just before, so an end has to be handed over at each showing.
        it.ShowsUntil = it.Ends;
    }
};

struct Follower : GameTest {
    void SetUp() override {
        Game->Reply(ePacketType::Login,
                    Format(R"({{"ServerTime":{0}}})", std::to_string(BeforeMidnight - OneHour)));
        SetGold(1);
        It = Game->Ui().Open<FollowsModel>();
        Game->Seen(*It);
    }
    void TearDown() override {
        Game->Ui().CloseAll();
        Game->Run();
        It.reset();
    }
    void SetGold(int count) {
        // The count is the new total, not a step: 1 and then 2 reads back as 2.
        Game->Reply(ePacketType::ItemAdd, Format(R"({{"ItemInfos":{{"1":{{"Count":{0}}}}}}})", count));
    }
    using Seen = std::vector<int32_t>;

    FollowsModel Model{Service<ScreenServices>()};
    std::shared_ptr<FollowsModel::Showing> It;
};

}  // namespace

TEST_F(Follower, ShowsEachChangeOnceWhenTheScreenIsAtRest) {
    EXPECT_EQ(It->Seen, Seen{1});
    SetGold(2);
    Game->Run(1);
    EXPECT_EQ(It->Seen, (Seen{1, 2}));

    // While the guard is held the screen isn't at rest. One showing then catches up with both
    // changes, so 3 is missing from Seen.
    Guard turn = It->Busy("Turn");
    SetGold(3);
    SetGold(4);
    EXPECT_EQ(It->Seen, (Seen{1, 2}));
    turn.Drop();
    Game->Run(1);
    EXPECT_EQ(It->Seen, (Seen{1, 2, 4}));

    It->IsCompleteLoading = false;
    SetGold(5);
    EXPECT_EQ(It->Seen.size(), 3u);
    It->IsCompleteLoading = true;
    Game->Run();
    EXPECT_EQ(It->Seen.back(), 5);
}

TEST_F(Follower, ShowsANewDayAndWhatHasEnded) {
    const auto isShownAgain = [this] {
        // Taken before the wait, so that only a later showing counts.
        const size_t before = It->Seen.size();
        return Game->WaitUntil([&] { return It->Seen.size() > before; }, 20);
    };
    Game->Reply(ePacketType::GetTime, Format(R"({{"Time":{0}}})", std::to_string(BeforeMidnight)));
    EXPECT_TRUE(isShownAgain());

    // Ends reaches ShowsUntil only through a showing, which the change of gold brings about.
    It->Ends = Game->Player().GetCurrentServerUTCTime() + OneSecond / 2;
    SetGold(2);
    EXPECT_TRUE(isShownAgain());
}
