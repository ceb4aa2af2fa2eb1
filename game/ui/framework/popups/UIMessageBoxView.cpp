#include "game/ui/framework/popups/UIMessageBoxView.h"

void UIMessageBoxView::Initialize(UIMessageBoxModel::Showing& it) {
    Panel->Show(it.Box);
    OptionAccountDelete->SetActive(it.Box.Option == eMessageBoxOption::AccountDelete);
    OptionAccountDelete2->SetActive(it.Box.Option == eMessageBoxOption::AccountDelete2);
}
