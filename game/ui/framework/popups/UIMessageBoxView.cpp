/*
 * Fills the panel and swaps its first button for the dangerous one when Destroys is set.
 */
#include "game/ui/framework/popups/UIMessageBoxView.h"

void UIMessageBoxView::Initialize(UIMessageBoxModel::Showing& it) {
    Panel->Show(it.Box);
    // Comes after Show, so that this has the last word on the button.
    if (it.Box.Destroys) Panel->Button1->SetActive(false);
    ButtonDestroy->SetActive(it.Box.Destroys);
    ButtonDestroyName->SetKey(it.Box.Button1);
    OptionAccountDelete->SetActive(it.Box.Option == eMessageBoxOption::AccountDelete);
    OptionAccountDelete2->SetActive(it.Box.Option == eMessageBoxOption::AccountDelete2);
}
