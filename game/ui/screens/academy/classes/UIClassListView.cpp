/*
 * Draws a class cell with its texts and red dot and, inside it, the portraits of its students,
 * grey for those not owned.
 */
#include "game/ui/screens/academy/classes/UIClassListView.h"

#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/data/ProgressTables.h"

void UIClassListSlotCell2::Show(UIClassListModel::CharacterCellInfo& row) {
    // An actor without portrait data gets an empty sprite name.
    ImagePortrait->ShowIcon("ActorPortraitAtlas", row.PortraitData ? row.PortraitData->IconSprite : "");
    ImagePortrait->Grey = row.IsOwned ? 0 : 1;
}

void UIClassListSlotCell::Show(UIClassListModel::CellInfo& row) {
    ImageClassIcon->ShowIcon("ClassIconAtlas", row.Data->IconSprite);
    TextName->Set(row.Name);
    TextExplain1->SetKey(row.Data->Ment);
    TextExplain2->SetKey(row.Data->Explain);
    RedDotClassInfo->SetActive(row.IsRedDotClassInfo);
    // Stored first, so the rows outlive a replacement of the class list while this cell still
    // shows them.
    _students = row.CharacterCellInfos;
    ShowRows(*_students, *Students, Shown());
}
