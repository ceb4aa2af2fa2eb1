/*
 * Fills two gallery pages with buttons, one for each sample, that open popups and screens. Both
 * pages gather their samples in a vector and hand it to ListSamples, which copies a template
 * button for each and puts it under the heading of its group. A click goes to Show, which opens
 * the sample and, if it is one that stays, starts a wait for the back key.
 */
#include "game/app/gallery/PopupsPage.h"

#include "engine/base/Services.h"
#include "engine/platform/App.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIText.h"
#include "game/app/Families.h"
#include "game/app/gallery/SampleAccount.h"
#include "game/data/TextTable.h"
#include "game/net/MainServerHandler.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/popups/SamplePopups.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/stack/UITransitionModel.h"

namespace {

Task<> SeemBusyAsync(Scope& scope) {
    auto& isBusy = Service<MainServerHandler>().IsReq();
    isBusy = true;
    // The guard stands before the wait, so the flag falls after the two seconds and also when the
    // coroutine is destroyed while it waits.
    const Guard over([&isBusy] { isBusy = false; });
    co_await Delay(2, Clock::Real, scope);
}

Task<> CoverAndLiftAsync(Scope& scope) {
    // The guard ends with the coroutine, so the cover is lifted as soon as it is complete.
    const Guard cover = co_await Service<UITransitionModel>().CoverAsync(scope);
}

void Alarm() { Service<PlayerDataManager>().WhenAlarm.Execute({TextTable::Get("UI_Orientation_Complete_Guide")}); }

Task<> CloseAtBackKeyAsync(Scope& scope) {
    co_await Next(Service<App>().Input.WhenBack, scope);
    // Closes all that the controller has open, not just the sample that started the wait.
    Service<UIController>().CloseAll();
}

void Show(const ScreenSample& sample, Scope& scope) {
    sample.Open();
    if (sample.Stays) scope.Start(CloseAtBackKeyAsync(scope));
}

// A button for each, named as the sample, below the heading of its group.
void ListSamples(const std::vector<ScreenSample>& samples, SceneObject& page, Scope& scope) {
    std::map<std::string_view, SceneObject*> groups;
    for (const ScreenSample& sample : samples) {
        // A reference into the map: a group met for the first time is null here, and assigning its
        // copy below also records it for the next samples of that group.
        SceneObject*& group = groups[sample.Group];
        if (!group) {
            group = &page.Find("Group")->Copy(page.Find("Groups"));
            group->SetName(sample.Group);
            group->GetBelow<UIText>()->Set(sample.Group);
            group->SetActive(true);
        }
        SceneObject& entry = page.Find("Sample")->Copy(group->Find("Samples"));
        entry.SetName(sample.Name);
        entry.GetBelow<UIText>()->Set(sample.Name);
        // The sample is copied into the handler because the vector is gone once the page coroutine
        // has returned.
        entry.Get<Button>()->WhenClicked.Subscribe([sample, &scope] { Show(sample, scope); }, scope);
        entry.SetActive(true);
    }
}

}  // namespace

Task<> ShowPopupsAsync(SceneObject& page, Scope& scope) {
    // A tooltip has these buttons only where somebody shows or uses the thing.
    auto& tooltips = Service<UITooltipModel>();
    tooltips.WhenPreview.Subscribe([](const Thing&) {}, scope);
    tooltips.WhenConsume.Subscribe([](const Thing&) {}, scope);

    std::vector<ScreenSample> samples = SamplePopups(Service<UIController>());
    samples.push_back({"Others", "Alarm", &Alarm});
    samples.push_back({"Others", "Busy", [&scope] { scope.Start(SeemBusyAsync(scope)); }});
    samples.push_back({"Others", "Cover", [&scope] { scope.Start(CoverAndLiftAsync(scope)); }});
    ListSamples(samples, page, scope);
    co_return;
}

Task<> ShowScreensAsync(SceneObject& page, Scope& scope) {
    LogInSampleAccount();
    ListSamples(SamplesOfFamilies(Service<UIController>()), page, scope);
    co_return;
}
