#pragma once

#include <memory>

#include "game/ui/framework/stack/CallUIEvent.h"
#include "game/ui/framework/stack/UIController.h"

// The logic of a screen, one for the life of the application. See ScreenModel for how to write one.
class UIModel {
public:
    UIModel(const ScreenInfo& info, UIController& ui);
    virtual ~UIModel();
    UIModel(const UIModel&) = delete;

    const ScreenInfo& Info() const { return _info; }
    UIController& UI() const { return _ui; }
    std::string ViewAddress() const { return _info.Id.Name() + "View"; }

protected:
    UIController& _ui;

private:
    friend class AccountFollower;
    friend class UIController;
    friend class UIView;
    virtual std::shared_ptr<CallUIEvent> MakeShowing() = 0;
    virtual void Opened(CallUIEvent& it) = 0;
    virtual void Follow(CallUIEvent& it) = 0;
    virtual void WasClosed(CallUIEvent& it) = 0;
    virtual void Forwarded(CallUIEvent& it, CallUIEvent& request) = 0;
    virtual bool Knows(std::string_view event) const = 0;
    virtual Task<> Event(CallUIEvent& it, std::string_view name) = 0;
    virtual bool StepBack(CallUIEvent& it) = 0;
    virtual void Answer(CallUIEvent& it) = 0;
    virtual Task<bool> AskedToClose(CallUIEvent& it) = 0;

    const ScreenInfo& _info;
};

// A screen is one class: what is always true for it, what belongs to one opening, and what its buttons do.
//
//     class UIChangeTitleModel : public ScreenModel<UIChangeTitleModel> {
//     public:
//         static constexpr ScreenInfo Screen{.Id = "UIChangeTitle", .Dim = true};
//         ENUM_IN_CLASS(eEventType, int32_t, None, Confirm)
//         struct Showing : CallUIEvent {
//             explicit Showing(int32_t heroGroup) : HeroGroup(heroGroup) {}
//             int32_t HeroGroup;
//             Rows<TitleRow> Titles;
//         };
//         explicit UIChangeTitleModel(UIController& ui) : ScreenModel(ui) {}
//
//         void WhenOpenView(Showing& it) { it.Titles = TitlesOf(it.HeroGroup); }
//         void On(Showing& it, eEventType event);             // a task when it has to wait for something
//     };
//     ui.Open<UIChangeTitleModel>(heroGroup);
//
// Each operation below may be left out. The event "Close" is every screen's, and asks OnReqClose.
template <class Me>
class ScreenModel : public UIModel {
public:
    // The state is filled here, before the view subscribes to it. A task when it goes on to fetch or play
    // something.
    void WhenOpenView(CallUIEvent&) {}
    // Fills in what comes from the account, as it is now. It runs right after WhenOpenView, and again whenever the
    // account has changed, a day has begun or `ShowsUntil` has come. While the opening is busy or not complete it
    // waits: what a turn has changed is shown when the turn ends, however it went. The player's choices stay.
    void ShowAccount(CallUIEvent&) {}
    // The state can still be read: settings are saved here, whatever closed the screen. What takes its place has
    // been filled by then, so nothing is done here that another screen shows.
    void WhenCloseView(CallUIEvent&) {}
    // Opened again while open (eRepeat::Forward).
    void WhenForwarded(CallUIEvent&, CallUIEvent&) {}
    // One step back inside the screen; false when there is none left and the back key's rule applies.
    bool OnEscape(CallUIEvent&) { return false; }
    // It is asked to go: false refuses.
    Task<bool> OnReqClose(CallUIEvent&) { co_return true; }
    // The back key of a box (eBackKey::Answer).
    void OnAnswer(CallUIEvent& it) { it.Close(); }

protected:
    explicit ScreenModel(UIController& ui) : UIModel(Me::Screen, ui) {}

private:
    Me& Self() { return static_cast<Me&>(*this); }
    // Its class comes after this one is complete.
    static auto& As(CallUIEvent& it) { return static_cast<typename Me::Showing&>(it); }

    std::shared_ptr<CallUIEvent> MakeShowing() final {
        if constexpr (std::is_default_constructible_v<typename Me::Showing>)
            return std::make_shared<typename Me::Showing>();
        else
            return nullptr;
    }
    void Opened(CallUIEvent& it) final {
        if constexpr (std::is_void_v<decltype(Self().WhenOpenView(As(it)))>)
            Self().WhenOpenView(As(it));
        else
            it.Life.Start(Self().WhenOpenView(As(it)));
    }
    void Follow(CallUIEvent& it) final { Self().ShowAccount(As(it)); }
    void WasClosed(CallUIEvent& it) final { Self().WhenCloseView(As(it)); }
    void Forwarded(CallUIEvent& it, CallUIEvent& request) final { Self().WhenForwarded(As(it), As(request)); }
    bool StepBack(CallUIEvent& it) final { return Self().OnEscape(As(it)); }
    void Answer(CallUIEvent& it) final { Self().OnAnswer(As(it)); }
    Task<bool> AskedToClose(CallUIEvent& it) final { return Self().OnReqClose(As(it)); }
    bool Knows(std::string_view event) const final {
        if constexpr (requires { typename Me::eEventType; })
            if (EnumFromName<typename Me::eEventType>(event)) return true;
        return event == "Close";
    }
    Task<> Event(CallUIEvent& it, std::string_view name) final {
        static_assert(
            !requires { Me::eEventType::Close; }, "Close never comes to On: refuse or save in OnReqClose");
        if (name == "Close") {
            co_await it.RequestCloseAsync();
        } else if constexpr (requires { typename Me::eEventType; }) {
            const auto event = EnumFromName<typename Me::eEventType>(name);
            if (!event) co_return;
            if constexpr (std::is_void_v<decltype(Self().On(As(it), *event))>)
                Self().On(As(it), *event);
            else
                co_await Self().On(As(it), *event);
        }
    }
};

// A popup that is all in its template, with a UIPlainView: a help, a notice.
template <ScreenId Id>
class PlainScreenModel final : public ScreenModel<PlainScreenModel<Id>> {
public:
    static constexpr ScreenInfo Screen{.Id = Id, .Dim = true};
    using Showing = CallUIEvent;
    explicit PlainScreenModel(UIController& ui) : ScreenModel<PlainScreenModel>(ui) {}
};
