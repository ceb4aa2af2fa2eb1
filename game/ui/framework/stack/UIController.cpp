#include "game/ui/framework/stack/UIController.h"

#include <algorithm>
#include <climits>
#include <limits>
#include <ranges>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/platform/App.h"
#include "engine/scene/Stage.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/UIImage.h"
#include "engine/world/SceneView.h"
#include "game/core/AssetPool.h"
#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"

namespace {
constexpr double LongestWaitForView = 10, Forever = std::numeric_limits<double>::infinity();
constexpr double LongestGap = 1;  // seconds that a page stays dark from one popup to the next

bool IsScreen(const CallUIEvent& it) { return it.Info().From < eOrderFrom::Guide; }
bool Passes(eBackKey rule) { return rule == eBackKey::Pass || rule == eBackKey::PassIdle; }

// However a screen closes, a tap that was meant for it must not count on what lay behind.
void UncoverBehind(const CallUIEvent& it) {
    const Canvas* canvas = it.View ? it.View->Get<Canvas>() : nullptr;
    if (canvas && (it.Info().Dim || Canvases::Current().Covers(*canvas))) Canvases::Current().Uncover(*canvas);
}
}  // namespace

UIController::UIController(AssetPool& assets, App& app) : _assets(assets) {
    app.Input.WhenBack.Subscribe([this] { Escape(); }, _life);
    const auto update = [this] {
        UpdateBlackBoard();
        UpdateAwaited();
    };
    SceneView::Current().WhenLaidOut.Subscribe(update, _life);
}

UIController::~UIController() {
    for (const auto& it : _open) it->_closed = true;  // their models are gone, their views go with the stage
}

// --- Opening ---

std::shared_ptr<CallUIEvent> UIController::Open(ScreenId id) {
    const auto model = _models.find(id);
    auto it = model == _models.end() ? nullptr : model->second->MakeShowing();
    if (it)
        Begin(id, it, OrderFrom(model->second->Info().From, model->second->Info().Order));
    else
        LogWarning("nothing opens " + id.Name() + (model == _models.end() ? "" : " without arguments"));
    return it;
}

void UIController::Begin(ScreenId id, const std::shared_ptr<CallUIEvent>& it, int order) {
    const auto model = _models.find(id);
    if (model == _models.end()) throw std::logic_error("no model was made for " + id.Name());
    it->_model = model->second;
    it->_info = &it->_model->Info();
    it->SortOrder = order;
    it->_number = ++_lastNumber;
    it->_openedAt = FrameLoop::Current().Now(Clock::Real);
    CallUIEvent* const open = it->_info->Repeat == eRepeat::Many ? nullptr : Find(id);
    const auto host = it->_host.lock();
    if (open || (host && host->Closed())) {
        if (open && it->_info->Repeat == eRepeat::Forward) it->_model->Forwarded(*open, *it);
        it->_closed = true;
        it->Life.End();
        it->_ended.Set(eClosed::NotOpened);
        return;
    }
    _open.push_back(it);
    it->Life.Start(ComeAsync(*it));
    WhenCall.Execute(it.get());
    if (!it->Closed()) it->Life.Start(BindAsync(*it));
}

bool CallUIEvent::IsWhole() const { return _closed || (View && IsCompleteLoading && View->MainCanvas->IsWhole()); }
bool CallUIEvent::IsComing() const { return !_closed && _hidden == 0 && !(View && View->MainCanvas->IsSeen()); }

Task<> UIController::ComeAsync(CallUIEvent& it) {
    Scope& coming = it._coming.Renew(it.Life);
    if (it.Covers()) it._loading = CoverUntilSeen(it, coming).Await();
    co_await Until([&it] { return !it.IsComing(); }, it.Life);
    it._coming.End();
}

// One tap opens one screen: until that can be seen, the next tap reaches no other. Its cover also lies above those
// that it will stand below, as one of them may be closing for it.
UIImage& UIController::CoverUntilSeen(const CallUIEvent& it, Scope& coming) {
    SceneObject& object = Stage::Current().Lasting().AddChild(it.Model().ViewAddress() + "IsComing");
    Canvas& cover = object.Add<Canvas>();
    cover.Order = IsScreen(it) ? GetMaxSortOrder() + TopStep - 1 : it.SortOrder;
    if (it.SortOrder >= OverlayOrder) cover.Mode = eCanvasMode::Overlay;
    coming.WhenEnds([&it, cover = Ref<Canvas>(cover)] {
        if (!cover) return;
        // What has come settles by itself. Beside it lies what the player has seen all the time.
        if (it.Closed()) Canvases::Current().Uncover(*cover);
        cover->SetEnabled(false);  // nobody sees it go, so no picture is held for what comes next
        cover->Object().Destroy();
    });
    UIImage& image = object.Add<UIImage>();
    image.Tint = {0, 0, 0, 0};
    return image;
}

