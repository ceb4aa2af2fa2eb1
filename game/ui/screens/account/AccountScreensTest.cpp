/*
 * Plays the account's screens against a scripted server and checks what they send, store and show.
 * Each test of the SignedIn fixture starts with the same signed-in account, opens a screen with
 * Seen, presses buttons of its view and reads the Showing, the settings and the request bodies.
 * Answer() deals with the message that is up and returns its text, so the order of these calls
 * follows the order of the messages. Server.Answer sets the reply for a path, and a path without
 * one stands for a lost answer. Replies therefore have to be set before the press that needs them.
 */
#include "engine/assets/Assets.h"
#include "engine/platform/App.h"
#include "engine/ui/Slider.h"
#include "game/core/LocalSettingsController.h"
#include "game/core/OptionController.h"
#include "game/core/SoundController.h"
#include "game/data/ActorTables.h"
#include "game/net/PacketTypes.h"
#include "game/net/ServerRecords.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerShop.h"
#include "game/services/AuthService.h"
#include "game/services/PushMessageService.h"
#include "game/services/local/LocalServices.h"
#include "game/testing/TestScreens.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/screens/account/news/Notices.h"
#include "game/ui/screens/account/news/UIMailModel.h"
#include "game/ui/screens/account/news/UINoticeModel.h"
#include "game/ui/screens/account/options/LanguageChange.h"
#include "game/ui/screens/account/options/UIOptionView.h"
#include "game/ui/screens/account/profile/UIChangeLobbyModel.h"
#include "game/ui/screens/account/profile/UIChangeNickNameView.h"
#include "game/ui/screens/account/profile/UIChangeProfileModel.h"
#include "game/ui/screens/account/rankings/UIRankingModel.h"
#include "game/ui/screens/login/UILoginModel.h"

namespace {

// The tests count on these values: the name Mina, one hero, two portrait items of which 902 is
// worn, and a best score of 500 in stage 5. PID 0 makes the first request carry 1. ServerTime sets
// the day that the notice test expects to find stored.
constexpr auto SignedInAccount = R"({"PID":0,"NickName":"Mina","ServerTime":1781060400000,"Portrait":902,
    "CharacterInfos":{"10001":{"DataIndex":10001}},"ItemInfos":{"902":{"Count":1},"907":{"Count":1}},
    "StageInfos":{"5":{"BestScore":500,"ClearCount":1}}})";

struct SignedIn : ScreenTest {
    SignedIn() {
        AuthService& auth = Service<AuthService>();
        // Each step needs the one before: the service must be initialized before it signs in, and
        // GetUserInfo() is null until that is done. Only then can the id be read and the account
        // be loaded.
        Game->WaitUntil([&auth] { return auth.IsInitialize().Value(); });
        Game->Life.Start(auth.SignInAnonymouslyAsync());
        Game->WaitUntil([&auth] { return auth.GetUserInfo() != nullptr; });
        Me = auth.GetUserInfo()->Id;
        Game->Reply(ePacketType::Login, SignedInAccount);
    }
    // "1 Ann 900, 2 Mina 500"
    static std::string Places(Rows<RankingRow>& rows) {
        // The boards are compared as one line of text, so rank, name, score and order are all
        // checked at once.
        std::string text;
        for (const RankingRow& row : rows)
            text += Format("{0}{1} {2} {3}", text.empty() ? "" : ", ", row.Rank, row.NickName, row.Score);
        return text;
    }

    LocalSettingsController& Settings = Service<LocalSettingsController>();
    std::string Me;
};

}  // namespace

TEST(NickName, IsCountedInSignsOfAnyScript) {
    using enum eNickNameFault;
    // The accepted name of twelve signs in three scripts takes 36 bytes in UTF-8, so bytes are not
    // what is counted; thirteen Latin letters are too many. Markup counts as ordinary signs, and a
    // name of blanks, even the wide one, is empty. The last case ends in the middle of a
    // three-byte sign.
    const std::pair<const char*, eNickNameFault> cases[] = {{"a", None},
                                                            {"가나다라마바アイウ學園生", None},
                                                            {"<i>Vavi</i>", None},
                                                            {"", Empty},
                                                            {" \u3000", Empty},
                                                            {"abcdefghijklm", TooLong},
                                                            {"two\nlines", OtherScript},
                                                            {"Zoë ★", None},
                                                            {"Жанна", OtherScript},
                                                            {"Mina😀", OtherScript},
                                                            {"cut\xEB\xB0", OtherScript}};
    for (const auto& [name, fault] : cases) EXPECT_EQ(FaultOfNickName(name), fault) << name;
}

