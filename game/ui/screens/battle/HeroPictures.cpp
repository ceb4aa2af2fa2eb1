#include "game/ui/screens/battle/HeroPictures.h"

#include "engine/assets/Assets.h"
#include "engine/base/Services.h"
#include "engine/ui/UIImage.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/DeckInfo.h"
#include "game/player/records/ItemRecords.h"
#include "game/ui/framework/heroes/FigureSlot.h"

namespace {

constexpr const char *Halves = "ActorSubIllustAtlas", *Wholes = "ActorDotIllustAtlas";

Task<> HoldAsync(std::string atlas, std::string sprite, Scope& scope) {
    const SpriteRef held = co_await LoadSpriteAsync(Service<Assets>(), std::move(atlas), std::move(sprite), scope);
    scope.WhenEnds([held] {});
}

}  // namespace

Task<> HoldPicturesAsync(const DeckInfo& squad, Scope& scope) {
    std::vector<Task<>> loads;
    for (int32_t slot = 0; slot < DeckInfo::MAX_ACTOR; slot++) {
        const auto hero = squad.GetCharacterInfo(slot);
        if (!hero) continue;
        loads.push_back(HoldAsync(Halves, hero->GetSubIllustName(), scope));
        loads.push_back(HoldAsync(Wholes, hero->GetDotIllustName(), scope));
        // Portraits share a sheet, so with one of them all are there.
        loads.push_back(HoldAsync("ActorPortraitAtlas", hero->Data->Portrait, scope));
    }
    loads.push_back(HoldAsync("TeacherPortraitAtlas", "Teacher_Ernest_01", scope));
    co_await AllOf(std::move(loads));
}

void ShowSubIllust(UIImage& image, const BattleHeroInfo& hero) {
    image.ShowIcon(Halves, hero.Info ? hero.Info->GetSubIllustName() : hero.Data->GetSubIllustName());
}

void ShowDotIllust(UIImage& image, const BattleHeroInfo& hero) {
    image.ShowIcon(Wholes, hero.Info ? hero.Info->GetDotIllustName() : hero.Data->GetDotIllustName());
}

void ShowFigure(FigureSlot& slot, UIImage& flat, const BattleHeroInfo& hero, Scope& scope) {
    if (hero.Info) return ShowFigure(slot, flat, *hero.Info, scope);
    slot.Clear();
    ShowDotIllust(flat, hero);
}

void ShowFigure(FigureSlot& slot, UIImage& flat, const CharacterInfo& hero, Scope& scope) {
    const std::string address = hero.GetAddressUI();
    slot.Show(address, scope);
    if (address.empty()) return flat.ShowIcon(Wholes, hero.GetDotIllustName());
    flat.Object().SetActive(false);
    const auto worn = [](uint32_t uniqueIndex) {
        const auto costume = Service<PlayerDataManager>().Items->GetCostumeInfo(uniqueIndex);
        return costume ? costume->Data : nullptr;
    };
    slot.Wear({worn(hero.Cos1), worn(hero.Cos2)});
}
