#include "game/ui/screens/talk/AskToSkip.h"

#include "game/data/TextTable.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/CloseWith.h"

// Unlike other boxes it lies below the cover, and waits there while a scene changes its place.
Task<bool> AskToSkipAsync(UIController& ui, Scope& scope) {
    const auto box = ui.Open<UIMessageBoxModel>(MessageBox{.Title = TextTable::Get("UI_Dialog_Skip_Title"),
                                                           .Text = TextTable::Get("UI_Dialog_Skip_Content"),
                                                           .Button1 = "UI_Dialog_Skip",
                                                           .Button2 = "UI_Cancle"});
    co_await WhileOpenAsync(box, scope);
    co_return box->Answer == eAnswer::Ok;
}
