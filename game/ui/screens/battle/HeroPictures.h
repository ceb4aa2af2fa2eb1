#pragma once

#include "engine/base/Task.h"

class BattleHeroInfo;
class DeckInfo;
class FigureSlot;
class UIImage;
struct CharacterInfo;

// A hero of a battle as screens show it, in the skin and costumes that it wears.

void ShowSubIllust(UIImage& image, const BattleHeroInfo& hero);
void ShowDotIllust(UIImage& image, const BattleHeroInfo& hero);
// Moving; where it has no figure, as a flat picture.
void ShowFigure(FigureSlot& slot, UIImage& flat, const BattleHeroInfo& hero, Scope& scope);
void ShowFigure(FigureSlot& slot, UIImage& flat, const CharacterInfo& hero, Scope& scope);  // who is yet to join

// What popups show of a squad, its bosses and teachers in the middle of a battle: loaded ahead, and held until the
// scope ends. Figures come with the battle's templates.
Task<> HoldPicturesAsync(const DeckInfo& squad, Scope& scope);
