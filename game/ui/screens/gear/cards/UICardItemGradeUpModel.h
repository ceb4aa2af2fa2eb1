#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/gear/cards/CardOptions.h"
#include "game/ui/screens/gear/cards/CardRules.h"

// The grade that a card has reached, by copies or by exceeding.
class UICardItemGradeUpResultModel final : public ScreenModel<UICardItemGradeUpResultModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICardItemGradeUpResult"};
    struct Showing : CallUIEvent {
        explicit Showing(Card card) : Info(std::move(card)) {}
        const Card Info;
        std::string TitleKey, ExplainKey;
        CardOptions Options;
    };

    explicit UICardItemGradeUpResultModel(UIController& ui) : ScreenModel(ui) {}
    void WhenOpenView(Showing& it);
};

// Raises a card to its next grade, for gold and copies of it.
class UICardItemGradeUpModel final : public GameScreen<UICardItemGradeUpModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICardItemGradeUp", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_GradeUp)

    struct CellInfo {
        const CardData* Next = nullptr;  // none at the top
        std::string TextExplainNextGrade;
        int32_t CurrentHaveGold = 0;
        bool IsCanGradeUp = false;
    };
    struct Showing : CallUIEvent {
        explicit Showing(Card card) : Info(std::move(card)) {}
        const Card Info;
        ReactiveProperty<CellInfo> MainCellInfo;
    };

    using GameScreen::GameScreen;
    void ShowAccount(Showing& it) { it.MainCellInfo = OfferOf(*it.Info); }
    Task<> On(Showing& it, eEventType event);

private:
    CellInfo OfferOf(const CardInfo& card) const;
};
