#pragma once

#include <string>

#include "engine/base/Reactive.h"

class AuthService;
class PlayerDataManager;
class UIImage;

// How players are shown, wherever they are: a name and a teacher's portrait.

struct PlayerName {
    std::string Shown;
    bool IsEnableChange = false;  // a name is chosen once
};
// Now, and with each change until the scope ends.
void FollowName(ReactiveProperty<PlayerName>& name, PlayerDataManager& player, const AuthService& auth,
                Scope& scope);

// The same for the sprite of the player's own portrait.
void FollowPortrait(ReactiveProperty<std::string>& sprite, PlayerDataManager& player, Scope& scope);

// The sprite of a portrait item; 0 is the one that everybody has.
std::string PortraitSprite(int32_t item);
void ShowPortrait(UIImage& image, std::string_view sprite);
