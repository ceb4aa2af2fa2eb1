#pragma once

#include <string>
#include <string_view>

class AuthService;
class PlayerDataManager;
class UIImage;

// How players are shown, wherever they are: a name and a teacher's portrait.

struct PlayerName {
    std::string Shown;
    bool IsEnableChange = false;  // a name is chosen once
};
PlayerName NameOf(const PlayerDataManager& player, const AuthService& auth);

// The sprite of a portrait item; 0 is the one that everybody has.
std::string PortraitSprite(int32_t item);
void ShowPortrait(UIImage& image, std::string_view sprite);
