#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/UIModel.h"

struct CostumeData;

// The catalogue of the Epic costumes that can be won, owned or not.
class UICostumeListModel final : public ScreenModel<UICostumeListModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICostumeList", .Dim = true, .Repeat = eRepeat::Single};
    struct Showing : CallUIEvent {
        Rows<TabRow> Tabs;  // head and back
        Rows<const CostumeData*> CellInfos;
    };

    explicit UICostumeListModel(UIController& ui) : ScreenModel(ui) {}
    void WhenOpenView(Showing& it);
};
