/*
 * Leads from a stage's start button to its battle, by way of a screen where the squad is chosen
 * or, for some stages, given. ChooseSquadFor opens that screen only if MayEnter finds nothing in
 * the way; WhenOpenView then settles the given deck and the recommended power before Squads takes
 * over. The start button repeats the checks, since time and account may have moved on, saves
 * changed decks and hands the stage to EnterBattle. DummyInfo decides throughout between a given
 * squad and the player's own deck.
 */
#include "game/ui/screens/stages/squad/UIDeckSelectModel.h"

#include "game/battle/flow/Battles.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/StageTables.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/ui/framework/popups/AskWhile.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/screens/modes/Contests.h"
#include "game/ui/screens/stages/squad/BattleEntry.h"
#include "game/ui/screens/talk/UITalkModel.h"

// Says what stands in the way, if anything does.
static bool MayEnter(const CommonStageData& stage, const ItemInfo* cost) {
    const auto& items = *Service<PlayerDataManager>().Items;
    const auto* olympiad = dynamic_cast<const OlympiadData*>(&stage);
    const bool givesCostumes = ContentOfStage(stage) == eContentsType::CoordiHouse;
    // The first obstacle wins, so the player sees one message even when several apply. Stamina
    // comes last: its screen opens only when nothing else forbids the stage.
    if (IsTooLateToStart(stage))
        TellSeasonEnds();
    else if (olympiad && HasWonToday(*olympiad))
        Service<UIMessageBoxModel>().Tell("UI_Olympiad_TryCount_None_Title", "UI_Olympiad_TryCount_None_Guide");
    else if (givesCostumes && std::ssize(items.GetAllCostumeInfos()) >= PlayerItems::MAX_COSTUME_COUNT)
        Service<UIMessageBoxModel>().Tell("UI_Costume_Inventory_Shortage_Title",
                                          "UI_Costume_Inventory_Shortage_Content");
    else if (cost && !items.IsEnough(*cost))
        Service<UIController>().Open("UILackStamina");
    else
        return true;
    return false;
}

void ChooseSquadFor(const CommonStageData& stage, const ItemInfo* cost) {
    if (MayEnter(stage, cost)) Service<UIController>().Open<UIDeckSelectModel>(&stage, cost);
}

void UIDeckSelectModel::WhenOpenView(Showing& it) {
    // DummyInfo must be set before the rows are built, because SlotsOf and BenchOf choose by it.
    it.DummyInfo = GivenDeckOf(it.Stage);
    it.RecommendBattlePoint = RecommendedPowerOf(it.Stage, _player);
    _squads.Edit(it, _currentDeckIndex);
}

// Nothing where the player chooses.
std::shared_ptr<DeckDummyInfo> UIDeckSelectModel::GivenDeckOf(const CommonStageData& stage) const {
    constexpr DeckEditor::Groups tutorialSquad{10001, 10501, 12501};
    const auto deck = _player.Heroes->CreateDummyDeckInfo();
    // This tutorial goes before the heroes fixed by the row. Those of its squad whom the player
    // already has go in as the player's own, not as lent ones.
    if (_tutorial.Current == eTutorialType::TutorialBattle2) {
        deck->ActorGroups = tutorialSquad;
        for (int32_t slot = 0; slot < DeckInfo::MAX_ACTOR; slot++)  // who isn't there yet is lent
            if (!deck->GetCharacterInfo(slot))
                deck->AddDummyCharacterInfo(
                    slot, _player.Heroes->CreateDummyCharacterInfo(tutorialSquad[size_t(slot)], 1));
        return deck;
    }
    const auto* row = dynamic_cast<const StageData*>(&stage);
    if (!row || row->FixActorDatas.empty()) return nullptr;
    for (int32_t slot = 0; const StageFixActorData& hero : row->FixActorDatas)
        deck->AddDummyCharacterInfo(slot++,
                                    _player.Heroes->CreateDummyCharacterInfo(hero.Group, hero.Grade, hero.Level));
    return deck;
}

Task<> UIDeckSelectModel::On(Showing& it, eEventType event) {
    switch (event) {
        using enum eEventType;
    case None: break;
    case Button_Deck1:
    case Button_Deck2:
    // Relies on the three deck buttons standing in sequence in the enum: Button_Deck1 is 1 and
    // Button_Deck3 is 3, so the third button shows key 2.
    case Button_Deck3: _squads.ShowDeck(it, int32_t(event) - int32_t(Button_Deck1)); break;
    case Button_Edit: it.IsEditMode = !it.DummyInfo; break;
    case Button_EndEdit: it.IsEditMode = false; break;
    case Button_BattleStart: co_await StartBattleAsync(it); break;
    }
}

Task<bool> UIDeckSelectModel::OnReqClose(Showing& it) {
    if (it.BlockReasons.Any()) co_return false;
    // In edit mode the first request only ends the editing and refuses to close. The next one
    // saves, and a failed save keeps the screen open as well.
    if (!it.IsEditMode) co_return co_await _squads.SaveAsync(it);
    it.IsEditMode = false;
    co_return false;
}

// Who goes in against the advice is spared the talk.
Task<bool> UIDeckSelectModel::IsReadyAsync(Showing& it) {
    if (!MayEnter(it.Stage, it.Cost)) co_return false;
    // The player's own squad must fill every slot; a given one goes in as the stage has it.
    if (!it.DummyInfo && std::ranges::any_of(it.DeckCellInfos, [](const SquadRow& slot) { return !slot.Info; })) {
        _boxes.Tell("UI_Stage_Entrance_Squad_NotComplete_Title", "UI_Stage_Entrance_Squad_NotComplete_Guide");
        co_return false;
    }
    // The comparison is strict: with 5000 recommended, 4999 asks the player and 5000 goes straight
    // on to the talk. Once asked, the answer alone is the result.
    if (it.IsLack()) {
        const MessageBox box{.Title = TextTable::Get("UI_Stage_Entrance_Power_Low_Title"),
                             .Text = TextTable::Get("UI_Stage_Entrance_Power_Low_Guide"),
                             .Button2 = "UI_Cancle"};
        const auto isInTime = [&it] { return !IsTooLateToStart(it.Stage); };
        co_return co_await AskWhileAsync<UIMessageBoxModel>(_ui, it.Life, isInTime, box);
    }
    if (const auto* row = dynamic_cast<const StageData*>(&it.Stage))
        co_await UITalkModel::OpenNewTalkAsync(row->PreTalk, it.Life);
    co_return true;
}

Task<> UIDeckSelectModel::StartBattleAsync(Showing& it) {
    // Taken before the first wait. As a local it is let go by each early return, and the screen
    // can be used again.
    Guard busy = it.Busy("GotoBattle");
    // A battle is paid for at its end, and one that nobody knows of yet may have left too little for another.
    if (!co_await KnowsAccountAsync(_server) || it.Closed()) co_return;
    // The checks come before the save, so a refused start sends nothing. The save comes before
    // EnterBattle, because the deck is then taken from the player's records and not from the
    // editor.
    if (!co_await IsReadyAsync(it) || !co_await _squads.SaveAsync(it)) co_return;
    // The waits above leave time for another change of battle to begin. Nothing is awaited between
    // this test and EnterBattle.
    if (_battles.IsChanging()) co_return;
    it.Life.Hold(std::move(busy));  // the battle closes all screens
    EnterBattle(it.Stage, it.DummyInfo ? it.DummyInfo : _player.Heroes->GetDeckInfo(it.Decks.Key()));
}