Task<> UIController::BindAsync(CallUIEvent& it) {
    Scope patience(it.Life);
    patience.Start(LosePatienceAsync(it, patience));
    try {
        const Ref<UIView> view = co_await _assets.RentAsync<UIView>(it.Model().ViewAddress(), Forever, it.Life);
        if (!view)
            Fail(it, Format("there is no template {0}, or no view on it", it.Model().ViewAddress()));
        else if (it.Closed())
            _assets.Return(view->Object());
        else
            Bind(it, *view);
    } catch (const std::exception& error) {
        Fail(it, error.what());
    }
}

Task<> UIController::LosePatienceAsync(CallUIEvent& it, Scope& patience) {
    const double end = _assets.SecondsWithoutDownload() + LongestWaitForView;
    co_await Until([this, end] { return _assets.SecondsWithoutDownload() >= end; }, patience);
    Fail(it, "its view takes too long");
}

void UIController::Bind(CallUIEvent& it, UIView& view) {
    it.View = view;
    it._shown = true;
    view.Object().SetParent(&Stage::Current().Lasting());
    // A scene that lets its templates go takes their views along.
    view.Life().WhenEnds([this, opening = it.weak_from_this()] {
        if (const auto left = opening.lock(); left && !left->Closed()) End(*left, eClosed::Failed);
    });
    it.Model().Opened(it);
    if (!it.Closed()) WhenShow.Execute(&it);
    if (!it.Closed()) view.Bind(it);
}

int UIController::OrderOfChild(const CallUIEvent& host, const ScreenInfo& child) const {
    if (child.From == eOrderFrom::Host) return host.SortOrder + ChildStep + child.Order;
    return OrderFrom(child.From, child.Order);
}

int UIController::OrderFrom(eOrderFrom from, int added) const {
    switch (from) {
    case eOrderFrom::Fixed: return added;
    case eOrderFrom::Guide: return GuideOrder + added;
    case eOrderFrom::Boxes:
    case eOrderFrom::Overlay: {
        int highest = from == eOrderFrom::Boxes ? BoxOrder : OverlayOrder;
        for (const auto& it : _open)
            if (it->Info().From == eOrderFrom::Boxes) highest = std::max(highest, it->SortOrder);
        return highest + TopStep + added;
    }
    case eOrderFrom::Lobby: {
        const CallUIEvent* lobby = Find("UILobby");
        return (lobby ? lobby->SortOrder : 0) + added;
    }
    case eOrderFrom::Host:  // without one
    case eOrderFrom::Top: break;
    }
    return GetMaxSortOrder() + TopStep + added;
}

// --- Closing ---

void CallUIEvent::Close() { Model().UI().Close(*this); }

Task<> CallUIEvent::RequestCloseAsync() {
    const auto host = _host.lock();
    co_await Model().UI().RequestCloseAsync(host && Passes(Info().Back) ? *host : *this);
}

void UIController::Fail(CallUIEvent& it, std::string_view why) {
    if (!it.Closed()) {
        LogError(Format("{0} could not be opened: {1}", it.Info().Id.Name(), why));
        WhenFail.Execute();
    }
    End(it, eClosed::Failed);
}

void UIController::End(CallUIEvent& event, eClosed how) {
    if (event._closed) return;
    const auto it = event.shared_from_this();
    it->_closed = true;
    if (it->_shown && it->Covers()) _leaves.Happens();
    if (how != eClosed::Failed) UncoverBehind(*it);
    for (const auto& child : ChildrenOf(*it)) Close(*child);
    it->Life.End();
    if (it->View) _assets.Return(it->View->Object());
    std::erase(_open, it);
    WhenClose.Execute(it.get());
    if (it->_shown) it->Model().WasClosed(*it);
    it->_ended.Set(how);
    FrameLoop::Current().KeepUntilIdle(it, it->Life);  // whoever closed it may still look at it in this frame
}

void UIController::Close(ScreenId id) {
    if (CallUIEvent* it = Find(id)) Close(*it);
}

void UIController::CloseAll() {
    const auto present = _open;
    for (const auto& it : present) Close(*it);
}

Task<bool> UIController::RequestCloseAsync(CallUIEvent& event) {
    const auto it = event.shared_from_this();
    if (!co_await MayCloseAsync(*it)) co_return false;
    Close(*it);
    co_return true;
}

