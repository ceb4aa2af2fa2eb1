#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Reactive.h"

class ContentLocks;
class GachaHelper;
class ITutorial;
class LobbyNavigation;
class Marks;
class PlayerDataManager;
class UIController;

struct SpeechBoxCellInfo {
    std::string SpeechType;                      // two in a row never share it
    std::string Speech;                          // a key of the text table
    std::function<void()> OnClickSlotCell = {};  // the teacher's hints lead somewhere, the hero's lines don't
    bool IsTeacherSpeech() const { return bool(OnClickSlotCell); }
};

// What is said in the lobby: now and then a line of the hero or a hint of the teacher, and an answer to a touch.
class LobbySpeech {
public:
    static constexpr double SpeechBoxPeriodTime = 10, SpeechBoxShowTime = 3;  // seconds

    // What belongs to one opening of the lobby.
    struct Talk {
        explicit Talk(Scope& life) : Life(life) {}
        Scope& Life;
        int32_t ActorGroup = 0;
        ReactiveProperty<std::optional<SpeechBoxCellInfo>> SpeechBoxInfo{std::nullopt};  // what was said last
        ReactiveCommand<> WhenTouchActorIllust;
        double ValidTouchTime = 0;  // the hero lets nobody interrupt before
        ScopeSlot Schedule;
    };

    LobbySpeech(PlayerDataManager& player, ContentLocks& locks, Marks& marks, LobbyNavigation& navigation,
                UIController& ui, ITutorial& tutorial, GachaHelper& gacha)
        : _player(player),
          _locks(locks),
          _marks(marks),
          _navigation(navigation),
          _ui(ui),
          _tutorial(tutorial),
          _gacha(gacha) {}

    // With this hero from now on, who first speaks after some seconds.
    void Begin(Talk& talk, int32_t actorGroup, double seconds);
    void Touch(Talk& talk);
    void FollowHint(Talk& talk);

    // What is worth doing now. Newcomers are spared.
    std::vector<SpeechBoxCellInfo> Hints() const;

private:
    Task<> SpeakAsync(Talk& talk, double firstPause, Scope& scope);
    std::vector<SpeechBoxCellInfo> Lines(int32_t actorGroup, std::string_view kind) const;

    PlayerDataManager& _player;
    ContentLocks& _locks;
    Marks& _marks;
    LobbyNavigation& _navigation;
    UIController& _ui;
    ITutorial& _tutorial;
    GachaHelper& _gacha;
};
