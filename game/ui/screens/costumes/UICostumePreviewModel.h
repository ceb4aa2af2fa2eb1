/*
 * Carries a costume and the skin of the lobby's chosen hero to the preview's view. The costume is
 * fixed when the opening is made, and the skin is filled in by WhenOpenView.
 */
#pragma once

#include "game/ui/framework/stack/GameScreen.h"

class UILobbyModel;
struct ActorSkinData;
struct CostumeData;

// The hero of the lobby tries a costume on, and wears no other.
class UICostumePreviewModel final : public GameScreen<UICostumePreviewModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICostumePreview", .Dim = true, .Repeat = eRepeat::Single};
    struct Showing : CallUIEvent {
        explicit Showing(const CostumeData* costume) : CosData(costume) {}
        const CostumeData* const CosData;
        const ActorSkinData* SkinData = nullptr;
    };

    UICostumePreviewModel(ScreenServices& services, UILobbyModel& lobby) : GameScreen(services), _lobby(lobby) {}
    void WhenOpenView(Showing& it);

private:
    // Held by reference, so the lobby's model has to outlive this one.
    UILobbyModel& _lobby;
};
