#pragma once

#include <optional>
#include <span>

#include "game/ui/framework/popups/UISortOptionModel.h"

struct CharacterInfo;

// The orders of a list of heroes. The device keeps these numbers; "Up" has the highest first.
ENUM(eHeroOrder, int32_t, Sort_LevelUp = 1000, Sort_LevelDown, Sort_GradeUp, Sort_GradeDown, Sort_BattlePointUp,
     Sort_BattlePointDown)

std::string GetTextKey(eHeroOrder order);
bool IsUp(eHeroOrder order);

// Smaller ones come first. A hero that the player lacks is the last in every order.
int64_t OrderKeyOf(eHeroOrder order, const CharacterInfo* hero, int32_t battlePoint);

// Asks the player, who may be offered a part of them. Nothing when the order stays as it is.
Task<std::optional<eHeroOrder>> ChooseHeroOrderAsync(UIController& ui, eHeroOrder present, Scope& scope,
                                                     std::span<const eHeroOrder> offered = {});
