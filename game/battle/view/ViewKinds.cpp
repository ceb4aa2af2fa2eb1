/*
 * Builds one constant table that pairs names with component classes and hands it over in a single
 * call. The views themselves are not created here; the table only makes their classes known by
 * name. KindOf takes the class as a template argument, which is why the headers of such different
 * parts of the battle meet in this one place.
 */
#include "game/battle/view/ViewKinds.h"

#include "game/battle/view/fx/FxLook.h"
#include "game/battle/view/fx/FxPlayers.h"
#include "game/battle/view/fx/Indicators.h"
#include "game/battle/view/labels/WUIBattleWorldCanvas.h"
#include "game/battle/view/labels/WUIDamageView.h"
#include "game/battle/view/labels/WUIHPView.h"
#include "game/battle/view/labels/WUIOnFieldMentView.h"
#include "game/battle/view/stage/StageMarks.h"
#include "game/battle/view/stage/StageObjects.h"
#include "game/battle/view/stage/StageView.h"
#include "game/battle/view/units/DropItemView.h"
#include "game/battle/view/units/UnitHeroView.h"
#include "game/battle/view/units/UnitSpriteSimpleView.h"
#include "game/battle/view/weapons/HeldWeaponViews.h"
#include "game/battle/view/weapons/WeaponControls.h"
#include "game/battle/view/weapons/ZozovuDragonWeaponView.h"

// Takes nothing and gives nothing back, so its whole effect is the registration at the end.
void AddViewKinds() {
    // Each string repeats the name of its class, but only by hand: the compiler accepts a misspelt
    // one, and renaming a class leaves its string as it was. A new component needs a row here and
    // its header above. Being static, the table outlives the call.
    static constexpr ComponentKind kinds[] = {
        KindOf<UnitHeroView>("UnitHeroView"),
        KindOf<UnitHeroSpecialView>("UnitHeroSpecialView"),
        KindOf<UnitHeroSummonView>("UnitHeroSummonView"),
        KindOf<UnitDefenseObjectView>("UnitDefenseObjectView"),
        KindOf<UnitSpriteAnmView>("UnitSpriteAnmView"),
        KindOf<UnitSpriteSimpleView>("UnitSpriteSimpleView"),
        KindOf<DropItemView>("DropItemView"),

        KindOf<HeavyLauncherView>("HeavyLauncherView"),
        KindOf<HalphasWeaponView>("HalphasWeaponView"),
        KindOf<SpearView>("SpearView"),
        KindOf<WeaponView>("WeaponView"),
        KindOf<BalisadaReplicaView>("BalisadaReplicaView"),
        KindOf<ZozovuDragonWeaponView>("ZozovuDragonWeaponView"),
        KindOf<DavuduWeaponController>("DavuduWeaponController"),
        KindOf<RezuzedorWeaponControlView>("RezuzedorWeaponControlView"),

        KindOf<StageView>("StageView"),
        KindOf<StageUnlimitView>("StageUnlimitView"),
        KindOf<StageTutorial2View>("StageTutorial2View"),
        KindOf<EnemyRegenView>("EnemyRegenView"),
        KindOf<ScreenSideFitter>("ScreenSideFitter"),
        KindOf<StageColliderTrigger>("StageColliderTrigger"),
        KindOf<StageTalkTrigger>("StageTalkTrigger"),
        KindOf<StageTeleportTrigger>("StageTeleportTrigger"),
        KindOf<StageLookAt>("StageLookAt"),
        KindOf<FitSpriteToScreen>("FitSpriteToScreen"),

        KindOf<FxPalette>("FxPalette"),
        KindOf<FxLook>("FxLook"),
        KindOf<FxAnmPlayer>("FxAnmPlayer"),
        KindOf<FxAnmEventPlayerAsync>("FxAnmEventPlayerAsync"),
        KindOf<FxParticlePlayer>("FxParticlePlayer"),
        KindOf<FxParticleUpkeepPlayer>("FxParticleUpkeepPlayer"),
        KindOf<ParticleClear>("ParticleClear"),
        KindOf<IndicatorCircle>("IndicatorCircle"),
        KindOf<IndicatorRect>("IndicatorRect"),

        KindOf<WUIBattleWorldCanvas>("WUIBattleWorldCanvas"),
        KindOf<WUIDamageView>("WUIDamageView"),
        KindOf<WUIHPView>("WUIHPView"),
        KindOf<WUIOnFieldMentView>("WUIOnFieldMentView"),
        KindOf<WUIGetSkillView>("WUIGetSkillView"),
    };
    // The array goes over whole, with no separate count to keep in step when rows are added or
    // removed.
    AddComponentKinds(kinds);
}
