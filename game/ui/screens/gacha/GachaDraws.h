#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/gacha/result/DrawnReward.h"

class EventOnBoardingObserver;
class GachaHelper;
class Purchases;
class RollingOfferHelper;
class ServiceCommon;
class ShopHelper;
struct GachaMainData;
struct Sending;

// The three ways to draw, each from its questions to the offers that follow its reveal. What was paid for is
// revealed also when the screen that asked has closed meanwhile.
class GachaDraws {
public:
    GachaDraws(ScreenServices& services, GachaHelper& gacha, Purchases& purchases, ShopHelper& shop,
               RollingOfferHelper& offers, EventOnBoardingObserver& onBoarding, ServiceCommon& events);

    struct Order {
        std::shared_ptr<CallUIEvent> Screen;
        const GachaMainData& Banner;
    };
    // Who lacks tickets may buy them, and then asks again.
    void Draw(Order order, int32_t count) { _life.Start(ProcessGachaAsync(std::move(order), count)); }
    void DrawForAd(Order order) { _life.Start(ProcessAdGachaAsync(std::move(order))); }
    void Buy(Order order, int32_t heroGroup) {
        _life.Start(ProcessSpecialActorGachaAsync(std::move(order), heroGroup));
    }

private:
    Task<> ProcessGachaAsync(Order order, int32_t count);
    Task<> OfferTicketsAsync(Order order, int32_t missing);
    Task<> ProcessAdGachaAsync(Order order);
    Task<> ProcessSpecialActorGachaAsync(Order order, int32_t heroGroup);
    Task<> RevealAsync(DrawnRewards rewards, Guard noOnBoarding);
    bool HasRoom();
    Guard HoldOnBoarding();
    Sending AsDraw();

    UIController& _ui;
    PlayerDataManager& _player;
    MainServerHandler& _server;
    UIMessageBoxModel& _boxes;
    GachaHelper& _gacha;
    Purchases& _purchases;
    ShopHelper& _shop;
    RollingOfferHelper& _offers;
    EventOnBoardingObserver& _onBoarding;
    ServiceCommon& _events;
    Scope _life;
};
