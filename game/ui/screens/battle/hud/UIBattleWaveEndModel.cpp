/*
 * Plays the banner at the end of a wave: it waits until the HUD may be seen, sets the title, then
 * runs sound, animation and particles, and closes.
 */
#include "game/ui/screens/battle/hud/UIBattleWaveEndModel.h"

#include "engine/base/Text.h"
#include "game/core/SoundController.h"
#include "game/data/TextTable.h"
#include "game/ui/screens/battle/hud/UIBattleControlModel.h"

Task<> UIBattleWaveEndView::PlayAsync(UIBattleWaveEndModel::Showing& it) {
    const Guard closes([&it] { it.Close(); });
    HideWithControls(it);
    // Without this wait the sound and the animation would pass behind a hidden canvas.
    co_await Until([this] { return MainCanvas->Enabled(); }, it.Life);  // an ultimate may have ended the period
    TextTitle->Set(Format(TextTable::Get("UI_Battle_WaveEnd"), it.CurrentWave));
    SFX::Play(SFX::BattleWaveEnd);
    const auto hear = [this](const std::string& event) {
        if (event != "Appear") return;
        ParticleAppear->Play();
        ParticleAppear2->Play();
    };
    co_await Play("Play", it.Life, {.Hear = hear, .Longest = 5});
}
