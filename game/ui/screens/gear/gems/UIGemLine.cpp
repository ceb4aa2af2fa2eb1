/*
 * Fills one line of a gem list with icon, name, battle points and the effect that the gem has in
 * the given weapon, whether or not it sits there.
 */
#include "game/ui/screens/gear/gems/UIGemLine.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/ExplainGetter.h"
#include "game/data/GearTables.h"
#include "game/player/records/ItemRecords.h"
#include "game/ui/screens/gear/shared/GearTexts.h"

void UIGemLine::Setup(const GemInfo& gem, const EquipData& weapon) {
    // The gems' own colours are too pale for writing on paper.
    constexpr Color ink = Color::Hex(0x2b1b3d);
    ImageGem->ShowIcon("GemIconAtlas", gem.Data->IconSprite);
    TextName->Set(GemNameText(gem));
    // Moves the colour 40 percent of the way to the ink: a red of 200 against the ink's 43 becomes
    // about 137.
    TextName->Tint = Lerp(GetTextColor(gem.Data->GemColor), ink, 0.4f);
    TextBP->Set(GetCommaText(gem.GetBattlePoint()));
    TextOption->Set(Service<ExplainGetter>().Get(gem.Data->In(&weapon), gem.Level));
}
