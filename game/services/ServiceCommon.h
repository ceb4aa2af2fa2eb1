#pragma once

#include "engine/base/Reasons.h"
#include "game/services/Providers.h"

class Device;
class LogCatcher;
class TimeController;

// Starts the outside services, and tells analytics and attribution what happens in the game. What is told before
// they have started waits for them.
class ServiceCommon {
public:
    ServiceCommon(ISdks& sdks, IEvents& events, Device& device, TimeController& time, LogCatcher& log);

    // When it stays false, nothing waits for it without a limit.
    const ReactiveProperty<bool>& IsInitialized() const { return _isInitialized; }
    // The game does not go on without the first; the second is only for statistics. False as well when they say
    // nothing.
    Task<bool> InitializeGamingServicesAsync();
    Task<bool> InitializeSocialSdkAsync();

    // Held by what leads the player out of the game for a while, as ads and the store do: who comes back from
    // there finds the game as it was.
    Reasons IsIgnoreApplicationPauseWork;

    void SetUserId(const std::string& userId, const std::string& signUpMethod);
    void SetupUserProperties(const std::string& name, bool value);

    // clang-format off: a table
    void LogNormalStageEnter(int32_t stage) { Log("normal_stage", "enter", stage); }
    void LogNormalStageFinish(int32_t stage) { Log("normal_stage", "finish", stage); }
    void LogNormalStageLevelControlEnter(int32_t stage) { Log("normal_stage_levelcontrol", "enter", stage); }
    void LogFarmingStageEnter(int32_t stage) { Log("farming_stage", "enter", stage); }
    void LogFarmingStageFinish(int32_t stage) { Log("farming_stage", "finish", stage); }
    void LogAbilityTestStageEnter(int32_t stage) { Log("abilitytest_stage", "enter", stage); }
    void LogAbilityTestStageFinish(int32_t stage) { Log("abilitytest_stage", "finish", stage); }
    void LogOlympiadStageEnter(int32_t stage) { Log("olympiad_stage", "enter", stage); }
    void LogOlympiadStageFinish(int32_t stage) { Log("olympiad_stage", "finish", stage); }
    void LogIAP(int32_t shopRow) { Log("purchase", "index", shopRow); }
    void LogIAPClick(int32_t shopRow) { Log("buy_click", "index", shopRow); }
    void LogAdIAP(int32_t shopRow) { Log("buy_ad", "index", shopRow); }
    void LogFreeIAP(int32_t shopRow) { Log("buy_free", "index", shopRow); }
    void LogIAPPurchaseError(const std::string& error) { Log("buy_error", "error", error); }
    void LogGacha(int32_t gacha) { Log("gacha", "index", gacha); }
    void LogGacha10(int32_t gacha) { Log("gacha10", "index", gacha); }
    void LogGachaAd(int32_t gacha) { Log("gacha_ad", "index", gacha); }
    void LogTutorialClear(int32_t step) { Log("tutorial", "step", step); }
    void LogError(const std::string& error) { Log("game_error", "error", error); }
    // clang-format on

    void SendPurchaseEvent(const StorePurchase& purchase, const StoreProduct* product);
    void SendAdEvent(const AdRevenue& revenue);

private:
    template <class T>
    void Log(const char* event, const char* name, const T& value) {
        Json values(Json::Kind::Object);
        values.Add(name, ToJson(value));
        Send(eEventsTo::Analytics, event, std::move(values));
    }
    void Send(eEventsTo to, const char* event, Json values);
    void OnceStarted(std::function<void()> send);
    Task<> InitializeAsync();

    ISdks& _sdks;
    IEvents& _events;
    const bool _isDeveloperRun;  // the figures are about players
    ReactiveProperty<bool> _isInitialized{false};
    bool _isAvailable = true;  // as far as is known
    std::vector<std::function<void()>> _waiting;
    Guard _timeStop;
    Scope _life;
};