// Each wait may end with the screen closed by somebody else, which is as good.
Task<bool> UIController::MayCloseAsync(CallUIEvent& event) {
    const auto it = event.shared_from_this();
    const auto changesTab = [&it] { return !it->Closed() && it->BlockReasons.Has(CallUIEvent::ChangeTab); };
    while (changesTab()) co_await NextFrame(_life);
    for (const auto& child : ChildrenOf(*it))
        if (!co_await MayCloseAsync(*child)) co_return false;
    if (it->Closed() || !it->_shown) co_return true;  // it has nothing to keep yet
    const auto asked = co_await Settle(it->Model().AskedToClose(*it));
    if (asked.Error) ReportError(asked.Error);
    co_return it->Closed() || asked.Value.value_or(false);
}

// --- Asking ---

std::vector<ScreenId> UIController::Screens() const {
    const auto names = std::views::keys(_models);
    return {names.begin(), names.end()};
}

CallUIEvent* UIController::Find(ScreenId id) const {
    for (const auto& it : std::views::reverse(_open))
        if (it->Info().Id == id) return it.get();
    return nullptr;
}

bool UIController::IsCovered(const CallUIEvent& it) const {
    return std::ranges::any_of(
        _open, [&it](const auto& other) { return other->_number > it._number && other->Covers(); });
}

UIController::Openings UIController::ChildrenOf(const CallUIEvent& host) const {
    Openings children;
    for (const auto& it : std::views::reverse(_open))
        if (it->_host.lock().get() == &host) children.push_back(it);
    return children;
}

UIController::Openings UIController::ScreensBefore(const CallUIEvent& above) const {
    Openings screens;
    for (const auto& it : _open)
        if (it->_number < above._number && IsScreen(*it)) screens.push_back(it);
    return screens;
}

int UIController::GetMaxSortOrder() const {
    int highest = 0;
    for (const auto& it : _open)
        if (IsScreen(*it)) highest = std::max(highest, it->SortOrder);
    return highest;
}

Task<bool> UIController::WaitForOpenAsync(std::shared_ptr<CallUIEvent> it, Scope& scope) {
    Scope waiting(scope);
    const auto keep = [it] {
        if (it->IsWhole()) SceneView::Current().KeepPicture();
    };
    SceneView::Current().WhenLaidOut.Subscribe(keep, waiting);
    co_await Until([it] { return it->IsWhole(); }, waiting);
    co_return !it->Closed();
}

Task<> UIController::WaitForCloseAsync(ScreenId id, Scope& scope) {
    co_await Until([this, id] { return !IsOpen(id); }, scope);
}

// --- What lies behind ---

// It comes with the screen that wants it, and stays from one to the next, unless that takes long.
void UIController::UpdateBlackBoard() {
    std::optional<int> order;
    bool comes = false;
    for (const auto& it : _open) {
        if (!it->Info().Dim || it->_hidden > 0) continue;
        if (it->IsWhole())
            order = std::max(order.value_or(INT_MIN), it->SortOrder - 5);
        else
            comes = true;
    }
    const double now = FrameLoop::Current().Now(Clock::Real);
    if (order) _lastDimmed = now;
    if (comes && now - _lastDimmed < LongestGap && !order) return;
    if (order != BlackBoardSortOrder.Value() || !BlackBoardSortOrder.HasValue()) BlackBoardSortOrder = order;
}

bool UIController::HasComing() const {
    return std::ranges::any_of(
        _open, [this](const auto& it) { return it->IsComing() && it->Covers() && !MayTakeLong(*it); });
}

// What has been opened last tells what he is at.
void UIController::UpdateAwaited() {
    constexpr double patience = 1;
    const auto last = std::ranges::find_if(std::views::reverse(_open), &CallUIEvent::Covers);
    const auto isAwaited = [](const CallUIEvent& it) {
        return it.IsComing() ? !it.IsWhole() : it.View->Waits() && it.BlockReasons.Any();
    };
    const double now = FrameLoop::Current().Now(Clock::Real);
    if (last == _open.rend() || !isAwaited(**last) || SceneView::Current().IsCovered) _lastAtEase = now;
    IsAwaited = now - _lastAtEase >= patience;
}

Guard UIController::HideBeneath(CallUIEvent& above) {
    const auto hidden = std::make_shared<Scope>(_life);
    hidden->Start(HideBeneathAsync(above, *hidden));
    return Guard([hidden] { hidden->End(); });
}

Task<> UIController::HideBeneathAsync(CallUIEvent& above, Scope& hidden) {
    Openings screens = ScreensBefore(above);
    if (!co_await WaitForOpenAsync(above.shared_from_this(), hidden)) co_return;
    // What comes later is seen above it.
    const auto isSeenLater = [](const auto& it) { return it->IsComing() && !it->IsWhole(); };
    std::erase_if(screens, [&](const auto& it) { return it->Info().Id == "UILobbyHUD" || isSeenLater(it); });
    const auto change = [screens](int by) {
        for (const auto& it : screens) it->_hidden = it->_hidden + by;
    };
    change(1);
    hidden.WhenEnds([change] { change(-1); });
}

