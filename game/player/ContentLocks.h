#pragma once

#include <optional>

#include "engine/base/Scope.h"
#include "game/data/ContentsType.h"
#include "game/data/TutorialType.h"

class IConfirmBox;
class PlayerDataManager;

// Contents that open as the player comes along, each with a tutorial of its own. All others are always open.
class ContentLocks {
public:
    ContentLocks(PlayerDataManager& player, IConfirmBox& box) : _player(player), _box(box) {}

    // The content whose lock it shares: the tracks of the courses have none of their own.
    static eContentsType LockOf(eContentsType content);
    // Whether the lesson is cleared or the rank reached that opens it.
    static bool IsReached(const PlayerDataManager& player, eContentsType content);
    // Without the tutorial it is the condition alone, as the tutorial itself asks before it opens the content.
    bool IsLockContents(eContentsType content, bool ignoreTutorial = false) const;
    // The one that still has to open it, once the player has come far enough.
    std::optional<eTutorialType> TutorialDue(eContentsType content) const;
    // Says how far the player has to come.
    void ShowLockContentsMessage(eContentsType content);
    // False when it is locked; then the player has been told.
    bool TryEnter(eContentsType content);

private:
    PlayerDataManager& _player;
    IConfirmBox& _box;
    Scope _life;
};