TEST_F(SignedIn, TheNameThatWasSentIsKeptEvenAfterAClose) {
    const auto it = Seen<UIChangeNickNameModel>();
    // Nothing is written yet, so this press finds a fault and sends no request, which the count of
    // one at the end confirms.
    Game->Press(*it->View, "ButtonConfirm");
    EXPECT_EQ(it->Fault.Value(), eNickNameFault::Empty);

    // The answer is held back so that the later typing and the close fall between the request and
    // its answer. The name that is kept must be the one in the request, not the one in the field.
    Game->Server.Holds = true;
    it->Written = "Sent";
    Game->Press(*it->View, "ButtonConfirm");
    it->Written = "Typed later";
    it->Close();
    Game->Server.Answer("Account/ChangeNickName", "ChangeNickName", "{}");
    Game->Server.Holds = false;
    ASSERT_TRUE(Game->WaitUntil([this] { return Game->Player().Progress->GetNickName() != "Mina"; }));
    EXPECT_EQ(Game->Player().Progress->GetNickName(), "Sent");
    EXPECT_EQ(Game->Server.Bodies("Account/ChangeNickName").size(), 1u);
    EXPECT_TRUE(Game->Ui().AllEvents().empty());
}

TEST_F(SignedIn, ASignThatIsStillBeingComposedBelongsToTheName) {
    const auto it = Seen<UIChangeNickNameModel>();
    Game->Server.Answer("Account/ChangeNickName", "ChangeNickName", "{}");
    // The press alone would not show the case: the text has to come through the real field, where
    // one sign is typed and the next is still being composed when the input ends.
    TextInput& field = *static_cast<UIChangeNickNameView&>(*it->View).InputField;
    field.Begin();
    Service<App>().Input.Feed(TextEvent{eTextEdit::Typed, "바"});
    Service<App>().Input.Feed(TextEvent{eTextEdit::Composing, "비"});
    Game->Run();
    field.End();  // as by the finger that comes down on the button
    Game->Press(*it->View, "ButtonConfirm");
    Answer();
    EXPECT_EQ(Game->Player().Progress->GetNickName(), "바비");
}

TEST_F(SignedIn, OwnedPortraitsComeFirstAndTheDefaultOneIsSentAsNone) {
    auto it = Seen<UIChangeProfileModel>();
    auto& rows = it->CellInfos;
    // The worn portrait stands selected in row 1, after the default in row 0. Row 2 is the other
    // owned one, and from row 3 on they are not owned.
    EXPECT_TRUE(rows[1].IsSelect && rows[2].IsEnable && rows[2].PortraitIndex == 2 && !rows[3].IsEnable);
    // The tap on a portrait that is not owned leaves the selection alone, so confirming closes
    // without a request and without a stored time.
    rows.Tap(rows[3]);
    Game->Press(*it->View, "ButtonConfirm");
    EXPECT_TRUE(it->Closed() && Game->Server.Asked().empty()) << "it is still the present one";
    EXPECT_FALSE(Settings.HasKey(eLocalSettingType::Client_OnTimeChangeProfile));

    it = Seen<UIChangeProfileModel>();
    Game->Server.Answer("Account/ChangePortrait", "ChangePortrait", "{}");
    // Row 0 is the default portrait. It goes to the server as item 0, and as this is a real
    // change, the time is stored as well.
    it->CellInfos.Tap(it->CellInfos[0]);
    Game->Press(*it->View, "ButtonConfirm");
    ASSERT_TRUE(Game->WaitUntil([&it] { return it->Closed(); }));
    EXPECT_EQ(Game->Server.Bodies("Account/ChangePortrait"), std::vector<std::string>{R"({"ItemIndex":0})"});
    EXPECT_TRUE(Settings.HasKey(eLocalSettingType::Client_OnTimeChangeProfile));
}