Guard UIController::BlurBeneath(const CallUIEvent& above) {
    const auto change = [blurred = ScreensBefore(above)](int by) {
        for (const auto& it : blurred) it->IsApplyBlur = (it->_blurred += by) > 0;
    };
    change(1);
    return Guard([change] { change(-1); });
}

// --- The back key ---

Guard UIController::BlockEscape(eBlock whom) {
    const uint64_t newest = whom == eBlock::Everybody ? UINT64_MAX : _lastNumber;
    _escapeBlocks.insert(newest);
    return Guard([this, newest] { _escapeBlocks.erase(_escapeBlocks.find(newest)); });
}

// What rests is settled by the press: a screen that passes the key on may begin to save by it. One that is still
// coming swallows it: nobody means to close or to answer what he hasn't seen, nor what lies below it. But he may
// think better of one that takes long.
void UIController::Escape() {
    if (_leaves && Canvases::Current().IsStill()) return;  // he still looks at what has gone
    const uint64_t newestBlocked = _escapeBlocks.empty() ? 0 : *_escapeBlocks.rbegin();
    const auto rests = [newestBlocked](const CallUIEvent& it) {
        return it._number <= newestBlocked && it.SortOrder < OverlayOrder;
    };
    auto order = _open;
    // Message boxes first, then the guide, then the screens; of each kind the newest.
    std::ranges::sort(order, std::greater(), [](const auto& it) {
        const eOrderFrom from = it->Info().From;
        return std::pair(from == eOrderFrom::Boxes ? 2 : from == eOrderFrom::Guide ? 1 : 0, it->_number);
    });
    for (const auto& it : order) {
        if (!it->IsComing()) {
            if (rests(*it) || TakesEscape(*it)) return;
        } else if (it->Covers()) {
            if (MayTakeLong(*it) && MayBeLeft(*it) && !rests(*it)) Leave(*it);
            return;
        }
    }
}

// It waits for its first data, or for a download: as long as the server and the line like.
bool UIController::MayTakeLong(const CallUIEvent& it) const {
    return (it.View && !it.IsCompleteLoading) || (!it.IsWhole() && _assets.IsDownloading());
}

bool UIController::MayBeLeft(const CallUIEvent& it) {
    const eBackKey rule = it.Info().Back;
    // Its first tab is still coming with it.
    const auto keeps = [](const std::string& reason) { return reason != CallUIEvent::ChangeTab; };
    const bool busy = std::ranges::any_of(it.BlockReasons.List(), keeps);
    if (busy || rule == eBackKey::Ignore || rule == eBackKey::Answer) return false;
    return !Passes(rule) || it._host.lock() || it.TakesPlace;
}

bool UIController::TakesEscape(CallUIEvent& it) {
    const bool busy = it.BlockReasons.Any();
    const eBackKey rule = it.Info().Back;
    if (rule == eBackKey::Ignore || it._handlesKey) return true;
    if (FrameLoop::Current().Now(Clock::Real) - it._openedAt < it.Info().DeafSeconds) return true;
    if (busy) return rule != eBackKey::Pass;
    if (it.Model().StepBack(it)) {
        _leaves.Happens();
        return true;
    }
    if (Passes(rule)) return false;
    if (rule == eBackKey::Answer)
        it.Model().Answer(it);
    else
        it.Life.Start(CloseByKeyAsync(it));
    return true;
}

void UIController::Leave(CallUIEvent& coming) {
    const auto host = coming._host.lock();
    const bool isTab = host && Passes(coming.Info().Back);
    if (!isTab)
        coming.Life.Start(CloseByKeyAsync(coming));
    else if (host->IsComing() && MayBeLeft(*host))
        Close(*host);
    else
        host->Life.Start(LeaveTabAsync(coming, *host));
}

// On a page that is seen it goes by itself. Then the key is that page's, which may stay with its other tabs.
Task<> UIController::LeaveTabAsync(CallUIEvent& tab, CallUIEvent& host) {
    Close(tab);
    co_await Until([&host] { return !host.BlockReasons.Has(CallUIEvent::ChangeTab); }, host.Life);
    TakesEscape(host);
}

// One key at a time: a screen that asks first, saves or plays something hears the next one when that is over.
Task<> UIController::CloseByKeyAsync(CallUIEvent& it) {
    it._handlesKey = true;
    const Guard handled([&it] { it._handlesKey = false; });
    co_await it.Model().Event(it, "Close");
}
