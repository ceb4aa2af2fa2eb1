/*
 * Registers what the hero screens need from the framework and offers a ready-made sample of each.
 * HeroesScreens hands over three functions: one for the view and cell components, one for the
 * models, one for the samples. A sample is a named action that opens its screen only when it is
 * run, so it needs the models registered and the data tables loaded by then. The samples are built
 * around the first row of the actor table, and OpenSampleResult makes up an earlier state for the
 * two result screens.
 */
#include "game/ui/screens/heroes/HeroesScreens.h"

#include "game/battle/flow/Battles.h"
#include "game/battle/modes/lobby/LobbyBattleController.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/ActorTables.h"
#include "game/data/ExplainGetter.h"
#include "game/data/TextTable.h"
#include "game/player/Marks.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/ui/screens/heroes/UICharacterInfoAbilitySlotCell.h"
#include "game/ui/screens/heroes/grades/UIActorItemConvertView.h"
#include "game/ui/screens/heroes/grades/UICharacterInfoGradeUpView.h"
#include "game/ui/screens/heroes/info/UICharacterDetailInfoView.h"
#include "game/ui/screens/heroes/info/UICharacterInfoView.h"
#include "game/ui/screens/heroes/levels/UICharacterLevelUpView.h"
#include "game/ui/screens/heroes/levels/UICharacterResultView.h"
#include "game/ui/screens/heroes/looks/UICharacterPortraitChangeView.h"
#include "game/ui/screens/heroes/looks/UICharacterSkinView.h"
#include "game/ui/screens/heroes/roster/UICharacterFilterView.h"
#include "game/ui/screens/heroes/roster/UIClassMainView.h"
#include "game/ui/screens/heroes/skills/UICharacterInfoSkillView.h"
#include "game/ui/screens/heroes/skills/UICharacterSkillLevelUpView.h"
#include "game/ui/screens/lobby/ContentsHelper.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"

