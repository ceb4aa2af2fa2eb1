#pragma once

#include "game/data/ItemInfo.h"
#include "game/tutorial/TutorialScripts.h"
#include "game/ui/framework/stack/ITutorial.h"

class Battles;
class RollingOfferHelper;
class ShopHelper;
class UIController;
class UITransitionModel;

// Decides whether a tutorial may start, and runs its script. Those that the account keeps and those that the
// device keeps are two families, and of each one plays at a time. However a run ends, its family is free again.
class TutorialController final : public ITutorial {
public:
    TutorialController(UIController& ui, ShopHelper& shop, RollingOfferHelper& offers, Battles& battles,
                       UITransitionModel& cover)
        : _ui(ui),
          _shop(shop),
          _offers(offers),
          _battles(battles),
          _cover(cover) {}

    Task<eTutorialEnd> StartAsync(eTutorialType type, bool isForce = false, std::any context = {}) override;
    void EndBattleTutorial() override;
    void ResetClientTutorial() { _clientRun.End(); }
    void ResetCurrentTutorial();  // both families

    std::vector<TutorialScript> Scripts = TutorialScripts();
    const TutorialScript* DueScript(eTutorialType type) const;  // nothing when it has none, or can't begin now

private:
    Task<eTutorialEnd> PlayAsync(TutorialScript script, bool isOnDevice, std::any context);
    Task<> ShowLeftRewardsAsync(RewardInfos rewards);
    Task<> CheckOffersAsync();

    UIController& _ui;
    ShopHelper& _shop;
    RollingOfferHelper& _offers;
    Battles& _battles;
    UITransitionModel& _cover;
    ScopeSlot _serverRun, _clientRun;
    bool _showsLeftRewards = false;
    Scope _life;
};
