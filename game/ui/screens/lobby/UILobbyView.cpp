/*
 * Draws the home page from the state in UILobbyModel::Showing and decides nothing about the
 * account itself. Initialize ties each part to a property or signal of the Showing, for as long as
 * its Life lasts. A new status redraws attendance, events, offers, dots and quest together, while
 * picture, speech and menus follow properties of their own. The place of the hero's speech box
 * takes two steps: ShowActor stores it, and FitToScreen applies it with the scale before drawing.
 */
#include "game/ui/screens/lobby/UILobbyView.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/world/SceneView.h"
#include "game/core/SoundController.h"
#include "game/data/ProgressTables.h"
#include "game/data/TextTable.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"

// The locks are the one part that is drawn once and not followed, since the Showing keeps them as
// they were at the opening.
void UILobbyView::Initialize(UILobbyModel::Showing& it) {
    it.BackgroundInfo.Subscribe([this](const IllustRef& picture) { ShowActor(picture); }, it.Life);
    it.Talk.SpeechBoxInfo.Subscribe([this, &it](const auto& speech) { ShowSpeech(speech, it.Life); }, it.Life);
    it.Talk.WhenTouchActorIllust.Subscribe([this, &it] { AnswerTouch(it.Life); }, it.Life);
    SceneView::Current().BeforeDrawing.Subscribe([this] { FitToScreen(); }, it.Life);
    ShowMenus(it);
    ShowLocks(it);
    it.Status.Subscribe(
        [this](const LobbyStatus& status) {
            ShowAttendance(status);
            ShowEvents(status);
            ShowOffers(status);
            ShowRedDots(status);
            ShowQuest(status.QuestInfo);
        },
        it.Life);
}

// --- The hero ---

// On tall screens the hero grows, and the academy with the hero.
void UILobbyView::FitToScreen() {
    // Never below 1: a canvas 1.25 times as high as the fitting height enlarges the hero by 1.25,
    // a lower one leaves the usual size.
    const float scale = std::max(MainCanvas->Rectangle().LaidOutSize().Y / Canvas::Fitting.Y, 1.f);
    IllustRoot->SetLocalScale({scale, scale, 1});
    // The box keeps its own size; only its place moves out with the hero's head.
    SpeechBoxActor->Get<UIRect>()->At = _speechAt * scale;
}

// May run again while the lobby is open, when the hero or the skin changes, so illustration and
// particles are cleared before they are filled.
void UILobbyView::ShowActor(const IllustRef& picture) {
    SetIllustData->Clear();
    SetIllustData->SetupActor(picture);
    SetIllustData->SetupBg(picture);
    BackGradient2->Colors = Gradient{picture->BackgroundLobbyColor1, picture->BackgroundLobbyColor2};
    BackGradient2->Colors->First.A = 0;  // it rises from the ground, behind the lower buttons
    // Only stored here. FitToScreen multiplies it by the scale, which may change without a new
    // picture.
    _speechAt = picture->ActorLobbySpeechBoxPosition.XY();
    ParticleIllust->Clear();
    // Particles start from the hero's outline, so the emitter needs the new sprite before it plays
    // again.
    ParticleIllust->Emitter.AreaSprite = picture->Actor;
    ParticleIllust->Play();
}

// Ending the former speech hides its box, whoever spoke, so teacher and hero don't talk at once.
// No speech means just that.
void UILobbyView::ShowSpeech(const std::optional<SpeechBoxCellInfo>& speech, Scope& scope) {
    _speech.End();
    if (!speech) return;
    const Ref<SceneObject> box = speech->IsTeacherSpeech() ? SpeechBoxTeacher : SpeechBoxActor;
    (speech->IsTeacherSpeech() ? TextSpeechBoxTeacher : TextSpeechBoxActor)->SetKey(speech->Speech);
    box->SetActive(true);
    // Renewed under the screen's scope, so the box is hidden by whichever comes first: the time
    // running out, the next speech or the end of the screen.
    Scope& shown = _speech.Renew(scope);
    // Holds its own reference and checks it, since the box may already be gone when the scope ends
    // with the screen.
    shown.WhenEnds([box] {
        if (box) box->SetActive(false);
    });
    // Bound to this speech's scope: the timer of an earlier line ends with that line and can't cut
    // the next one short.
    After(LobbySpeech::SpeechBoxShowTime, Clock::Real, [this] { _speech.End(); }, shown);
}

