/*
 * Fills the cells of the dormitory's two lists, decoration and shop, from entries whose counts and
 * flags were worked out beforehand. Each Show sets every part it governs, on or off, so nothing of
 * an earlier entry remains visible when a cell is used again.
 */
#include "game/ui/screens/dormitory/DormitoryListCells.h"

#include "engine/base/Text.h"
#include "game/data/ActorTables.h"
#include "game/player/records/CharacterInfo.h"

void UIDormitoryGradeMark::Setup(eDormitoryItemGrade grade) {
    const size_t place = size_t(grade) - 1;  // None is beyond the end
    // One comparison covers both ends: grade 1 takes Tints[0], while None and a grade past the
    // last tint hide the mark.
    Object().SetActive(place < Tints.size());
    if (place >= Tints.size()) return;
    ImageGrade->Tint = Tints[place];
    TextGrade->Set(EnumName(grade));
}

void UIDormitoryDecorationItemSlotCell::Show(DecorationCellInfo::Entry& entry) {
    const bool isFurniture = entry.Data->DormitoryItemType == eDormitoryItemType::Item;
    const bool isStudent = entry.Character != nullptr;
    RectTGradeRoot->Setup(entry.Data->DormitoryItemGrade);
    // Exactly one of the three roots is shown: furniture, student, or the one for floors and
    // walls.
    RectTBottomRoot->SetActive(!isFurniture && !isStudent);
    RectTItemRoot->SetActive(isFurniture);
    RectTActorRoot->SetActive(isStudent);
    // Furniture alone can be marked as used up; floors, walls and students show the check instead.
    RectTEmpty->SetActive(isFurniture && entry.RemainCount < 1);
    RectTOutlineRed->SetActive(entry.IsSelect);
    RectTCheck->SetActive(entry.IsSelect);
    TextItemCount->Set(Format("{0}", entry.RemainCount));
    if (isStudent)
        ShowStudent(*entry.Character);
    else
        ShowIconOf(entry.Data, isFurniture ? *ImageItemIcon : *ImageBottomItemIcon);
}

void UIDormitoryDecorationItemSlotCell::ShowStudent(const CharacterInfo& hero) {
    constexpr int stars = 5;
    ImageActorPortrait->ShowIcon("ActorDotIllustAtlas", hero.GetDotIllustName());
    TextActorLevel->Set(Format("Lv.{0}", hero.GetLevel()));
    // A Data->Level of 1 passes 0 and one of 6 passes 5. This is not the level in the label, which
    // comes from GetLevel.
    ActorGradeSlotCell->Setup(stars, hero.Data->Level - 1);
}

void UIDormitoryShopSlotCell::Show(ShopCellInfo::Entry& entry) {
    const ItemInfo &goods = entry.Data->ShopItemInfo, &price = entry.Data->ReqItemInfo;
    // A BuyCount of 0 means no limit, and the cell then shows the amount per purchase instead of
    // the stock.
    const bool isLimited = entry.Data->BuyCount > 0;
    ShowIconOf(Thing(goods), *ImageItemIcon);
    // Goods without dormitory data get None, which hides the mark.
    RectTGradeRoot->Setup(entry.ItemData ? entry.ItemData->DormitoryItemGrade : eDormitoryItemGrade::None);
    // The amount at hand is reduced to yes or no: for a price of 50 it is 50 or 0, and 0 also when
    // the goods are sold out.
    ReqItemSlotCell->SetupPrice(Thing(price), entry.IsCanBuy ? price.Count : 0, price.Count);
    TextBuyCount->Set(Format("{0}", entry.RemainCount));
    TextAmount->Set("x" + GetCommaText(goods.Count));
    Stock->SetActive(isLimited);
    Amount->SetActive(!isLimited);
    RectTSoldOut->SetActive(entry.IsSoldOut);
    // Lack of money does not switch the button off, only being sold out does.
    ButtonBuy->Off = entry.IsSoldOut;
}
