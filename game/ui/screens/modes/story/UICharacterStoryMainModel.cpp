/*
 * Runs the story map of the current hero: it builds the nodes, keeps one selected and starts its
 * talk or battle. ShowAccount rebuilds the map and passes the node to Select, which fills the
 * rewards and details that the buttons later read. _lastNode and _lastUnlockNode outlast a single
 * refresh, so the selection survives until a new node opens. A node has two separate locks: its
 * place in the order, checked on tapping, and its unlock condition, checked before a start. Talks
 * are claimed here, while battles leave for another screen.
 */
#include "game/ui/screens/modes/story/UICharacterStoryMainModel.h"

#include "engine/base/Text.h"
#include "game/battle/flow/Battles.h"
#include "game/battle/modes/BattleModes.h"
#include "game/battle/modes/lobby/LobbyBattleController.h"
#include "game/data/ActorTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/StageRequests.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerProgress.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/ProgressRecords.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/stack/CloseWith.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/account/rankings/UIRankingModel.h"
#include "game/ui/screens/heroes/info/UICharacterInfoModel.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/modes/story/UIChangeCharacterStoryModel.h"
#include "game/ui/screens/stages/hub/AfterBattle.h"
#include "game/ui/screens/talk/UITalk2Model.h"

Task<> UICharacterStoryMainModel::WhenOpenView(Showing& it) {
    it.NodeCellInfos.WhenTapped = [this, &it](const StoryNode& node) { OnClickNodeSlotCell(it, node); };
    it.RewardCellInfos.WhenTapped = [this](const RewardCellInfo& row) {
        _ui.Open<UITooltipModel>(Thing(*row.Info));
    };

    // A tutorial takes precedence and discards the pending steps after a battle. The wait may
    // outlast the screen, so it is checked for closing before those steps run.
    if (co_await _tutorial.StartTutorial(eTutorialType::CharacterStory))
        _afterBattle.Forget();
    else if (!it.Closed())
        co_await _afterBattle.ProcessStageAfterActionAsync(it);
}

bool UICharacterStoryMainModel::OnEscape(Showing&) { return _navigation.BlockReasons.Any(); }

// --- The map ---

void UICharacterStoryMainModel::ShowAccount(Showing& it) {
    const int32_t group = _player.Heroes->GetCurrentCharacterStoryGroup();
    const auto hero = _player.Heroes->GetCharacterInfoByGroup(group);
    std::vector<StoryNode> nodes = StoryNodesOf(group, hero ? hero->Story : 0);
    // Without the hero or any nodes nothing is published. On a first showing Hero stays null,
    // which the view and On both check for.
    if (!hero || nodes.empty()) return;

    const CharacterStoryStageData* newest = NewestNode(nodes).Data;
    // The selection jumps only when the newest node changes. If node 3 is newest and the player
    // looks at node 1, a refresh keeps node 1; clearing node 3 makes node 4 newest and selects it.
    if (std::exchange(_lastUnlockNode, newest) != newest) _lastNode = newest;
    // Must be set before Select, which dereferences it for the details.
    it.Hero = hero;
    it.NodeCellInfos = std::move(nodes);
    // The background is taken from the node selected at this refresh. Later taps go through
    // Select, which doesn't touch MainInfo.
    it.MainInfo = CellInfo{.PortraitData = _player.Heroes->GetCharacterPortrait(group),
                           .Title = TextTable::Get(Service<CharacterStoryStageTable>().FirstOfGroup(group)->Title),
                           .BgSprite = _lastNode->BgSprite,
                           .PoolInfoUIView = hero->SkinData ? hero->SkinData->AddressUI : ""};
    // The search must find _lastNode, as its result is dereferenced. Another hero has other rows,
    // so the newest node differs and _lastNode was reset above.
    Select(it, *std::ranges::find(it.NodeCellInfos, _lastNode, &StoryNode::Data));
}

