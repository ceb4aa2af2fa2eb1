/*
 * Keeps the open screens in _open, from oldest to newest, and works out sorting order, dim layer
 * and back key from that list. Begin fills in an opening, adds it and starts BindAsync, which
 * rents the view and binds it; End takes the opening out again, also when no view came. An opening
 * stands in the list before its view is there, so whoever goes through the list must expect an
 * empty View.
 */
#include "game/ui/framework/UIController.h"

#include <algorithm>
#include <ranges>

#include "engine/base/Log.h"
#include "engine/platform/App.h"
#include "engine/scene/Stage.h"
#include "engine/ui/Canvas.h"
#include "game/core/AssetPool.h"
#include "game/ui/framework/UIModel.h"
#include "game/ui/framework/UIView.h"

namespace {
constexpr double LongestWaitForView = 10;

// Relies on the order in which eOrderFrom is declared: from Guide on nothing counts as a screen,
// so it neither raises GetMaxSortOrder nor gets hidden by HideBeneath.
bool IsScreen(const CallUIEvent& it) { return it.Info().From < eOrderFrom::Guide; }
}  // namespace

UIController::UIController(AssetPool& assets, App& app) : _assets(assets) {
    app.Input.WhenBack.Subscribe([this] { Escape(); }, _life);
}

UIController::~UIController() = default;

// --- Opening ---

std::shared_ptr<CallUIEvent> UIController::Open(ScreenId id) {
    const auto model = _models.find(id);
    // Null for an unknown id and also when the model's MakeShowing gives nothing; the caller gets
    // that null back.
    auto it = model == _models.end() ? nullptr : model->second->MakeShowing();
    if (it)
        Begin(id, it, OrderFrom(model->second->Info().From, model->second->Info().Order));
    else
        LogWarning("nothing opens " + EnumName(id) + (model == _models.end() ? "" : " without arguments"));
    return it;
}

void UIController::Begin(ScreenId id, const std::shared_ptr<CallUIEvent>& it, int order) {
    const auto model = _models.find(id);
    if (model == _models.end()) throw std::logic_error("no model was made for " + EnumName(id));
    it->_model = model->second;
    it->_info = &it->_model->Info();
    it->SortOrder = order;
    it->_number = ++_lastNumber;
    it->_openedAt = FrameLoop::Current().Now(Clock::Real);
    // Unless the screen may be open many times, a second opening is refused. It never enters
    // _open, yet its life ends and _ended is set, so whoever waits for it is answered with
    // NotOpened.
    if (CallUIEvent* open = it->_info->Repeat == eRepeat::Many ? nullptr : Find(id)) {
        if (it->_info->Repeat == eRepeat::Forward) it->_model->Forwarded(*open, *it);
        it->_closed = true;
        it->Life.End();
        it->_ended.Set(eClosed::NotOpened);
        return;
    }
    // Must come before BindAsync starts, which can run to its end at once: a failure there calls
    // End, which takes the opening out of this list.
    _open.push_back(it);
    UpdateBlackBoard();
    WhenCall.Execute(it.get());
    it->Life.Start(BindAsync(it));
}

// Holds the opening by value, so that it stays alive across the wait for the view.
Task<> UIController::BindAsync(std::shared_ptr<CallUIEvent> it) {
    const std::string address = it->Model().ViewAddress();
    const Ref<UIView> view = co_await _assets.RentAsync<UIView>(address, LongestWaitForView, it->Life);
    if (!view) {
        LogError("no view came from " + address);
        End(*it, eClosed::Failed);
        co_return;
    }
    it->View = view;
    // From here on End also calls WasClosed, so that it answers the call of Opened below.
    it->_shown = true;
    view->Object().SetParent(&Stage::Current().Lasting());
    it->Model().Opened(*it);
    // Opened may already have closed the screen; its view has then gone back to the pool and must
    // not be bound.
    if (!it->Closed()) view->Bind(*it);
}

int UIController::OrderFrom(eOrderFrom from, int added) const {
    switch (from) {
    case eOrderFrom::Fixed: return added;
    case eOrderFrom::Guide: return GuideOrder + added;
    case eOrderFrom::Boxes:
    case eOrderFrom::Overlay: {
        // Boxes and overlays each start from a floor of their own and rise only above open boxes.
        // Overlays don't count one another.
        int highest = from == eOrderFrom::Boxes ? BoxOrder : OverlayOrder;
        for (const auto& it : _open)
            if (it->Info().From == eOrderFrom::Boxes) highest = std::max(highest, it->SortOrder);
        return highest + TopStep + added;
    }
    case eOrderFrom::Lobby: {
        const CallUIEvent* lobby = Find(ScreenId::UILobby);
        return (lobby ? lobby->SortOrder : 0) + added;
    }
    // The newest opening is taken as the host, even if another one is sorted higher.
    case eOrderFrom::Host: return (_open.empty() ? 0 : _open.back()->SortOrder) + ChildStep + added;
    case eOrderFrom::Top: break;
    }
    // Guides and boxes don't count here: with a lobby at 0, a mail at 50 and a guide above both,
    // the next screen gets 100.
    return GetMaxSortOrder() + TopStep + added;
}

// --- Closing ---

void CallUIEvent::Close() { Model().UI().Close(*this); }

