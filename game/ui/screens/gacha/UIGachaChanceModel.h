/*
 * Connects a banner to the list of its chances. The rows are built once, when the showing is
 * constructed, and the view then hands them to the scroll list, whose cells draw one row each.
 * Headings and prizes share one row type, so one list and one cell type are enough.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"

struct GachaMainData;

// Every prize of a banner with its chance, kind by kind.
class UIGachaChanceModel final : public ScreenModel<UIGachaChanceModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIGachaChance", .Dim = true};
    enum class eCellType { Actor, Card, SpecialEquip, NormalEquip, Etc };  // in the order of the list
    // A heading fills in only its kind, Name and IsTitle, so its Chance stays 0.
    struct CellInfo {
        eCellType CellType = eCellType::Etc;
        std::string Header, Name;
        float Chance = 0;
        bool IsUp = false, IsTitle = false;
        std::string ChanceText() const;
    };
    struct Showing : CallUIEvent {
        // The banner is read at once and must not be null; UIGachaModel checks for one before it
        // opens this screen.
        explicit Showing(const GachaMainData* banner) { CellInfos = CellInfosOf(*banner); }
        Rows<CellInfo> CellInfos;
    };
    explicit UIGachaChanceModel(UIController& ui) : ScreenModel(ui) {}

    static std::vector<CellInfo> CellInfosOf(const GachaMainData& banner);
};

struct UIGachaChanceSlotCell final : SlotCell<UIGachaChanceModel::CellInfo> {
    Ref<UIImage> RectTNormal;
    Ref<SceneObject> RectTTitle, RectTUp;
    Ref<UIText> TextTitle, TextHeader1, TextHeader2, TextHeader3;
    Color NormalColor, UpColor;
    FIELDS(RectTNormal, RectTTitle, RectTUp, TextTitle, TextHeader1, TextHeader2, TextHeader3, NormalColor,
           UpColor)
    void Show(UIGachaChanceModel::CellInfo& row) override;
};

struct UIGachaChanceView final : UIViewOf<UIGachaChanceModel::Showing> {
    Ref<ScrollList> ScrollView;
    FIELDS_OF(UIView, ScrollView)
    void Initialize(UIGachaChanceModel::Showing& it) override {
        ShowRows(it.CellInfos, *ScrollView, it.Life, {.Step = 0.02f});
    }
};
