/*
 * Opens the sample screens of each family and checks them in three ways. The first test opens them
 * in several languages and shapes, and looks for unreadable texts, buttons that nobody answers and
 * anything logged above the plain kind. The other two write down what a screen shows as text and
 * compare two such texts: one before and after the account is told again, one between a screen
 * that was open while the account grew and the same screen opened afresh. Visit holds the game and
 * the steps that both of these share.
 */
#include <regex>

#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UIText.h"
#include "game/app/Families.h"
#include "game/app/gallery/SampleAccount.h"
#include "game/battle/modes/lobby/LobbyBattleController.h"
#include "game/core/CRandom.h"
#include "game/data/ProgressTables.h"
#include "game/net/requests/AccountRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerMissions.h"
#include "game/player/PlayerProgress.h"
#include "game/testing/TestGame.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/framework/popups/SamplePopups.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Widgets.h"

namespace {

// The language and window size of one case. The printed form, such as Korean720x1600, becomes part
// of the test's name, so it has to stay free of signs that a test name can't hold.
struct Sight {
    eSystemLanguage Language;
    int Width, Height;
    friend void PrintTo(const Sight& it, std::ostream* out) {
        *out << EnumName(it.Language) << it.Width << "x" << it.Height;
    }
};

// Those of one family, or the popups that all share. `--gtest_filter=*Gacha*` opens only the gacha's.
struct Shelf {
    std::string Name;
    // Takes the controller of the game in which the samples are to open, so a list of samples
    // belongs to one game and can't be carried over to the next.
    std::vector<ScreenSample> (*Samples)(UIController&);
    friend void PrintTo(const Shelf& it, std::ostream* out) { *out << it.Name; }
};
std::vector<Shelf> Shelves() {
    std::vector<Shelf> shelves{{"Popups", SamplePopups}};
    // A family without samples is left out here, as the tests call the function of each shelf
    // without asking whether there is one.
    for (const NamedFamily& family : AllFamilies())
        if (family.Samples) shelves.push_back({family.Name, family.Samples});
    return shelves;
}

using Samples = testing::TestWithParam<std::tuple<Shelf, Sight>>;
std::string NameOfCase(const testing::TestParamInfo<Samples::ParamType>& info) {
    return std::get<Shelf>(info.param).Name + testing::PrintToString(std::get<Sight>(info.param));
}

// The nearest component above that hears events is the one that has to know them.
const Component* HearerOf(const SceneObject& button) {
    const Component* hearer = nullptr;
    // Begins at the button's own object and goes up parent by parent. Within one object the first
    // component that has the operation wins. The result is null when nothing up to the root hears
    // the event.
    for (const SceneObject* at = &button; at && !hearer; at = at->Parent())
        at->EachComponent([&hearer](const Component& it) {
            if (!hearer && it.FindOperation("OnClickEvent")) hearer = &it;
        });
    return hearer;
}

void ExpectEventsKnown(const UIView& view) {
    for (const Button* button : view.Object().GetAllBelow<Button>())
        for (const Binding& click : button->OnClick) {
            // Left out are clicks that call something else, those with a target of their own, and
            // those that a nearer component hears before the view does. What remains ends at this
            // view, which must know the event by its name.
            if (click.Call != "OnClickEvent" || click.Target || HearerOf(button->Object()) != &view) continue;
            EXPECT_TRUE(view.Knows(click.With)) << button->Object().Path() << ": nobody knows " << click.With;
        }
}

using Openings = std::vector<std::shared_ptr<CallUIEvent>>;

// With what it brings along. Some are busy for as long as they are open.
Openings OpenAll(const ScreenSample& sample, TestGame& game) {
    sample.Open();
    const auto isThere = [](const auto& it) {
        return it->View && it->IsCompleteLoading && !it->BlockReasons.Any();
    };
    // The outcome is not looked at, since a screen that stays busy would use up the five seconds
    // and still be in order. If nothing has opened, the wait ends at once and the list comes back
    // empty, which the first test asks about.
    game.WaitUntil([&] { return std::ranges::all_of(game.Ui().AllEvents(), isThere); }, 5);
    return game.Ui().AllEvents();
}

}  // namespace

