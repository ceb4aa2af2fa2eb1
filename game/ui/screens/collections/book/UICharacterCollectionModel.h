/*
 * Holds the model, cell and view of the catalogue together. The model puts tabs and rows into its
 * Showing, the view binds both lists to it, and the cell draws one table row.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "game/data/ProgressTables.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/SmallCells.h"
#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"

// A catalogue of the skills of teachers and bosses. It is only looked at.
class UICharacterCollectionModel final : public ScreenModel<UICharacterCollectionModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UICharacterCollection", .From = eOrderFrom::Host, .Repeat = eRepeat::Single};
    struct Showing : CallUIEvent {
        explicit Showing(eCharacterCollcitionType start = eCharacterCollcitionType::Boss) : Start(start) {}
        // Read only while opening, to choose the first tab; later changes of tab do not touch it.
        const eCharacterCollcitionType Start;
        Rows<TabRow> Tabs;  // teachers, bosses
        // Pointers into CharacterCollectionTable, not copies, so the table's rows must stay in
        // place while the screen is open.
        Rows<const CharacterCollectionData*> CellInfos;
    };

    // Takes the controller alone, as the rows come from tables and not from the account.
    explicit UICharacterCollectionModel(UIController& ui) : ScreenModel(ui) {}
    void WhenOpenView(Showing& it);

private:
    static void ProcessChangeTab(Showing& it, const TabRow& tab);
};

// Its one button is the skill's.
struct UICharacterCollectionSlotCell final : SlotCell<const CharacterCollectionData*> {
    Ref<UIElementSlotCell> ElementSlotCell;
    Ref<UIImage> ImageSkillIcon, ImageActor;
    Ref<UIText> TextName, TextExplain;
    FIELDS(ElementSlotCell, ImageSkillIcon, ImageActor, TextName, TextExplain)
    void Show(const CharacterCollectionData*& row) override;
};

struct UICharacterCollectionView final : UIViewOf<UICharacterCollectionModel::Showing> {
    Ref<SceneObject> ContainerTab;
    Ref<ScrollList> ScrollView;
    FIELDS_OF(UIView, ContainerTab, ScrollView)
    void Initialize(UICharacterCollectionModel::Showing& it) override;
};
