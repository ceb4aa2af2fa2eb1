#pragma once

#include "engine/ui/UIText.h"

// What the message box and the cost box share: title, text and two buttons. What is empty is left out.
struct BoxPanel final : Component {
    Ref<SceneObject> TitleRoot, TitleSpace, Button1, Button2;
    Ref<UIText> TextTitle, TextMain, Button1Name, Button2Name;
    FIELDS(TitleRoot, TitleSpace, Button1, Button2, TextTitle, TextMain, Button1Name, Button2Name)

    void Show(const auto& box) {
        TitleRoot->SetActive(!box.Title.empty());
        TitleSpace->SetActive(!box.Title.empty());
        TextTitle->Set(box.Title);
        TextMain->Set(box.Text);
        Button1->SetActive(!box.Button1.empty());
        Button1Name->SetKey(box.Button1);
        Button2->SetActive(!box.Button2.empty());
        Button2Name->SetKey(box.Button2);
    }
};