TEST_P(Samples, OpenAreReadableAndHaveNoDeadButton) {
    const auto [language, width, height] = std::get<Sight>(GetParam());
    TestGame game({width, height});
    game.Speak(language);
    LogInSampleAccount();
    Service<Assets>().KeepFor(game.Life);  // the next sample needs most of it again
    // Listens for as long as the test runs, so a warning or an error fails the case even if it
    // comes while a screen is closing. The sample's name is in the trace.
    const Guard hears = AddLogSink([](const std::string& message, const std::string&, LogKind kind) {
        EXPECT_EQ(kind, LogKind::Log) << message;
    });

    for (const ScreenSample& sample : std::get<Shelf>(GetParam()).Samples(game.Ui())) {
        SCOPED_TRACE(Format("{0}: {1}", sample.Group, sample.Name));
        const Openings opened = OpenAll(sample, game);
        ASSERT_FALSE(opened.empty());
        // The last one opened is taken for the sample's own screen, and those before it for what
        // it brought along. Taking one less than the size needs the list not to be empty, which
        // has just been asserted.
        for (const auto& below : opened | std::views::take(opened.size() - 1)) game.Seen(*below);
        // OpenAll may have given up waiting. Being busy is allowed here, but the screen must at
        // least have finished loading before its texts and buttons are judged.
        ASSERT_TRUE(game.WaitUntil([&opened] { return bool(opened.back()->IsCompleteLoading); }));
        const UIView& view = game.Seen(*opened.back());
        game.ExpectReadable(view);
        ExpectEventsKnown(view);
        game.Picture(Format("{0}-{1}-{2}", sample.Group, sample.Name, EnumName(language)));
        game.Ui().CloseAll();
    }
}
// The check goes on to larger shapes by itself, but there code fits nothing anew.
INSTANTIATE_TEST_SUITE_P(InEachLanguage, Samples,
                         testing::Combine(testing::ValuesIn(Shelves()),
                                          testing::Values(Sight{eSystemLanguage::English, 720, 1280},
                                                          Sight{eSystemLanguage::Korean, 720, 1280},
                                                          Sight{eSystemLanguage::Korean, 720, 1600},
                                                          Sight{eSystemLanguage::Japanese, 720, 1280},
                                                          Sight{eSystemLanguage::Japanese, 960, 1280},
                                                          Sight{eSystemLanguage::ChineseTraditional, 720, 1280})),
                         NameOfCase);

// --- They follow the account ---

