#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"

class LocalSettingsController;
class UILobbyModel;
struct ActorData;
struct CharacterInfo;
struct ClassData;

// Lets the player choose who stands in the lobby. Only the device knows of it.
class UIChangeLobbyModel final : public GameScreen<UIChangeLobbyModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIChangeLobby", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Confirm)

    struct ClassRow {
        const ClassData* Data;
        bool IsSelect = false;
    };
    struct HeroRow {
        const ActorData* Data;
        std::shared_ptr<CharacterInfo> Info;  // none: not the player's
        bool IsLobby = false;
        bool IsSelect = false;
    };
    struct Showing : CallUIEvent {
        Rows<ClassRow> TabCellInfos;
        Rows<HeroRow> CellInfos;
        ReactiveProperty<std::string> Figure;  // of the hero who would stand there
    };

    UIChangeLobbyModel(ScreenServices& services, UILobbyModel& lobby, LocalSettingsController& settings)
        : GameScreen(services),
          _lobby(lobby),
          _settings(settings) {}

    void WhenOpenView(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    void SelectClass(Showing& it, const ClassRow& tab) const;
    Task<> ConfirmAsync(Showing& it);

    UILobbyModel& _lobby;
    LocalSettingsController& _settings;
};
