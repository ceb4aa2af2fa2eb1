#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/UIModel.h"

class ContentLocks;
class LobbyNavigation;
class Marks;

// The menu of the studies. Its four entries are children, which stand over it and below the HUD.
class UIRudevavevModel final : public ScreenModel<UIRudevavevModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIRudevavev", .From = eOrderFrom::Lobby, .Repeat = eRepeat::Single};
    // The two tracks are no buttons: the menu can only begin with them.
    ENUM_IN_CLASS(eEventType, int32_t, None, CharacterCollections, CharacterBook, Curriculum, CurriculumBattle,
                  CurriculumSupport, ClassList)

    struct CellInfo {
        bool IsRedDotOn = false, IsLock = false;
    };
    struct Showing : CallUIEvent {
        explicit Showing(eEventType start = eEventType::None) : Start(start) {}
        const eEventType Start;
        Rows<CellInfo> CellInfos;  // collections, book, curriculum, classes
    };

    UIRudevavevModel(UIController& ui, LobbyNavigation& navigation, ContentLocks& locks, Marks& marks);
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it) { it.CellInfos.Replace(Entries()); }
    void On(Showing& it, eEventType event);

private:
    std::vector<CellInfo> Entries() const;
    void OpenEntry(Showing& it, eEventType entry);

    ContentLocks& _locks;
    Marks& _marks;
};
