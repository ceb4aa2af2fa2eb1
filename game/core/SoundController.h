#pragma once

#include "engine/audio/Mixer.h"
#include "game/core/LocalSettingsController.h"

// The game's music and sound effects, as loud as the player wants them.
class SoundController {
public:
    SoundController(Mixer& mixer, LocalSettingsController& settings);

    // The volumes, once more after the settings have been deleted.
    void ReadSettings();
    // 0 to 1; remembered.
    float BgmVolumn() const { return _bgmVolumn; }
    float SfxVolumn() const { return _sfxVolumn; }
    void SetupBgmVolumn(float volume);
    void SetupSfxVolumn(float volume);

    void PlayBgm(const std::string& address, MusicTransition how = MusicTransition::LinearFade, float seconds = 1,
                 float pitch = 1);
    void StopBgm(float fadeSeconds = 0) { _mixer.StopMusic(fadeSeconds); }
    std::string GetCurrentBgm() const { return _mixer.CurrentMusic(); }
    // For screens that want to be heard over the music: softer until the guard goes.
    Guard Duck() { return _mixer.Duck(0.5f); }

    // An empty address is silence.
    void PlaySfx(const std::string& address) { _mixer.PlayEffect(address); }
    // For what many do at once, as shots and hits. The same sound ten times in one moment is no richer, only so
    // loud that nothing else is heard: it waits a little before it begins anew, and sounds a few times at most.
    void PlaySfxInCrowd(const std::string& address, float pitch = 1);
    int GetPlayingSfxCount(const std::string& address) const { return _mixer.CountOf(address); }

private:
    void SetSfxLevel();

    Mixer& _mixer;
    LocalSettingsController& _settings;
    float _bgmVolumn = 0, _sfxVolumn = 0;
    std::map<std::string, double> _nextInCrowd;  // when a sound may begin anew, in real time
};

// The effects that code asks for by name; tables and templates name the others.
struct SFX {
    static constexpr const char* Gacha1 = "SFX_Gacha1";
    static constexpr const char* Gacha2 = "SFX_Gacha2";
    static constexpr const char* GachaDragonImpact = "SFX_Gacha_Dragon_Impact";
    static constexpr const char* GachaDragonFly = "SFX_Gacha_Dragon_Fly";
    static constexpr const char* CommonReward = "SFX_CommonReward";
    static constexpr const char* BattleBonus = "SFX_BattleBonus";
    static constexpr const char* Danger = "SFX_Danger";
    static constexpr const char* GameClear = "SFX_GameClear";
    static constexpr const char* GameOver = "SFX_GameOver";
    static constexpr const char* BattleWaveEnd = "SFX_BattleWaveEnd";
    static constexpr const char* MessageBox = "SFX_MessageBox";
    static constexpr const char* SpecialSkill = "SFX_Ultimate_Start";
    static constexpr const char* SPFull = "SFX_Ultimate_Ready";
    static constexpr const char* CardEnchant = "SFX_CardEnhancement";

    static void Play(const std::string& address);
};
