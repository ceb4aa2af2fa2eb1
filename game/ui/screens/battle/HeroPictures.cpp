#include "game/ui/screens/battle/HeroPictures.h"

#include "engine/ui/UIImage.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/heroes/FigureSlot.h"

void ShowSubIllust(UIImage& image, const BattleHeroInfo& hero) {
    image.ShowIcon("ActorSubIllustAtlas",
                   hero.Info ? hero.Info->GetSubIllustName() : hero.Data->GetSubIllustName());
}

void ShowFigure(FigureSlot& slot, UIImage& flat, const BattleHeroInfo& hero, Scope& scope) {
    const std::string address = hero.Info ? hero.Info->GetAddressUI() : "";
    slot.Show(address, scope);
    if (address.empty()) {
        flat.ShowIcon("ActorDotIllustAtlas",
                      hero.Info ? hero.Info->GetDotIllustName() : hero.Data->GetDotIllustName());
        return;
    }
    flat.Object().SetActive(false);
    const auto worn = [&hero](uint32_t uniqueIndex) {
        const auto costume = hero.Battle.Game.Player.GetCostumeInfo(uniqueIndex);
        return costume ? costume->Data : nullptr;
    };
    slot.Wear({worn(hero.Info->Cos1), worn(hero.Info->Cos2)});
}
