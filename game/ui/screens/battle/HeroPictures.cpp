/*
 * Loads the pictures of a squad ahead and puts heroes on screen, either as flat sprites or as a
 * moving figure. HoldPicturesAsync and the Show functions take their sprites from the same atlases
 * and by the same getters, so what was held is what is shown later. A hero's own Info goes before
 * its plain Data wherever it exists.
 */
#include "game/ui/screens/battle/HeroPictures.h"

#include "engine/assets/Assets.h"
#include "engine/base/Services.h"
#include "engine/graphics/GraphicAssets.h"
#include "engine/ui/UIImage.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/DeckInfo.h"
#include "game/player/records/ItemRecords.h"
#include "game/ui/framework/heroes/FigureSlot.h"

namespace {

// Shared by the loading and the showing; a change to one side alone would leave the held sprites
// unused.
constexpr const char *Halves = "ActorSubIllustAtlas", *Wholes = "ActorDotIllustAtlas";

}  // namespace

Task<> HoldPicturesAsync(const DeckInfo& squad, Scope& scope) {
    std::vector<Task<>> loads;
    const auto hold = [&](const char* atlas, std::string sprite) {
        loads.push_back(HoldAsync(LoadSpriteAsync(Service<Assets>(), atlas, std::move(sprite), scope), scope));
    };
    for (int32_t slot = 0; slot < DeckInfo::MAX_ACTOR; slot++) {
        const auto hero = squad.GetCharacterInfo(slot);
        // A slot of the squad may be free.
        if (!hero) continue;
        hold(Halves, hero->GetSubIllustName());
        hold(Wholes, hero->GetDotIllustName());
        // Portraits share a sheet, so with one of them all are there.
        hold("ActorPortraitAtlas", hero->Data->Portrait);
    }
    // Outside the loop, so it is held for an empty squad as well.
    hold("TeacherPortraitAtlas", "Teacher_Ernest_01");
    co_await AllOf(std::move(loads));
}

void ShowSubIllust(UIImage& image, const BattleHeroInfo& hero) {
    // Without Info the hero has only its table data, and the sprite is named by that.
    image.ShowIcon(Halves, hero.Info ? hero.Info->GetSubIllustName() : hero.Data->GetSubIllustName());
}

void ShowDotIllust(UIImage& image, const BattleHeroInfo& hero) {
    image.ShowIcon(Wholes, hero.Info ? hero.Info->GetDotIllustName() : hero.Data->GetDotIllustName());
}

void ShowFigure(FigureSlot& slot, UIImage& flat, const BattleHeroInfo& hero, Scope& scope) {
    if (hero.Info) return ShowFigure(slot, flat, *hero.Info, scope);
    // The slot may still hold the figure of a hero shown before.
    slot.Clear();
    ShowDotIllust(flat, hero);
}

void ShowFigure(FigureSlot& slot, UIImage& flat, const CharacterInfo& hero, Scope& scope) {
    const std::string address = hero.GetAddressUI();
    slot.Show(address, scope);
    // An empty address means no figure: the flat picture stands in, and costumes are skipped.
    if (address.empty()) return flat.ShowIcon(Wholes, hero.GetDotIllustName());
    flat.Object().SetActive(false);
    // Gives null where the player has no such costume, so a place with nothing worn needs no case
    // of its own.
    const auto worn = [](uint32_t uniqueIndex) {
        const auto costume = Service<PlayerDataManager>().Items->GetCostumeInfo(uniqueIndex);
        return costume ? costume->Data : nullptr;
    };
    // After Show, since the costumes go onto the figure it has set.
    slot.Wear({worn(hero.Cos1), worn(hero.Cos2)});
}
