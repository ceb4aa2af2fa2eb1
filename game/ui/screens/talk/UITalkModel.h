#pragma once

#include "game/ui/framework/heroes/ActorIllustData.h"
#include "game/ui/framework/stack/UIModel.h"

struct TalkData;

// One playing of a group of the talk table, in either box: a line for each tap.
struct TalkShowing : CallUIEvent {
    explicit TalkShowing(int32_t talkGroup, bool isVisibleSkip = true)
        : DataGroup(talkGroup),
          IsVisibleSkip(isVisibleSkip) {}

    const int32_t DataGroup;
    const bool IsVisibleSkip;

    struct Line {
        IllustRef IllustData;  // none: a voice without a picture
        std::string TalkerName, Ment;
    };
    ReactiveProperty<Line> Current;
    ReactiveCommand<float, float> WhenShake;  // seconds and strength
    ReactiveCommand<> WhenShakeRelease, WhenNext;

    Task<> PlayAsync();
    void ProcessClose();  // it counts as seen on this device

private:
    Task<> ShowLineAsync(const TalkData& row);
};

// The talk that fills the screen, before and after a lesson. A skip asks first.
class UITalkModel final : public ScreenModel<UITalkModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UITalk"};
    ENUM_IN_CLASS(eEventType, int32_t, None, Next, Skip)
    using Showing = TalkShowing;

    // Both end when the talk has closed, which it does with the scope. A group without rows opens nothing.
    static Task<> OpenAsync(int32_t talkGroup, Scope& scope);
    // False at once for one that was seen on this device.
    static Task<bool> OpenNewTalkAsync(int32_t talkGroup, Scope& scope);

    explicit UITalkModel(UIController& ui) : ScreenModel(ui) {}
    Task<> WhenOpenView(Showing& it) { return it.PlayAsync(); }
    void On(Showing& it, eEventType event);
    bool OnEscape(Showing& it);

private:
    Task<> ProcessSkipAsync(Showing& it);
};

// The same in a box at the lower edge, which leaves a battle to be seen. A skip doesn't ask.
class UITalkHalfModel final : public ScreenModel<UITalkHalfModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UITalkHalf"};
    using eEventType = UITalkModel::eEventType;
    using Showing = TalkShowing;

    static Task<> OpenAsync(int32_t talkGroup, bool isVisibleSkip, Scope& scope);
    static Task<bool> OpenNewTalkAsync(int32_t talkGroup, bool isVisibleSkip, Scope& scope);

    explicit UITalkHalfModel(UIController& ui) : ScreenModel(ui) {}
    Task<> WhenOpenView(Showing& it) { return it.PlayAsync(); }
    void On(Showing& it, eEventType event);
    bool OnEscape(Showing& it);
};
