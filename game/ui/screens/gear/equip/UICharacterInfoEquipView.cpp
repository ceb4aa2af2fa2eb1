/*
 * Shows a hero's gear, the inventory beside it and the tutorial's way into that list. Initialize
 * draws the hero once and then ties each part of the view to a property or a list of the model,
 * for as long as the screen's Life lasts. From then on data flows from the model to the view:
 * battle points, rows, counters and the bottom menu each follow their own source. The tutorial
 * getters go through FirstCell, which searches the same inventory rows that the list shows.
 */
#include "game/ui/screens/gear/equip/UICharacterInfoEquipView.h"

#include <numeric>

#include "engine/base/Text.h"
#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"

namespace {

// Gives the text key for an empty list. Both costume tabs leave the switch and share the last key.
const char* WhereToFind(eEquipTab tab, bool wearsCards) {
    switch (tab) {
    case eEquipTab::Weapon: return "UI_EquipView_NoWeapon";
    case eEquipTab::Card: return wearsCards ? "UI_EquipView_NoSpareCard" : "UI_EquipView_NoCard";
    case eEquipTab::Gem: return "UI_EquipView_NoGem";
    case eEquipTab::Costume1:
    case eEquipTab::Costume2: break;
    }
    return "UI_EquipView_NoCostume";
}

}  // namespace

void UICharacterInfoEquipView::Initialize(Model::Showing& it) {
    // The illustration and the element are drawn once from the value at opening. Later values
    // change just the costumes and the battle points.
    ShowHero(it.EquipMainInfo.Value(), it.Life);
    it.EquipMainInfo.Subscribe(
        [this](const Model::EquipMainCellInfo& main) {
            UIHeroViewPosition->Wear(main.Costumes);
            ShowBattlePoints(main);
        },
        it.Life);
    ShowRows(it.UsingEquipCellInfos, *EquipSlotCells, it.Life);
    ShowRows(it.UsingEquipCardCellInfos, *EquipCardSlotCells, it.Life);
    ShowRows(it.UsingCostumeCellInfos, *EquipCostumeSlotCells, it.Life);

    // Cards have their own cell height, so the list changes its cell size with the tab.
    it.EquipTab.Subscribe(
        [this](eEquipTab tab) { ScrollView->CellSize = tab == eEquipTab::Card ? CardCellHeight : CellHeight; },
        it.Life);
    ShowRows(it.EquipTabCellInfos, *TabSlotCells, it.Life);
    ShowRows(it.InventoryCellInfos, *ScrollView, it.Life, {.Step = 0.03f, .Together = ScrollView->Columns});

    // The kind of change is ignored and the whole list is checked again. A list without rows
    // counts as empty just like one of null cells, because all_of is true for both. The worn cards
    // are looked at so that a player who wears the last ones reads that there is no spare card.
    const auto tellWhatIsMissing = [this, &it](eRows) {
        const bool isEmpty = std::ranges::all_of(it.InventoryCellInfos, &InventoryCellInfo::IsNull);
        Empty->SetActive(isEmpty);
        const bool wearsCards = !std::ranges::all_of(it.UsingEquipCardCellInfos, &InventoryCellInfo::IsNull);
        if (isEmpty) TextEmpty->SetKey(WhereToFind(it.EquipTab, wearsCards));
    };
    it.InventoryCellInfos.Subscribe(tellWhatIsMissing, it.Life);

    // The subscription outlives this call. It holds a reference to the text object itself, not to
    // the parameter, so the text must last as long as the screen's Life.
    const auto follow = [&it](ReactiveProperty<std::string>& words, UIText& text) {
        words.Subscribe([&text](const std::string& now) { text.Set(now); }, it.Life);
    };
    follow(it.EquipMenuSubInfo, *TextDisassembleInfo);
    follow(it.EquipInventoryCount, *TextInventoryEquipCount);
    follow(it.CostumeInventoryCount, *TextInventoryCostumeCount);
    it.EquipBottomMenuType.Subscribe([this](Model::eEquipBottomMenuType menu) { ShowMenu(menu); }, it.Life);
    it.IsVisibleButtonPlusEquipInvenSize.Subscribe([this](bool is) { ButtonEquipInventorySize->SetActive(is); },
                                                   it.Life);
}

