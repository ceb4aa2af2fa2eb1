/*
 * Declares the model of the player's card. Showing holds the account's data and the collection
 * rows, and events from the view arrive in On.
 */
#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/account/profile/PlayerFace.h"

// AuthService needs no line here, as PlayerFace.h declares it.
class Device;
class LobbyNavigation;

// The player's card: name, portrait, academy rank, and how much of everything has been collected.
class UIProfileModel final : public GameScreen<UIProfileModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIProfile", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_ChangeNickName, Button_CopyUserId, Button_ChangeProfile,
                  Button_AcademyPass)

    struct CollectionRow {
        std::string Name, Info;
        // Position among the icon objects of the cell, starting at 0. It has no meaning in a
        // locked row.
        size_t IconIndex = 0;
        bool IsLock = false;  // keeps a place free
    };
    struct Showing : CallUIEvent {
        ReactiveProperty<PlayerName> NickName;
        ReactiveProperty<std::string> Portrait, Rank;
        ReactiveProperty<float> RankExpRate{0};
        // Plain strings, read once by the view's Initialize, so they have to be filled before it.
        // The reactive fields may change later.
        std::string CreateTime = "UNKNOWN", UserId = "UNKNOWN";
        Rows<CollectionRow> CellInfos;
    };

    // The three services are kept by reference and must outlive the model.
    UIProfileModel(ScreenServices& services, AuthService& auth, LobbyNavigation& navigation, Device& device)
        : GameScreen(services),
          _auth(auth),
          _navigation(navigation),
          _device(device) {}

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    std::vector<CollectionRow> Collections() const;

    AuthService& _auth;
    LobbyNavigation& _navigation;
    Device& _device;
};
