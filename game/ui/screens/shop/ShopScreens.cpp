#include "game/ui/screens/shop/ShopScreens.h"

#include "engine/base/Services.h"
#include "game/data/ShopTables.h"
#include "game/net/MainServerHandler.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/screens/shop/RollingOfferHelper.h"
#include "game/ui/screens/shop/ShopHelper.h"

namespace {

void AddShopModels(Services& services) {
    services.Add<ShopHelper>();
    services.Add<RollingOfferHelper>();
}

}  // namespace

ScreenFamily ShopScreens() { return {.AddModels = AddShopModels}; }
