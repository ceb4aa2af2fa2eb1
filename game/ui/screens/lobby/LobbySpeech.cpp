/*
 * Chooses what is said in the lobby and when. Begin and Touch each put a new SpeakAsync loop into
 * the schedule of a Talk, and the loop waits, then lets SayOne pick among the lines of the hero or
 * the hints. The Talk carries the shared state: the last speech, which SayOne rules out for the
 * next pick, and the time before which touches are ignored. FollowHint runs the action stored with
 * the current speech.
 */
#include "game/ui/screens/lobby/LobbySpeech.h"

#include <algorithm>

#include "engine/base/Services.h"
#include "game/core/CRandom.h"
#include "game/data/ActorTables.h"
#include "game/data/TextTable.h"
#include "game/player/ContentLocks.h"
#include "game/player/GameEvents.h"
#include "game/player/Marks.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerShop.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/screens/gacha/GachaHelper.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/lobby/UILobbyHUDModel.h"

namespace {

// Three turns in four ask for hints first. When there are none, the hero speaks instead, so the
// real share may be lower.
constexpr float ShareOfHints = 0.75f;
// Lines are numbered 1 to 10, in the text key as well as in the speech type.
constexpr int LinesOfHero = 10;
constexpr int32_t FirstDayWithHints = 3;  // of the newcomer's, from 0
// The speech type IAP400 in Hints spells this number out, so the two change together.
constexpr int32_t DailyPackage = 400;

// The same clock as the pauses in SpeakAsync, so touch times and pauses run alike.
double RealTime() { return FrameLoop::Current().Now(Clock::Real); }

// Takes its candidates by value, since it strikes out the type said last: after LobbyActor3, ten
// lines shrink to nine. If nothing is left, as with a single hint that was just given, the old
// speech stays.
void SayOne(LobbySpeech::Talk& talk, std::vector<SpeechBoxCellInfo> candidates) {
    if (const auto& last = talk.SpeechBoxInfo.Value())
        std::erase_if(candidates, [&last](const auto& it) { return it.SpeechType == last->SpeechType; });
    if (!candidates.empty()) talk.SpeechBoxInfo = CRandom.GetRandom(candidates);
}

}  // namespace

// Forgets the last speech, because types such as LobbyActor3 are the same for all heroes and would
// rule out a line of the new one.
void LobbySpeech::Begin(Talk& talk, int32_t actorGroup, double seconds) {
    talk.ActorGroup = actorGroup;
    talk.SpeechBoxInfo = std::nullopt;
    Scope& schedule = talk.Schedule.Renew(talk.Life);
    schedule.Start(SpeakAsync(talk, seconds, schedule));
}

// A line of the loop at second 20 holds touches off until 23. A touch at 24 is answered, blocks
// further ones until 27 and moves the loop's next turn to 34. Without lines there is no answer,
// but the schedule still starts afresh.
void LobbySpeech::Touch(Talk& talk) {
    if (RealTime() < talk.ValidTouchTime) return;
    if (auto lines = Lines(talk.ActorGroup, "Touch"); !lines.empty()) {
        SayOne(talk, std::move(lines));
        talk.WhenTouchActorIllust.Execute();
        talk.ValidTouchTime = RealTime() + SpeechBoxShowTime;
    }
    Scope& schedule = talk.Schedule.Renew(talk.Life);
    schedule.Start(SpeakAsync(talk, SpeechBoxPeriodTime, schedule));
}

void LobbySpeech::FollowHint(Talk& talk) {
    const auto said = talk.SpeechBoxInfo.Value();  // a copy, as the lobby may close on the way
    if (said && said->IsTeacherSpeech()) said->OnClickSlotCell();
}