namespace {

// As replies tell it: all has grown, and much of it is spent.
void Grow(PlayerDataManager& player) {
    // Starts from a new copy of the sample account and not from the player's present state, so the
    // result is the same whatever a sample did before.
    SC_Login account;
    FillSampleAccount(account);
    // A count of 100 becomes 35 and a count of 1 becomes 2. Nothing falls to zero, so no item runs
    // out.
    for (auto& [index, item] : account.ItemInfos) item.Count = item.Count / 3 + 2;
    for (auto& [group, hero] : account.CharacterInfos) {
        hero.Exp = 5000;
        hero.Count = 2;
        hero.BattleCount = 30;
    }
    for (auto& [index, card] : account.CardInfos) {
        card.Level = 3;
        card.Count = 1;
    }
    for (auto& [index, gem] : account.GemInfos) gem.Level = 2;
    for (auto& [index, weapon] : account.EquipInfos) weapon.Level = 4;
    for (auto& [index, stage] : account.StageInfos) {
        stage.BestScore = 700;
        stage.Fixed = 1;
    }
    account.BattlePassInfos.Exp += 300;
    account.BattlePassInfos.IsOpen1 = true;

    // Held until the function returns, so all the setups below and the mission values belong to
    // one change.
    const Guard change = player.Changing();
    player.Items->SetupItemInfo(account.ItemInfos);
    player.Heroes->SetupCharacterInfos(account.CharacterInfos);
    player.Items->SetupCardInfo(account.CardInfos);
    player.Items->SetupGemInfo(account.GemInfos);
    player.Items->SetupEquipInfo(account.EquipInfos);
    player.Progress->SetupStageInfo(account.StageInfos);
    player.Progress->SetupClassInfo({{1, {.Level = 5}}, {2, {.Level = 2}}});
    player.Missions->SetupBattlePass(account.BattlePassInfos);
    for (const auto mission : {eAchievementMissionType::UsedStamina, eAchievementMissionType::GachaCount,
                               eAchievementMissionType::AchievementDailyPoint})
        player.Missions->AddAchievementValueByClientSide(mission, 60);
}

// All that a screen says and lets the player do, with each list from its first row on. Clocks go on.
std::string WhatIsShown(const UIView& view) {
    std::string shown;
    // Only what is active in the tree counts, so a hidden part may differ without being noticed. A
    // button that is off is told apart from one that can be tapped.
    for (UIText* text : view.Object().GetAllBelow<UIText>())
        if (text->Object().ActiveInTree()) shown += text->Object().Name() + ": " + text->Shown() + "\n";
    for (const Button* button : view.Object().GetAllBelow<Button>())
        if (button->Object().ActiveInTree()) shown += button->Object().Name() + (button->Off ? " is off\n" : "\n");
    // Both 12:05 and 1:12:05 become #:##, so a countdown that went on between two looks is no
    // difference.
    return std::regex_replace(shown, std::regex("[0-9]+:[0-9]{2}(:[0-9]{2})?"), "#:##");
}

// Boxes, tooltips and results tell of the moment at which they opened; battles and talks have their own course.
// The profile is dressed up by its sample.
bool TellsOfOneMoment(const ScreenSample& sample, const CallUIEvent& it) {
    constexpr ScreenId screens[] = {"UIReqItemMessage", "UITooltip", "UICharacterResult", "UICharacterDetailInfo",
                                    "UICommonReward",   "UILobby",   "UIProfile",         "UITalk2",
                                    "UITalk",           "UITalkHalf"};
    return std::ranges::count(screens, it.Info().Id) || sample.Group == "Battle";
}

// One running game and what a player does in it: open a sample, choose something, leave again.
// Open keeps the account as it is, while OpenFirst logs in the sample account before it. Whoever
// wants to see a changed account must therefore use Open.
struct Visit {
    // It may give the account something of its own.
    Openings Open(const ScreenSample& sample) {
        // The same seed for each opening, or a screen that draws something by chance would differ
        // from its own second opening.
        CRandom.Seed(1);
        OpenAll(sample, Game);
        ComeToRest();
        // Asked again after the rest and not taken from OpenAll, as screens may have come or gone
        // in the meantime.
        return Game.Ui().AllEvents();
    }
    void ComeToRest() { Game.Run(1.5); }
    // For the account as the samples know it.
    Openings OpenFirst(const ScreenSample& sample) {
        LogInSampleAccount();
        return Open(sample);
    }
    std::string WhatIsShownBy(const Openings& openings) {
        // Back to the first row, as a list shows only some of its rows and two screens are
        // comparable only from the same place. The lists then get a second to fill their cells. A
        // screen may close during it, so this is asked again below.
        for (const auto& it : openings)
            if (!it->Closed())
                for (RecycledList* list : it->View->Object().GetAllBelow<RecycledList>()) list->SetPosition(0);
        Game.Run(1);
        std::string shown;
        for (const auto& it : openings)
            if (!it->Closed()) shown += it->Info().Id.Name() + "\n" + WhatIsShown(*it->View);
        return shown;
    }
    // False when boxes stay, as they do when a tap has asked the server for something.
    bool Leave() {
        Game.Ui().CloseAll();
        Game.Run(10, 0.1);
        return Game.Ui().AllEvents().empty();
    }
    static void Scroll(const SceneObject& view, float rows, Vec2 share) {
        for (RecycledList* list : view.GetAllBelow<RecycledList>()) list->SetPosition(rows);
        for (ScrollView* scroll : view.GetAllBelow<ScrollView>()) scroll->SetPosition(share);
    }
    // Moves each slider, taps on the last cell of each row, and scrolls each list before and after it.
    void Choose(const CallUIEvent& it) {
        const SceneObject& view = it.View->Object();
        // Away from the start on purpose: a list that jumps to its first row before or during the
        // taps then does so from another place than where it would have been anyway.
        Scroll(view, 2, {0.6f, 0.6f});
        for (UISlider* slider : view.GetAllBelow<UISlider>()) slider->ButtonPlus->WhenClicked.Execute();
        std::vector<Ref<SlotCellBase>> last;  // a tap may bring others in their place
        for (SlotCellBase* cell : view.GetAllBelow<SlotCellBase>()) {
            if (!cell->Object().ActiveInTree()) continue;
            // A new entry begins whenever the parent changes, and each further cell replaces the
            // one before it. Cells under parents A, A, B leave the second of A and the one of B.
            if (last.empty() || last.back()->Object().Parent() != cell->Object().Parent()) last.emplace_back();
            last.back() = cell;
        }
        const Openings before = Game.Ui().AllEvents();
        for (const auto& cell : last) {
            // A tap can close the very screen that is being tried, and then there is nothing left
            // to tap. It can also remove or hide cells that are still on the list, so each is
            // checked just before its turn.
            if (it.Closed()) return;
            if (!cell || !cell->Object().ActiveInTree()) continue;
            cell->OnClickSlotCell();
            Game.Run(0.3);
            // Goes through a copy, as closing changes the controller's own list. What was open
            // before the taps stays, and only what a tap has brought is closed.
            for (const auto& opened : Openings(Game.Ui().AllEvents()))
                if (!std::ranges::count(before, opened)) opened->Close();
        }
        Game.WaitUntil([&it] { return !it.BlockReasons.Any(); }, 5);
        // Ends at row 1 and at 0.3, not at the start. If a screen goes back to its beginning when
        // the account is told, WhatIsChosenIn shows another position.
        if (!it.Closed()) Scroll(view, 1, {0.3f, 0.3f});
        ComeToRest();
    }
    static std::string WhatIsChosenIn(const CallUIEvent& it) {
        // Adds to the visible texts what they don't tell: scroll positions, slider values and the
        // figure in each slot. Positions are rounded, to one place for lists and two for other
        // views, so a tiny drift is no difference.
        std::string chosen = WhatIsShown(*it.View);
        for (const RecycledList* list : it.View->Object().GetAllBelow<RecycledList>())
            chosen += Format("{0} at {1:0.0}\n", list->Object().Name(), list->Position());
        for (ScrollView* scroll : it.View->Object().GetAllBelow<ScrollView>())
            chosen += Format("{0} at {1:0.00} {2:0.00}\n", scroll->Object().Name(), scroll->Position().X,
                             scroll->Position().Y);
        for (const auto* slider : it.View->Object().GetAllBelow<UISlider>())
            chosen += Format("{0} at {1}\n", slider->Object().Name(), slider->MainSlider->Value);
        for (const FigureSlot* slot : it.View->Object().GetAllBelow<FigureSlot>())
            chosen += Format("{0} is figure {1}\n", slot->Object().Name(), uint64_t(slot->Figure()));
        return chosen;
    }
    TestGame Game;
};

struct Family : testing::TestWithParam<Shelf> {};

}  // namespace

