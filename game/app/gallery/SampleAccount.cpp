/*
 * Builds the login reply of a player with plenty of belongings and progress, and feeds it to the
 * player data as a Login packet. FillSampleAccount writes the account straight from the data
 * tables, with OwnEverything for the belongings, and LogInSampleAccount turns it into JSON for
 * Take. The tables must be loaded first, and those whose first row is read must not be empty.
 */
#include "game/app/gallery/SampleAccount.h"

#include "engine/base/Services.h"
#include "engine/platform/Device.h"
#include "game/data/ActorTables.h"
#include "game/data/CostumeTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/PassTables.h"
#include "game/data/ShopTables.h"
#include "game/data/StageTables.h"
#include "game/net/requests/AccountRequests.h"
#include "game/player/PlayerDataManager.h"

namespace {

// Heroes and cards have a row for each grade. The last one stays.
void OwnEverything(AccountSnapshot& account) {
    // Rows with a ClassIndex of 0 or less are left out, so the player has no entry for them.
    for (const ActorData& row : Service<ActorTable>())
        if (row.ClassIndex > 0) account.CharacterInfos[row.Group] = {.DataIndex = row.Index, .Title = row.Title};
    for (const CardData& row : Service<CardTable>()) account.CardInfos[row.Group] = {row.Index, 1};
    for (const GemData& row : Service<GemTable>()) account.GemInfos[row.Index] = {1};
    // Gear and costumes draw their keys from this one counter, so no key occurs in both. The first
    // key is 1, and after 3 pieces of gear the costumes begin at 4.
    uint32_t unique = 0;
    const int32_t weaponOption = Service<ForgeTable>().begin()->SkillGroup;
    const int32_t costumeOption = Service<CostumeOptionTable>().begin()->Effect;
    for (const EquipData& row : Service<EquipTable>())
        account.EquipInfos[++unique] = {
            row.Index, 1, {0, -1, -1}, false, row.SpecialSkillGroup ? 0 : weaponOption};
    for (const CostumeData& row : Service<CostumeTable>())
        account.CostumeInfos[++unique] = {row.Index, costumeOption};
    // The amount follows from the index, so it differs from item to item: index 3 gives 111.
    for (const ItemData& row : Service<ItemTable>())
        if (row.VisibleInventory) account.ItemInfos[row.Index] = {row.Index * 37};
}

}  // namespace

void FillSampleAccount(AccountSnapshot& account) {
    account.NickName = "Wilhelmina W";
    // Must be set before the offers below, whose end is reckoned as two days after it.
    account.ServerTime = DateTime::Of(2026, 6, 10, 3).Milliseconds;
    OwnEverything(account);
    account.BattlePassInfos = {.Season = Service<BattlePassTable>().begin()->Index, .Exp = 1240};
    for (const auto& row : Service<StageTable>()) account.StageInfos[row.Index] = {.ClearCount = 1};
    // Or guides would lie over what is to be seen.
    account.Tutorial = INT32_MAX;
    account.Tutorial2.assign(8, -1);
    // Or the lobby would ask the server for them.
    for (const auto& row : Service<RollingOfferTable>())
        account.RollingOfferInfos[row.Index] = {.EndTime = double(account.ServerTime + 2 * OneDay)};
}

void LogInSampleAccount() {
    SC_Login account;
    FillSampleAccount(account);
    std::string fault;
    const std::string reply = ToJson(account).Write();
    // A refusal becomes an exception with the text from Take, so that no caller goes on without
    // the account.
    if (!Service<PlayerDataManager>().Take(ePacketType::Login, reply, Service<Device>().Seconds(), fault))
        throw std::runtime_error(fault);
}
