#pragma once

#include "game/data/ContentsType.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/UIModel.h"

// The screen that shows a tab, with its arguments: ChildOf<UIShopPackageModel>(ePackageType::Skin).
struct TabChild {
    ScreenId Id;  // none: the host shows the tab itself
    std::function<std::shared_ptr<CallUIEvent>(CallUIEvent& host)> Open;
};

template <class Model, class... Args>
TabChild ChildOf(Args... args) {
    return {Model::Screen.Id,
            [args...](CallUIEvent& host) { return host.Model().UI().OpenChild<Model>(host, args...); }};
}

// The tabs of a screen, as one opening of it holds them:
//
//     TabHost Tabs{*this, {{"UI_Tab_Story", ChildOf<UIStoryStageModel>()},                     in the Showing
//                          {"UI_Tab_Farming", ChildOf<UIFarmingStageModel>(), eContentsType::Farming}}};
//     it.Tabs.Change(0);                                                                       in WhenOpenView
//     ShowRows(it.Tabs.Buttons, *TabBar, it.Life);                                             in the view
//
// A child that takes new arguments (eRepeat::Forward) stays open from one of its tabs to the next.
class TabHost {
public:
    static constexpr int None = -1;
    struct Tab {
        std::string Title;  // a key of the text table
        TabChild Child = {};
        std::optional<eContentsType> Lock = {};
    };

    TabHost(CallUIEvent& host, std::vector<Tab> tabs);

    // True when that tab is shown now. A busy host stays where it is, and so does one whose child refuses to go or
    // whose next one doesn't come; of a lock the player is told. With `instead` the child gets other arguments
    // than those of the table.
    Task<bool> ChangeAsync(int tab, TabChild instead = {});
    void Change(int tab, TabChild instead = {});
    // The present tab anew, as its child has something else to show.
    void Reopen();

    ReactiveProperty<int> CurrentTab{None};  // told when its child is there
    Rows<TabRow> Buttons;                    // a tap changes the tab

private:
    void Show(int tab);

    CallUIEvent& _host;
    const std::vector<Tab> _tabs;
    std::weak_ptr<CallUIEvent> _child;
};
