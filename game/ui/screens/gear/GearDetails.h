#pragma once

#include "game/ui/framework/stack/GameScreen.h"

class UITooltipModel;
struct CardInfo;
struct CostumeInfo;
struct InventoryCellInfo;
struct Thing;

// Knows which popup shows which kind of gear: for the equip screen, and as a preview for the tooltip.
class GearDetails {
public:
    GearDetails(ScreenServices& services, UITooltipModel& tooltips);

    // A piece that the player owns, for the hero of that group.
    void Open(CallUIEvent& from, int32_t actorGroup, const InventoryCellInfo& cell);
    void OpenPreview(const Thing& thing);

private:
    Task<> OpenCardAsync(CallUIEvent& from, int32_t actorGroup, std::shared_ptr<CardInfo> card);
    Task<> OpenCostumeAsync(CallUIEvent& from, int32_t actorGroup, std::shared_ptr<CostumeInfo> costume);
    Task<bool> AskToWearAsync(const std::string& nameKey, bool isWorn, Scope& scope);

    ScreenServices& _services;
    Scope _life;
};
