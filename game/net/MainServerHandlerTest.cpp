/*
 * Runs a MainServerHandler against a web server in the same process and checks what it sends, how
 * often it asks, which replies it refuses and what the player is told. Sending is both the fixture
 * and the handler's source of tokens. Its answer function notes each request in Arrived and
 * replies with error 77, unless a test spoils the reply through GoesWrong. A task that waits for
 * the server goes on only while Finish or WaitFor runs frames. Time limits are tried out by moving
 * Phone->Now by hand, and the last test calls ErrorHandling directly, without a request.
 */
#include "game/net/MainServerHandler.h"

#include <thread>

#include <gtest/gtest.h>

#include "engine/base/Services.h"
#include "engine/base/TestFolder.h"
#include "engine/base/Text.h"
#include "engine/platform/App.h"
#include "engine/platform/Codec.h"
#include "engine/platform/Http.h"
#include "engine/platform/TestDevice.h"
#include "engine/platform/TestWebServer.h"
#include "game/core/IConfirmBox.h"
#include "game/core/SmallLine.h"
#include "game/data/TextTable.h"
#include "game/net/IAccount.h"
#include "game/net/requests/AcademyRequests.h"
#include "game/net/requests/AccountRequests.h"
#include "game/net/requests/CharacterRequests.h"
#include "game/net/requests/GearRequests.h"
#include "game/net/requests/ShopRequests.h"
#include "game/net/requests/StageRequests.h"
#include "game/services/ITokenSource.h"

namespace {

// Confirms at once: both methods end without waiting, so the outcome of ErrorHandling can be
// checked right after its start, with no frame in between. The prefix "over all " tells the two
// kinds of box apart in Shown.
struct Box : IConfirmBox {
    Task<> OpenConfirm(std::string title, std::string text) override {
        Shown.push_back(title + ": " + text);
        co_return;
    }
    Task<> OpenConfirmOverlay(std::string title, std::string text) override {
        return OpenConfirm("over all " + title, std::move(text));
    }
    std::vector<std::string> Shown;
};

// One whose every reply is an error.
struct Refused : IAccount {
    // With 41 here a numbered request bears 42, and as no reply is ever applied, the next one
    // bears 42 again.
    int32_t PID() const override { return 41; }
    bool IsDeveloper() const override { return Developer; }
    // Whatever type was asked for, the text is read as an SC_Error, so the account stays as it is.
    std::unique_ptr<ISC_Common> Take(ePacketType, std::string_view text, double, std::string& fault) override {
        auto reply = std::make_unique<SC_Error>();
        FieldReader reader;
        if (const auto json = Json::Parse(text, &fault)) ReadJson(*reply, *json, reader);
        return reply;
    }
    bool Developer = false;
};

// A server that notes what arrives and answers with an error that means nothing.
struct Sending : testing::Test, ITokenSource {
    FrameLoop Loop;
    Scope Life;
    Services Tables;
    std::vector<std::string> Arrived;
    size_t Padding = 0;
    bool IsPacked = false;
    std::function<void(httplib::Response& response)> GoesWrong;
    std::atomic<bool> IsOver = false;
    std::unique_ptr<TestDevice> Phone = std::make_unique<TestDevice>(TestFolder());
    App Program{*Phone};
    Refused Account;
    Box Boxes;
    std::unique_ptr<MainServerHandler> Handler;
    // Members are destroyed from the last to the first, so the server goes before Arrived,
    // GoesWrong and IsOver, which its answers use.
    TestWebServer Server;

    void SetUp() override {
        const auto answer = [this](const httplib::Request& request, httplib::Response& response) {
            Arrived.push_back(request.path + " " + request.body);
            // Type 1 is ePacketType::Error, and param1 is a text that holds JSON of its own. The
            // padding is blanks after the end, so the reply grows and means the same.
            const std::string text = R"({"ptype":"1","param1":"{\"result\":77}"})" + std::string(Padding, ' ');
            if (IsPacked) response.set_header("body-encoding", "gzip");
            response.set_content(IsPacked ? Gzip(text) : text, "x/y");  // which the library leaves as it is
            if (GoesWrong) GoesWrong(response);
        };
        Server.Post("/(.*)", answer);
        Server.Get("/(.*)", answer);
        Handler =
            std::make_unique<MainServerHandler>(ServerSettings{eMainServerType::Localtunnel, Server.Begin(), ""},
                                                *Phone, Program, Account, *this, Boxes);
    }
    void TearDown() override { IsOver = true; }
    Task<std::optional<std::string>> GetUserToken() override { co_return "token"; }

