#include "game/data/GachaTables.h"

#include <algorithm>

std::vector<GachaPrize> PrizesOf(const GachaMainData& banner, const GachaBlockTable& blocks) {
    std::vector<GachaPrize> prizes;
    for (const int32_t index : banner.Blocks) {
        const GachaBlockData* block = blocks.Find(index);
        if (!block) continue;
        const bool isUp = (index == banner.BonusBlock && banner.MainBlock != 0) ||
                          std::ranges::count(banner.ChanceUpBlocks, index);
        for (const ItemInfo& item : block->ItemInfos)
            prizes.push_back({&item, block->Chance / float(block->ItemInfos.size()), isUp});
    }
    return prizes;
}
