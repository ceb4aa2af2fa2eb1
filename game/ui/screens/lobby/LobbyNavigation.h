#pragma once

#include <functional>
#include <map>
#include <optional>
#include <span>

#include "engine/base/Reasons.h"
#include "game/data/ContentsType.h"
#include "game/ui/framework/stack/ILobbyNavigation.h"
#include "game/ui/framework/stack/ScreenId.h"

class ContentLocks;
class ITutorial;
class UIController;
struct ContentRow;

// The main menus, one for each button at the lobby's lower edge.
ENUM(eLobbyMenu, int32_t, None = 0, Lobby, Formation, Character, Gacha, Shop)

// The way to a content, and to a place in it where it has several: a lesson, a banner, the product that comes
// first.
struct ContentLink {
    eContentsType Content = eContentsType::eNone;
    std::optional<int32_t> Place;
};

// Leads through the lobby: from menu to menu, and from anywhere to any content. There is one switch or link at a
// time, and no screen is waited for without end.
class LobbyNavigation final : public ILobbyNavigation {
public:
    LobbyNavigation(UIController& ui, ContentLocks& locks, ITutorial& tutorial)
        : _ui(ui),
          _locks(locks),
          _tutorial(tutorial) {}

    // Opens the lobby's own menu, then the content that waits for it. All that goes on here ends with the lobby.
    void Enter(Scope& lobby);

    // Closes what is open and leads to the content: now, or as soon as there is a lobby. The latest call wins.
    void Goto(eContentsType content) override { Goto(content, std::nullopt); }
    void Goto(eContentsType content, std::optional<int32_t> place);
    // The same when the lobby comes the next time, as after a battle.
    void Next(eContentsType content, std::optional<int32_t> place = {}) { _next = {content, place}; }
    bool HasLink() const { return _link || _next || _follows; }  // one waits, or is being followed

    // False when something else is going on, an open screen refuses to close, or there is no such menu. Choosing
    // the present one closes what lies over it, but not in recruitment and in the shop.
    Task<bool> ChangeMenuAsync(eLobbyMenu menu, ContentLink link = {});
    void ChangeMenu(eLobbyMenu menu);  // as the player does by its button
    ReactiveProperty<eLobbyMenu> CurrentMenu{eLobbyMenu::None};

    // While anyone holds one, the menu stays, links wait, and the back key rests for the screens below.
    Guard Busy(std::string reason);
    Reasons BlockReasons;

    // Takes the lobby's frame out of the picture.
    Guard HideUI();
    ReactiveProperty<bool> IsHide{false};

    // For screens that need to know the link, or something from the server first. The function gives false when
    // the screen will not come.
    using Opener = std::function<Task<bool>(ContentLink link)>;
    void OpenWith(ScreenId screen, Opener open) { _openers[screen] = std::move(open); }
    // Over whatever is open, and whatever the locks say.
    Task<bool> OpenAsync(ScreenId screen, ContentLink link = {});
    void Open(ScreenId screen, ContentLink link = {});
    ReactiveCommand<ScreenId, ContentLink> WhenOpened;

private:
    Task<> EnterAsync();
    Task<> FollowAsync();
    // Gives what its tutorial still has to open.
    Task<std::optional<eContentsType>> FollowAsync(ContentLink link);
    Task<bool> ReachAsync(const ContentRow& row, ContentLink link);
    Task<> ShowAsync(const ContentRow& row, ContentLink link, Guard still);
    Task<bool> WaitUntilFree();
    Task<bool> HaveComeAsync(std::span<const ScreenId> screens);
    Task<bool> CloseOverAsync(ScreenId main);

    UIController& _ui;
    ContentLocks& _locks;
    ITutorial& _tutorial;
    std::map<ScreenId, Opener> _openers;
    std::optional<ContentLink> _link, _next;  // to be followed in this lobby, and in the next one
    bool _follows = false;
    int _hiders = 0;
    ScopeSlot _visit;
};
