/*
 * Swaps the child screen of a host when its tab changes. A tap, Change and Reopen all lead to
 * ChangeAsync, which keeps the host busy while the next child comes. Show runs last, once the
 * outcome is known: it marks the button and sets CurrentTab. _child is weak, so it doesn't keep a
 * closed child alive.
 */
#include "game/ui/framework/stack/TabHost.h"

#include "engine/base/Services.h"
#include "engine/world/SceneView.h"
#include "game/player/ContentLocks.h"
#include "game/ui/framework/stack/UIView.h"

TabHost::TabHost(CallUIEvent& host, std::vector<Tab> tabs) : _host(host), _tabs(std::move(tabs)) {
    std::vector<TabRow> rows;
    for (const Tab& tab : _tabs) rows.push_back({.Name = tab.Title});
    Buttons = std::move(rows);
    Buttons.WhenTapped = [this](const TabRow& row) { Change(int(Buttons.IndexOf(row))); };
}

void TabHost::Change(int tab, TabChild instead) { _host.Life.Start(ChangeAsync(tab, std::move(instead))); }

void TabHost::Reopen() {
    const int tab = CurrentTab;
    if (tab == None || _host.BlockReasons.Any()) return;
    // ChangeAsync takes the current tab for done, so without this the same tab would not be opened
    // anew.
    CurrentTab = None;
    Change(tab);
}

Task<bool> TabHost::ChangeAsync(int tab, TabChild instead) {
    if (tab == CurrentTab) co_return true;
    if (_host.Closed() || _host.BlockReasons.Any()) co_return false;
    const Tab& to = _tabs.at(size_t(tab));
    if (to.Lock && !Service<ContentLocks>().TryEnter(*to.Lock)) co_return false;

    Guard busy = _host.Busy(CallUIEvent::ChangeTab);
    const Guard still = SceneView::HoldPicture();
    const Guard coming = _host.View && _host.IsComing() ? _host.View->Await() : Guard();  // with its first tab
    const TabChild& child = instead.Open ? instead : to.Child;
    UIController& ui = _host.Model().UI();

    // The present one stays until the next one is seen, and altogether when that doesn't come. Another opening of
    // the same screen begins at once, with the view of the last.
    const auto present = _child.lock();
    const bool isOpen = present && !present->Closed(), isSame = isOpen && present->Info().Id == child.Id;
    const bool goesOn = isSame && present->Info().Repeat == eRepeat::Forward;
    if (isOpen && !goesOn && !co_await ui.MayCloseAsync(*present)) co_return false;
    if (isSame && !goesOn) present->Close();

    const auto opened = child.Open ? child.Open(_host) : nullptr;
    const auto next = goesOn ? present : opened;
    // A tab without a child has nothing to wait for and counts as come.
    const bool came = !next || co_await ui.WaitForOpenAsync(next, _host.Life);
    if (came) _child = next;
    if (came && present && !goesOn) present->Close();
    busy.Drop();  // who hears of the tab may go on from there
    // When the next one fails after the present one was closed for it, no tab is left to mark;
    // otherwise the old one stays marked.
    const int last = present && present->Closed() ? None : CurrentTab;
    Show(came ? tab : last);
    co_return came;
}

void TabHost::Show(int tab) {
    for (size_t i = 0; i < Buttons.size(); i++) Buttons[i].IsSelect = int(i) == tab;
    Buttons.Refresh();
    // Set after the buttons, so that whoever is told of the tab finds them right.
    CurrentTab = tab;
}
