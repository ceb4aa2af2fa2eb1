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
//     if (co_await academy.CheckRankUpProcess(before, it.Life)) co_await academy.OfferRankPackagesAsync();
class AcademyHelper {
public:
    AcademyHelper(PlayerDataManager& player, UIController& ui, ShopHelper& shop);

    const AcademyExpData* GetCurrentAcadamyRankData() const;
    // True when there was a new rank to show; then its panel has closed.
    Task<bool> CheckRankUpProcess(const AcademyExpData* before, Scope& scope);
    Task<> OfferRankPackagesAsync();

private:
    PlayerDataManager& _player;
    UIController& _ui;
    ShopHelper& _shop;
    int32_t _checkedRank = 0;  // the highest that this account has been shown
    Scope _life;
};
