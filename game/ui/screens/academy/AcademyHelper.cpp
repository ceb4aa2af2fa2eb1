/*
 * Shows the panel of a newly reached academy rank and then lets the shop look for packages that go
 * with ranks. The caller reads the rank before its claim and hands it in afterwards.
 */
#include "game/ui/screens/academy/AcademyHelper.h"

#include "game/data/AcademyExpTable.h"
#include "game/data/ShopTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"
#include "game/ui/screens/passes/LevelUpPanels.h"
#include "game/ui/screens/shop/ShopHelper.h"

AcademyHelper::AcademyHelper(PlayerDataManager& player, UIController& ui, ShopHelper& shop)
    : _player(player),
      _ui(ui),
      _shop(shop) {
    // Another account may stand at a lower rank, which would stay uncelebrated if the old mark
    // were kept.
    player.WhenLogin.Subscribe([this] { _checkedRank = 0; }, _life);
}

const AcademyExpData* AcademyHelper::GetCurrentAcadamyRankData() const {
    return _player.Progress->GetCurrentAcadamyRankData();
}

Task<> AcademyHelper::CelebrateAsync(const AcademyExpData* before, Scope& scope) {
    if (co_await CheckRankUpProcess(before, scope)) co_await OfferRankPackagesAsync();
}

Task<bool> AcademyHelper::CheckRankUpProcess(const AcademyExpData* before, Scope& scope) {
    const AcademyExpData* rank = GetCurrentAcadamyRankData();
    // Without a rank before, 1 stands in for it: rank 2 is then celebrated, rank 1 is not.
    if (!rank || rank->Index <= std::max(_checkedRank, before ? before->Index : 1)) co_return false;
    // Noted before the wait, so a second call finds nothing new while the panel is open.
    _checkedRank = rank->Index;
    co_await _ui.OpenAsync<UIAcademyRankLevelUpResultModel>(scope, rank->GradeText);
    co_return true;
}

Task<> AcademyHelper::OfferRankPackagesAsync() {
    co_await _shop.CheckShopPackageTrigger(ePackageTrigger::AcademyLevelUp);
}
