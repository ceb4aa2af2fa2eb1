#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/stack/TabHost.h"
#include "game/ui/screens/gear/equip/EquipTab.h"
#include "game/ui/screens/heroes/ShownHero.h"

class ContentsHelper;
class LobbyBattleController;
class LobbyNavigation;
struct ActorData;

// In the order of the buttons. A preview has no Equip.
enum class eHeroTab { Normal, Equip, GradeUp, Skill };

// How the page of a hero begins.
struct HeroPageStart {
    eHeroTab StartTab = eHeroTab::Normal;
    eEquipTab SubTab = eEquipTab::Weapon;
    bool ShowLevelUp = false;
};

// The page of one hero. It shows the first tab itself, the others are screens above it; a swipe turns to the next
// hero. It stands below the HUD and hides all else.
//
//     ui.Open<UICharacterInfoModel>(group);
//     ui.Open<UICharacterInfoModel>(PlayerHeroes::CreateDummyCharacterInfo(group, 4, 30));    a preview
class UICharacterInfoModel final : public GameScreen<UICharacterInfoModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICharacterInfo", .From = eOrderFrom::Fixed};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_TotalTest, ToggleTitle, Button_LevelUp, ScrollCharacterLeft,
                  ScrollCharacterRight, Button_Skin, Button_DetailInfo)

    struct CellInfo {
        const ActorData* Data = nullptr;
        std::string Name, Title, IllustratorName;
        int32_t BattlePoint = 0;
        bool CanLevelUp = false, IsRedDotLevelUp = false, IsTotalTestRedDot = false;
    };
    struct Showing : CallUIEvent {
        explicit Showing(int32_t actorGroup, HeroPageStart start = {}) : Hero(actorGroup), Start(start) {}
        explicit Showing(ShownHero::Record preview) : Hero(std::move(preview)) {}

        ShownHero Hero;
        const HeroPageStart Start;
        const std::vector<eHeroTab> TabTypes = TabTypesOf(Hero);
        TabHost Tabs{*this, TabsOf(TabTypes)};
        ReactiveProperty<CellInfo> Page;
        ReactiveProperty<std::string> IllustAddress;

        int IndexOf(eHeroTab tab) const;  // among the buttons; TabHost::None when it has none
    };

    UICharacterInfoModel(ScreenServices& services, LobbyBattleController& heroes, LobbyNavigation& navigation,
                         ContentsHelper& contents);

    // For tutorials: the open page turns to a tab.
    void ChangeTab(eHeroTab tab, eEquipTab subTab = eEquipTab::Weapon);

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    void On(Showing& it, eEventType event);

private:
    static std::vector<eHeroTab> TabTypesOf(const ShownHero& hero);
    static std::vector<TabHost::Tab> TabsOf(const std::vector<eHeroTab>& types);

    static void ShowTab(Showing& it, eHeroTab tab, eEquipTab subTab);
    void TurnPage(Showing& it, int step);

    LobbyBattleController& _heroes;
    LobbyNavigation& _navigation;
    Scope _life;
};

// The hero one step (1 or -1) further in a list that goes round. From outside it, the way leads to its first or
// its last one. 0 when it is empty.
int32_t NeighbourIn(std::span<const int32_t> groups, int32_t group, int step);
