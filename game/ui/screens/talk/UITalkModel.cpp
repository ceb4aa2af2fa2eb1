/*
 * Plays a group of talk rows and opens the two screens that show it. PlayAsync walks through the
 * rows, publishes lines and shakes for the view to follow, and waits for WhenNext, which the
 * models fire on a tap. Reading to the end and skipping both finish in ProcessClose, which marks
 * the group as seen; the OpenNewTalkAsync methods ask for that mark first.
 */
#include "game/ui/screens/talk/UITalkModel.h"

#include "engine/base/Services.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/ActorTables.h"
#include "game/data/TalkTables.h"
#include "game/data/TextTable.h"
#include "game/ui/framework/stack/CloseWith.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/talk/AskToSkip.h"

namespace {

LocalSetting SeenMark(int32_t talkGroup) { return {eLocalSettingType::Talk, talkGroup}; }
bool WasSeen(int32_t talkGroup) { return Service<LocalSettingsController>().GetValue(SeenMark(talkGroup), false); }

template <class Model>
Task<> OpenTalkAsync(int32_t talkGroup, bool isVisibleSkip, Scope& scope) {
    // Leaves before a screen is opened, so such a group isn't marked as seen either.
    if (!Service<TalkTable>().FirstOfGroup(talkGroup)) co_return;
    co_await WhileOpenAsync(Service<UIController>().Open<Model>(talkGroup, isVisibleSkip), scope);
}

// Teachers and monsters have no skins: their illustration is named after their body.
std::string IllustOfSpeaker(int32_t actorGroup) {
    const ActorData* actor = Service<ActorTable>().FirstOfGroup(actorGroup);
    if (!actor) return {};
    const std::string own = actor->GetIllustDataAddress();
    // An actor with the Address "A" and no illustration of its own gives "Illust_A". An unknown
    // one has given an empty name above.
    return own.empty() ? "Illust_" + actor->Address : own;
}

}  // namespace

// Only the wait for a tap hears one, so a tap that comes while a speaker is being loaded skips no line.
Task<> TalkShowing::PlayAsync() {
    Guard coming = View->Await();  // with its first line
    for (const TalkData* row : Service<TalkTable>().OfGroup(DataGroup)) {
        switch (row->TalkActionType) {
        case eTalkActionType::Ment:
            co_await ShowLineAsync(*row);
            // Dropped only when the line is loaded, so the view doesn't come up without it.
            coming.Drop();
            co_await Next(WhenNext, Life);
            break;
        case eTalkActionType::Shake:
            if (!View->Active()) co_await NextFrame(Life);  // as a first row it comes before the view listens
            coming.Drop();
            WhenShake.Execute(row->FParam1, row->FParam2);
            // A shake holds the talk until a tap, as a line does. Its release goes on by itself
            // after a frame.
            co_await Next(WhenNext, Life);
            break;
        case eTalkActionType::ShakeRelease:
            WhenShakeRelease.Execute();
            co_await NextFrame(Life);
            break;
        case eTalkActionType::None: break;
        }
    }
    // A talk without a single line or shake also gets here and counts as seen.
    ProcessClose();
}

Task<> TalkShowing::ShowLineAsync(const TalkData& row) {
    // Loaded before Current is touched, so the old line stays whole during the wait. FParam1 is
    // the speaker's group here, but the seconds in a Shake row.
    IllustRef speaker = co_await LoadIllustAsync(IllustOfSpeaker(int32_t(row.FParam1)), Life);
    const std::string name = row.TParam1.empty() ? "" : TextTable::Get(row.TParam1);
    Current = {std::move(speaker), name, TextTable::Get(row.TParam2)};
}

void TalkShowing::ProcessClose() {
    // Marked before the close, so whoever waits for the talk to end already finds it seen.
    Service<LocalSettingsController>().Save(SeenMark(DataGroup), true);
    Close();
}

// --- The full screen ---

Task<> UITalkModel::OpenAsync(int32_t talkGroup, Scope& scope) {
    return OpenTalkAsync<UITalkModel>(talkGroup, true, scope);
}

// True tells only that the talk wasn't seen before: a group without rows gives it too.
Task<bool> UITalkModel::OpenNewTalkAsync(int32_t talkGroup, Scope& scope) {
    if (WasSeen(talkGroup)) co_return false;
    co_await OpenAsync(talkGroup, scope);
    co_return true;
}

void UITalkModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Next) it.WhenNext.Execute();
    // Runs on the showing's own Life, because the question takes time and an event handler can't
    // wait for it.
    if (event == eEventType::Skip) it.Life.Start(ProcessSkipAsync(it));
}

bool UITalkModel::OnEscape(Showing& it) {
    On(it, eEventType::Skip);
    return true;
}

// The guard is held until the question is answered. A no leaves the talk at its present line.
Task<> UITalkModel::ProcessSkipAsync(Showing& it) {
    const Guard asking = it.Busy("Skip");
    if (co_await AskToSkipAsync(_ui, it.Life)) it.ProcessClose();
}

// --- The half one ---

Task<> UITalkHalfModel::OpenAsync(int32_t talkGroup, bool isVisibleSkip, Scope& scope) {
    return OpenTalkAsync<UITalkHalfModel>(talkGroup, isVisibleSkip, scope);
}

Task<bool> UITalkHalfModel::OpenNewTalkAsync(int32_t talkGroup, bool isVisibleSkip, Scope& scope) {
    if (WasSeen(talkGroup)) co_return false;
    co_await OpenAsync(talkGroup, isVisibleSkip, scope);
    co_return true;
}

void UITalkHalfModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Next) it.WhenNext.Execute();
    if (event == eEventType::Skip) it.ProcessClose();
}

// Doesn't look at IsVisibleSkip, which governs the button alone.
bool UITalkHalfModel::OnEscape(Showing& it) {
    it.ProcessClose();
    return true;
}
