/*
 * Builds the missions that cover the picture, and the final prize behind them, from the player's
 * event. A mission is claimed by a tap on its cell: the request goes out, the view removes the
 * cover, and then the rewards are shown. The final prize is claimed through On.
 */
#include "game/ui/screens/events/skin/UIEventSkinModel.h"

#include "engine/base/Text.h"
#include "game/data/ActorTables.h"
#include "game/data/ExplainGetter.h"
#include "game/data/TextTable.h"
#include "game/net/requests/EventRequests.h"
#include "game/player/GameEvents.h"
#include "game/ui/framework/popups/Claiming.h"

namespace {

UIEventSkinModel::CellInfo SkinMissionOf(const EventSkinInfo& event, size_t slot) {
    const AchievementData* row = PlayerMissions::GetAchievementData(event.EventData.Achievements[slot]);
    // The other fields keep their defaults, so a slot without a mission counts as taken and covers
    // nothing.
    if (!row) return {slot};
    // Capped at the goal, so 12 of 10 reads as (10/10).
    const auto reached = std::min<int64_t>(event.GetMissionProcressCurrent(slot), row->GoalValue);
    const std::string progress = Format(" ({0}/{1})", reached, row->GoalValue);
    return {slot, TextTable::Get(row->Explain) + progress, ClaimFrom(event.IsGeted(slot), event.IsGetable(slot))};
}

}  // namespace

std::string UIEventSkinModel::Prize::Name() const {
    // The skin comes first, and the spare is named only when there is none. With neither, the name
    // is empty.
    if (Skin) {
        const ActorData* wearer = Service<ActorTable>().FirstOfGroup(Skin->Group);
        return Format(TextTable::Get("UI_EventSkin_Outfit"), TextTable::Get(wearer ? wearer->Name : ""),
                      TextTable::Get(Skin->Name));
    }
    return Spare ? Format("{0} x{1}", ExplainGetter::GetName(*Spare), GetCommaText(Spare->Count)) : "";
}

void UIEventSkinModel::WhenOpenView(Showing& it) {
    const auto event = _player.GetEventSkinInfo();
    if (!event) return;
    it.FollowSeason(*event->MainData);
    it.CellInfos.WhenTapped = [this, &it](const CellInfo& mission) {
        // A tap on a mission that is open or already taken does nothing.
        if (mission.Claim == eClaim::Getable) it.Life.Start(ClaimMissionAsync(it, mission.SlotIndex));
    };
}

void UIEventSkinModel::ShowAccount(Showing& it) {
    const auto event = _player.GetEventSkinInfo();
    if (!event) return;
    std::vector<CellInfo> missions;
    // Slots without a mission get a row too, so the place of a row equals its SlotIndex. The view
    // relies on this to find the cell.
    for (size_t slot = 0; slot < event->EventData.Achievements.size(); slot++)
        missions.push_back(SkinMissionOf(*event, slot));
    it.CellInfos.Replace(std::move(missions));
    it.FinalClaim = ClaimFrom(event->IsGetedFinal(), event->IsGetableFinal());
    it.FinalReward = Prize{event->GetFinalSkin(), EventSkinInfo::GetSpare()};
}

// The slot is taken by value, as the row it came from may be replaced while the reply is awaited.
Task<> UIEventSkinModel::ClaimMissionAsync(Showing& it, size_t slot) {
    const auto reply =
        co_await RequestAsync(it, _server, CS_EventSkinGetReward{.Season = it.Season->Index, .Slot = int(slot)});
    if (!reply) co_return;
    // Held only while the cover goes away, and dropped before the rewards are shown.
    Guard uncovering = it.Busy("Get");
    if (it.WhenPlayFx) co_await it.WhenPlayFx(slot);
    uncovering.Drop();
    co_await ShowRewardsAsync(_ui, _player.Items->ToRewardInfos(reply->RewardInfos), it.Life);
}

Task<> UIEventSkinModel::On(Showing& it, eEventType) {
    // No season was set if the event was missing on opening.
    if (!it.Season) co_return;
    co_await ClaimAsync(it, _server, CS_EventSkinGetFinalReward{.Season = it.Season->Index});
}
