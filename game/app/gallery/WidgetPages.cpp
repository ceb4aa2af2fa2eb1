/*
 * Fills gallery pages with working widgets, cells, lists, draggable slots and figures. The page
 * coroutines at the end call the helpers above them, which find parts of the page by name, set
 * them up with rows of the data tables and subscribe handlers for the scope. Some handlers refer
 * to locals of the page coroutine, such as a list or a counter. Each page therefore ends with
 * UntilTurned, which keeps these locals alive while the page is shown.
 */
#include "game/app/gallery/WidgetPages.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "engine/ui/Draggable.h"
#include "game/data/ActorTables.h"
#include "game/data/CostumeTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/ProgressRecords.h"
#include "game/ui/framework/cells/ClaimCells.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/cells/UIValueSlotCell.h"
#include "game/ui/framework/heroes/UIHeroCard.h"
#include "game/ui/framework/heroes/UISetIllustData.h"
#include "game/ui/framework/widgets/Countdown.h"
#include "game/ui/framework/widgets/Gauges.h"
#include "game/ui/framework/widgets/Lines.h"
#include "game/ui/framework/widgets/UIComplexButton.h"

namespace {

std::shared_ptr<ItemInfo> Gold(int32_t count) {
    return Service<ItemTable>().CreateItemInfo(ItemTable::GOLD_INDEX, count);
}

// The first grade of each.
std::vector<const ActorData*> Heroes() {
    std::vector<const ActorData*> heroes;
    // Rows without a class or a default skin are left out, so callers may follow DefaultSkinData
    // without a test for null.
    for (const ActorData& row : Service<ActorTable>())
        if (row.ClassIndex && row.DefaultSkinData && row.Index == row.Group) heroes.push_back(&row);
    return heroes;
}

// The locals captured by reference are references themselves, so the handlers reach the components
// of the page even after this function has returned.
void ShowButtons(SceneObject& page, Scope& scope) {
    auto& locked = PartOf<UIComplexButton>(page, "ButtonLocked");
    locked.SetLock(true);
    WhenPressed(page, "ButtonLocked", [&] { scope.Start(locked.UnlockFxPlayer->Play(scope)); }, scope);
    auto& dotted = PartOf<UIComplexButton>(page, "ButtonDotted");
    WhenPressed(page, "ButtonDotted", [&] { dotted.SetRedDot(!dotted.RedDot->ActiveSelf()); }, scope);
    UIState& star = *PartOf<UIStateButton>(page, "ButtonFavorite").State;
    // Any state other than Active counts as off, so the first press from there switches the star
    // on.
    WhenPressed(page, "ButtonFavorite", [&] { star.Setup(star.CurrentState != eUIStateType::Active); }, scope);
}

void ShowCount(SceneObject& page, CountChoice& choice, Scope& scope) {
    choice.SetRange(1, 200, 120);
    PartOf<UISlider>(page, "CountSlider").Setup(choice, scope);
    // The choice belongs to the caller, because the slider and this handler still use it after the
    // function has returned.
    choice.Current.Subscribe(
        [&](int32_t count) {
            PartOf<UIText>(page, "TextCount").Set(Format("{0}/{1}", count, choice.Max()));
            // The last two numbers meet at a count of 96, as 96 * 50 = 4800. The slot thus changes
            // from one side of the requirement to the other within the range.
            PartOf<UIReqItemSlotCell>(page, "ReqItemSlotCell").Setup(Thing(*Gold(1)), 4800, count * 50);
        },
        scope);
}

void ShowGauges(SceneObject& page, Scope& scope) {
    auto& boss = PartOf<UIMultiSlider>(page, "MultiSlider");
    const auto fill = [&boss] { boss.Setup(8000, 1000); };
    fill();
    // Once no line is left, the next press fills the gauge again instead of taking another 700.
    WhenPressed(page, "ButtonHit", [&boss, fill] { boss.LineCount() ? boss.Decrease(700) : fill(); }, scope);

    const auto heal = [&page] {
        float& health = PartOf<UIImage>(page, "Health/Fill").Fill;
        // Above 0.7 the bar starts over from 0.1, so adding 0.3 does not take it beyond full: 0.7
        // rises to 1.0, while 0.8 drops to 0.1 and rises to 0.4.
        const float old = health > 0.7f ? 0.1f : health;
        health = old + 0.3f;
        // Needs both ends of the change, which is why the old value was kept before the fill was
        // overwritten.
        PartOf<UISliderRecoveryFx>(page, "Health").Process(old, health);
    };
    WhenPressed(page, "ButtonHeal", heal, scope);
}

void ShowCountdowns(SceneObject& page) {
    const DateTime now = Service<PlayerDataManager>().GetCurrentServerUTCTime();
    // The three ends lie 73 hours, 5 hours 20 minutes and 5 minutes ahead, counted from the
    // server's time and not the device's.
    PartOf<UICountdown>(page, "CountdownOffer").Setup(now + 3 * OneDay + OneHour);
    PartOf<UICountdown>(page, "CountdownSeason").Setup(now + 5 * OneHour + 20 * OneMinute);
    PartOf<UICountdown>(page, "CountdownSoon").Setup(now + 5 * OneMinute);
}

void ShowFriends(SceneObject& page, Scope& scope) {
    auto& friends = PartOf<Carousel>(page, "Friends");
    // The list moves into the handler, which needs it whenever a cell is bound later on. It is set
    // before Show, so that no cell is asked for without it.
    friends.Bind = [heroes = Heroes()](SceneObject& cell, int row) {
        cell.Get<UIItemSlotCell>()->Setup(heroes[size_t(row)]);
    };
    friends.Show(int(Heroes().size()));
    PartOf<UIPageBar>(page, "PageBar").Follow(friends, scope);
}

void ShowThings(SceneObject& page) {
    // The ends of the tables are taken without a test, so each table needs at least one row.
    const Thing things[] = {&Service<EquipTable>().Values().back(), &Service<GemTable>().Values().front(),
                            &Service<CardTable>().Values().front(), &Service<CostumeTable>().Values().back(),
                            Heroes().front()};
    BindCells<UIItemSlotCell>(things, *page.Find("Things"), [](auto& cell, Thing thing) { cell.Setup(thing); });

    const PassTrack free{.Taken = 2}, paid{.IsBought = false};
    // The range runs from 1 to 5. Rows 1 to 4 are on the free track and row 5 on the one not
    // bought, while the second argument of ClaimOf is true for rows 1 to 3 only.
    BindCells<UIRewardSlotCell>(std::views::iota(1, 6), *page.Find("Rewards"), [&](auto& cell, int row) {
        const PassTrack& track = row < 5 ? free : paid;
        cell.Setup(Gold(row * 4115).get(), track.ClaimOf(row, row <= 3), !track.IsBought);
    });
}

void ShowHeroCards(SceneObject& page) {
    const auto heroes = Heroes();
    BindCells<UIHeroCard>(std::views::iota(0, 3), *page.Find("Heroes"), [&](UIHeroCard& card, int place) {
        // The third card shows a hero the player lacks. It needs only the table row, so it leaves
        // before a record is made.
        if (place == 2) return card.SetupNotHave(*heroes.back());
        CharacterInfo hero;
        // Starts from the row of the first grade and goes 1 further for the first card and 3 for
        // the second. This counts on the rows of a hero having consecutive indices.
        hero.DataIndex = heroes[size_t(place)]->Index + 1 + 2 * place;
        hero.Exp = uint32_t(900 * place);
        // Called once DataIndex is set and before the card reads the record.
        hero.SetDependency();
        card.Setup(hero);
    });
}

// Shows the heroes in slots and swaps two of them when one is dropped on another. The vector stays
// with the caller and must outlive the subscriptions, since the handlers change it in place.
void ShowSlots(SceneObject& page, std::vector<const ActorData*>& heroes, Scope& scope) {
    SceneObject& slots = *page.Find("Slots");
    const auto show = [&slots, &heroes] {
        BindCells<Draggable>(heroes, slots, [](Draggable& slot, const ActorData* hero) {
            slot.Carried->Get<UIItemSlotCell>()->Setup(hero);
        });
    };
    show();
    // Subscribed once here and not in show, which runs after each drop and would add another
    // handler every time.
    for (SceneObject& slot : slots.Children())
        slot.Get<Draggable>()->WhenDropped.Subscribe(
            [&slot, &heroes, show](DropTarget* on) {
                // The index of a slot is also its place in the vector, so a target has to be one
                // of these slots. A drop on nothing leaves the order as it was, and show sets the
                // same heroes again.
                if (on) std::swap(heroes[size_t(slot.Index())], heroes[size_t(on->Object().Index())]);
                show();
            },
            scope);
}

void ShowStars(SceneObject& page, Scope& scope) {
    const auto join = [&page] {
        const auto star = [&](int number) { return PartOf<UIRect>(page, Format("Star{0}", number)).At; };
        for (const int line : {1, 2})
            StretchLine(PartOf<UIRect>(page, Format("Line{0}", line)), star(line), star(line + 1));
    };
    join();
    // The positions are read anew at each call, so one handler serves whichever star has moved.
    for (Draggable* star : page.Find("Room")->GetAllBelow<Draggable>()) star->WhenMoved.Subscribe(join, scope);
}

// Each press shows the next place of the illustration, or the next costumes.
void ShowPlacesAndCostumes(SceneObject& page, Scope& scope) {
    const auto place = [&page] {
        // Refers to the field of the illustration itself, so the assignment below changes it
        // there.
        auto& type = PartOf<UISetIllustData>(page, "Illustration").ActorIllustPositionType;
        // The remainder leads from the last value back to the first: among four, 3 is followed by
        // 0.
        type = eActorIllustPositionType((size_t(type) + 1) % EnumCount<eActorIllustPositionType>);
        PartOf<UIText>(page, "ButtonPlace/Label").Set(EnumName(type));
    };
    WhenPressed(page, "ButtonPlace", place, scope);
    // The turn is kept in the handler and counts on over figures and presses. With two figures,
    // the first press takes costumes 0 and 1 and the second takes 2 and 3.
    const auto wear = [&page, turn = size_t(0)]() mutable {
        std::vector<const CostumeData*> costumes;
        for (const CostumeData& row : Service<CostumeTable>())
            if (row.Grade == eCostumeGrade::Normal) costumes.push_back(&row);
        // The remainder below needs at least one costume of the Normal grade.
        for (FigureSlot* figure : page.GetAllBelow<FigureSlot>())
            figure->Wear({costumes[turn++ % costumes.size()]});
    };
    WhenPressed(page, "ButtonWear", wear, scope);
}

}  // namespace

