/*
 * Declares the parts of the home page that the view switches, fills and moves, and the little it
 * remembers between updates. The public fields are listed in FIELDS_OF, and the methods use them
 * without looking parts up by name. Initialize connects the Showing to the Show methods, each of
 * which draws one part of the page. The private fields hold what has to survive from one update to
 * the next: the place of the speech box, the running speech, the running shake and the last lock
 * shown.
 */
#pragma once

#include "engine/ui/UIText.h"
#include "engine/world/ParticlePlayer.h"
#include "game/ui/framework/heroes/UISetIllustData.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/UIComplexButton.h"
#include "game/ui/screens/lobby/UILobbyModel.h"

struct UILobbyView final : UIViewOf<UILobbyModel::Showing> {
    // The hero, and what is said.
    Ref<SceneObject> IllustRoot, RectActorIllustRoot;
    Ref<UISetIllustData> SetIllustData;
    Ref<UIImage> BackGradient2;
    Ref<ParticlePlayer> ParticleIllust;
    Ref<SceneObject> SpeechBoxActor, SpeechBoxTeacher;
    Ref<UIText> TextSpeechBoxActor, TextSpeechBoxTeacher;
    // Strength, duration and swings of the shake that answers a touch; they are defaults, and
    // listed below with the parts.
    float ActorTouchDuration = 0.3f, ActorTouchStrength = 0.5f;
    int ActorTouchVibrato = 30;

    // What can be put away or unfolded.
    Ref<Group> Buttons;
    // CloseSubMenu is active exactly while the facilities menu is open; the other two menus unfold
    // without it.
    Ref<SceneObject> ButtonShowUI, RectTSubMenu_Facilities, CloseSubMenu, SubMenu_AttendanceMain, ButtonEvents,
        SubMenu_Events;

    // Buttons with a lock or a dot.
    Ref<UIComplexButton> ButtonAttendance28, ButtonAttendance7, ButtonFacilities, ButtonPointShop,
        ButtonIntensiveMajor, ButtonDormitory, ButtonCoordiHouse, ButtonRudevavev, ButtonMail, ButtonNotice;

    // Buttons that come and go.
    Ref<SceneObject> ButtonEventDavudu, ButtonEventVavi, ButtonEventZozovu, ButtonEventSevenMission,
        ButtonEventFarmingBonus, ButtonEventRoullet, ButtonEventGachaBoard, ButtonEventMarble, ButtonEventSkin;
    // The remaining time has a root of its own, because the package is also offered while no time
    // is shown.
    Ref<SceneObject> BattlePassRoot, StoryStagePassRoot, SpecialPackageRoot, SpecialPackageRemainTimeRoot,
        StudentIDPackageRoot, FirstPurchaseRoot, ButtonRollingOffer;
    Ref<UIText> TextBattlePassSeason, TextSpecialPackageRemainTime;

    // The newcomer's banner.
    Ref<SceneObject> QuestRoot, QuestRewardRoot, RedDotQuest, QuestGetable;
    // The index is the heading, such as "Day 2 - 3", and the name stands beside it.
    Ref<UIText> TextQuestIndex, TextQuestName;

    // Names each public field above once. A field that is added there has to be added here as
    // well, under the same name.
    FIELDS_OF(UIView, IllustRoot, RectActorIllustRoot, SetIllustData, BackGradient2, ParticleIllust,
              SpeechBoxActor, SpeechBoxTeacher, TextSpeechBoxActor, TextSpeechBoxTeacher, ActorTouchDuration,
              ActorTouchStrength, ActorTouchVibrato, Buttons, ButtonShowUI, RectTSubMenu_Facilities, CloseSubMenu,
              SubMenu_AttendanceMain, ButtonEvents, SubMenu_Events, ButtonAttendance28, ButtonAttendance7,
              ButtonFacilities, ButtonPointShop, ButtonIntensiveMajor, ButtonDormitory, ButtonCoordiHouse,
              ButtonRudevavev, ButtonMail, ButtonNotice, ButtonEventDavudu, ButtonEventVavi, ButtonEventZozovu,
              ButtonEventSevenMission, ButtonEventFarmingBonus, ButtonEventRoullet, ButtonEventGachaBoard,
              ButtonEventMarble, ButtonEventSkin, BattlePassRoot, StoryStagePassRoot, SpecialPackageRoot,
              SpecialPackageRemainTimeRoot, StudentIDPackageRoot, FirstPurchaseRoot, ButtonRollingOffer,
              TextBattlePassSeason, TextSpecialPackageRemainTime, QuestRoot, QuestRewardRoot, RedDotQuest,
              QuestGetable, TextQuestIndex, TextQuestName)

private:
    void Initialize(UILobbyModel::Showing& it) override;

    void FitToScreen();
    void ShowActor(const IllustRef& picture);
    // The scope is the screen's life: a speech or a shake that is still running ends with it.
    void ShowSpeech(const std::optional<SpeechBoxCellInfo>& speech, Scope& scope);
    void AnswerTouch(Scope& scope);
    void ShowMenus(UILobbyModel::Showing& it);
    void ShowLocks(const UILobbyModel::Showing& it);
    void ShowAttendance(const LobbyStatus& status);
    void ShowEvents(const LobbyStatus& status);
    void ShowOffers(const LobbyStatus& status);
    void ShowRedDots(const LobbyStatus& status);
    void ShowQuest(const std::optional<LobbyStatus::QuestCellInfo>& quest);

    Vec2 _speechAt;  // above the head of a hero of the usual size
    // Open while a speech box is shown; ending it is what hides the box.
    ScopeSlot _speech;
    // Keeps the last shake within reach, so that the next touch can finish it first.
    TweenSlot _shake;
    std::optional<bool> _isLockAttendance7;  // as shown: setting it again would cut its unlocking short
};