namespace {

// Each entry pairs a class with its own name as text, and the two have to be kept in step when a
// class is renamed. Slot cells and the swipe pad are listed beside the views, because each
// component class needs an entry of its own. The array is static, so it outlives this call.
void AddHeroesComponents() {
    static constexpr ComponentKind kinds[] = {
        KindOf<UIActorItemConvertView>("UIActorItemConvertView"),
        KindOf<UICharacterDetailInfoView>("UICharacterDetailInfoView"),
        KindOf<UICharacterFilterView>("UICharacterFilterView"),
        KindOf<UICharacterInfoAbilitySlotCell>("UICharacterInfoAbilitySlotCell"),
        KindOf<UICharacterInfoGradeUpSlotCell>("UICharacterInfoGradeUpSlotCell"),
        KindOf<UICharacterInfoGradeUpStarSlotCell>("UICharacterInfoGradeUpStarSlotCell"),
        KindOf<UICharacterInfoGradeUpView>("UICharacterInfoGradeUpView"),
        KindOf<UICharacterInfoSkillSmallSlotCell>("UICharacterInfoSkillSmallSlotCell"),
        KindOf<UICharacterInfoSkillView>("UICharacterInfoSkillView"),
        KindOf<UICharacterInfoView>("UICharacterInfoView"),
        KindOf<UICharacterLevelUpSlotCell>("UICharacterLevelUpSlotCell"),
        KindOf<UICharacterLevelUpView>("UICharacterLevelUpView"),
        KindOf<UICharacterPortraitChangeSlotCell>("UICharacterPortraitChangeSlotCell"),
        KindOf<UICharacterPortraitChangeView>("UICharacterPortraitChangeView"),
        KindOf<UICharacterResultView>("UICharacterResultView"),
        KindOf<UICharacterSkillLevelUpView>("UICharacterSkillLevelUpView"),
        KindOf<UICharacterSkinView>("UICharacterSkinView"),
        KindOf<UICharacterSkinViewSlotCell>("UICharacterSkinViewSlotCell"),
        KindOf<UIClassMainSlotCell>("UIClassMainSlotCell"),
        KindOf<UIClassMainView>("UIClassMainView"),
        KindOf<UISwipePad>("UISwipePad"),
    };
    AddComponentKinds(kinds);
}

// Each model becomes a service, which is how Service<UICharacterInfoModel>() and the like find it.
// A new screen of this family needs its model here and, if it has a view class of its own, an
// entry in the list above. The two help models have no view class there.
void AddHeroesModels(Services& services) {
    services.Add<UIClassMainModel>();
    services.Add<UICharacterFilterModel>();
    services.Add<UICharacterInfoModel>();
    services.Add<UICharacterDetailInfoModel>();
    services.Add<UICharacterLevelUpModel>();
    services.Add<UICharacterResultModel>();
    services.Add<UICharacterInfoGradeUpModel>();
    services.Add<UIActorItemConvertModel>();
    services.Add<UICharacterInfoSkillModel>();
    services.Add<UICharacterSkillLevelUpModel>();
    services.Add<UICharacterSkinModel>();
    services.Add<UICharacterPortraitChangeModel>();
    services.Add<UICharacterInfoHelpModel>();
    services.Add<UICharacterInfoSkillHelpModel>();
}

// As if the hero had just grown from half of everything.
void OpenSampleResult(UIController& ui, int32_t group, eGrowth growth) {
    // Falls back to a bare record when the account lacks the hero, so the sample does not depend
    // on what the player owns.
    const auto hero = ShownHero(group).Of(Service<PlayerDataManager>());
    // A copy, so lowering its numbers leaves the hero untouched.
    HeroSnapshot before = TakeSnapshot(Service<LobbyBattleController>(), hero);
    // One level lower, for a grade sample too; a hero at level 1 starts from 0.
    before.Level--;
    before.BattlePoint /= 2;
    // With every ability halved, the result has a gain to show wherever the hero has a number:
    // 2,100 starts from 1,050 and so gains 1,050. Base stays as it was.
    for (Decimal& value : before.Abilities) value /= 2;
    ui.Open<UICharacterResultModel>(hero, before, growth);
}

std::vector<ScreenSample> HeroesSamples(UIController& ui) {
    // The table must have at least one row, and that row at least one skill group, as both are
    // read without a check. The reference points into the table, which has to outlive the samples
    // that capture it.
    const ActorData& row = *Service<ActorTable>().begin();
    const int32_t hero = row.Group;
    // Makes the action for one of two samples: without a level the skill can be raised, with one
    // it is only looked at, here at level 3.
    const auto skill = [&ui, &row](std::optional<int32_t> dummyLevel) {
        return [&ui, &row, dummyLevel] {
            ui.Open<UICharacterSkillLevelUpModel>(SkillToShow{row.Group, row.AllSkillGroups.front(),
                                                              TextTable::Get("UI_SkillType_BaseSkill_Content"),
                                                              dummyLevel});
        };
    };
    return {
        {"Heroes", "Roster", [&ui] { ui.Open<UIClassMainModel>(); }, true},
        {"Heroes", "Filter", [&ui] { ui.Open<UICharacterFilterModel>(); }},
        {"Heroes", "Hero", [&ui, hero] { ui.Open<UICharacterInfoModel>(hero); }},
        {"Heroes", "Stranger",
         [&ui, hero] { ui.Open<UICharacterInfoModel>(PlayerHeroes::CreateDummyCharacterInfo(hero, 4, 30)); }},
        {"Heroes", "Details", [&ui, hero] { ui.Open<UICharacterDetailInfoModel>(ShownHero(hero)); }},
        {"Heroes", "Values", [&ui] { ui.Open<UICharacterInfoHelpModel>(); }},
        {"Heroes", "Level", [&ui, hero] { ui.Open<UICharacterLevelUpModel>(hero); }},
        {"Heroes", "Levelled", [&ui, hero] { OpenSampleResult(ui, hero, eGrowth::Level); }},
        {"Heroes", "Grades", [&ui, hero] { ui.Open<UICharacterInfoGradeUpModel>(ShownHero(hero)); }, true},
        {"Heroes", "Promoted", [&ui, hero] { OpenSampleResult(ui, hero, eGrowth::Grade); }},
        {"Heroes", "Convert", [&ui, hero] { ui.Open<UIActorItemConvertModel>(hero); }},
        {"Heroes", "Skills", [&ui, hero] { ui.Open<UICharacterInfoSkillModel>(ShownHero(hero)); }, true},
        {"Heroes", "Kinds", [&ui] { ui.Open<UICharacterInfoSkillHelpModel>(); }},
        {"Heroes", "Raise", skill(std::nullopt)},
        {"Heroes", "Skill", skill(3)},
        {"Heroes", "Outfits", [&ui, hero] { ui.Open<UICharacterSkinModel>(hero); }},
        {"Heroes", "Faces", [&ui, hero] { ui.Open<UICharacterPortraitChangeModel>(hero); }},
    };
}

}  // namespace

// Nothing is registered or opened by this call. The caller gets the functions and decides when to
// run them.
ScreenFamily HeroesScreens() {
    return {.AddComponents = AddHeroesComponents, .AddModels = AddHeroesModels, .Samples = HeroesSamples};
}