void UICharacterInfoEquipView::ShowHero(const Model::EquipMainCellInfo& main, Scope& scope) {
    SetIllustData->Show(main.IllustDataAddress);
    UIHeroViewPosition->Show(main.UIHeroViewAddress, scope);
    ElementSlotCell->Setup(main.Hero->Element);
    TextElementName->SetKey(GetTextKey(main.Hero->Element));
}

void UICharacterInfoEquipView::ShowBattlePoints(const Model::EquipMainCellInfo& main) {
    constexpr float seconds = 0.4f;
    const auto& points = main.BattlePoints;
    const auto show = [this](int32_t total) { TextTotalBP->Set(GetCommaText(total)); };
    show(0);
    // The total sums all parts, even those without a text of their own. Points of 1200, 300, 0, 0
    // and 0 count up to 1500, and the last three parts read "-".
    _counts = TweenValue<int32_t>(0, std::accumulate(points.begin(), points.end(), 0), seconds, show)
                  .Play(Clock::Real, Life());
    // The smaller size is the limit, so neither a short list of points nor a short list of texts
    // is read past its end.
    for (size_t part = 0; part < std::min(points.size(), TextEquipPartBPs.size()); part++)
        TextEquipPartBPs[part]->Reveal(points[part] > 0 ? GetCommaText(points[part]) : "-", seconds);
}

void UICharacterInfoEquipView::ShowMenu(Model::eEquipBottomMenuType menu) {
    using enum Model::eEquipBottomMenuType;
    RectTEquipNormal->SetActive(menu == EquipNormal);
    RectTGemNormal->SetActive(menu == GemNormal);
    RectTCardNormal->SetActive(menu == CardNormal);
    RectTCostumeNormal->SetActive(menu == Costume);
    RectTDisassemble->SetActive(menu == Disassemble);
    // Disassembling is the one menu without the sort button.
    ButtonSort->SetActive(menu != Disassemble);
}

// --- For tutorials ---

template <class Record>
UICharacterInfoEquipSlotCell* UICharacterInfoEquipView::FirstCell(auto test) const {
    // The cast holds because this view is declared for that very type of Showing.
    auto& cells = static_cast<Model::Showing&>(*Showing()).InventoryCellInfos;
    const SceneObject* cell = Cell("ScrollView", cells, [test](const InventoryCellInfo& it) {
        // The record is null for an empty cell or a piece of another kind, so the test sees just
        // records of the wanted type. In another tab the search therefore ends with nullptr.
        const auto record = it.As<Record>();
        return record && test(*record);
    });
    return cell ? cell->Get<UICharacterInfoEquipSlotCell>() : nullptr;
}

UICharacterInfoEquipSlotCell* UICharacterInfoEquipView::GetFirstWeaponScrollViewSlotCell(int32_t dataIndex) const {
    // One negative entry marks a closed socket, so the smallest tells whether there is any: 7, 0,
    // -1 matches and 7, 0, 0 does not. Gems must have at least one entry, as ranges::min has no
    // result for an empty range.
    return FirstCell<EquipInfo>(
        [dataIndex](const EquipInfo& it) { return it.DataIndex == dataIndex && std::ranges::min(it.Gems) < 0; });
}

UICharacterInfoEquipSlotCell* UICharacterInfoEquipView::GetFirstCardScrollViewSlotCell(int32_t group) const {
    return FirstCell<CardInfo>([group](const CardInfo& it) { return it.Data->Group == group; });
}

UICharacterInfoEquipSlotCell* UICharacterInfoEquipView::GetFirstGemScrollViewSlotCell(int32_t dataIndex) const {
    return FirstCell<GemInfo>([dataIndex](const GemInfo& it) { return it.DataIndex == dataIndex; });
}
