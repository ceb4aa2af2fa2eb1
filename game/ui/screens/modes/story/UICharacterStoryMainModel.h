#pragma once

#include "game/ui/framework/cells/Claims.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/modes/story/HeroStories.h"

class AfterBattle;
class Battles;
class ITutorial;
class LobbyBattleController;
class LobbyNavigation;
class UIRankingModel;
struct ActorPortraitData;
struct CharacterInfo;

// The map of one hero's story: talks and battles that the hero goes through alone, one after the other.
class UICharacterStoryMainModel final : public GameScreen<UICharacterStoryMainModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICharacterStoryMain", .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_ChangeCharacter, Button_StartBattle, Button_StartTalk,
                  Button_Rank, Button_GotoUnlock)

    struct CellInfo {
        const ActorPortraitData* PortraitData = nullptr;
        std::string Title, BgSprite;
        std::string PoolInfoUIView;  // the hero's figure
    };
    struct SelectNodeCellInfo {
        StoryNode Node;
        bool IsLock = false;  // by its condition
        bool IsLowBattlePoint = false;
        std::string TypeName, UnlockCondition, BattleScore, RecommendBattlePoint;
    };
    struct RewardCellInfo {
        const ItemInfo* Info = nullptr;
        bool IsGeted = false;
    };
    struct Showing : CallUIEvent {
        // None while no hero of the player has a story. All else is then empty and silent.
        std::shared_ptr<CharacterInfo> Hero;
        ReactiveProperty<CellInfo> MainInfo;
        Rows<StoryNode> NodeCellInfos;
        ReactiveProperty<SelectNodeCellInfo> SelectNodeInfo;
        Rows<RewardCellInfo> RewardCellInfos;
    };

    UICharacterStoryMainModel(ScreenServices& services, LobbyNavigation& navigation, ITutorial& tutorial,
                              AfterBattle& afterBattle, UIRankingModel& rankings, Battles& battles,
                              LobbyBattleController& heroes)
        : GameScreen(services),
          _navigation(navigation),
          _tutorial(tutorial),
          _afterBattle(afterBattle),
          _rankings(rankings),
          _battles(battles),
          _heroes(heroes) {}

    Task<> WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    bool OnEscape(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    void OnClickNodeSlotCell(Showing& it, const StoryNode& node);
    void Select(Showing& it, const StoryNode& node);
    SelectNodeCellInfo DetailsOf(const StoryNode& node, const CharacterInfo& hero) const;

    Task<> ChangeHeroAsync(Showing& it);
    Task<> StartTalkAsync(Showing& it, StoryNode node);
    Task<> StartBattleAsync(Showing& it, const CharacterStoryStageData& node);
    void GotoUnlock(Showing& it, const CharacterStoryStageData& node);

    LobbyNavigation& _navigation;
    ITutorial& _tutorial;
    AfterBattle& _afterBattle;
    UIRankingModel& _rankings;
    Battles& _battles;
    LobbyBattleController& _heroes;

    // The map comes back to the node that was looked at last, unless a new one has opened since.
    const CharacterStoryStageData *_lastNode = nullptr, *_lastUnlockNode = nullptr;
};
