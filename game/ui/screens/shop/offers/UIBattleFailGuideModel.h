#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/shop/packages/Packages.h"

class ContentsHelper;
class ITutorial;
class LocalSettingsController;
class ShopTable;
struct CharacterInfo;

// After a lost battle: three ways to a stronger squad, each of which leads to the hero who needs it most, and a
// package for each. The screens of stages show it once the shop has heard of the defeat:
//
//     co_await shop.CheckShopPackageTrigger(ePackageTrigger::BattleFail);
//     co_await guide.OpenAsync(battles.LastSquad, it.Life);
class UIBattleFailGuideModel final : public GameScreen<UIBattleFailGuideModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIBattleFailGuide", .Dim = true};
    ENUM_IN_CLASS(eEventType, int32_t, LevelUp, Weapon, Card, Toggle_DoNotShowToday)
    struct Showing : CallUIEvent {
        explicit Showing(std::vector<int32_t> squad = {}) : Squad(std::move(squad)) {}
        const std::vector<int32_t> Squad;  // who has lost, by group
        Rows<PackageCellInfo> MainCellInfos;
        ReactiveProperty<bool> DoNotShowToday{false};
    };

    UIBattleFailGuideModel(ScreenServices& services, ShopTable& shop, Packages& packages,
                           LocalSettingsController& settings, ITutorial& tutorial, ContentsHelper& contents)
        : GameScreen(services),
          _shop(shop),
          _packages(packages),
          _settings(settings),
          _tutorial(tutorial),
          _contents(contents) {}

    // Until it has closed. It stays away when there is nobody whom the player could help to grow, and when he has
    // had enough of it for today, unless it is forced.
    Task<> OpenAsync(std::vector<int32_t> squad, Scope& scope, bool isForce = false);

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    void On(Showing& it, eEventType event);

private:
    bool IsDismissedToday() const;
    void ToggleDismissal(Showing& it);
    std::vector<PackageCellInfo> Offers() const;
    bool IsOnSale(const ShopData& row) const;
    int32_t GrowthOf(const CharacterInfo& hero, eEventType way) const;
    std::shared_ptr<CharacterInfo> WeakestIn(const std::vector<int32_t>& squad, eEventType way) const;
    void Lead(Showing& it, eEventType way);

    ShopTable& _shop;
    Packages& _packages;
    LocalSettingsController& _settings;
    ITutorial& _tutorial;
    ContentsHelper& _contents;
    Scope _life;
};
