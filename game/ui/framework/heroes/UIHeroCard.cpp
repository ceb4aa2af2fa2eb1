/*
 * Fills a hero card from a row of the actor table and, where the player has the hero, from that
 * hero's own record. Both public setups lead to Show, where a null hero means that the player
 * lacks it and decides on colours, greyness and hidden parts. Parts that a template leaves out are
 * skipped.
 */
#include "game/ui/framework/heroes/UIHeroCard.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/ActorTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/records/CharacterInfo.h"

namespace {

void ShowPicture(UIImage* image, std::string_view atlas, std::string_view sprite, bool grey) {
    if (!image) return;
    image->ShowIcon(atlas, sprite);
    image->Grey = grey;
}

// The portrait chosen for the hero's group, or that of the row where none was chosen.
std::string_view FaceOf(const ActorData& row) {
    const ActorPortraitData* chosen = Service<PlayerDataManager>().Heroes->GetCharacterPortrait(row.Group);
    return chosen ? chosen->IconSprite : row.Portrait;
}

}  // namespace

// The hero's Data must be set, as it is dereferenced unchecked.
void UIHeroCard::Setup(const CharacterInfo& hero, std::optional<int32_t> battlePoint) {
    Show(*hero.Data, &hero, battlePoint);
}
void UIHeroCard::SetupNotHave(const ActorData& row) { Show(row, nullptr, std::nullopt); }

void UIHeroCard::Show(const ActorData& row, const CharacterInfo* hero, std::optional<int32_t> battlePoint) {
    if (ImageRarity) ImageRarity->Tint = hero ? GetColor(row.ActorRarity) : NotHaveColor;
    if (ElementGround) {
        ElementGround->Setup(row.Element);
        ElementGround->Object().SetActive(hero);
    }
    ShowPicture(ImagePortrait.Get(), "ActorPortraitAtlas", FaceOf(row), !hero);
    ShowPicture(ImageSubIllust.Get(), "ActorSubIllustAtlas",
                hero ? hero->GetSubIllustName() : row.GetSubIllustName(), !hero);
    // An empty address clears the slot. Life() is the same scope at each call, so setting the card
    // up again for the same hero doesn't disturb its figure.
    if (Figure) Figure->Show(hero ? hero->GetAddressUI() : "", Life());
    if (GradeSlotCell) {
        GradeSlotCell->Setup(row);
        GradeSlotCell->Object().SetActive(hero);
    }
    if (ElementSlotCell) ElementSlotCell->Setup(row.Element);
    if (AttackTypeSlotCell) AttackTypeSlotCell->Setup(row.AttackType);
    if (TextName) TextName->SetKey(row.Name);
    if (TextLevel) TextLevel->Set(hero ? Format("Lv.{0}", hero->GetLevel()) : "");
    if (TextBattlePoint) {
        // An unknown value is written as 0, but the text is hidden in that case.
        TextBattlePoint->Set(GetCommaText(battlePoint.value_or(0)));
        TextBattlePoint->Object().SetActive(battlePoint.has_value());
    }
    if (NotHave) NotHave->SetActive(!hero);
}
