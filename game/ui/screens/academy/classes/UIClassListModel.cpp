/*
 * Fills the class list, one row per class with its own shared list of students, and opens further
 * screens from it. WhenOpenView only wires the buttons; ShowAccount builds the rows from the
 * player's data and replaces them all, so running it again brings level, red dot and ownership up
 * to date. A tap on an owned student goes to ShowStudent, which lends the classmates to the hero
 * page as its order and puts the former order back afterwards.
 */
#include "game/ui/screens/academy/classes/UIClassListModel.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/data/ProgressTables.h"
#include "game/data/TextTable.h"
#include "game/player/Marks.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerProgress.h"
#include "game/player/records/ProgressRecords.h"
#include "game/ui/screens/academy/classes/UIClassLevelUpModel.h"
#include "game/ui/screens/academy/classes/UIClassTeacherModel.h"
#include "game/ui/screens/heroes/info/UICharacterInfoModel.h"

void UIClassListModel::WhenOpenView(Showing& it) {
    it.CellInfos.WhenPressed = [this](const CellInfo& row, std::string_view button) {
        if (button == "Teacher")
            _ui.Open<UIClassTeacherModel>(row.Data);
        else
            _ui.Open<UIClassLevelUpModel>(row.Data);
    };
}

void UIClassListModel::ShowAccount(Showing& it) {
    std::vector<CellInfo> rows;
    for (const ClassData& row : Service<ClassTable>()) {
        const auto info = _player.Progress->GetClassInfo(row.Index);
        // A class without a player record is shown at level 1 and without a red dot.
        rows.push_back({&row, Format("{0} Lv.{1}", TextTable::Get(row.Name), info ? info->Level : 1),
                        info && _marks.IsRedDotClassLevelUp(*info), StudentsOf(row)});
    }
    it.CellInfos.Replace(std::move(rows));
}

std::shared_ptr<Rows<UIClassListModel::CharacterCellInfo>> UIClassListModel::StudentsOf(
    const ClassData& attended) {
    std::vector<int32_t> groups;
    std::vector<CharacterCellInfo> cells;
    for (const ActorData& actor : Service<ActorTable>()) {
        // Actors can share a group, and only the first of each group gets a cell: groups 7, 7, 9
        // give two cells.
        if (actor.ClassIndex != attended.Index || std::ranges::count(groups, actor.Group)) continue;
        groups.push_back(actor.Group);
        cells.push_back({actor.Group, _player.Heroes->GetCharacterInfoByGroup(actor.Group) != nullptr,
                         _player.Heroes->GetCharacterPortrait(actor.Group)});
    }
    auto students = std::make_shared<Rows<CharacterCellInfo>>();
    *students = std::move(cells);
    // Captures groups by value, because the handler runs long after this function has returned.
    students->WhenTapped = [this, groups](const CharacterCellInfo& student) {
        if (student.IsOwned) ShowStudent(student.Group, groups);
    };
    return students;
}

// As long as the page is open, a swipe turns to a classmate. A menu that takes its place has set its own order by
// then.
void UIClassListModel::ShowStudent(int32_t group, const std::vector<int32_t>& classmates) {
    PlayerHeroes& heroes = *_player.Heroes;
    // Has to be a copy, as the next call replaces the list it is read from.
    const std::vector<int32_t> before = heroes.GetCharacterCircularList();
    heroes.SetCharacterCircularList(classmates);
    // Reads the order back after setting it, so that the later comparison is with the list as
    // PlayerHeroes holds it.
    const auto putBack = [&heroes, before, own = heroes.GetCharacterCircularList()] {
        if (heroes.GetCharacterCircularList() == own) heroes.SetCharacterCircularList(before);
    };
    _ui.Open<UICharacterInfoModel>(group)->Life.WhenEnds(putBack);
}
