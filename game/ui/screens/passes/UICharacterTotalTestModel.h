#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/passes/PassMissions.h"
#include "game/ui/screens/passes/PassTracks.h"

class LobbyNavigation;
struct CharacterInfo;

// A hero's report card: missions of its growth earn points, and the points raise a pass of its own.
class UICharacterTotalTestModel final : public GameScreen<UICharacterTotalTestModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICharacterTotalTest", .Dim = true};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_GetAllMission, Button_BuyPass)
    enum eTab { Tab_Mission, Tab_Reward };

    struct Standing {
        int32_t Level = 0, Grade = 0;
        int32_t Exp = 0, ExpPerLevel = 0;  // within the level
        bool operator==(const Standing&) const = default;
    };
    struct Showing : CallUIEvent {
        explicit Showing(int32_t actorGroup) : ActorGroup(actorGroup) {}
        const int32_t ActorGroup;
        std::shared_ptr<const CharacterInfo> Hero;

        ReactiveProperty<Standing> Report;
        Rows<TabRow> TabCellInfos;
        Rows<PassMissionRow> Missions;  // kind by kind, each under its heading
        PassTracks Tracks;
    };

    UICharacterTotalTestModel(ScreenServices& services, LobbyNavigation& navigation);
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it) { Refresh(it, eRows::Refreshed); }
    Task<> On(Showing& it, eEventType event);

private:
    void Refresh(Showing& it, eRows what);
    std::vector<PassMissionRow> MissionsOf(int32_t actorGroup) const;
    Pass PassOf(const CharacterInfo& hero) const;
    Task<> ClaimMissionsAsync(Showing& it);
};
