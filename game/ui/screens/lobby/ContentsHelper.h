#pragma once

#include "engine/base/Reactive.h"

class ContentLocks;
class IConfirmBox;
class LobbyNavigation;
class PlayerDataManager;
class ShopTable;
struct AchievementData;

// The page of a hero that a mission is about.
enum class eHeroPage { Info, Weapon, Card, Gem };

// Leads from a mission to where it can be done.
class ContentsHelper {
public:
    ContentsHelper(LobbyNavigation& navigation, PlayerDataManager& player, ContentLocks& locks, ShopTable& shop,
                   IConfirmBox& box)
        : _navigation(navigation),
          _player(player),
          _locks(locks),
          _shop(shop),
          _box(box) {}

    // Whether it leads away from here: then the caller closes itself first. Locked contents don't.
    bool IsGotoable(const AchievementData& mission) const;
    void Goto(const AchievementData& mission);

    // The screen of a hero, by group, listens.
    ReactiveCommand<int32_t, eHeroPage> WhenHeroWanted;

private:
    void GotoHero(eHeroPage page, int32_t group);  // 0: the first one
    void GotoStory(int32_t heroGroup);
    void GotoProduct(int32_t shopIndex);

    LobbyNavigation& _navigation;
    PlayerDataManager& _player;
    ContentLocks& _locks;
    ShopTable& _shop;
    IConfirmBox& _box;
    Scope _life;
};