void UICharacterStoryMainModel::OnClickNodeSlotCell(Showing& it, const StoryNode& node) {
    // This is the lock by order only. A node whose unlock condition isn't met can still be
    // selected, which is how its condition gets shown.
    if (node.IsLock)
        _boxes.Tell("UI_StoryMode_Lock_Title", "UI_StoryMode_Lock_Content");
    else
        Select(it, node);
}

void UICharacterStoryMainModel::Select(Showing& it, const StoryNode& node) {
    // Remembered so that the next ShowAccount returns to this node.
    _lastNode = node.Data;
    it.NodeCellInfos.Select(node);
    std::vector<RewardCellInfo> rewards;
    // The rows point into the node's table data rather than copying the items.
    for (const ItemInfo& reward : node.Data->RewardInfos) rewards.push_back({&reward, node.IsGeted});
    it.RewardCellInfos = std::move(rewards);
    it.SelectNodeInfo = DetailsOf(node, *it.Hero);
}

UICharacterStoryMainModel::SelectNodeCellInfo UICharacterStoryMainModel::DetailsOf(
    const StoryNode& node, const CharacterInfo& hero) const {
    // Computed once, for both the unlock condition and the comparison with the advised power.
    const int32_t power = _heroes.GetBattlePoint(hero);
    SelectNodeCellInfo details;
    details.Node = node;
    // Unlike node.IsLock, this tells whether the hero meets the node's condition, and it governs
    // the start buttons.
    details.IsLock = !_player.Heroes->IsStoryNodeUnlocked(*node.Data, hero, power);
    details.UnlockCondition = UnlockConditionText(*node.Data);
    switch (node.Data->NodeType) {
        using enum eCharacterStoryStageNodeType;
    case Talk: details.TypeName = TextTable::Get("UI_StoryMode_CharacterStory"); break;
    case Battle:
        details.TypeName = TextTable::Get("UI_StoryMode_CharacterStory_Battle");
        if (const StageData* stage = Service<StageTable>().Find(node.Data->NodeValue1)) {
            // Only a lower power counts as low: 900 against 1000 shows the number in red, 1000
            // against 1000 doesn't. StartBattleAsync asks for confirmation by the same flag.
            details.IsLowBattlePoint = power < stage->RecommendBattlePoint;
            details.RecommendBattlePoint =
                Format(details.IsLowBattlePoint ? "{0} <color=red>{1:N0}</color>" : "{0} {1:N0}",
                       TextTable::Get("UI_Stage_Entrance_Power"), stage->RecommendBattlePoint);
        }
        break;
    case ExBattle:
        details.TypeName = TextTable::Get("UI_StoryMode_CharacterStory_EXBattle");
        const auto record = _player.Progress->GetStageInfo(node.Data->NodeValue1);
        // A stage without a record shows a text in place of a score of 0.
        details.BattleScore = record ? GetCommaText(record->BestScore) : TextTable::Get("UI_StoryMode_NoneScore");
        break;
    }
    return details;
}

// --- Its buttons ---

Task<> UICharacterStoryMainModel::On(Showing& it, eEventType event) {
    // Comes before the check of Hero, so a screen without a story can still change to another
    // hero.
    if (event == eEventType::Button_ChangeCharacter) co_return co_await ChangeHeroAsync(it);
    if (!it.Hero) co_return;
    // A copy, because a refresh during one of the waits below may replace SelectNodeInfo.
    const StoryNode node = it.SelectNodeInfo->Node;
    const bool isOpen = !it.SelectNodeInfo->IsLock;
    const bool isTalk = node.Data->NodeType == eCharacterStoryStageNodeType::Talk;
    if (event == eEventType::Button_GotoUnlock) GotoUnlock(it, *node.Data);
    // The conditions repeat what the view shows, so an event that doesn't fit the selected node
    // does nothing.
    if (event == eEventType::Button_StartTalk && isOpen && isTalk) co_await StartTalkAsync(it, node);
    if (event == eEventType::Button_StartBattle && isOpen && !isTalk) co_await StartBattleAsync(it, *node.Data);
    // Rankings need no open node, only one with a stage, whose index is in NodeValue1.
    if (event == eEventType::Button_Rank && !isTalk)
        co_await _rankings.FetchAndOpenAsync(it, node.Data->NodeValue1);
}