Task<> ShowWidgetsAsync(SceneObject& page, Scope& scope) {
    CountChoice choice;
    ShowButtons(page, scope);
    ShowCount(page, choice, scope);
    ShowGauges(page, scope);
    ShowCountdowns(page);
    ShowFriends(page, scope);
    co_await UntilTurned(scope);
}

Task<> ShowCellsAsync(SceneObject& page, Scope& scope) {
    ShowThings(page);
    ShowHeroCards(page);

    Rows<MissionRow> missions;
    missions = {
        {.Flavor = "Tidy up",
         .Explain = "Beat 1,200 monsters",
         .Reward = Gold(500),
         .Current = 340,
         .Goal = 1200,
         .CanGo = true},
        {.Flavor = "Present!", .Explain = "Come to class", .Reward = Gold(100), .Current = 1, .Goal = 1},
        {.Explain = "Clear 3 lessons", .Reward = Gold(2000), .Current = 3, .Goal = 3},
    };
    missions.WhenTapped = [&missions](MissionRow& row) {
        // The flag is only ever raised here, so a later tap that claims nothing does not undo an
        // earlier claim.
        row.IsGeted |= TapClaims(row.Reward.get(), row.Claim());
        missions.Refresh();
    };
    // Any button of the row fulfils its mission at once, as the name of the button is ignored: the
    // first row goes from 340 to 1200.
    missions.WhenPressed = [&missions](MissionRow& row, std::string_view) {
        row.Current = row.Goal;
        missions.Refresh();
    };
    ShowRows(missions, *page.Find("Missions"), scope, {});
    co_await UntilTurned(scope);
}