void UILobbyView::AnswerTouch(Scope& scope) {
    SFX::Play(SFX::CommonReward);
    SetIllustData->PlayTouch();
    // Finishes a shake that is still running, so that quick touches each start from the resting
    // scale and don't add up.
    _shake->Complete();
    _shake =
        Shake(ScaleOf(*RectActorIllustRoot), ActorTouchStrength, ActorTouchDuration, {.Swings = ActorTouchVibrato})
            .Ease(eEase::InBounce)
            .Play(Clock::Real, scope);
}

// --- Around the hero ---

void UILobbyView::ShowMenus(UILobbyModel::Showing& it) {
    it.IsEnableFacilitiesSubMenu.Subscribe(
        [this](bool isOpen) {
            RectTSubMenu_Facilities->SetActive(isOpen);
            CloseSubMenu->SetActive(isOpen);
        },
        it.Life);
    // Shared by the two menus that unfold without CloseSubMenu. The inner function refers to the
    // menu object itself and not to this call's parameter, so it stays valid after the call
    // returns.
    const auto unfoldsBy = [this, &it](ReactiveProperty<bool>& isOpen, SceneObject& menu) {
        const auto show = [this, &menu](bool isOpen) {
            menu.SetActive(isOpen);
            if (isOpen) Settle();
        };
        isOpen.Subscribe(show, it.Life);
    };
    unfoldsBy(it.IsEnableAttendanceMainSubMenu, *SubMenu_AttendanceMain);
    unfoldsBy(it.IsEnableEventsSubMenu, *SubMenu_Events);
    it.IsHideUI.Subscribe(
        [this](bool isHide) {
            Buttons->Alpha = isHide ? 0 : 1;
            // Being transparent doesn't stop a group from being tapped, so taps are turned off
            // along with it.
            Buttons->TakesTaps = !isHide;
            ButtonShowUI->SetActive(isHide);
        },
        it.Life);
}

void UILobbyView::ShowLocks(const UILobbyModel::Showing& it) {
    ButtonPointShop->SetLock(it.IsLockPointShop);
    ButtonIntensiveMajor->SetLock(it.IsLockIntensiveMajor);
    // Facilities leads to both, so it stays locked only while neither of them is open.
    ButtonFacilities->SetLock(it.IsLockPointShop && it.IsLockIntensiveMajor);
    ButtonCoordiHouse->SetLock(it.IsLockCoordiHouse);
}

void UILobbyView::ShowAttendance(const LobbyStatus& status) {
    ButtonAttendance28->Object().SetActive(status.HasAttendance28);
    ButtonAttendance7->Object().SetActive(status.HasAttendance7);
    // Remembers the new state and compares the old one in a single step. The memory starts empty,
    // which differs from both true and false, so the first status sets the lock. After that true,
    // true, false calls SetLock only for the change to false.
    if (std::exchange(_isLockAttendance7, status.IsLockAttendance7) != status.IsLockAttendance7)
        ButtonAttendance7->SetLock(status.IsLockAttendance7);
}

