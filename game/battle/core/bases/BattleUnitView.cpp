/*
 * Ties a body to its unit and finds the named points on it. Setup stores the unit first, then sets
 * layer and place, prepares the parts and the derived view, and switches the object on last, so
 * that nothing runs half set up.
 */
#include "game/battle/core/bases/BattleUnitView.h"

#include "game/battle/core/units/BattleUnitInfo.h"

SceneObject* FindExtraObject(std::span<const ExtraObjectInfo> infos, const SceneObject& root,
                             std::string_view name) {
    if (name.empty()) return nullptr;  // and not the first that has no name either
    const auto found = std::ranges::find(infos, name, &ExtraObjectInfo::Name);
    // A listed name whose object is gone gives null; the search below the root is not tried then.
    return found == infos.end() ? root.Find(name) : found->ExtraObject.Get();
}

BattleUnitInfo* BattleUnitView::UnitOf(const Collider& collider) {
    const auto* view = collider.Get<BattleUnitView>();
    return view ? view->UnitInfo : nullptr;
}

void BattleUnitView::Setup(BattleUnitInfo& unit) {
    UnitInfo = &unit;
    Object().Layer = UnitType2Layer(unit.UnitType);
    Object().SetPosition(unit.SetupPosition);
    // A list that is already filled is kept, so a second Setup does not collect the parts twice.
    if (ExtraControlViews.empty())
        for (ExtraControlView* control : Object().GetAllBelow<ExtraControlView>())
            ExtraControlViews.push_back(control);
    for (const auto& control : ExtraControlViews)
        if (control) control->Setup(unit);
    SetupInner();
    // Bound to the view's own life, because the handler holds this and the unit may outlast its
    // view.
    unit.IsCantMove.Subscribe([this](bool holding) { WhenChangeCantMove(holding); }, Life());
    Object().SetActive(true);
}