TEST_F(SignedIn, OnlyAnOwnedHeroComesToTheLobbyAlsoWhileThereIsNone) {
    const auto it = Seen<UIChangeLobbyModel>();
    auto& heroes = it->CellInfos;
    // The account has one hero, so the second row has no Info and a tap on it must not move the
    // selection.
    ASSERT_TRUE(heroes[0].IsLobby && !heroes[1].Info);
    heroes.Tap(heroes[1]);
    EXPECT_EQ(heroes.Selected(), &heroes[0]);
    // Under this tab the button does nothing and the screen stays open. Back under the first tab
    // it takes the selected hero and stores its group.
    it->TabCellInfos.Tap(it->TabCellInfos[1]);
    Game->Press(*it->View, "ButtonConfirm");
    EXPECT_FALSE(it->Closed());
    it->TabCellInfos.Tap(it->TabCellInfos[0]);
    Game->Press(*it->View, "ButtonConfirm");
    EXPECT_TRUE(it->Closed());
    EXPECT_EQ(Settings.GetValue(eLocalSettingType::LobbyActorGroup, 0), 10001);
}

TEST_F(SignedIn, OptionsAreSavedHoweverTheyClose) {
    // 45 is neither of the two choices, so no toggle is on. Closing replaces it with 60.
    Settings.Save(eLocalSettingType::FrameRate, 45);
    const auto it = Seen<UIOptionModel>();
    auto& view = static_cast<UIOptionView&>(*it->View);
    EXPECT_FALSE(view.PlayOptions->Frame30->On || view.PlayOptions->Frame60->On);

    view.PushNight->WhenTapped({});
    EXPECT_FALSE(view.PushNight->On) << "not without the general one";
    // Push goes on, then night goes on, then Push goes off and takes night with it. The last tap
    // brings back Push alone.
    for (const auto& toggle : {view.Push, view.PushNight, view.Push, view.Push}) toggle->WhenTapped({});
    EXPECT_TRUE(view.Push->On && !view.PushNight->On);

    // Both values lie on a half, 12.5 and 37.5 percent, and are shown as 12 and 38: a half goes to
    // the even neighbour. The volume is heard at once, while the settings wait for the close.
    view.PlayOptions->SliderBGM->WhenMoved.Execute(0.125f);
    view.PlayOptions->SliderEffectAlpha->WhenMoved.Execute(0.375f);
    EXPECT_EQ(view.PlayOptions->TextBGM->Shown() + " " + view.PlayOptions->TextEffectAlpha->Shown(), "12 38");
    EXPECT_EQ(Service<SoundController>().BgmVolumn(), 0.125f);
    // Going to Japanese and back leaves the language where it began, so the close has nothing to
    // ask or load.
    view.SlotCellJP->WhenTapped({});
    view.SlotCellEN->WhenTapped({});
    // Until the screen closes, nothing of this is stored.
    EXPECT_FALSE(Settings.HasKey(eLocalSettingType::AcceptPush));

    Game->Ui().CloseAll();
    EXPECT_TRUE(Settings.GetValue(eLocalSettingType::AcceptPush, false));
    EXPECT_FALSE(Settings.HasKey(eLocalSettingType::AcceptPushNight));
    EXPECT_EQ(Settings.GetValue(eLocalSettingType::FrameRate, 0), 60);
    EXPECT_EQ(Settings.GetValue(eLocalSettingType::SetHeroBattleEffectAlpha, 1.f), 0.375f);
    EXPECT_TRUE(Game->Ui().AllEvents().empty()) << "the language is the same";
}

TEST_F(SignedIn, WithoutItsFontsALanguageIsNotTakenAndTheCoverLifts) {
    const auto& cover = Service<UITransitionModel>();
    // Clearing the cached fonts first is what makes the change fail. The language, its setting and
    // the cover must then all end as they were before.
    Service<Assets>().ClearCache("Font");
    Service<LanguageChange>().Begin(eSystemLanguage::Japanese);
    Answer();
    EXPECT_TRUE(cover.IsCovered());
    ASSERT_TRUE(Game->WaitUntil([&cover] { return !cover.IsCovered(); }));
    EXPECT_EQ(CurrentLanguage.Value(), eSystemLanguage::English);
    EXPECT_FALSE(Settings.HasKey(eLocalSettingType::Language));
    EXPECT_TRUE(Game->Ui().IsOpen("UIMessageBox")) << "it says so";
}

