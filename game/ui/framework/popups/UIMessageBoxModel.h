#pragma once

#include "game/core/IConfirmBox.h"
#include "game/core/SoundController.h"
#include "game/ui/framework/stack/UIModel.h"

class UITransitionModel;

enum class eAnswer { Closed, Ok, Cancel };

// A panel more: the two steps of deleting an account.
enum class eMessageBoxOption { None, AccountDelete, AccountDelete2 };

// What a message box says. Title and text come as the player reads them, buttons as keys of the text table.
struct MessageBox {
    std::string Title, Text;  // without a title there is no bar for it
    std::string Button1 = "UI_Confirm";
    std::string Button2 = {};                // none: there is nothing to choose
    bool Destroys = false;                   // the first button looks dangerous; give it a verb
    std::function<void()> Button1Does = {};  // instead of answering; the box stays
    std::function<void()> Button2Does = {};
    eMessageBoxOption Option = eMessageBoxOption::None;
    eOrderFrom Above = eOrderFrom::Boxes;  // Overlay: the cover and a waiting request don't hide it
};

// Asks the player and waits for the answer. Several boxes may be open, each for itself.
//
//     if (co_await boxes.AskAsync("UI_GameExit_Title", "UI_GameExit_Guide", it.Life) == eAnswer::Ok)
class UIMessageBoxModel final : public ScreenModel<UIMessageBoxModel>, public IConfirmBox {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UIMessageBox", .From = eOrderFrom::Boxes, .Dim = true, .Back = eBackKey::Answer};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button1, Button2)
    struct Showing : CallUIEvent {
        explicit Showing(MessageBox box) : Box(std::move(box)) {}
        const MessageBox Box;
        eAnswer Answer = eAnswer::Closed;
    };

    UIMessageBoxModel(UIController& ui, UITransitionModel& transition)
        : ScreenModel(ui),
          _transition(transition) {}

    // The box has closed when the answer comes.
    Task<eAnswer> AskAsync(MessageBox box, Scope& scope);
    // For what the player must have read, such as why the game ends: a box that something else closes comes again.
    Task<eAnswer> AskUntilAnsweredAsync(MessageBox box, Scope& scope);
    // The usual question, with Cancel beside the verb; all three as keys of the text table.
    Task<eAnswer> AskAsync(std::string_view titleKey, std::string_view textKey, Scope& scope,
                           std::string verbKey = "UI_Confirm");

    // Says something and doesn't wait; title and text as keys of the text table.
    void Tell(std::string_view titleKey, std::string_view textKey);

    Task<> OpenConfirm(std::string title, std::string text) override;
    Task<> OpenConfirmOverlay(std::string title, std::string text) override;

    void Quit() { _life.End(); }  // the game is over: what nobody has confirmed doesn't come again

    void WhenOpenView(Showing&) { SFX::Play(SFX::MessageBox); }
    void On(Showing& it, eEventType event);
    void OnAnswer(Showing& it);

private:
    Task<> TellAsync(MessageBox box);
    std::shared_ptr<Showing> FindSame(const MessageBox& box) const;

    UITransitionModel& _transition;
    Scope _life;
};
