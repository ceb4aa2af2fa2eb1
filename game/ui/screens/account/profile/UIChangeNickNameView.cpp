/*
 * Binds the name field both ways: typing goes into Written, and Written comes back to update the
 * field and the counter. Fault chooses the hint and its colour.
 */
#include "game/ui/screens/account/profile/UIChangeNickNameView.h"

#include "game/data/TextTable.h"

void UIChangeNickNameView::Initialize(UIChangeNickNameModel::Showing& it) {
    InputField->WhenChanged.Subscribe([&it](const std::string& name) { it.Written = name; }, it.Life);
    it.Written.Subscribe([this](const std::string& name) { ShowWritten(name); }, it.Life);
    it.Fault.Subscribe([this](eNickNameFault fault) { ShowFault(fault); }, it.Life);
}

void UIChangeNickNameView::ShowWritten(std::string_view name) {
    // Typed text returns here through Written; the comparison keeps it from being set again in the
    // field it came from.
    if (InputField->Value() != name) InputField->Set(name);
    const int signs = CountSigns(name);
    TextCount->Set(Format("{0}/{1}", signs, LongestNickName));
    // A name of exactly LongestNickName signs still has the normal colour.
    TextCount->Tint = signs > LongestNickName ? ColorFault : ColorNormal;
}

void UIChangeNickNameView::ShowFault(eNickNameFault fault) {
    const bool isFine = fault == eNickNameFault::None;
    // The key is built from the enum's name, so Refused reads UI_Name_Fault_Refused. A new fault
    // needs a text under its own key.
    const std::string key = isFine ? "UI_Name_Change_Guide" : "UI_Name_Fault_" + EnumName(fault);
    TextInfo->Set(Format(TextTable::Get(key), LongestNickName));
    TextInfo->Tint = isFine ? ColorNormal : ColorFault;
}
