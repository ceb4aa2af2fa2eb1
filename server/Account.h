#pragma once

#include "game/net/ReplyParts.h"

// One player's account as the server keeps it: what the player sees of it, and what the server notes beside that.
struct Account : SnapshotOf<AccountSnapshot, WithLastPID, WithDormitoryShop, WithDormitoryMain> {
    std::string Device;            // the hash of the one that signed in last
    std::string Session;           // the name of that sign-in; of older accounts none
    int32_t SignIns = 0;           // each begins to number its changes anew
    uint32_t LastUniqueIndex = 0;  // of equipment and costumes
    int32_t LastMail = 0;
    int64_t Day = 0;                    // the midnight, on the game's clock, up to which daily things were reset
    std::vector<std::string> Receipts;  // hashes of those that have paid
    int32_t SatAbilityTest = 0;         // the season before the running one; 0 when the player took no part in it
    int32_t SpendingMonth = 0;          // yyyyMM, for those whose age limits it
    Decimal SpentInMonth;
    std::map<int32_t, int32_t> DormitoryItemInfos;
    std::vector<int32_t> DormitoryBatchInfos;
    FIELDS_OF(SnapshotOf, Device, Session, SignIns, LastUniqueIndex, LastMail, Day, Receipts, SatAbilityTest,
              SpendingMonth, SpentInMonth, DormitoryItemInfos, DormitoryBatchInfos)
};
