/*
 * Runs the catalogue: opening it sets up two tabs and picks the starting one, and each change of
 * tab filters the table again into the rows that the view shows. A tap on a row opens the tooltip
 * of its skill.
 */
#include "game/ui/screens/collections/book/UICharacterCollectionModel.h"

#include "engine/base/Services.h"
#include "game/data/GearTables.h"
#include "game/data/SkillTables.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/stack/UIController.h"

void UICharacterCollectionModel::WhenOpenView(Showing& it) {
    it.Tabs = {{"UI_Book_Tab_Teacher"}, {"UI_Book_Tab_Boss"}};
    it.Tabs.WhenTapped = [&it](const TabRow& tab) { ProcessChangeTab(it, tab); };
    it.CellInfos.WhenTapped = [this](const CharacterCollectionData* row) {
        if (!row->LinkSkillData) return;
        const bool isTeacher = row->Type == eCharacterCollcitionType::Teacher;
        _ui.Open<UITooltipModel>(Thing(
            SkillOfKind{row->LinkSkillData, isTeacher ? eSkillType::CombineTeacherSkill : eSkillType::BossSkill}));
    };
    // Comes last, since it needs the tabs to be filled. It also loads the first rows.
    ProcessChangeTab(it, it.Tabs[it.Start == eCharacterCollcitionType::Teacher ? 0 : 1]);
}

void UICharacterCollectionModel::ProcessChangeTab(Showing& it, const TabRow& tab) {
    // When Select refuses the tab, the rows stay as they are.
    if (!it.Tabs.Select(tab)) return;
    // The tab is told by its address, so the caller must pass an element of the showing's own
    // Tabs; a copy would be taken for bosses.
    const auto type = &tab == &it.Tabs[0] ? eCharacterCollcitionType::Teacher : eCharacterCollcitionType::Boss;
    std::vector<const CharacterCollectionData*> rows;
    for (const CharacterCollectionData& row : Service<CharacterCollectionTable>())
        if (row.Type == type) rows.push_back(&row);
    it.CellInfos = std::move(rows);
}

void UICharacterCollectionSlotCell::Show(const CharacterCollectionData*& row) {
    ElementSlotCell->Setup(row->Element);
    // Both links may be null, so each is tested before its icon is read.
    ImageSkillIcon->ShowIcon("SkillIconAtlas", row->LinkSkillData ? row->LinkSkillData->IconSprite : "");
    ImageActor->ShowIcon("Card_Atlas", row->LinkCardData ? row->LinkCardData->IconSprite : "");
    TextName->SetKey(row->Name);
    TextExplain->SetKey(row->Explain);
}

void UICharacterCollectionView::Initialize(UICharacterCollectionModel::Showing& it) {
    ShowRows(it.Tabs, *ContainerTab, it.Life);
    ShowRows(it.CellInfos, *ScrollView, it.Life);
}