Task<> UICharacterStoryMainModel::ChangeHeroAsync(Showing& it) {
    co_await _ui.OpenAsync<UIChangeCharacterStoryModel>(it.Life);
    // Closing the list without a new choice leaves the same hero, and the map isn't rebuilt.
    if (it.Hero != _player.Heroes->GetCharacterInfoByGroup(_player.Heroes->GetCurrentCharacterStoryGroup()))
        ShowAccount(it);
}

// Only the first reading is news to the server.
Task<> UICharacterStoryMainModel::StartTalkAsync(Showing& it, StoryNode node) {
    {
        // The inner block ends this guard before the claim below begins.
        const Guard busy = it.Busy("Talk");
        co_await UITalk2Model::OpenAsync(node.Data->NodeValue1, it.Life);
    }
    if (node.IsGeted) co_return;
    co_await ClaimAsync(it, _server,
                        CS_CharacterStoryFinish{.Group = node.Data->Group, .Node = node.Data->NodeIndex});
}

// The battle tells the server of the node by itself.
Task<> UICharacterStoryMainModel::StartBattleAsync(Showing& it, const CharacterStoryStageData& node) {
    const StageData* stage = Service<StageTable>().Find(node.NodeValue1);
    if (!stage) co_return;
    // Only normal stages can be started from here; another type shows its index and type in a
    // message.
    if (stage->StageType != eStageType::Normal) {
        // "This type of stage isn't supported."
        const std::string fault =
            Format("지원하지 않는 StageType Index: {0} Type: {1}", stage->Index, EnumName(stage->StageType));
        co_return co_await _boxes.OpenConfirm("ERROR", fault);
    }
    // Held across the waits below, so each early return releases it.
    Guard busy = it.Busy("GotoBattle");
    if (!co_await KnowsAccountAsync(_server) || it.Closed()) co_return;  // it may be won already
    // Read from the showing again after the wait, so it reflects a refresh made meanwhile.
    if (it.SelectNodeInfo->IsLowBattlePoint) {
        const eAnswer answer = co_await _boxes.AskAsync("UI_Stage_Entrance_Power_Low_Title",
                                                        "UI_Stage_Entrance_Power_Low_Guide", it.Life);
        if (answer != eAnswer::Ok) co_return;
    }
    // Another change of battle may have begun while the question was open.
    if (_battles.IsChanging()) co_return;
    // Moved from this coroutine to the screen's life, so the screen stays busy after the function
    // returns.
    it.Life.Hold(std::move(busy));  // the battle closes all screens
    // The player's own squads aren't used: the deck is made for this battle, with the story's hero
    // in its first place.
    const auto deck = _player.Heroes->CreateDummyDeckInfo();
    deck->ActorGroups[0] = node.Group;
    _navigation.Next(eContentsType::CharacterStory);
    // The stage and the story node both point to table rows, not to the copy of the node held in
    // On, which ends with its coroutine.
    StartBattle(_battles, {.Stage = stage, .Deck = deck, .Story = &node});
}

void UICharacterStoryMainModel::GotoUnlock(Showing& it, const CharacterStoryStageData& node) {
    switch (node.UnlockConditionType) {
        using enum eCharacterStoryUnlockConditionType;
    // Neither of these has a screen that would help, so the map stays open.
    case None:
    case ClearQuest: break;
    case CharacterLevel:
    case CharacterBattlePoint:
    case CharacterBattlePassLevel:
        // Run on the screen's life because this function isn't a coroutine and can't wait for it.
        it.Life.Start(CloseForAsync(it, _ui.Open<UICharacterInfoModel>(node.Group)));
        break;
    case IntensiveMajorLevel: LeaveFor(eContentsType::IntensiveMajor, it); break;
    }
}
