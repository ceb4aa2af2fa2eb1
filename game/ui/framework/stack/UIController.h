#pragma once

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <vector>

#include "engine/ui/Unseen.h"
#include "game/ui/framework/stack/CallUIEvent.h"

class AssetPool;
class App;
class UIImage;

namespace detail {
template <class Showing>
struct AnswerType {
    using Type = eClosed;
};
template <class Showing>
    requires requires(Showing& it) { it.Answer; }
struct AnswerType<Showing> {
    using Type = decltype(Showing::Answer);
};
}  // namespace detail
template <class Model>
using AnswerOf = typename detail::AnswerType<typename Model::Showing>::Type;

// The stack of open screens. Opens and closes them, keeps the dim layer below the highest screen that wants it,
// and hands the back key to exactly one screen.
class UIController {
public:
    static constexpr int TopStep = 50, ChildStep = 10;
    // What lies above the screens, from back to front.
    static constexpr int AlarmOrder = 11000, GuideOrder = 12000, BoxOrder = 14000, CoverOrder = 16000,
                         BusyOrder = 18000, OverlayOrder = 20000, TouchOrder = 30000;

    UIController(AssetPool& assets, App& app);
    ~UIController();

    // The arguments are those of the screen's `Showing`. Its view is there at once when a copy waits in the pool.
    template <class Model, class... Args>
    std::shared_ptr<typename Model::Showing> Open(Args&&... args) {
        return OpenAt<Model>(OrderFrom(Model::Screen.From, Model::Screen.Order), std::forward<Args>(args)...);
    }
    // For who chooses the place.
    template <class Model, class... Args>
    std::shared_ptr<typename Model::Showing> OpenAt(int order, Args&&... args) {
        auto it = std::make_shared<typename Model::Showing>(std::forward<Args>(args)...);
        Begin(Model::Screen.Id, it, order);
        return it;
    }
    // A screen that belongs to another one, and closes before it.
    template <class Model, class... Args>
    std::shared_ptr<typename Model::Showing> OpenChild(CallUIEvent& host, Args&&... args) {
        auto it = std::make_shared<typename Model::Showing>(std::forward<Args>(args)...);
        it->_host = host.weak_from_this();
        Begin(Model::Screen.Id, it, OrderOfChild(host, Model::Screen));
        return it;
    }
    // For those who know only the name. Nothing when there is no such screen, or when it needs arguments.
    std::shared_ptr<CallUIEvent> Open(ScreenId id);

    // Waits until it has closed and gives the field `Answer` of its `Showing`; without one, how it ended.
    template <class Model, class... Args>
    Task<AnswerOf<Model>> OpenAsync(Scope& scope, Args... args) {
        const auto it = Open<Model>(std::move(args)...);
        const eClosed how = co_await it->WhenEnded(scope);
        if constexpr (std::is_same_v<AnswerOf<Model>, eClosed>)
            co_return how;
        else
            co_return it->Answer;
    }

    void Close(ScreenId id);  // the newest of its kind
    void Close(CallUIEvent& it) { End(it, eClosed::Closed); }
    void CloseAll();  // what is open now; what a closing one opens stays

    // The screen may refuse, save first or show how it goes, and so may its children, which are asked before it.
    // True when it is closed.
    Task<bool> RequestCloseAsync(CallUIEvent& it);
    // The same for who closes it later.
    Task<bool> MayCloseAsync(CallUIEvent& it);

    std::vector<ScreenId> Screens() const;  // all that there are
    bool IsOpen(ScreenId id) const { return Find(id) != nullptr; }
    CallUIEvent* Find(ScreenId id) const;  // the newest of its kind
    template <class Model>
    typename Model::Showing* Find() const {
        return static_cast<typename Model::Showing*>(Find(Model::Screen.Id));
    }
    template <class View>
    View* GetView(ScreenId id) const {
        const CallUIEvent* it = Find(id);
        return it && it->View ? dynamic_cast<View*>(it->View.Get()) : nullptr;
    }
    bool IsCovered(const CallUIEvent& it) const;  // by one that was opened later
    const std::vector<std::shared_ptr<CallUIEvent>>& AllEvents() const { return _open; }
    int GetMaxSortOrder() const;  // of the open screens; guide and message boxes do not count
    int OrderFrom(eOrderFrom from, int added = 0) const;

