#pragma once

#include "game/ui/framework/stack/UIModel.h"

class SoundController;
class UITransitionModel;
struct Talk2Data;

// What shows the commands of a scene.
class ITalk2Stage {
public:
    // Until the work is done, or a newer command has taken over. Throws what it can't do.
    virtual Task<> PerformAsync(const Talk2Data& row, Scope& scope) = 0;

protected:
    ~ITalk2Stage() = default;
};

// Plays a story scene: hands its rows to the stage one by one, and waits as each of them asks. The cover, the
// music and the pauses are its own.
class UITalk2Model final : public ScreenModel<UITalk2Model> {
public:
    static constexpr ScreenInfo Screen{.Id = "UITalk2"};
    ENUM_IN_CLASS(eEventType, int32_t, None, Next, Skip)

    struct Showing : CallUIEvent {
        explicit Showing(int32_t talkGroup, Guard cover = {});
        const int32_t DataGroup;
        ITalk2Stage* Stage = nullptr;  // the view, once it is there
        ReactiveCommand<> OnClickScreen;
        Guard Cover;
        bool IsCoverKept = false;  // at its end: who opened it goes on below it, and takes the guard
        bool HasOwnBGM = false, IsBGMKeepClosed = false;
        Scope Script{Life};  // in which rows follow each other; a skip ends it
        ScopeSlot SkipBox;
    };

    // Covers the screen, plays the scene and ends when it has closed, which it does with the scope. Every way out
    // lifts the cover and gives the earlier music back. A group without rows opens nothing.
    static Task<> OpenAsync(int32_t talkGroup, Scope& scope);

    UITalk2Model(UIController& ui, UITransitionModel& transition, SoundController& sound)
        : ScreenModel(ui),
          _transition(transition),
          _sound(sound) {}

    Task<> WhenOpenView(Showing& it);
    void On(Showing& it, eEventType event);
    bool OnEscape(Showing& it);

private:
    Task<> PlayRowAsync(Showing& it, const Talk2Data& row);
    Task<> TryToPerformAsync(Showing& it, const Talk2Data& row);
    Task<> PerformAsync(Showing& it, const Talk2Data& row);
    Task<> ProcessSkipAsync(Showing& it);

    Task<> LiftCoverAsync(Showing& it, Scope& scope);
    Task<> VanishAsync(Showing& it, Scope& scope);
    void PlayBgm(const std::string& address);

    UITransitionModel& _transition;
    SoundController& _sound;
};
