#pragma once

#include "game/data/ItemInfo.h"
#include "game/tutorial/TutorialScripts.h"
#include "game/ui/framework/stack/ITutorial.h"

class RollingOfferHelper;
class ShopHelper;
class UIController;

// Decides whether a tutorial may start, and runs its script. Those that the account keeps and those that the
// device keeps are two families, and of each one plays at a time. However a run ends, its family is free again.
class TutorialController final : public ITutorial {
public:
    TutorialController(UIController& ui, ShopHelper& shop, RollingOfferHelper& offers)
        : _ui(ui),
          _shop(shop),
          _offers(offers) {}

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
    ScopeSlot _serverRun, _clientRun;
    Scope _life;
};
