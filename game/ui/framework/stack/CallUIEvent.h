#pragma once

#include <memory>
#include <string>

#include "engine/base/Dates.h"
#include "engine/base/Reasons.h"
#include "engine/scene/Ref.h"
#include "game/ui/framework/stack/ScreenInfo.h"

class UIModel;
class UIView;

// How an opening ended.
enum class eClosed { Closed, Failed, NotOpened };

// One opening of a screen. All that belongs to it lives here and ends with it: arguments, what is shown, waits,
// subscriptions, busy reasons. Screens derive their `Showing` from it and keep nothing of an opening in the model,
// since one model can be open several times and a reply can come after the close.
class CallUIEvent : public std::enable_shared_from_this<CallUIEvent> {
public:
    virtual ~CallUIEvent() = default;

    const ScreenInfo& Info() const { return *_info; }
    UIModel& Model() const { return *_model; }
    Ref<UIView> View;  // none until it is bound
    // The one answer to whether it can be seen: its view, its first data and all that it shows are there (see
    // Canvases). Also when it has closed instead.
    bool IsWhole() const;
    // Nobody has seen it yet, and nothing hides it. Until then taps and the back key reach neither it nor what
    // lies below it.
    bool IsComing() const;
    bool TakesPlace = false;  // of another one, which stays until this one is seen: so long it can be left
    int SortOrder = 0;
    Scope Life;

    void Close();  // at once, its children first
    // What the close button does: the screen may refuse or save first. A child that passes the back key is a tab,
    // and closes its host.
    Task<> RequestCloseAsync();
    bool Closed() const { return _closed; }
    // Whether it keeps taps and the back key from what lies below it, also before it can be seen.
    virtual bool Covers() const { return !_info->PassesBy; }
    auto WhenEnded(Scope& scope) { return _ended.Wait(scope); }  // gives how

    // While somebody holds one, `Blocker` covers the view, buttons do nothing and the back key is swallowed.
    Guard Busy(std::string reason) { return BlockReasons.Hold(std::move(reason)); }
    Reasons BlockReasons;
    static constexpr const char* ChangeTab = "ChangeTab";  // a request to close waits for the end of this one

    // When what ShowAccount has shown ends by itself, as an offer does. It sets this each time.
    DateTime ShowsUntil = DateTime::Largest();

    // False keeps the view hidden until the first data is there.
    ReactiveProperty<bool> IsCompleteLoading{true};
    // A screen above asks for it (BlurBeneath). What that means is up to each screen.
    ReactiveProperty<bool> IsApplyBlur{false};

private:
    friend class AccountFollower;
    friend class UIController;
    friend class UIView;
    const ScreenInfo* _info = nullptr;
    UIModel* _model = nullptr;
    std::weak_ptr<CallUIEvent> _host;
    bool _closed = false, _shown = false, _handlesKey = false;
    std::pair<uint64_t, DateTime> _shows;  // the account's revision and the day; none yet
    double _openedAt = 0;
    ScopeSlot _coming;     // until it has been seen
    Guard _loading;        // of its view and its first data
    uint64_t _number = 0;  // in order of opening
    ReactiveProperty<int> _hidden{0};
    int _blurred = 0;
    Signal<eClosed> _ended;
};
