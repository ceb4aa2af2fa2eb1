/*
 * Fills a message box once, when it opens; the title and each button are switched off when their
 * text is empty, so a box with only Button1 set shows one button.
 */
#include "game/ui/framework/UIMessageBoxView.h"

void UIMessageBoxView::Initialize(UIMessageBoxModel::Showing& it) {
    const MessageBox& box = it.Box;
    TitleRoot->SetActive(!box.Title.empty());
    TitleSpace->SetActive(!box.Title.empty());
    TextTitle->Set(box.Title);
    TextMain->Set(box.Text);
    OptionAccountDelete->SetActive(box.Option == eMessageBoxOption::AccountDelete);
    OptionAccountDelete2->SetActive(box.Option == eMessageBoxOption::AccountDelete2);
    Button1->SetActive(!box.Button1.empty());
    Button1Name->SetKey(box.Button1);
    Button2->SetActive(!box.Button2.empty());
    Button2Name->SetKey(box.Button2);
}