TEST_P(Family, StaysAsThePlayerHasLeftItWhenTheAccountIsTold) {
    std::optional<Visit> visit;
    for (size_t place = 0;; place++) {
        // The game is kept from one sample to the next and made anew only when something stays
        // open. Leaving comes at the start of a round, so each continue below may go on without
        // closing anything.
        if (!visit || !visit->Leave()) {
            visit.emplace();
            Service<Assets>().KeepFor(visit->Game.Life);
        }
        // Asked for in each round, as the game and its controller may just have been replaced. The
        // place counts on through all games, which needs the samples to come in the same order
        // each time.
        const auto samples = GetParam().Samples(visit->Game.Ui());
        if (place == samples.size()) break;
        const ScreenSample& sample = samples[place];
        SCOPED_TRACE(Format("{0}: {1}", sample.Group, sample.Name));
        const auto it = visit->OpenFirst(sample).back();
        if (TellsOfOneMoment(sample, *it)) continue;
        visit->Choose(*it);
        if (it->Closed()) continue;
        const std::string chosen = Visit::WhatIsChosenIn(*it);
        PlayerDataManager& player = visit->Game.Player();
        // The account is told the time that it already has. Nothing has really changed, so any
        // difference in the two texts comes from the screen setting itself up again and losing
        // what the player chose.
        player.SetupServerTime(double(player.GetCurrentServerUTCTimeMilliseconds()));
        visit->Game.Run(0.02);
        EXPECT_EQ(chosen, Visit::WhatIsChosenIn(*it));
    }
}

TEST_P(Family, ShowsTheAccountAsItIsNowHoweverLongItHasBeenOpen) {
    Visit visit;
    TestGame& game = visit.Game;
    Service<Assets>().KeepFor(game.Life);
    for (const ScreenSample& sample : GetParam().Samples(game.Ui())) {
        SCOPED_TRACE(Format("{0}: {1}", sample.Group, sample.Name));
        // These stay open while the account grows below them, and are read only afterwards.
        const Openings open = visit.OpenFirst(sample);
        if (TellsOfOneMoment(sample, *open.back())) {
            game.Ui().CloseAll();
            continue;
        }
        Grow(game.Player());
        Service<LobbyBattleController>().CreateAllHero();
        // The sample is opened a second time on top, so that what it gives the account is there
        // before the first screens are read. Otherwise the fresh opening further down would show
        // more than they could know.
        visit.Open(sample);
        // Reads only the screens from before the growth, not the second set above them. The text
        // has to be taken now, as closed screens are left out of it.
        const std::string followed = visit.WhatIsShownBy(open);
        game.Ui().CloseAll();
        // Open and not OpenFirst, which would log in the sample account again and undo the growth.
        EXPECT_EQ(followed, visit.WhatIsShownBy(visit.Open(sample)));
        game.Ui().CloseAll();
    }
}
INSTANTIATE_TEST_SUITE_P(Of, Family, testing::ValuesIn(Shelves()),
                         [](const auto& info) { return info.param.Name; });