    // True when it is whole, false when it has closed instead. The player sees it a frame later, so that who has
    // waited can clear its place first.
    Task<bool> WaitForOpenAsync(std::shared_ptr<CallUIEvent> it, Scope& scope);
    Task<> WaitForCloseAsync(ScreenId id, Scope& scope);

    ReactiveCommand<CallUIEvent*> WhenCall, WhenClose;  // each opening once
    ReactiveCommand<> WhenFail;                         // a screen that the player waits for won't come
    ReactiveCommand<CallUIEvent*> WhenShow;             // in between: its view is there, and shows it next

    // Where the dim layer lies; nothing when no screen that is seen wants it.
    ReactiveProperty<std::optional<int>> BlackBoardSortOrder;

    // The player has been waiting for a while: for a screen, or on one for what he has chosen.
    ReactiveProperty<bool> IsAwaited{false};
    // A screen that keeps taps and the back key off is about to be seen.
    bool HasComing() const;

    // From when it is seen the screens that were opened before it are not drawn, as long as this is held; the HUD
    // and the guide stay.
    Guard HideBeneath(CallUIEvent& it);
    // They are asked to blur, the HUD too.
    Guard BlurBeneath(const CallUIEvent& it);

    // The back key rests while anyone holds one: for everybody (fades, requests), or for the screens that were
    // open when it was taken, so that a talk or a popup inside a busy flow can be answered. What lies above
    // everything is always heard.
    enum class eBlock { Everybody, OpenBefore };
    Guard BlockEscape(eBlock whom);
    void Escape();

private:
    friend class UIModel;

    using Openings = std::vector<std::shared_ptr<CallUIEvent>>;

    void Begin(ScreenId id, const std::shared_ptr<CallUIEvent>& it, int order);
    Task<> ComeAsync(CallUIEvent& it);
    UIImage& CoverUntilSeen(const CallUIEvent& it, Scope& coming);
    Task<> BindAsync(CallUIEvent& it);
    Task<> LosePatienceAsync(CallUIEvent& it, Scope& patience);
    Task<> HideBeneathAsync(CallUIEvent& above, Scope& hidden);
    void Bind(CallUIEvent& it, UIView& view);
    int OrderOfChild(const CallUIEvent& host, const ScreenInfo& child) const;
    void End(CallUIEvent& it, eClosed how);
    void Fail(CallUIEvent& it, std::string_view why);
    Openings ChildrenOf(const CallUIEvent& host) const;  // newest first
    Openings ScreensBefore(const CallUIEvent& it) const;
    void UpdateBlackBoard();
    void UpdateAwaited();
    bool MayTakeLong(const CallUIEvent& it) const;
    static bool MayBeLeft(const CallUIEvent& it);
    bool TakesEscape(CallUIEvent& it);
    void Leave(CallUIEvent& coming);
    Task<> LeaveTabAsync(CallUIEvent& tab, CallUIEvent& host);
    Task<> CloseByKeyAsync(CallUIEvent& it);

    AssetPool& _assets;
    std::map<ScreenId, UIModel*> _models;
    Openings _open;                         // in order of opening
    std::multiset<uint64_t> _escapeBlocks;  // the newest opening that each one stops
    uint64_t _lastNumber = 0;
    Unseen _leaves;  // a screen, or a page in one
    // When a screen that was seen wanted the dim layer, and when nothing was awaited; real time.
    double _lastDimmed = -1e9, _lastAtEase = 0;
    Scope _life;
};
