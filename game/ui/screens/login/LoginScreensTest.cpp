/*
 * Tests the login screen through its view, with clicks as a player would make them. The first test
 * swaps the authentication for Phone, whose CanRead and Present decide whether an earlier guest is
 * found, and checks that a new guest replaces an unreadable one only after a yes. The second
 * checks that one consent row unlocks another.
 */
#include "game/services/AuthService.h"
#include "game/testing/TestScreens.h"
#include "game/ui/screens/login/UILoginModel.h"

namespace {

// A device that somebody has played on, and that can't always read who it was.
struct Phone final : IAuthentication {
    // While false, Remembers can't tell whether there was a user, which is not the same as knowing
    // that there was none.
    bool CanRead = false;
    std::optional<AuthUser> Present;

    const AuthUser* User() const override { return Present ? &*Present : nullptr; }
    bool Remembers() override {
        // Once readable, the earlier guest appears as "known"; a user already present is left
        // alone.
        if (CanRead && !Present) Present = AuthUser{.Id = "known", .IsAnonymous = true};
        return CanRead;
    }
    Task<> SignInAnonymouslyAsync() override {
        // Overwrites whoever is present; the id "new" shows the test that a fresh guest was made.
        Present = AuthUser{.Id = "new", .IsAnonymous = true};
        co_return;
    }
    Task<std::string> GetTokenAsync() override { co_return "token"; }
    Task<> CreateUserAsync(std::string, std::string) override { co_return; }
    Task<> SignInAsync(std::string, std::string) override { co_return; }
    Task<> SignInAsync(AuthCredential) override { co_return; }
    Task<> LinkAsync(AuthCredential) override { co_return; }
    Task<> UnlinkAsync(std::string) override { co_return; }
    Task<> ReloadAsync() override { co_return; }
    Task<> SetDisplayNameAsync(std::string) override { co_return; }
    Task<> DeleteUserAsync() override { co_return; }
    void SignOut() override { Present.reset(); }
};

}  // namespace

TEST(LoginScreens, AGuestIsReplacedOnlyWhenThePlayerSaysSo) {
    // Declared before the game, and so destroyed after it, because the game's services refer to
    // it.
    Phone phone;
    TestGame game({.Replace = [&](Services& it) { it.StandIn<IAuthentication>(phone); }, .HasTables = false});
    // The service gets ready over several frames; a click before that would test something else.
    ASSERT_TRUE(game.WaitUntil([] { return Service<AuthService>().IsInitialize().Value(); }));
    const auto it = game.Ui().Open<UILoginModel>();
    UIView& view = game.Seen(*it);
    bool canReadByThen = false;
    // Taps the guest button, answers the question if an answer is given, and returns the id of
    // whoever is signed in then. A nullptr stands for a case where no question is expected.
    const auto tapGuest = [&](const char* answer) {
        // Puts the sign-in step back for each call, whatever step the call before has left.
        it->LoginStep = UILoginModel::eLoginStep::CreateAccount;
        view.OnClickEvent("SignInWithGuest");
        if (answer) {
            UIView& question = game.Seen(*game.Ui().Find("UIMessageBox"));
            game.ExpectReadable(question);
            game.Picture("login-unread");
            // Changes only while the question is open, so the tap itself still meets the old
            // state.
            phone.CanRead = canReadByThen;
            question.OnClickEvent(answer);
        }
        // Lets the waiting sign-in go on to its end before the result is read.
        game.Run(0.1);
        return phone.Present ? phone.Present->Id : "nobody";
    };
    // Each round declines, so nobody is signed in and the next language meets the same question,
    // whose text is checked for being readable.
    for (const auto language : {eSystemLanguage::Japanese, eSystemLanguage::Korean,
                                eSystemLanguage::ChineseTraditional, eSystemLanguage::English}) {
        game.Speak(language);
        EXPECT_EQ(tapGuest("Button2"), "nobody");
    }
    EXPECT_EQ(tapGuest("Button1"), "new");
    phone.SignOut();
    phone.CanRead = true;
    // With a readable device the earlier guest comes back without a question.
    EXPECT_EQ(tapGuest(nullptr), "known");
    phone.SignOut();
    phone.CanRead = false;
    // The device is unreadable at the tap but readable at the answer: even after a yes the old
    // guest must win over a new one.
    canReadByThen = true;
    EXPECT_EQ(tapGuest("Button1"), "known") << "the question stood open for a while";
    EXPECT_EQ(it->UserId.Value(), "known");
}

TEST(LoginScreens, RemindersAtNightWaitForThoseByDay) {
    TestGame game({.HasTables = false});
    const auto it = game.Ui().Open<UILoginModel>();
    const UIView& view = game.Seen(*it);
    const auto* night = view.Part("RowTerm4")->Get<Button>();
    EXPECT_TRUE(night->Off);
    // The first press ticks row 3 and frees row 4; the second takes the tick back and locks row 4
    // again.
    game.Press(view, "RowTerm3");
    EXPECT_FALSE(night->Off);
    game.Press(view, "RowTerm3");
    EXPECT_TRUE(night->Off);
}
