#pragma once

#include "engine/base/Dates.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"

class LocalSettingsController;
struct StageFarmingData;

// The hub's tab of field trips: one of each kind, at the level that the player has chosen for it.
class UIFarmingStageModel final : public GameScreen<UIFarmingStageModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UIFarmingStage", .From = eOrderFrom::Host, .Back = eBackKey::PassIdle};

    struct Bonus {
        DateTime End;  // on the game's clock
        std::string TextEventBonusValue, TextEventRemainCount;
    };
    // Its buttons are heard as "Start", "Skip" and "Level1" to "Level3".
    struct CellInfo {
        const StageFarmingData* Data = nullptr;  // none: the table lacks this level
        int32_t CurrentLevel = 1, MaxLevel = 1;
        int32_t SkipMaterialItemCount = 0;
        std::optional<Bonus> Event;
    };
    struct Showing : CallUIEvent {
        Rows<CellInfo> CellInfos;
    };

    UIFarmingStageModel(ScreenServices& services, LocalSettingsController& settings)
        : GameScreen(services),
          _settings(settings) {}

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it) { it.CellInfos.Replace(ListTrips()); }

private:
    std::vector<CellInfo> ListTrips() const;
    std::optional<Bonus> BonusOf(size_t slot) const;
    void OnClickButtonLevel(Showing& it, const CellInfo& row, int32_t level);
    void OnClickButtonSkip(const StageFarmingData& stage);

    LocalSettingsController& _settings;
};
