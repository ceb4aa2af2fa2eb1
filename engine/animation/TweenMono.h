#pragma once

#include "engine/animation/TweenNodes.h"
#include "engine/scene/Binding.h"

// The root of a tween graph: its children are the steps of one sequence.
struct TweenStartNode : Node<TweenNode> {
    bool PlayOnEnable = true;
    int LoopCount = 1;      // 0 or less: without end
    float Delay = 0;        // on the sequence's own clock
    float DelayAtOnce = 0;  // before that, in game time
    bool IsIgnoreTimeScale = false;
    std::vector<Binding> OnPlay, OnFinish;
    FIELDS_OF(Node, PlayOnEnable, LoopCount, Delay, DelayAtOnce, IsIgnoreTimeScale, OnPlay, OnFinish)
};

// Plays the tween graph that its template holds. Switched off it goes back to the beginning.
//
//     "TweenMono": {"Node": {"IsIgnoreTimeScale": true, "Childs": [
//         {"is": "TweenRectScale", "Target": "Star", "To": [1, 1, 1], "Duration": 0.3, "TweenEase": "OutBack"},
//         {"is": "TweenGraphicFade", "AddType": "Join", "Target": "Star", "To": 1, "Duration": 0.2}]}}
//
// Every play starts from the beginning and ends once: at the end of the graph, or stopped by the next play, a
// pause or being switched off. While it is switched off, or without steps, a play ends inside the call.
class TweenMono final : public Component {
public:
    TweenStartNode Node;
    FIELDS(Node)

    void PlaySequence();
    void PlaySequence(Done onClose);     // in place of OnFinish, for this play
    Task<bool> PlayAsync(Scope& scope);  // false when it was stopped
    void Complete();                     // the present play jumps to its end
    void PauseSequence();                // back to the beginning

    // The first play does it by itself. Again for those who have changed the nodes or moved their targets.
    void Build();

protected:
    void WhenEnabled() override;
    void WhenStarted() override;
    void WhenDisabled() override { PauseSequence(); }

private:
    struct Play {
        std::function<void(bool finished)> Ended = [](bool) {};
        bool RunsOnFinish = true;
    };
    void Begin(Play play);
    void Run();
    void Finish();

    Tween _sequence;
    std::optional<Play> _play;
    bool _hasStarted = false;
    ScopeSlot _running;  // the wait before the sequence, then the sequence
};