Task<> ShowPassAsync(SceneObject& page, Scope& scope) {
    constexpr int32_t reached = 3;
    // The rows hold plain pointers to these two, so they must live as long as the list.
    const auto little = Gold(500), much = Gold(5000);
    PassClaims claims{.Mark1 = 3};
    Rows<PassRow> shown;
    // Builds all five rows anew from the claims. Level 4 has no second reward, and levels 1 to 3
    // count as reached.
    const auto refresh = [&] {
        std::vector<PassRow> rows;
        for (int32_t level = 1; level <= 5; level++)
            rows.push_back(
                {std::to_string(level), little.get(), level == 4 ? nullptr : much.get(), level <= reached});
        SetClaims(rows, claims);
        shown.Replace(std::move(rows));
    };
    shown.WhenPressed = [&](PassRow& row, std::string_view button) {
        if (!row.PressClaims(button)) return;
        // One claim takes everything reached on both tracks, so the marks go to 4, one past the
        // last level reached. The second mark stays 0 while its track is not open.
        claims = {reached + 1, claims.IsOpen2() ? reached + 1 : 0};
        refresh();
    };
    const auto buy = [&] {
        // Opens the second track by lifting its mark from 0 to 1. A mark already at 4 stays there,
        // so buying again does not bring back what was claimed.
        claims.Mark2 = std::max(claims.Mark2, 1);
        refresh();
    };
    WhenPressed(page, "ButtonBuy", buy, scope);
    // Fills the list before it is bound to the page.
    refresh();
    ShowRows(shown, *page.Find("Rows"), scope);
    PartOf<UICountdown>(page, "Countdown")
        .Setup(Service<PlayerDataManager>().GetCurrentServerUTCTime() + 40 * OneHour);
    co_await UntilTurned(scope);
}