// Else the player would go on with an account for which every request fails.
TEST_F(SignedIn, AnAccountIsAlsoDeletedWhenTheAnswerWasLost) {
    // The account can still be fetched, so it was not deleted, whatever became of the lost answer.
    // The app must go on running.
    Game->Server.Answer("Account/Get", "AccountGet", SignedInAccount);
    const auto it = Seen<UIOptionModel>();
    const auto erase = [&] {  // its request has no answer
        Game->Press(*it->View, "ButtonAccountDelete");
        Answer();
        return Answer();
    };
    EXPECT_NE(erase(), TextTable::Get("UI_Setting_Account_Delete_Complete_Content"));
    EXPECT_FALSE(Service<App>().Quits());
    // Now the second question gets no answer either, and the screen may not claim that the account
    // is gone.
    Game->Server.Answer("Account/Get", "", "");
    EXPECT_NE(erase(), TextTable::Get("UI_Setting_Account_Delete_Complete_Content"));
    // The message about the network is still up. Answering it asks again, and this time the
    // refusal to hand out the account proves the deletion. Only then is it reported, and the app
    // quits.
    Game->Server.Answer("Account/Get", "Error", R"({"result":3})");
    EXPECT_TRUE(Answer().starts_with(TextTable::Get("UI_NetworkError_Content"))) << "nobody knows yet";
    EXPECT_EQ(Answer(), TextTable::Get("UI_Setting_Account_Delete_Complete_Content"));
    EXPECT_TRUE(Game->WaitUntil([] { return Service<App>().Quits(); }));
}

// The server has carried out a change that the game doesn't know of.
TEST_F(SignedIn, ADeletionThatWasRefusedCountsTheNextTime) {
    // After the refusal the account is fetched again, and with it comes the server's own PID.
    Game->Server.Answer("Account/Delete", "Error", R"({"result":9})");
    Game->Server.Answer("Account/Get", "AccountGet", R"({"PID":7,"ServerTime":1781060400000})");
    const auto it = Seen<UIOptionModel>();
    for (int times = 0; times < 2; times++) {
        Game->Press(*it->View, "ButtonAccountDelete");
        Answer();
        EXPECT_EQ(Answer(), TextTable::Get("UI_Setting_Account_Delete_Fail"));
    }
    // A request carries the last known PID plus one: first 0 + 1, then, since the fetched account
    // says 7, 7 + 1. Without taking over the 7, the second request would carry an outdated number.
    const std::vector<std::string> sent{R"({"PID":1})", R"({"PID":8})"};
    EXPECT_EQ(Game->Server.Bodies("Account/Delete"), sent);
}

TEST_F(SignedIn, WhoDeletesTheAccountOrLogsOutLeavesNothingOnTheDevice) {
    const auto& reminders = static_cast<LocalReminders&>(Service<IReminders>());
    // Leaves traces of each sort: a setting with an index, a plain one and the reminders. The
    // check of the list makes sure that there is something to remove.
    const auto playHere = [this, &reminders] {
        Settings.Save({eLocalSettingType::Talk, 1203}, true);
        Settings.Save(eLocalSettingType::AcceptPush, true);
        Service<PushMessageService>().BuildAllLocalNotifications();
        EXPECT_NE(reminders.List(), "");
    };
    const auto expectNothingLeft = [this, &reminders] {
        // The loop goes through the plain keys only, so the indexed one has to be asked for by
        // itself.
        for (const auto& [name, type] : EnumOf<eLocalSettingType>().Entries())
            EXPECT_FALSE(Settings.HasKey(eLocalSettingType(type))) << name;
        EXPECT_FALSE(Settings.HasKey({eLocalSettingType::Talk, 1203}));
        EXPECT_EQ(reminders.List(), "");
    };

    playHere();
    // Moves the frame rate, the volume and the language off their defaults. After the logout the
    // running services must be back at them too, not just the stored values.
    Service<OptionController>().SetFrameRate(30);
    Service<SoundController>().SetupBgmVolumn(0);
    Game->Speak(eSystemLanguage::Korean);
    const auto login = Seen<UILoginModel>();
    Game->Life.Start(Service<UILoginModel>().On(*login, UILoginModel::eEventType::Logout));
    Answer();
    expectNothingLeft();
    EXPECT_EQ(Service<App>().FrameRate, 60);
    EXPECT_EQ(Service<SoundController>().BgmVolumn(), 0.5f);
    EXPECT_EQ(CurrentLanguage.Value(), eSystemLanguage::English);
    EXPECT_EQ(login->Progress.Step.Value(), TextTable::Get("TOUCHTOCONTINUE"));
    login->Close();

    playHere();
    Game->Server.Answer("Account/Delete", "AccountDelete", "{}");
    const auto options = Seen<UIOptionModel>();
    // Closing the options normally saves them. With a language picked but not yet taken, this
    // shows that the close after a deletion writes nothing back.
    options->SelectLanguage = eSystemLanguage::Japanese;
    Game->Press(*options->View, "ButtonAccountDelete");
    Answer();
    ASSERT_TRUE(Game->WaitUntil([&options] { return options->Closed(); }));
    expectNothingLeft();
    // Even with every screen closed the app waits for the message to be answered, and quits only
    // then.
    Ui.CloseAll();
    Game->Run();
    EXPECT_FALSE(Service<App>().Quits()) << "the player has not read it yet";
    EXPECT_EQ(Answer(), TextTable::Get("UI_Setting_Account_Delete_Complete_Content"));
    EXPECT_TRUE(Service<App>().Quits());
    expectNothingLeft();
}

