#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"

class Marks;
struct ActorPortraitData;
struct ClassData;

// All classes with their students. It leads to a class's teacher, to its next level and to the page of a hero.
class UIClassListModel final : public GameScreen<UIClassListModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIClassList", .From = eOrderFrom::Host, .Repeat = eRepeat::Single};

    struct CharacterCellInfo {
        int32_t Group = 0;
        bool IsOwned = false;
        const ActorPortraitData* PortraitData = nullptr;
    };
    // Its buttons are heard as "Teacher" and "ClassInfo".
    struct CellInfo {
        const ClassData* Data = nullptr;
        std::string Name;
        bool IsRedDotClassInfo = false;
        std::shared_ptr<Rows<CharacterCellInfo>> CharacterCellInfos;  // its cell holds them while it shows them
    };
    struct Showing : CallUIEvent {
        Rows<CellInfo> CellInfos;
    };

    UIClassListModel(ScreenServices& services, Marks& marks) : GameScreen(services), _marks(marks) {}
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);

private:
    std::shared_ptr<Rows<CharacterCellInfo>> StudentsOf(const ClassData& attended);
    void ShowStudent(int32_t group, const std::vector<int32_t>& classmates);

    Marks& _marks;
};
