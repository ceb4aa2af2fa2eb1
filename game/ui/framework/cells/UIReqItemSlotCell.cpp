/*
 * Writes a cost beside a picture and colours the number when the player has too little. Both
 * overloads that take counts only build the text; the one that takes a text keeps the thing for a
 * later tap and shows the cell.
 */
#include "game/ui/framework/cells/UIReqItemSlotCell.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/ui/framework/popups/UITooltipModel.h"

namespace {

std::string Marked(std::string count, bool isShort) {
    return isShort ? "<color=#f7186c>" + count + "</color>" : count;
}

}  // namespace

void UIReqItemSlotCell::Setup(const Thing& thing, int32_t held, int32_t needed, eCount how) {
    const std::string count = how == eCount::Short ? TransformNumber(held) : GetCommaText(held);
    // Compares the numbers and not their texts, so a shortened count that looks sufficient is
    // still marked. With 3 of 5 the 3 is coloured and "/5" stays plain.
    Setup(thing, Marked(count, held < needed) + "/" + GetCommaText(needed));
}

void UIReqItemSlotCell::SetupPrice(const Thing& thing, int32_t held, int32_t needed) {
    // What is held isn't shown here, so the price itself takes the colour. Holding exactly the
    // price is enough.
    Setup(thing, Marked(GetCommaText(needed), held < needed));
}

void UIReqItemSlotCell::Setup(const Thing& thing, std::string_view text) {
    // A copy, because the tap comes long after the caller's thing may be gone.
    _thing = thing;
    ShowIconOf(thing, *ImageIcon);
    TextReqItemCost->Set(text);
    Object().SetActive(true);
}

void UIReqItemSlotCell::OnClickSlotCell() {
    if (!_thing.IsNothing()) Service<UIController>().Open<UITooltipModel>(_thing);
}

std::span<const Operation> UIReqItemSlotCell::Operations() const {
    static constexpr Operation operations[] = {Do<&UIReqItemSlotCell::OnClickSlotCell>("OnClickSlotCell")};
    return operations;
}
