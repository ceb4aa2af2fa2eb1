/*
 * Declares the skin screen's model and its state. The selection lives in the rows, while
 * SelectInfo holds the skin on display with its illustration and the player's points. The two can
 * differ while an illustration loads.
 */
#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/cells/UIValueSlotCell.h"
#include "game/ui/framework/heroes/ActorIllustData.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/heroes/ShownHero.h"

class LobbyNavigation;
struct ActorSkinData;

// A hero's skins: to look at, to wear, and the ways to get them.
class UICharacterSkinModel final : public GameScreen<UICharacterSkinModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICharacterSkin", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Change, Button_Buy, Button_BuyBySkinPoint, Button_Talk)

    struct CellInfo {
        const ActorSkinData* SkinData = nullptr;
        bool IsSelect = false, IsHave = false;
        bool IsCurrent = false;  // worn

        // Compares the flags as well, so the same skin newly owned or worn is a different row.
        bool operator==(const CellInfo&) const = default;
    };
    struct SelectCellInfo {
        CellInfo Row;
        IllustRef IllustData;
        // The count as last read by ShowSelectedAsync or ShowAccount; IsAffordable goes by it and
        // not by the live one.
        int32_t CurrentSkinPoint = 0;

        bool IsAffordable() const;  // in skin points
        using EqualByValue = void;
        // New points alone are enough to make it a different value.
        bool operator==(const SelectCellInfo&) const = default;
    };
    struct Showing : CallUIEvent {
        explicit Showing(int32_t actorGroup) : Hero(actorGroup) {}

        const ShownHero Hero;
        Rows<CellInfo> CellInfos;
        ReactiveProperty<SelectCellInfo> SelectInfo;  // without a skin until the first illustration is there
        Rows<ValueRow> Effects;                       // of that skin
    };

    UICharacterSkinModel(ScreenServices& services, LobbyNavigation& navigation)
        : GameScreen(services),
          _navigation(navigation) {}

    Task<> WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    // With null for selected no row is marked.
    std::vector<CellInfo> ListSkins(const Showing& it, const ActorSkinData* selected) const;
    Task<> ShowSelectedAsync(Showing& it);
    // This task and the two below take the skin by value, so they do not depend on a row that may
    // be replaced while they wait.
    Task<> WearAsync(Showing& it, CellInfo skin);
    Task<> BuyBySkinPointAsync(Showing& it, CellInfo skin);
    Task<> TalkAsync(Showing& it, CellInfo skin);

    LobbyNavigation& _navigation;
};
