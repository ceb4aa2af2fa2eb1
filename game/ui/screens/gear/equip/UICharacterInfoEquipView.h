/*
 * Declares the view of the equipment screen: the references that the scene fills in, the getters
 * for tutorials and the private steps that draw the model. Initialize sets up the subscriptions,
 * and the other private methods are the steps that it or they call. The view keeps no copy of the
 * gear; apart from its references and sizes it holds just the running count of the total.
 */
#pragma once

#include "game/ui/framework/cells/SmallCells.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/framework/heroes/UISetIllustData.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/gear/equip/UICharacterInfoEquipModel.h"
#include "game/ui/screens/gear/equip/UICharacterInfoEquipSlotCell.h"

class UICharacterInfoEquipView final : public UIViewOf<UICharacterInfoEquipModel::Showing> {
public:
    Ref<UISetIllustData> SetIllustData;
    Ref<FigureSlot> UIHeroViewPosition;
    Ref<UIElementSlotCell> ElementSlotCell;
    Ref<UIText> TextElementName, TextTotalBP;
    std::vector<Ref<UIText>> TextEquipPartBPs;  // weapon, cards, gems, head, back
    // The parents of the cells: worn gear, worn cards, worn costumes and the tabs.
    Ref<SceneObject> EquipSlotCells, EquipCardSlotCells, EquipCostumeSlotCells, TabSlotCells;
    Ref<ScrollList> ScrollView;
    // The cell size of ScrollView, the second for the card tab and the first for the other tabs.
    float CellHeight = 0, CardCellHeight = 0;
    Ref<SceneObject> Empty;  // over a list without a single piece
    Ref<UIText> TextEmpty;
    // One block for each bottom menu; ShowMenu turns on the one that matches and turns off the
    // rest.
    Ref<SceneObject> RectTEquipNormal, RectTGemNormal, RectTCardNormal, RectTCostumeNormal, RectTDisassemble;
    Ref<SceneObject> ButtonSort, ButtonEquipInventorySize;
    Ref<UIText> TextDisassembleInfo, TextInventoryEquipCount, TextInventoryCostumeCount;
    FIELDS_OF(UIView, SetIllustData, UIHeroViewPosition, ElementSlotCell, TextElementName, TextTotalBP,
              TextEquipPartBPs, EquipSlotCells, EquipCardSlotCells, EquipCostumeSlotCells, TabSlotCells,
              ScrollView, CellHeight, CardCellHeight, Empty, TextEmpty, RectTEquipNormal, RectTGemNormal,
              RectTCardNormal, RectTCostumeNormal, RectTDisassemble, ButtonSort, ButtonEquipInventorySize,
              TextDisassembleInfo, TextInventoryEquipCount, TextInventoryCostumeCount)

    // For tutorials: the cell of the first such piece in the present tab, scrolled into sight; nothing when there
    // is none. The weapon is one that still has a closed socket.
    UICharacterInfoEquipSlotCell* GetFirstWeaponScrollViewSlotCell(int32_t dataIndex) const;
    // Matches the group of the card's data, not its own index, so different cards of one group
    // will do.
    UICharacterInfoEquipSlotCell* GetFirstCardScrollViewSlotCell(int32_t group) const;
    UICharacterInfoEquipSlotCell* GetFirstGemScrollViewSlotCell(int32_t dataIndex) const;

private:
    using Model = UICharacterInfoEquipModel;

    void Initialize(Model::Showing& it) override;
    void ShowHero(const Model::EquipMainCellInfo& main, Scope& scope);
    void ShowBattlePoints(const Model::EquipMainCellInfo& main);
    void ShowMenu(Model::eEquipBottomMenuType menu);
    // Its body is in the .cpp, so it can be used just there.
    template <class Record>
    UICharacterInfoEquipSlotCell* FirstCell(auto test) const;

    // Holds the count-up of the total battle points, which ShowBattlePoints starts anew for each
    // value.
    TweenSlot _counts;
};
