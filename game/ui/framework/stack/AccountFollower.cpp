/*
 * Has a screen's model show the account again once it has moved past what the screen shows.
 * WhenShow brings the first showing; after that each frame's end compares the noted revision and
 * day with the present ones, and the time with ShowsUntil.
 */
#include "game/ui/framework/stack/AccountFollower.h"

#include <algorithm>

#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/framework/stack/UIModel.h"

namespace {

std::pair<uint64_t, DateTime> Present(const PlayerDataManager& player) {
    return {player.Revision(), player.GetCurrentServerKrTime().Date()};
}

}  // namespace

AccountFollower::AccountFollower(UIController& ui, PlayerDataManager& player) : _player(player) {
    ui.WhenShow.Subscribe(
        [this](CallUIEvent* it) {
            if (it->IsCompleteLoading) Show(*it);
        },
        _life);
    const auto isBehind = [this](const auto& it) {
        return it->_shown && !it->Closed() && it->IsCompleteLoading && !it->BlockReasons.Any() && !IsUpToDate(*it);
    };
    const auto follow = [this, &ui, isBehind] {
        if (std::ranges::none_of(ui.AllEvents(), isBehind)) return;  // nearly always
        const auto openings = ui.AllEvents();                        // they may open and close others
        // Asked again, because a Show earlier in this loop may have closed this one or made it
        // busy.
        for (const auto& it : openings)
            if (isBehind(it)) Show(*it);
    };
    EachFrame(Phase::End, follow, _life);
}

void AccountFollower::Show(CallUIEvent& it) {
    // Noted before Follow, so that a change made during it still counts as new.
    it._shows = Present(_player);
    // An old end, already past, would otherwise bring a showing each frame.
    it.ShowsUntil = DateTime::Largest();
    it.Model().Follow(it);
}

bool AccountFollower::IsUpToDate(const CallUIEvent& it) const {
    return it._shows == Present(_player) && _player.GetCurrentServerUTCTime() < it.ShowsUntil;
}