TEST_F(SignedIn, ANoticeIsNewUntilItsSlotWasOpenedSinceItBegan) {
    // The stored value is the day on which a notice was last opened. The two days are neighbours:
    // the later one is enough for the first notice, the earlier one lies before the second began,
    // so that one is new.
    Settings.Save({eLocalSettingType::Notice, 1}, std::string("20250101"));
    Settings.Save({eLocalSettingType::Notice, 2}, std::string("20241231"));
    const auto it = Seen<UINoticeModel>();
    EXPECT_TRUE(!it->CellInfos[0].IsRedDot && it->CellInfos[1].IsRedDot && Service<Notices>().IsRedDot());
    it->CellInfos.Tap(it->CellInfos[1]);
    EXPECT_FALSE(it->CellInfos[1].IsRedDot || Service<Notices>().IsRedDot());
    // Opening it stores the server's present day, and as it was the only new one, the common red
    // dot goes out too.
    EXPECT_EQ(Settings.GetValue({eLocalSettingType::Notice, 2}, std::string()), "20260610");
}

TEST_F(SignedIn, ExpiredMailIsNeitherListedNorClaimed) {
    const double now = double(Game->Player().GetCurrentServerUTCTimeMilliseconds());
    // The first mail ended a millisecond ago and the second runs for another day, so one row is
    // left.
    Game->Player().Shop->SetupMailInfo({{1, {1, now - 1, {}, "Gone"}}, {2, {2, now + OneDay, {}, "No gift"}}});
    const auto it = Seen<UIMailModel>();
    ASSERT_EQ(it->CellInfos.size(), 1u);
    EXPECT_FALSE(it->View->Cell("ScrollView", 0)->Find("ItemSlotCell")->ActiveSelf());

    // An error inside an otherwise regular answer must leave the mail where it is.
    Game->Server.Answer("Mail/Opens", "MailOpens", R"({"Error":604})");
    Game->Press(*it->View, "ButtonGetAll");
    Answer();
    EXPECT_EQ(it->CellInfos.size(), 1u);

    Game->Server.Answer("Mail/Opens", "MailOpens", R"({"PID":1,"DeleteMailIndexs":[2]})");
    Game->Press(*it->View, "ButtonGetAll");
    ASSERT_TRUE(Game->WaitUntil([&it] { return it->CellInfos.empty(); }));
    // The box is empty now, so this press sends nothing. The short run gives a stray request time
    // to show up. The two bodies below are the earlier presses, and both name only mail 2.
    Game->Press(*it->View, "ButtonGetAll");
    Game->Run(0.1);
    EXPECT_EQ(Game->Server.Bodies("Mail/Opens"), std::vector<std::string>(2, R"({"PID":1,"MailIndexs":[2]})"));
    EXPECT_EQ(Game->Ui().AllEvents().size(), 1u) << "no rewards to show";
}

