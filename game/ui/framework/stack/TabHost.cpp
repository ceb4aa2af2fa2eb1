#include "game/ui/framework/stack/TabHost.h"

#include "engine/base/Services.h"
#include "engine/world/SceneView.h"
#include "game/player/ContentLocks.h"
#include "game/ui/framework/stack/UIView.h"

TabHost::TabHost(CallUIEvent& host, std::vector<Tab> tabs) : _host(host), _tabs(std::move(tabs)) {
    std::vector<TabRow> rows;
    for (const Tab& tab : _tabs) rows.push_back({.Name = tab.Title});
    Buttons = std::move(rows);
    Buttons.WhenTapped = [this](const TabRow& row) { Change(int(&row - &Buttons[0])); };
}

void TabHost::Change(int tab, TabChild instead) { _host.Life.Start(ChangeAsync(tab, std::move(instead))); }

void TabHost::Reopen() {
    const int tab = CurrentTab;
    if (tab == None || _host.BlockReasons.Any()) return;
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
    if (!co_await MakeRoomAsync(child.Id)) co_return false;
    _child = child.Id;
    if (child.Open) child.Open(_host);

    // An opening whose view doesn't come ends by itself.
    UIController& ui = _host.Model().UI();
    const bool came = !child.Open || co_await ui.WaitForOpenAsync(_child, _host.Life);
    busy.Drop();  // who hears of the tab may go on from there
    Show(came ? tab : None);
    co_return came;
}

Task<bool> TabHost::MakeRoomAsync(ScreenId next) {
    UIController& ui = _host.Model().UI();
    CallUIEvent* present = ui.Find(_child);
    if (!present || (_child == next && present->Info().Repeat == eRepeat::Forward)) co_return true;
    co_return co_await ui.RequestCloseAsync(*present);
}

void TabHost::Show(int tab) {
    for (size_t i = 0; i < Buttons.size(); i++) Buttons[i].IsSelect = int(i) == tab;
    Buttons.Refresh();
    CurrentTab = tab;
}