Task<> ShowGrowthAsync(SceneObject& page, Scope& scope) {
    PartOf<UIItemSlotCell>(page, "ItemSlotCell").Setup(&Service<EquipTable>().Values().back());
    Rows<ValueRow> values;
    values = {{"Level", "9", "10"}, {"Attack", "1,240", "1,385"}, {"Sockets", "2"}};
    ShowRows(values, *page.Find("Values"), scope, {});
    co_await UntilTurned(scope);
}

Task<> ShowDraggingAsync(SceneObject& page, Scope& scope) {
    auto heroes = Heroes();
    // Keeps the first three heroes. There must be that many, since a shorter list would be padded
    // with null pointers.
    heroes.resize(3);
    ShowSlots(page, heroes, scope);
    ShowStars(page, scope);
    co_await UntilTurned(scope);
}

Task<> ShowHeroesAsync(SceneObject& page, Scope& scope) {
    const auto heroes = Heroes();
    auto& illustration = PartOf<UISetIllustData>(page, "Illustration");
    auto &left = PartOf<FigureSlot>(page, "FigureLeft"), &right = PartOf<FigureSlot>(page, "FigureRight");
    right.SetMirrored(true);
    // Captured by reference, so the copies of next held by both buttons move the same counter.
    size_t turn = 0;
    const auto next = [&] {
        // Counts on from the current turn and wraps at the end. Turn 0 shows heroes 0, 1 and 2,
        // and turn 1 shows 1, 2 and 3.
        const auto skin = [&](size_t after) { return heroes[(turn + after) % heroes.size()]->DefaultSkinData; };
        illustration.Show(skin(0)->IllustDataAddress);
        left.Show(skin(1)->AddressUI, scope);
        right.Show(skin(2)->AddressUI, scope);
        turn++;
    };
    next();
    ShowPlacesAndCostumes(page, scope);
    // The button has a second handler, bound just before, that changes the place. A press
    // therefore brings another place and another hero.
    WhenPressed(page, "ButtonPlace", next, scope);
    WhenPressed(page, "ButtonHero", next, scope);
    WhenPressed(page, "ButtonTouch", [&] { illustration.PlayTouch(); }, scope);
    const auto run = [&](bool on) {
        left.SetRun(on);
        right.SetRun(on);
    };
    WhenSwitched(page, "ButtonRun", run, scope);
    co_await UntilTurned(scope);
}
