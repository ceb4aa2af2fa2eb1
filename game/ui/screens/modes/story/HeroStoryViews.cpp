/*
 * Draws the story map, the details of its selected node and the list for changing the hero. Node
 * cells place themselves by their table coordinates and draw the line to the next node. The main
 * view subscribes to the story and to the selected node separately, so a tap on a node refreshes
 * the details without loading the portrait or figure again. What may be started is decided by the
 * model; the view only shows or hides the buttons to match.
 */
#include "game/ui/screens/modes/story/HeroStoryViews.h"

#include "engine/base/Text.h"
#include "game/data/ActorTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/ui/framework/widgets/Lines.h"

namespace {

using eNodeType = eCharacterStoryStageNodeType;

Vec2 PlaceOnMap(const CharacterStoryStageData& node) { return {node.PosX, node.PosY}; }

}  // namespace

void UICharacterStoryMainNodeSlotCell::Show(StoryNode& node) {
    const Vec2 place = PlaceOnMap(*node.Data);
    Object().Get<UIRect>()->At = place;
    Line->Object().SetActive(node.Next);
    // The line starts at the cell's own origin, so its end is an offset: from (100, 50) to (250,
    // 80) it is (150, 30).
    if (node.Next) StretchLine(*Line, {}, PlaceOnMap(*node.Next) - place);

    const eNodeType type = node.Data->NodeType;
    Normal->SetActive(type != eNodeType::ExBattle);
    ExBattle->SetActive(type == eNodeType::ExBattle);
    ImageTalk->Object().SetActive(type == eNodeType::Talk);
    ImageBattle->Object().SetActive(type == eNodeType::Battle);
    // Locked and cleared exclude each other, so a node that is neither gets the active colour.
    ImageBack->Tint = node.IsLock ? ColorLock : node.IsGeted ? ColorGeted : ColorActive;
    // Half transparent unless the node is the one open to be played now.
    ImageTalk->Tint.A = ImageBattle->Tint.A = node.IsLock || node.IsGeted ? 0.5f : 1;
    Select->SetActive(node.IsSelect);
    Lock->SetActive(node.IsLock);
    Cleared->SetActive(node.IsGeted);
}

void UICharacterStoryMainView::Initialize(UICharacterStoryMainModel::Showing& it) {
    HeroFigure->SetRun();
    ShowRows(it.NodeCellInfos, *ContainerNode, it.Life);
    ShowRows(it.RewardCellInfos, *ContainerReward, it.Life);
    Story->SetActive(it.Hero != nullptr);
    NoStory->SetActive(!it.Hero);
    // ShowDetails dereferences the node's data unchecked, so without a hero the subscriptions
    // below must not be made.
    if (!it.Hero) return;
    it.MainInfo.Subscribe([this, &it](const auto& story) { ShowStory(story, it.Life); }, it.Life);
    it.SelectNodeInfo.Subscribe([this](const auto& details) { ShowDetails(details); }, it.Life);
}

void UICharacterStoryMainView::ShowStory(const UICharacterStoryMainModel::CellInfo& story, Scope& scope) {
    TextTitle->Set(story.Title);
    ImagePlace->ShowIcon("StoryBgAtlas", story.BgSprite);
    ImagePortrait->ShowIcon("ActorPortraitAtlas", story.PortraitData ? story.PortraitData->IconSprite : "");
    // A hero without an address for the figure leaves the figure slot as it is.
    if (!story.PoolInfoUIView.empty()) HeroFigure->Show(story.PoolInfoUIView, scope);
}

// The condition of a node takes the place of its start button.
void UICharacterStoryMainView::ShowDetails(const UICharacterStoryMainModel::SelectNodeCellInfo& details) {
    const CharacterStoryStageData& node = *details.Node.Data;
    TextNodeType->Set(details.TypeName);
    TextNodeName->SetKey(node.NodeName);
    TextRecommendBattlePoint->Set(details.RecommendBattlePoint);
    // An ExBattle node shows its score area in place of the rewards.
    ContainerReward->SetActive(node.NodeType != eNodeType::ExBattle);
    ExBattleRoot->SetActive(node.NodeType == eNodeType::ExBattle);
    TextBattleScore->Set(details.BattleScore);

    UnlockRoot->SetActive(details.IsLock);
    TextUnlockCondition->Set(details.UnlockCondition);
    // A quest condition has no screen to go to, and GotoUnlock does nothing for it.
    ButtonGotoUnlock->SetActive(node.UnlockConditionType != eCharacterStoryUnlockConditionType::ClearQuest);
    // At most one start button shows. Battle and ExBattle share the second, and a locked node
    // shows neither.
    ButtonStartTalk->SetActive(!details.IsLock && node.NodeType == eNodeType::Talk);
    ButtonStartBattle->SetActive(!details.IsLock && node.NodeType != eNodeType::Talk);
    PlaceHero(details.Node);
}

// The hero looks towards the next node.
void UICharacterStoryMainView::PlaceHero(const StoryNode& node) {
    HeroPosition->At = PlaceOnMap(*node.Data);
    // With no next node, or one straight above or below, the former direction is kept. From x 100
    // to x 80 the figure is mirrored.
    if (node.Next && node.Next->PosX != node.Data->PosX)
        HeroFigure->SetMirrored(node.Next->PosX < node.Data->PosX);
}

void UIChangeCharacterStorySlotCell::Show(UIChangeCharacterStoryModel::CellInfo& row) {
    Object().SetName(Format("Hero{0}", row.Data->Group));  // for tutorials and tours: the cells change places
    // A hero who can't be chosen is marked three ways: by tint, by a grey portrait and by the
    // Disable object.
    ImageBack->Tint = row.IsEnable ? ColorNormal : ColorDisable;
    ImagePortrait->ShowIcon("ActorSubIllustAtlas", row.SubIllustName);
    ImagePortrait->Grey = row.IsEnable ? 0 : 1;
    TextName->SetKey(row.Data->Name);
    Disable->SetActive(!row.IsEnable);
    Complete->SetActive(row.IsComplete);
    Select->SetActive(row.IsSelect);
}

void UIChangeCharacterStoryView::Initialize(UIChangeCharacterStoryModel::Showing& it) {
    ShowRows(it.CellInfos, *ScrollView, it.Life, {.Together = 3});
    it.Progress.Subscribe([this](const std::string& text) { TextProgress->Set(text); }, it.Life);
}