// Has no end of its own; it runs until its scope ends. The first pause is the caller's, the later
// ones last SpeechBoxPeriodTime.
Task<> LobbySpeech::SpeakAsync(Talk& talk, double firstPause, Scope& scope) {
    for (double pause = firstPause;; pause = SpeechBoxPeriodTime) {
        co_await Delay(pause, Clock::Real, scope);
        talk.ValidTouchTime = RealTime() + SpeechBoxShowTime;
        // The HUD's own order doesn't count as covering, just a higher one.
        const bool isCovered = std::ranges::any_of(
            _ui.AllEvents(), [](const auto& it) { return it->SortOrder > UILobbyHUDModel::Screen.Order; });
        // A turn skipped here isn't made up for; the next comes after a full pause.
        if (isCovered || _tutorial.IsPlaying()) continue;
        auto hints = CRandom.Chance(ShareOfHints) ? Hints() : std::vector<SpeechBoxCellInfo>();
        SayOne(talk, hints.empty() ? Lines(talk.ActorGroup, "Random") : std::move(hints));
    }
}

// A skin may have lines of its own, in place of those of the uniform.
std::vector<SpeechBoxCellInfo> LobbySpeech::Lines(int32_t actorGroup, std::string_view kind) const {
    const auto hero = _player.Heroes->GetCharacterInfoByGroup(actorGroup);
    if (!hero || !hero->SkinData) return {};
    std::vector<SpeechBoxCellInfo> lines;
    for (int i = 1; i <= LinesOfHero; i++) {
        const auto keyOf = [&](int32_t skin) { return Format("Lobby_{0}_{1}_Ment_{2:00}", skin, kind, i); };
        const std::string own = keyOf(hero->SkinData->Index);
        const bool hasOwn = Service<TextTable>().ContainsKey(own);
        lines.push_back({Format("LobbyActor{0}", i), hasOwn ? own : keyOf(hero->Data->DefaultSkin)});
    }
    return lines;
}

std::vector<SpeechBoxCellInfo> LobbySpeech::Hints() const {
    const auto newcomer = _player.GetEventOnBoardingInfo();
    // Days 0, 1 and 2 give no hints, day 3 is the first that does. Without a newcomer's record
    // there are none either.
    if (!newcomer || newcomer->GetActiveDay(true) < FirstDayWithHints) return {};

    using enum eContentsType;
    std::vector<SpeechBoxCellInfo> hints;
    // Checks the lock twice: now, to leave out what can't be entered, and again at the tap, as the
    // hint may have stood for a while.
    const auto add = [&](const char* type, const char* text, eContentsType to, std::optional<int32_t> place = {}) {
        if (_locks.IsLockContents(to)) return;
        hints.push_back({type, text, [this, to, place] {
                             if (!_locks.IsLockContents(to)) _navigation.Goto(to, place);
                         }});
    };
    if (_player.Shop->GetIAPShopPurchaseCount(DailyPackage) == 0)
        add("IAP400", "Lobby_Content_Play_DailyPackage", ShopPackage);
    if (const GachaMainData* banner = _gacha.GetActorGachaMainData(); banner && _player.Shop->HasAdDrawLeft(*banner))
        add("GachaActorAd", "Lobby_Content_Play_AdRecriutment", GachaActorBase, banner->Index);
    if (const GachaMainData* banner = _gacha.GetWeaponGachaMainData(); banner && _player.Shop->HasAdDrawLeft(*banner))
        add("GachaWeaponAd", "Lobby_Content_Play_AdSupply", GachaWeaponBase, banner->Index);
    if (_player.Data.AbilityTestInfo.Data && !_player.Progress->IsClearAbilityTest())
        add("AbilityTest", "Lobby_Content_Play_ChallengMode", AbilityTest);
    if (_marks.IsOn(eReddotType::StageOlympiadDailyClear))
        add("Olympiad", "Lobby_Content_Play_BossRaid", Olympiad);
    if (_marks.IsOn(eReddotType::IntensiveMajor))
        add("IntensiveMajor", "Lobby_Content_Play_Major", IntensiveMajor);

    // Every hero with an unfinished story adds a candidate, so twenty such heroes outnumber the
    // few hints above.
    for (const auto& [group, hero] : _player.Heroes->GetAllCharacterInfos()) {
        if (_player.Heroes->IsAllClearCharacterStory(*hero)) continue;
        hints.push_back(
            {Format("CharacterStory{0}", group), Format("Lobby_Content_Play_Story_{0}", group), [this, group] {
                 // Must come before Goto, which is given the content here but not whose story it
                 // is.
                 _player.Heroes->SetCurrentCharacterStoryGroup(group);
                 _navigation.Goto(CharacterStory);
             }});
    }
    return hints;
}
