#include "game/ui/screens/battle/HeroPictures.h"

#include "engine/base/Services.h"
#include "engine/ui/UIImage.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/ItemRecords.h"
#include "game/ui/framework/heroes/FigureSlot.h"

void ShowSubIllust(UIImage& image, const BattleHeroInfo& hero) {
    image.ShowIcon("ActorSubIllustAtlas",
                   hero.Info ? hero.Info->GetSubIllustName() : hero.Data->GetSubIllustName());
}

void ShowDotIllust(UIImage& image, const BattleHeroInfo& hero) {
    image.ShowIcon("ActorDotIllustAtlas",
                   hero.Info ? hero.Info->GetDotIllustName() : hero.Data->GetDotIllustName());
}

void ShowFigure(FigureSlot& slot, UIImage& flat, const BattleHeroInfo& hero, Scope& scope) {
    if (hero.Info) return ShowFigure(slot, flat, *hero.Info, scope);
    slot.Clear();
    ShowDotIllust(flat, hero);
}

void ShowFigure(FigureSlot& slot, UIImage& flat, const CharacterInfo& hero, Scope& scope) {
    const std::string address = hero.GetAddressUI();
    slot.Show(address, scope);
    if (address.empty()) return flat.ShowIcon("ActorDotIllustAtlas", hero.GetDotIllustName());
    flat.Object().SetActive(false);
    const auto worn = [](uint32_t uniqueIndex) {
        const auto costume = Service<PlayerDataManager>().Items->GetCostumeInfo(uniqueIndex);
        return costume ? costume->Data : nullptr;
    };
    slot.Wear({worn(hero.Cos1), worn(hero.Cos2)});
}
