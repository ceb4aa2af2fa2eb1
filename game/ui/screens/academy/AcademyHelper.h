#pragma once

#include "engine/base/Task.h"

class PlayerDataManager;
class ShopHelper;
class UIController;
struct AcademyExpData;

// Celebrates each new rank of the academy once, whichever screen has brought the points for it:
//
//     const AcademyExpData* before = academy.GetCurrentAcadamyRankData();
//     ... the claim and its rewards ...
//     co_await academy.CelebrateAsync(before, it.Life);
class AcademyHelper {
public:
    AcademyHelper(PlayerDataManager& player, UIController& ui, ShopHelper& shop);

    const AcademyExpData* GetCurrentAcadamyRankData() const;
    // The panel of the new rank, if there is one, and after it the packages that come with ranks.
    Task<> CelebrateAsync(const AcademyExpData* before, Scope& scope);

    // Its two steps, for who has something to do in between. True when there was a new rank to show; then its
    // panel has closed.
    Task<bool> CheckRankUpProcess(const AcademyExpData* before, Scope& scope);
    Task<> OfferRankPackagesAsync();

private:
    PlayerDataManager& _player;
    UIController& _ui;
    ShopHelper& _shop;
    int32_t _checkedRank = 0;  // the highest that this account has been shown
    Scope _life;
};
