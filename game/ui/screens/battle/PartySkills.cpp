/*
 * Lists the heroes of a battle with their skills and draws them as rows. List must run before
 * Show, which binds a cell to each hero; that cell binds the two lists of skills in turn. Tapping
 * a taken place opens a tooltip with its own copy of the skill.
 */
#include "game/ui/screens/battle/PartySkills.h"

#include "game/battle/flow/BattleController.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/screens/battle/HeroPictures.h"

namespace {

void ListPlaces(Rows<PartySkills::Place>& rows, const BattleHeroInfo& hero, bool ofAttacks, UIController& ui) {
    std::vector<PartySkills::Place> places;
    for (const SkillData* skill : LevelUpSkillsOf(hero))
        if (skill->IsAttackSkill == ofAttacks) places.push_back({skill});
    // Pads the list with free places up to the fixed number: with room for three, two attack
    // skills leave a third place whose Skill is null.
    places.resize(Choices::MaxSkillsOfAKind);
    rows = std::move(places);
    rows.WhenTapped = [&ui](PartySkills::Place& place) {
        // Free places are tapped too, and have nothing to tell.
        if (place.Skill) OpenSkillTooltip(ui, *place.Skill);
    };
}

}  // namespace

// It may outlast the battle, and with it the skill.
void OpenSkillTooltip(UIController& ui, const SkillData& skill) {
    const eSkillType type = skill.IsAttackSkill ? eSkillType::ActiveSkill : eSkillType::SupportSkill;
    // The pointer and its owner travel together in SkillOfKind, so the copy lives as long as the
    // tooltip's content.
    const auto kept = std::make_shared<const SkillData>(skill);
    ui.Open<UITooltipModel>(Thing(SkillOfKind{kept.get(), type, kept}));
}

// Adds to Heroes without clearing it, so a second call would list the party twice.
void PartySkills::List(const BattleController& battle, UIController& ui) {
    for (const BattleUnitInfo* unit : battle.HeroInfos) {
        // A deque keeps its elements in place while it grows at the end, so this reference and the
        // rows stay valid.
        HeroRow& row = Heroes.emplace_back(unit->AsHero());
        ListPlaces(row.Actives, *row.Hero, true, ui);
        ListPlaces(row.Supports, *row.Hero, false, ui);
    }
}

void PartySkills::Show(SceneObject& container, Scope& scope) {
    BindCells<UIBattlePartySlotCell>(Heroes, container,
                                     [&scope](auto& cell, auto& row) { cell.Setup(row, scope); });
}

void UIBattlePartySkillSlotCell::Show(PartySkills::Place& place) {
    RectTActive->SetActive(place.Skill);
    RectTEmpty->SetActive(!place.Skill);
    // A free place has no icon or level to read.
    if (!place.Skill) return;
    ImageSkillIcon->ShowIcon("SkillIconAtlas", place.Skill->IconSprite);
    GradeSlotCell->Setup(BattleController::MaxBattleSkillLevel, place.Skill->BattleLevel);
}

void UIBattlePartySlotCell::Setup(PartySkills::HeroRow& row, Scope& scope) {
    ShowFigure(*Figure, *ActorPortrait, *row.Hero, scope);
    ElementSlotCell->Setup(row.Hero->Data->Element);
    AttackTypeSlotCell->Setup(row.Hero->Data->AttackType);
    ShowRows(row.Actives, *ContainerActive, scope, {.Step = 0.1f});
    ShowRows(row.Supports, *ContainerSupport, scope, {.Step = 0.1f});
}
