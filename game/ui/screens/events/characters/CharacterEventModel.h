/*
 * Holds what the screens of the heroes' events have in common. WhenOpenView sets up what stays the
 * same during an opening, and ShowAccount copies the account into the Showing and can be run again
 * after a change. Taps and buttons start tasks in the life of the Showing, which send a request
 * and then show what was won. The concrete model is the template argument, so its own parts are
 * called without virtual methods.
 */
#pragma once

#include "game/player/GameEvents.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/framework/cells/Claims.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/popups/ResultPopup.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/stack/ILobbyNavigation.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/events/EventSeason.h"

// What the openings of the heroes' events share: the material to gather, and a page of missions.
struct CharacterEventShowing : EventShowing {
    enum class eViewType { Main, Mission, TeacherMission };
    ReactiveProperty<eViewType> ViewType{eViewType::Main};

    // Stays null if the event wasn't running at the opening, so readers have to check it. Points
    // into the game's data and isn't owned.
    const ItemData* MaterialItemData = nullptr;
    ReactiveProperty<int32_t> MaterialCount{0};

    Rows<MissionRow> MissionDailyCellInfos, MissionAccCellInfos;
    ReactiveProperty<bool> IsMissionGetable{false};
    void SetupMissionCellInfos(const CharacterEventInfo& info, const CharacterEventData& row);
};

// An event of a hero. `Me` brings
//
//     FindEvent()               the account's view of it, if it runs
//     SetupMainInfos(it, info)  what is its own
//     MissionsRequest           the request that claims all missions
//     Help                      the model of its help
//
// and hands the events that it doesn't know to OnShared.
template <class Me>
class CharacterEventModel : public GameScreen<Me> {
public:
    using GameScreen<Me>::GameScreen;
    using eViewType = CharacterEventShowing::eViewType;

    // Without a running event nothing is set up: the season, the material and the tap handlers
    // stay as they were.
    void WhenOpenView(auto& it) {
        const auto info = Self().FindEvent();
        if (!info) return;
        it.FollowSeason(*info->MainData);
        it.MaterialItemData = info->EventData.StageReward.Data;
        // Both lists share this handler. A tap on one claimable row claims all missions, as the
        // request names no row.
        const auto tap = [this, &it](const MissionRow& row) {
            if (TapClaims(row.Reward.get(), row.Claim())) it.Life.Start(ClaimMissionsAsync(it));
        };
        it.MissionDailyCellInfos.WhenTapped = tap;
        it.MissionAccCellInfos.WhenTapped = tap;
    }

    // Fills the shared values first and then lets Me add its own. If the event has ended, the last
    // values stay on the screen.
    void ShowAccount(auto& it) {
        const auto info = Self().FindEvent();
        if (!info) return;
        it.MaterialCount = info->GetMaterialCount();
        it.SetupMissionCellInfos(*info, info->EventData);
        Self().SetupMainInfos(it, *info);
    }

    // True means that the key has been used up: it leads from a mission or teacher page back to
    // the main one. On the main page it is left to the caller.
    bool OnEscape(auto& it) {
        if (it.ViewType == eViewType::Main) return false;
        it.ViewType = eViewType::Main;
        return true;
    }

protected:
    // The event's type is a template parameter because each model has its own enum. The names used
    // here must exist in that enum, or the model doesn't compile.
    void OnShared(auto& it, auto event) {
        using eEvent = decltype(event);
        switch (event) {
        case eEvent::ButtonMission: return it.ViewType.Set(eViewType::Mission);
        case eEvent::ButtonCloseMission: return it.ViewType.Set(eViewType::Main);
        case eEvent::ButtonGetAllEventAchievement: return it.Life.Start(ClaimMissionsAsync(it));
        case eEvent::ButtonHelp: this->_ui.template Open<typename Me::Help>(); return;
        case eEvent::ButtonGotoPackageShop: return LeaveFor(eContentsType::ShopPackage, it);
        default: return;
        }
    }

    // Fits replies of different requests, as long as they carry RewardInfos.
    Task<> ShowWonAsync(CallUIEvent& it, const auto& reply) {
        return ShowRewardsAsync(this->_ui, this->_player.Items->ToRewardInfos(reply.RewardInfos), it.Life);
    }

private:
    // Me keeps FindEvent, SetupMainInfos, Help and MissionsRequest private, which is why it has to
    // make this base its friend.
    Me& Self() { return static_cast<Me&>(*this); }

    Task<> ClaimMissionsAsync(auto& it) {
        // Checked again at the start of the task, since the rows or the event may have changed
        // since the opening. With nothing to claim, no request is sent.
        if (!it.IsMissionGetable || !Self().FindEvent()) co_return;
        const typename Me::MissionsRequest request{.Season = it.Season->Index};
        const auto reply = co_await RequestAsync(it, this->_server, request);
        if (reply) co_await ShowWonAsync(it, *reply);
    }
};

// Celebrates something that is finished: a chapter, a teacher's basket, all trays.
template <ScreenId Id, class Finished>
class CharacterEventResultModel final : public ScreenModel<CharacterEventResultModel<Id, Finished>> {
public:
    static constexpr ScreenInfo Screen{.Id = Id};
    struct Showing : CallUIEvent {
        // The subject may be left out, as for an event that has nothing to tell its result screen.
        // A pointer given here isn't owned and must outlive the screen.
        explicit Showing(Finished subject = {}) : Subject(subject) {}
        const Finished Subject;
    };
    explicit CharacterEventResultModel(UIController& ui) : ScreenModel<CharacterEventResultModel>(ui) {}
    void WhenOpenView(Showing& it) { PlayAsResult(it); }
};
