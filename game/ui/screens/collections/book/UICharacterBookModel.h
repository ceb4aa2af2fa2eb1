#pragma once

#include "game/data/ProgressTables.h"
#include "game/ui/framework/cells/Claims.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/stack/TabHost.h"

// One section of the card album: sets of cards, each with a reward for whoever has them all.
class UICharacterBookModel final : public GameScreen<UICharacterBookModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UICharacterBook", .From = eOrderFrom::Host, .Back = eBackKey::PassIdle, .Repeat = eRepeat::Forward};

    struct CardCellInfo {
        const CardData* Data = nullptr;  // none: the group has no row
        bool IsHaveCard = false;
    };
    struct CellInfo {
        const CharacterBookData* Data = nullptr;
        std::vector<CardCellInfo> CardCellInfos;
        eClaim Claim = eClaim::Open;
    };
    struct Showing : CallUIEvent {
        explicit Showing(eCharacterBookType type = eCharacterBookType::Student) : BookType(type) {}
        ReactiveProperty<eCharacterBookType> BookType;
        Rows<CellInfo> CellInfos;  // what can be claimed first, what has been last
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it) { it.CellInfos.Replace(CellInfosOf(it.BookType)); }
    void WhenForwarded(Showing& it, Showing& request);

private:
    std::vector<CellInfo> CellInfosOf(eCharacterBookType type) const;
};

// The album's frame, with a tab for each section.
class UICharacterBookMainModel final : public GameScreen<UICharacterBookMainModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UICharacterBookMain", .From = eOrderFrom::Host, .Repeat = eRepeat::Single};
    struct Showing : CallUIEvent {
        Showing();
        TabHost Tabs;
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it) { it.Tabs.Change(0); }
    void ShowAccount(Showing& it);
};