TEST_F(SignedIn, ALetterThatEndsWhileItIsReadSaysSo) {
    const double now = double(Game->Player().GetCurrentServerUTCTimeMilliseconds());
    // The mail ends in two seconds and the run below lasts three, so it expires while the letter
    // is open.
    Game->Player().Shop->SetupMailInfo({{1, {1, now + 2000, {}, "Soon over"}}});
    const auto box = Seen<UIMailModel>();
    box->CellInfos.Tap(box->CellInfos[0]);
    // The shared pointer keeps the letter alive after its close, so that Closed() can still be
    // asked.
    const auto letter = Game->Ui().Find<UIMailInnerModel>()->shared_from_this();
    Game->Seen(*letter);
    Game->Run(3);
    EXPECT_TRUE(box->CellInfos.empty());
    Game->Press(*letter->View, "ButtonGet");
    EXPECT_EQ(Answer(), TextTable::Get("UI_Mail_End_Guide"));
    EXPECT_TRUE(letter->Closed());
    // The end is noticed on the device, before any request goes out.
    EXPECT_TRUE(Game->Server.Bodies("Mail/Open").empty());
}

TEST_F(SignedIn, ALessonsRankingHasThePlayersPresentScore) {
    const LeaderboardServerInfo ann{"a", "Ann", 500}, nameless{"bcdefg", "", 400};
    const struct {
        int32_t Stage;
        std::vector<LeaderboardServerInfo> Board;
        const char *All, *Mine;
    } cases[] = {
        {5, {ann, nameless}, "1 Ann 500, 2 Mina 500, 3 USER_bcde 400", "2 Mina 500"},
        {5, {{Me, "Old", 500}, ann}, "1 Mina 500, 2 Ann 500", "1 Mina 500"},
        {5, {nameless, {Me, "Old", 10}}, "1 Mina 500, 2 USER_bcde 400", "1 Mina 500"},
        {6, {ann}, "1 Ann 500", "0 Mina 0"},
    };
    for (const auto& each : cases) {
        Game->Player().Progress->SetupLeaderboard(each.Stage, each.Board);
        const auto it = Seen<UIRankingModel>(each.Stage);
        EXPECT_EQ(Places(it->CellInfos), each.All);
        EXPECT_EQ(Places(it->MyCellInfo), each.Mine);
        it->Close();
    }
    EXPECT_TRUE(Settings.HasKey(eLocalSettingType::Client_OnTimeOpenStageRankingView));

    // No board was set up for this stage and the server has no answer, so the screen closes after
    // its message.
    const auto none = Game->Ui().Open<UIRankingModel>(7);
    Answer();
    EXPECT_TRUE(none->Closed());
}

TEST_F(SignedIn, TheOlympiadsLastSeasonIsFetchedOnceAndKeepsTheServersScores) {
    const auto from = Seen<UINoticeModel>();
    const auto ask = [&] { from->Life.Start(Service<UIRanking2Model>().FetchAndOpenAsync(*from)); };
    constexpr auto path = "Leaderboard/GetLeaderBoardOlympiad";
    // The player's row comes without a name, which is filled in from the account. Its score of 90
    // stays as sent.
    Game->Server.Answer(path, "GetLeaderBoardOlympiad",
                        R"({"Index":1,"Infos":[{"UserId":")" + Me + R"(","Score":90,
        "DeckCharacterInfos":{"0":{"DataIndex":7},"1":{"DataIndex":10001,"Skin":10002},"2":{"DataIndex":10001}}},
        {"UserId":"a","NickName":"Ann","Score":80}]})");
    ask();
    // The second call comes while the first is still fetching and must not send another request.
    ask();
    EXPECT_TRUE(from->BlockReasons.Any());
    ASSERT_TRUE(Game->WaitUntil([this] { return Game->Ui().IsOpen("UIRanking2"); }));
    auto& it = *Game->Ui().Find<UIRanking2Model>();
    Game->Seen(it);
    // The first place is kept apart in FirstCellInfo, so the list begins with the second.
    EXPECT_EQ(Places(it.CellInfos), "2 Ann 80");
    EXPECT_EQ(Places(it.MyCellInfo), "1 Mina 90");
    const auto squad = it.FirstCellInfo->DeckCharacterInfos;
    // Hero 7 is unknown and drops out, which leaves two of three. Where a skin is given, its index
    // stands in for the hero's: 10002 instead of 10001.
    ASSERT_EQ(squad.size(), 2u);
    EXPECT_TRUE(squad[0]->Index == 10002 && squad[1]->Index == 10001);

    it.Close();
    // The board has been kept since the first fetch, so the screen opens at once, without waiting,
    // and the number of requests stays at one.
    ask();
    EXPECT_TRUE(Game->Ui().IsOpen("UIRanking2"));
    EXPECT_EQ(Game->Server.Bodies(path), std::vector<std::string>{R"({"Index":1})"});
}
