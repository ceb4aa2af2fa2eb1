/*
 * Runs the menu of the studies and opens each of its entries as a child screen. A content link is
 * turned into an entry by EntryOf and becomes the menu's start. The start and the pressed buttons
 * meet in OpenEntry, where the lock of the courses is checked. When an entry's screen closes, the
 * rows are built anew from the marks and locks, which may have changed meanwhile.
 */
#include "game/ui/screens/academy/hub/UIRudevavevModel.h"

#include "game/player/ContentLocks.h"
#include "game/player/Marks.h"
#include "game/player/records/ProgressRecords.h"
#include "game/ui/screens/academy/classes/UIClassListModel.h"
#include "game/ui/screens/academy/curriculum/UICurriculumMainModel.h"
#include "game/ui/screens/collections/book/UICharacterBookModel.h"
#include "game/ui/screens/collections/book/UICharacterCollectionModel.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"

namespace {

// The ids of the screens that OpenEntry can open. An entry added there needs its id here too, or
// its close will not bring the rows in again.
constexpr ScreenId EntryScreens[] = {"UICharacterCollection", "UICharacterBookMain", "UICurriculumMain",
                                     "UIClassList"};

UIRudevavevModel::eEventType EntryOf(eContentsType content) {
    using enum UIRudevavevModel::eEventType;
    switch (content) {
    case eContentsType::Curriculum: return Curriculum;
    case eContentsType::CurriculumBattle: return CurriculumBattle;
    case eContentsType::CurriculumSupport: return CurriculumSupport;
    case eContentsType::ClassInfo: return ClassList;
    // Any other content opens the bare menu, as None has no child.
    default: return None;
    }
}

UICurriculumMainModel::eEventType TrackOf(UIRudevavevModel::eEventType entry) {
    using enum UICurriculumMainModel::eEventType;
    // A plain Curriculum entry names no track and begins with battle.
    return entry == UIRudevavevModel::eEventType::CurriculumSupport ? Tab_Support : Tab_Battle;
}

}  // namespace

UIRudevavevModel::UIRudevavevModel(UIController& ui, LobbyNavigation& navigation, ContentLocks& locks,
                                   Marks& marks)
    : ScreenModel(ui),
      _locks(locks),
      _marks(marks) {
    navigation.OpenWith(Screen.Id, [&ui](ContentLink link) -> Task<bool> {
        co_return ui.Open<UIRudevavevModel>(EntryOf(link.Content)) != nullptr;
    });
}

void UIRudevavevModel::WhenOpenView(Showing& it) {
    it.Life.Hold(_ui.HideBeneath(it));
    OpenEntry(it, it.Start);
    _ui.WhenClose.Subscribe(  // they come in again
        [this, &it](const CallUIEvent* closed) {
            if (std::ranges::count(EntryScreens, closed->Info().Id)) it.CellInfos = Entries();
        },
        it.Life);
}

std::vector<UIRudevavevModel::CellInfo> UIRudevavevModel::Entries() const {
    const bool isCourseDue =
        _marks.IsOn(eReddotType::CurriculumBattle) || _marks.IsOn(eReddotType::CurriculumSupport);
    // The position decides which entry a row belongs to, so the order must stay that of the cells.
    // The Collection mark stands on the second row, the book.
    return {{},
            {.IsRedDotOn = _marks.IsOn(eReddotType::Collection)},
            {.IsRedDotOn = isCourseDue, .IsLock = _locks.IsLockContents(eContentsType::Curriculum)},
            {.IsRedDotOn = _marks.IsOn(eReddotType::ClassLevelUp)}};
}

void UIRudevavevModel::On(Showing& it, eEventType event) {
    if (event != eEventType::CurriculumBattle && event != eEventType::CurriculumSupport) OpenEntry(it, event);
}

void UIRudevavevModel::OpenEntry(Showing& it, eEventType entry) {
    switch (entry) {
    case eEventType::None: break;
    case eEventType::CharacterCollections:
        _ui.OpenChild<UICharacterCollectionModel>(it, eCharacterCollcitionType::Teacher);
        break;
    case eEventType::CharacterBook: _ui.OpenChild<UICharacterBookMainModel>(it); break;
    case eEventType::Curriculum:
    case eEventType::CurriculumBattle:
    case eEventType::CurriculumSupport:
        // The lock is asked here and not at the button, so that it also holds for a link that
        // starts with a track.
        if (_locks.TryEnter(eContentsType::Curriculum)) _ui.OpenChild<UICurriculumMainModel>(it, TrackOf(entry));
        break;
    case eEventType::ClassList: _ui.OpenChild<UIClassListModel>(it); break;
    }
}