void UIController::End(CallUIEvent& event, eClosed how) {
    if (event._closed) return;
    const auto it = event.shared_from_this();
    // Set before any handler runs, so that a second close from within one returns at the check
    // above and the first reason stands.
    it->_closed = true;
    // Ends before the view is returned, since the subscriptions that touch the view hang on this
    // life.
    it->Life.End();
    if (it->View) _assets.Return(it->View->Object());
    std::erase(_open, it);
    UpdateBlackBoard();
    WhenClose.Execute(it.get());
    if (it->_shown) it->Model().WasClosed(*it);
    it->_ended.Set(how);
    FrameLoop::Current().KeepUntilIdle(it, it->Life);  // whoever closed it may still look at it in this frame
}

void UIController::Close(ScreenId id) {
    if (CallUIEvent* it = Find(id)) Close(*it);
}

void UIController::CloseAll() {
    // A copy, since closing erases from _open. What a handler opens meanwhile is not in it and
    // isn't closed here.
    const auto present = _open;
    for (const auto& it : present) Close(*it);
}

Task<bool> UIController::RequestCloseAsync(ScreenId id) {
    CallUIEvent* it = Find(id);
    if (!it) co_return true;
    co_return co_await it->Model().AskedToClose(*it);
}

// --- Asking ---

CallUIEvent* UIController::Find(ScreenId id) const {
    // From the back, so that of several openings with one id the newest is found.
    for (const auto& it : std::views::reverse(_open))
        if (it->Info().Id == id) return it.get();
    return nullptr;
}

int UIController::GetMaxSortOrder() const {
    int highest = 0;
    for (const auto& it : _open)
        if (IsScreen(*it)) highest = std::max(highest, it->SortOrder);
    return highest;
}

Task<UIView*> UIController::WaitForOpenAsync(ScreenId id, double seconds, Scope& scope) {
    const auto seen = [this, id] {
        const CallUIEvent* it = Find(id);
        return it && it->View && it->View->Active();
    };
    const bool came = co_await Until(seen, seconds, scope);
    co_return came ? Find(id)->View.Get() : nullptr;
}

Task<> UIController::WaitForCloseAsync(ScreenId id, Scope& scope) {
    co_await Until([this, id] { return !IsOpen(id); }, scope);
}

// --- What lies behind ---

void UIController::UpdateBlackBoard() {
    // Five below the highest opening that dims and isn't hidden: with two of them at 50 and 100
    // the layer goes to 95. Without one it is empty.
    std::optional<int> order;
    for (const auto& it : _open)
        if (it->Info().Dim && it->_hidden == 0) order = std::max(order.value_or(0), it->SortOrder - 5);
    if (order != BlackBoardSortOrder.Value() || !BlackBoardSortOrder.HasValue()) BlackBoardSortOrder = order;
}

// The screens are picked once, at the call: later ones are not hidden. Hiding is counted, so a
// screen beneath two guards shows again only when both are gone.
Guard UIController::HideBeneath(const CallUIEvent& above) {
    std::vector<std::shared_ptr<CallUIEvent>> hidden;
    for (const auto& it : _open)
        if (it->SortOrder < above.SortOrder && IsScreen(*it) && it->Info().Id != ScreenId::UILobbyHUD)
            hidden.push_back(it);
    const auto change = [this, hidden](int by) {
        for (const auto& it : hidden) it->_hidden = it->_hidden + by;
        UpdateBlackBoard();
    };
    change(1);
    return Guard([change] { change(-1); });
}

// --- The back key ---

Guard UIController::BlockEscape(eBlock whom) {
    // Opening numbers only grow, so _lastNumber covers what has been opened so far, and the
    // largest number also covers what is still to come.
    const uint64_t newest = whom == eBlock::Everybody ? UINT64_MAX : _lastNumber;
    _escapeBlocks.insert(newest);
    return Guard([this, newest] { _escapeBlocks.erase(_escapeBlocks.find(newest)); });
}

bool UIController::EscapeBlocked(const CallUIEvent& it) const {
    // The largest entry decides: with entries 3 and 7, openings up to 7 are blocked and 8 is not.
    // Whatever is sorted at OverlayOrder or above is exempt.
    return !_escapeBlocks.empty() && it._number <= *_escapeBlocks.rbegin() && it.SortOrder < OverlayOrder;
}

void UIController::Escape() {
    // A copy, since answering the key may open or close screens.
    auto order = _open;
    // Message boxes first, then the guide, then the screens; of each kind the newest.
    std::ranges::sort(order, std::greater(), [](const auto& it) {
        const eOrderFrom from = it->Info().From;
        return std::pair(from == eOrderFrom::Boxes ? 2 : from == eOrderFrom::Guide ? 1 : 0, it->_number);
    });
    // A blocked opening swallows the press as well; it doesn't go on to the next. Openings without
    // a view are passed over.
    for (const auto& it : order)
        if (it->View && (EscapeBlocked(*it) || TakesEscape(*it))) return;
}

// True ends the press here, even if nothing visible happens; false hands it to the next opening in
// Escape's order.
bool UIController::TakesEscape(CallUIEvent& it) {
    const bool busy = it.BlockReasons.Any();
    const eBackKey rule = it.Info().Back;
    if (rule == eBackKey::Ignore) return true;
    // With DeafSeconds at 0.5, a press 0.3 seconds after the opening is swallowed.
    if (FrameLoop::Current().Now(Clock::Real) - it._openedAt < it.Info().DeafSeconds) return true;
    // While busy only Pass lets the press through; PassIdle does so only when idle, further down.
    if (busy) return rule != eBackKey::Pass;
    if (it.Model().StepBack(it)) return true;
    if (rule == eBackKey::Pass || rule == eBackKey::PassIdle) return false;
    if (rule == eBackKey::Answer)
        it.Model().Answer(it);
    else
        it.Model().Event(it, "Close");
    return true;
}