void UILobbyView::ShowEvents(const LobbyStatus& status) {
    ButtonEvents->SetActive(status.HasEvents());
    ButtonEventDavudu->SetActive(status.IsEnableEventDavudu);
    ButtonEventVavi->SetActive(status.IsEnableEventVavi);
    ButtonEventZozovu->SetActive(status.IsEnableEventZozovu);
    ButtonEventSevenMission->SetActive(status.IsEnableEventSevenMission);
    ButtonEventFarmingBonus->SetActive(status.IsEnableEventFarmingBonus);
    ButtonEventRoullet->SetActive(status.IsEnableEventRoullet);
    ButtonEventGachaBoard->SetActive(status.IsEnableEventGachaBoard);
    ButtonEventMarble->SetActive(status.IsEnableEventMarble);
    ButtonEventSkin->SetActive(status.IsEnableEventSkin);
}

void UILobbyView::ShowOffers(const LobbyStatus& status) {
    // An empty season name means that no battle pass is running.
    BattlePassRoot->SetActive(!status.BattlePassSeasonName.empty());
    TextBattlePassSeason->Set(status.BattlePassSeasonName);
    StoryStagePassRoot->SetActive(status.IsEnableStoryStagePass);
    StudentIDPackageRoot->SetActive(status.IsActiveStudentIDPackage);
    FirstPurchaseRoot->SetActive(status.IsEnableFirstPurchase);
    ButtonRollingOffer->SetActive(status.IsEnableRollingOffer);

    // The label has no room for hours: it comes with the last one.
    const int64_t seconds = status.SpecialPackageSeconds.value_or(0);
    // A package without a time isn't offered; one with zero seconds is, but without the label.
    SpecialPackageRoot->SetActive(status.SpecialPackageSeconds.has_value());
    // One hour over one second is 3600: at 3600 seconds the label is still hidden, at 3599 it
    // appears and reads 59 and 59.
    SpecialPackageRemainTimeRoot->SetActive(seconds > 0 && seconds < OneHour / OneSecond);
    TextSpecialPackageRemainTime->Set(
        Format(TextTable::Get("UI_Package_Expiretime_Notice"), seconds / 60 % 60, seconds % 60));
}

void UILobbyView::ShowRedDots(const LobbyStatus& status) {
    ButtonAttendance28->SetRedDot(status.IsRedDotAttendance28);
    ButtonAttendance7->SetRedDot(status.IsRedDotAttendance7);
    ButtonFacilities->SetRedDot(status.IsRedDotFacilities);
    ButtonPointShop->SetRedDot(status.IsRedDotPointShop);
    ButtonIntensiveMajor->SetRedDot(status.IsRedDotIntensiveMajor);
    ButtonDormitory->SetRedDot(status.IsRedDotDormitory);
    ButtonRudevavev->SetRedDot(status.IsRedDotRudevavev);
    ButtonMail->SetRedDot(status.IsRedDotMail);
    // The notice button takes its dot from the flag named after Discord.
    ButtonNotice->SetRedDot(status.IsRedDotDiscord);
}

void UILobbyView::ShowQuest(const std::optional<LobbyStatus::QuestCellInfo>& quest) {
    QuestRoot->SetActive(quest.has_value());
    // The old texts may stay, as they are hidden with the root and set again before the next quest
    // is seen.
    if (!quest) return;
    TextQuestIndex->Set(quest->TextIndex);
    TextQuestName->Set(quest->Name);
    RedDotQuest->SetActive(quest->IsGetable);
    QuestGetable->SetActive(quest->IsGetable);
    // A quest can come without a mission, for instance as a heading alone; then the row of rewards
    // goes.
    QuestRewardRoot->SetActive(quest->Mission != nullptr);
    if (!quest->Mission) return;
    const auto& rewards = quest->Mission->RewardInfos;
    const auto cells = QuestRewardRoot->GetAllBelow<UIItemSlotCell>();
    // The cells are fixed in the layout, and the rewards fill them from the front. With three
    // cells and two rewards the third is hidden through its parent, so that its frame goes with
    // it.
    for (size_t i = 0; i < cells.size(); i++) {
        cells[i]->Object().Parent()->SetActive(i < rewards.size());
        if (i < rewards.size()) cells[i]->Setup(rewards[i]);
    }
}
