/*
 * Fills in the boss's banner, ties its visibility to the HUD's controls and starts the countdown
 * that closes it; as that runs in game time, a frozen game keeps the banner open.
 */
#include "game/ui/screens/battle/hud/UIBattleBossCutSceneModel.h"

#include "game/core/SoundController.h"
#include "game/data/ActorTables.h"
#include "game/data/TextTable.h"
#include "game/ui/screens/battle/hud/UIBattleControlModel.h"

void UIBattleBossCutSceneView::Initialize(UIBattleBossCutSceneModel::Showing& it) {
    HideWithControls(it);
    After(UpkeepTime, Clock::Game, [&it] { it.Close(); }, it.Life);
    for (const Ref<UIText>& name : TextBossNames) name->Set(TextTable::Get(it.Data.Name));
    TextBossMent->Set(it.Data.Ment.empty() ? "" : TextTable::Get(it.Data.Ment));
    BossPortrait->ShowIcon("ActorPortraitAtlas", it.Data.Portrait);
    SFX::Play(SFX::Danger);
}