    template <class T>
    static Task<> Count(Task<T> task, int& answers) {
        // Adds 1 only when the server's own code has come through; a reply given up on has another
        // code and isn't counted.
        answers += (co_await std::move(task)).Error == 77;
    }
    // Who is told when it goes wrong.
    Task<SC_DeckSetMulti> SendSquad() { return Handler->Send(CS_DeckSetMulti{.Decks = {}}); }
    template <class T>
    void Finish(const Task<T>& task) {
        // At most 5000 rounds of at least 1 ms: 5 seconds or more of real time, but 50 seconds for
        // the loop.
        for (int i = 0; i < 5000 && !task.Done(); i++) {
            Loop.Frame(0.01);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        ASSERT_TRUE(task.Done());
    }
    void WaitFor(const int& answers, int count) {
        for (int i = 0; i < 5000 && answers < count; i++) {
            Loop.Frame(0.01);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        ASSERT_EQ(answers, count);
    }
};

}  // namespace

TEST_F(Sending, WritesBodiesAsTheServerReadsThem) {
    int answers = 0;
    const auto send = [&](auto task) { Life.Start(Count(std::move(task), answers)); };
    send(Handler->Send(CS_CharacterChangeTitle{.Group = 3, .Title = 7}));
    // On for this request alone, the one expected under /api2/ below. It is off again before
    // WaitFor runs a frame, so the address has to be settled when the request is made, not when
    // its turn comes.
    Account.Developer = true;
    send(Handler->Send(
        CS_IAPPurchase{.Index = 5, .Receipts = "a \"receipt\"\n", .Price = *Decimal::Parse("1200")}));
    Account.Developer = false;
    send(Handler->Send(CS_EquipLock{.Uid = 4'000'000'000, .State = true}));
    send(Handler->Send(CS_StageBattleRebirthItem{.Ad = true}));
    send(Handler->Send(CS_IntensiveMajorEnchant{.Weapon = eWeaponType::Bow}));
    send(Handler->Send(CS_EquipGradeUp{.UId = 1, .Materials = {2, 3}}));
    send(Handler->Send(CS_DeckSetMulti{.Decks = {{0, {1, 2, 3}}, {2, {4, 0, 0}}}}));
    send(Handler->Send(CS_DeckSetMulti{.Decks = {}}));
    send(Handler->Send(CS_AccountGet()));
    send(Handler->Send(CS_Login{.DUID = Phone->Id, .AccountType = 2}));
    // All were asked for in one frame; they leave one after the other, in that order.
    WaitFor(answers, 10);
    // The lists of decks bear no PID, since SC_DeckSetMulti has no WithPID, and neither does the
    // login. A true is written as true for the lock but as 1 for the rebirth item. Without a body
    // only the blank after the path is left.
    const std::vector<std::string> expected = {
        R"(/api/Character/ChangeTitle {"PID":42,"Group":3,"Title":7})",
        R"(/api2/IAPPurchase/Purchase {"PID":42,"Index":5,"Receipts":"a \"receipt\"\n","Price":1200.0})",
        R"(/api/Equip/EquipLock {"PID":42,"Uid":4000000000,"State":true})",
        R"(/api/Stage/BattleRebirthItem {"PID":42,"Ad":1})",
        R"(/api/IntensiveMajor/Enchant {"PID":42,"Weapon":3})",
        R"(/api/Equip/GradeUp {"PID":42,"UId":1,"Materials":[2,3]})",
        R"(/api/Deck/SetMulti [{"Key":0,"Value":[1,2,3]},{"Key":2,"Value":[4,0,0]}])",
        "/api/Deck/SetMulti []",
        "/api/Account/Get ",
        R"(/api/Account/Login {"DUID":")" + Phone->Id + R"(","AccountType":2})",
    };
    EXPECT_EQ(Arrived, expected);
}

TEST_F(Sending, TakesNoReplyThatWouldFillTheMemory) {
    for (const bool isPacked : {false, true})
        for (const bool isTooLong : {false, true}) {
            IsPacked = isPacked;
            // LargestReply blanks and the JSON before them are just over the limit. Blanks pack
            // down to very little, so in the packed case only the unpacked size can give the reply
            // away.
            Padding = isTooLong ? LargestReply : 1000;
            int known = 0;
            const auto reply =
                Count(Handler->Send(CS_CharacterChangeTitle{.Group = 3, .Title = 7}, eSend::Once), known);
            Finish(reply);
            EXPECT_EQ(known, !isTooLong) << isPacked;
        }
}

TEST_F(Sending, AsksForDamagedAnswersAgainUntilTwentySecondsHavePassed) {
    // At 8 seconds each, tries begin after 0, 8 and 16 seconds, and at 24 it is over: three. At 12
    // there are two. After 19.5 no other is begun, though half a second is left. Quick answers are
    // limited by their number, to four.
    const struct {
        double Seconds;  // that each takes
        size_t Tries;
    } cases[] = {{0.1, 4}, {8, 3}, {12, 2}, {19.5, 1}};
    for (const auto& it : cases) {
        Arrived.clear();
        GoesWrong = [&](httplib::Response& response) {
            response.set_content("<html>", "text/html");
            Phone->Now = Phone->Now + it.Seconds;
        };
        Finish(SendSquad());
        EXPECT_EQ(Arrived.size(), it.Tries) << it.Seconds;
    }

    // The last one isn't waited for any longer.
    GoesWrong = [this](httplib::Response& response) {
        response.set_content("<html>", "text/html");
        // The first request finds the clock at exactly 2000, is answered at once and moves it to
        // 2018.5. A second one hangs here with 1.5 of the 20 seconds left, so the whole must end
        // well within the 15 allowed below.
        if (Phone->Now > 2000)
            while (!IsOver) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Phone->Now = 2018.5;
    };
    Phone->Now = 2000;
    const auto start = std::chrono::steady_clock::now();
    Finish(SendSquad());
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(15));
}

// Each would keep all taps away for as long as the line is silent.
TEST_F(Sending, FetchesNoAccountForWhoHasJustWaitedInVain) {
    double waited = 0;
    GoesWrong = [&](httplib::Response& response) {
        response.status = 500;
        Phone->Now = Phone->Now + waited;
    };
    const auto asks = [this](auto... tasks) {
        (Finish(tasks), ...);
        return std::exchange(Arrived, {}).size();
    };
    EXPECT_EQ(asks(SendSquad()), 1u);
    EXPECT_EQ(asks(Handler->SettleDoubtAsync()), 1u) << "a broken line costs no time";
    waited = 20;
    // One request for both tasks: once 20 seconds were spent in vain, whoever asks next is turned
    // away without one. Another 30 seconds later that is over.
    EXPECT_EQ(asks(Handler->SettleDoubtAsync(), Handler->SettleDoubtAsync()), 1u) << "the lobby asks as well";
    EXPECT_EQ(asks(Handler->SettleDoubtAsync()), 0u);
    Phone->Now = Phone->Now + 30;
    EXPECT_EQ(asks(Handler->SettleDoubtAsync()), 1u);
    EXPECT_TRUE(Handler->IsAccountInDoubt());
}

TEST_F(Sending, TellsThePlayerWhatWentWrong) {
    Tables.Add<TextTable>();
    const auto told = [](const char* title, const char* text, const std::string& code) {
        return TextTable::Get(title) + ": " + WithSmallLine(TextTable::Get(text), "ERROR CODE " + code);
    };
    // 100023 is one above the last code of eErrorCode and gets the general box. -3000 is shown as
    // -1, and -2000 shows nothing.
    const struct {
        int32_t Error;
        std::vector<std::string> Boxes;
        bool Quits;
    } cases[] = {
        {2, {told("UI_Account_Certification_Fail", "UI_Error_SignIn", "2")}, true},
        {3, {told("UI_Account_Certification_Fail", "UI_Error_SignIn", "3")}, false},
        {10000, {TextTable::Get("UI_MultiDevice_Title") + ": " + TextTable::Get("UI_MultiDevice_Content")}, true},
        {100021,
         {TextTable::Get("UI_Login_Fail_Downstime_Title") + ": " +
          TextTable::Get("UI_Login_Fail_Downstime_Content")},
         true},
        {100023, {told("UI_Error_Title", "UI_Error_Content", "100023")}, false},
        {-1000, {"over all " + told("UI_NetworkError_Title", "UI_NetworkError_Content", "-1000")}, false},
        {-3000, {told("UI_Error_Title", "UI_Error_Content", "-1")}, false},
        {-2000, {}, false},
    };
    for (const auto& it : cases) {
        App program(*Phone);
        MainServerHandler handler({}, *Phone, program, Account, *this, Boxes);
        Boxes.Shown.clear();
        Life.Start(handler.ErrorHandling(it.Error));
        EXPECT_EQ(Boxes.Shown, it.Boxes) << it.Error;
        EXPECT_EQ(program.Quits(), it.Quits) << it.Error;
    }
}
