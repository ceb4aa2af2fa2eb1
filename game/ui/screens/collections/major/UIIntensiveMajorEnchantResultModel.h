/*
 * Declares the popup that follows a research: its model, the cell of one slot and the view around
 * them. Whoever opens it gives the weapon and two lists, the tries and the gains. The rest of the
 * Showing keeps its defaults until WhenOpenView fills it in from the account and the tables.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/data/ActorTypes.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/stack/UIView.h"

struct ItemData;

// What a research has done to the slots of a weapon. The account has the new levels already.
class UIIntensiveMajorEnchantResultModel final : public GameScreen<UIIntensiveMajorEnchantResultModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIIntensiveMajorEnchantResult", .Dim = true};
    struct CellInfo {
        std::string TextLevel, TextName;
        int32_t Tries = 0;
        // The same item in each row; null if the item table has no row for it.
        const ItemData* MaterialItemData = nullptr;
    };
    struct Showing : CallUIEvent {
        // Takes the lists by value and moves them in, so the popup doesn't depend on the reply
        // they came from.
        Showing(eWeaponType weapon, std::vector<int32_t> tries, std::vector<int32_t> gains)
            : WeaponType(weapon),
              Try(std::move(tries)),
              Success(std::move(gains)) {}
        const eWeaponType WeaponType;
        // Their length isn't checked here; WhenOpenView brings both to the number of slots.
        std::vector<int32_t> Try, Success;  // by slot

        std::string TextLevel, TextTotalLevelUp;
        const ItemData* MaterialItemData = nullptr;
        Rows<CellInfo> CellInfos;
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);

private:
    // Needs Try and Success at full length and MaterialItemData set, since it indexes the lists by
    // SaveIndex and copies the pointer.
    std::vector<CellInfo> SlotsOf(const Showing& it) const;
};

struct UIIntensiveMajorEnchantResultSlotCell final : SlotCell<UIIntensiveMajorEnchantResultModel::CellInfo> {
    Ref<UIText> TextLevel, TextName, TextTry;
    Ref<UIImage> MaterialIcon;
    FIELDS(TextLevel, TextName, TextTry, MaterialIcon)
    void Show(UIIntensiveMajorEnchantResultModel::CellInfo& row) override;
};

struct UIIntensiveMajorEnchantResultView final : UIViewOf<UIIntensiveMajorEnchantResultModel::Showing> {
    Ref<UIImage> ImageMajorIcon, ImageMaterialIcon;
    Ref<UIText> TextTitle, TextTotalLevel, TextTotalLevelUp;
    Ref<SceneObject> Content;
    FIELDS_OF(UIView, ImageMajorIcon, ImageMaterialIcon, TextTitle, TextTotalLevel, TextTotalLevelUp, Content)
    void Initialize(UIIntensiveMajorEnchantResultModel::Showing& it) override;
};
